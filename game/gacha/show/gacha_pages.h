// The pages that present a gacha: one with all its cards, then one for each card with its overdrive. They turn by
// themselves every ten seconds, and after the last comes the first.
#pragma once
#include <map>

#include "game/battle/show/staging/staging_view.h"
#include "game/gacha/gacha_records.h"
#include "game/gui/orbel_button.h"

// Repeats the animation of a card's overdrive.
class GachaOverdriveView : public Node {
  PARTS(StagingView, staging)

 public:
  void LoadCharacter(const CharacterCardModel& card);
  void Dispose();

 protected:
  void Frame(float seconds) override;

 private:
  void Start();
  const StagedMove* _move = nullptr;
  int _appearance = 0;
  float _step = 0, _waited = 0;
  bool _isReady = false;
};

class GachaPickupCardView : public Node {
  PARTS(Node, typeAppealImageRoot, typeCardRoot, stage)
  PARTS(Many<Image>, fan)
  PARTS(Image, appeal, cardImage)
  PARTS(Text, nickNameText, nameText, overdriveName)
  PARTS(GachaOverdriveView, overdrive)

 public:
  void ShowAppeal(const GachaModel& gacha);
  void ShowCard(const CharacterCardModel& card);
  void Stop() { overdrive.Dispose(); }
};

class GachaContentListView : public Node {
  PARTS(Many<GachaPickupCardView>, pages)
  PARTS(OrbelButton, arrowLButton, arrowRButton)
  PARTS(Node, place)
  PARTS(Text, placeText)

 public:
  static constexpr float AutoScrollSeconds = 10;
  void Setup(const GachaModel& gacha);
  int CardInView() const;  // 0 on the first page, which shows all cards
  Signal<int> CardTapped;

 protected:
  void Created() override;
  void Frame(float seconds) override;
  bool TakesTouch() const override { return true; }
  bool TakesDrag(Point way) const override { return std::abs(way.X) > std::abs(way.Y); }
  void Dragged(const Touch& touch) override;
  void DragEnded(const Touch& touch) override;
  void Released(const Touch& touch, bool tapped) override;

 private:
  int Count() const { return int(_gacha.DisplayCardGroup.size()) + 1; }
  int& Index() { return _places[_gacha.GachaId]; }
  void TurnBy(int way);
  void Fill(GachaPickupCardView& page);
  void Settle();
  Task<> Slide(int way);

  GachaModel _gacha;
  std::map<int, int> _places;  // the last page of each gacha, by its id
  std::size_t _front = 0;      // the index of the visible page
  float _rested = 0;           // seconds since the last turn
  TaskSlot _slide;
};
