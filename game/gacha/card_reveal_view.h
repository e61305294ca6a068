// Shows drawn cards one after the other, on a stage with curtains: the more precious, the more light. A tap finishes
// what moves, the next one goes on.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/gui/sparks.h"
#include "game/master/card_rows.h"

// Until all are drawn. One that never comes is not waited for.
Task<> Baked(std::vector<PicturePtr> pictures);

class GachaDrawPerformanceCardView : public Node {
  PARTS(Image, cardBack, card, rarity, newMark, attribute)
  PARTS(Text, nickName, name, plainNickName, plainName)
  PARTS(Node, hint)

 public:
  // Gets their pictures ready, so that none is missing when its turn comes.
  Task<> Prepare(std::vector<int> cardIds);
  Task<> Play(std::vector<int> cardIds);  // until the last one was seen or all were skipped; it stays in view
  void Next();
  void Skip() { _isOver = true; }

 protected:
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;
  void DrawOver(Painter& painter) override;

 private:
  enum class Light { Plain, Great, Plus };
  void ShowCard(const CharacterCardModel& row);
  void Pose();
  void Burst();
  float Length() const { return _light == Light::Plain ? 0.75f : 1.55f; }
  bool IsRevealed() const { return _age >= Length(); }
  Rect CardBox() const;

  std::vector<int> _cards;  // still to come
  std::vector<PicturePtr> _ready;
  PicturePtr _backdrop, _beams;
  Light _light = Light::Plain;
  Sparks _sparks;
  float _age = 0, _clock = 0;
  bool _isOver = true, _hasBurst = false;
};

// The same over whatever is shown.
class GachaRevealPopup : public PopupWindowBase {
  PARTS(GachaDrawPerformanceCardView, cards)

 public:
  Task<bool> Fill(std::vector<int> cardIds);
  void Dismiss() override { cards.Skip(); }

 private:
  void Created() override { Options.AnimatesOpening = Options.AnimatesClosing = false; }
  void OnOpen() override { Run(Reveal()); }
  Task<> Reveal();
  std::vector<int> _cardIds;
};
