// Shows drawn cards one after the other. Rare ones have more light. A tap ends the card's animation, the next tap shows
// the next card.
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
  // Starts to load the pictures of these cards.
  void Prepare(const std::vector<int>& cardIds);
  Task<> Play(
      std::vector<int> cardIds);  // ends after the last card, or when all are skipped; the last one stays visible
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

  std::vector<int> _cards;         // not shown yet, the next one last
  std::vector<PicturePtr> _ready;  // keeps the pictures loaded
  const StageLight* _light;        // of the current card
  const CharacterSeriesAppearanceModel* _look = nullptr;
  Sparks _sparks;
  float _age = 0, _clock = 0;  // seconds since this card, and since the first one
  bool _isOver = true, _hasLanded = false, _isAnnounced = true;
  bool _hasHit = false;  // the first SR+ card was announced
};

// Ends when all pictures are ready, or after some seconds.
Task<> Baked(std::vector<PicturePtr> pictures);
