// Shows drawn cards one after the other, on a stage with curtains: the more precious, the more light. A tap finishes
// what moves, the next one goes on.
#pragma once
#include "game/gui/orbel_button.h"
#include "game/gui/sparks.h"
#include "game/master/card_rows.h"

struct StageLight;

class GachaDrawPerformanceCardView : public Node {
  PARTS(Image, cardBack, card, rarity, newMark, attribute)
  PARTS(Text, nickName, name, plainNickName, plainName)
  PARTS(Node, hint)

 public:
  // Begins to draw their pictures, so that none is missing when its turn comes.
  void Prepare(const std::vector<int>& cardIds);
  Task<> Play(std::vector<int> cardIds);  // until the last one was seen or all were skipped; it stays in view
  void Next();
  void Skip() { _isOver = true; }

 protected:
  void Created() override;
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;
  void DrawOver(Painter& painter) override;

 private:
  Task<> Over();
  void ShowCard(const CharacterCardModel& row);
  Task<> Announce();
  void Pose();
  void Land();
  bool IsRevealed() const;
  void DrawLight(Painter& painter, Point middle);
  void DrawPetals(Painter& painter);

  std::vector<int> _cards;         // still to come, the next one last
  std::vector<PicturePtr> _ready;  // what they need
  const StageLight* _light;        // of the card on show
  const CharacterSeriesAppearanceModel* _look = nullptr;
  Sparks _sparks;
  float _age = 0, _clock = 0;  // seconds of this card, and of the stage
  bool _isOver = true, _hasLanded = false, _isAnnounced = true;
  bool _hasHit = false;  // the first of the best was announced
};

// Until all are drawn. One that never comes is not waited for.
Task<> Baked(std::vector<PicturePtr> pictures);
