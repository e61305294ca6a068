// The animation of a draw: a movie of a falling card, which the player turns; its light tells whether a rare card was
// drawn. Then the new cards are shown. Each part can be skipped.
#pragma once
#include "engine/media/movie_image.h"
#include "game/gacha/show/card_reveal_view.h"

class GachaDrawPerformanceView : public Node {
  PARTS(MovieImage, fallMovie, turnMovie)
  PARTS(GachaDrawPerformanceCardView, performanceCardView)
  PARTS(OrbelButton, skipButton)
  PARTS(Text, swipeHint)
  PARTS(Node, frame)
  PARTS(Image, rightWing)

 public:
  // Ends after the last card. That one stays visible until the caller hides this view. `covers` is called when this
  // view hides what lies behind it.
  Task<> Play(std::vector<int> cardIds, std::function<void()> covers);
  void Skip();

  static constexpr float SwipeDistance = 200, TurnGachaWaitTime = 4;

 protected:
  void Created() override;
  bool TakesTouch() const override { return true; }
  bool TakesDrag(Point) const override { return true; }
  void Dragged(const Touch& touch) override;
  void Frame(float) override;

 private:
  Task<> PlayMovies(bool isGreat);
  Task<> Skipped();
  void PlaySound(GachaSeType type);

  Signal<> _skip;
  std::vector<int> _sounds;
  bool _showsCards = false, _turnedGacha = false;
};
