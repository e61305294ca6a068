#include "game/gacha/show/draw_performance_view.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/keyboard.h"
#include "game/assets/media_asset_manager.h"
#include "game/assets/sound_manager.h"
#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"

namespace {

constexpr const char *Falls = "gatya_rakka", *Waits = "gatya_loop", *Hit = "gatya_atari", *Miss = "gatya_hazure";

std::filesystem::path FileOf(const char* movie) { return App::Get<MovieAssetManager>().GetInstalledPath(movie); }

// Deletes installed movies that could not be played, so that the next draw downloads them again.
void Check(const MovieImage& shown, std::initializer_list<const char*> movies) {
  auto& files = App::Get<MovieAssetManager>();
  const auto isHere = [&](const char* movie) { return files.IsInstalled(movie); };
  if (!shown.IsDamaged() || !std::ranges::all_of(movies, isHere)) return;
  for (const char* movie : movies) files.Discard(movie);
}

bool IsGreat(int cardId) {
  const CharacterCardModel* card = CharacterCardMap.Find(cardId);
  return card && card->Rarity >= CharacterEnums::Rarity::SR;
}

}  // namespace

void GachaDrawPerformanceView::Created() {
  skipButton.OnClick([this] { Skip(); });
  rightWing.Motion.Scale = {-1, 1};
  App::Get<Keyboard>().Enter.Listen(this, [this] {
    if (App::Get<PopupManager>().IsPopupOpened()) return;
    _showsCards ? performanceCardView.Next() : void(_turnedGacha = true);
  });
}

Task<> GachaDrawPerformanceView::Play(std::vector<int> cardIds, std::function<void()> covers) {
  _showsCards = _turnedGacha = false;
  performanceCardView.Hide();
  skipButton.Hide();
  swipeHint.Hide();
  frame.Show();
  fallMovie.Hide();
  turnMovie.Hide();
  co_await ShowWhole(*this);
  covers();
  performanceCardView.Prepare(cardIds);
  co_await Busy(App::Get<MovieAssetManager>().InstallAll({Falls, Waits, Hit, Miss}));
  App::Get<SoundManager>().StopBgm();
  skipButton.Show();
  co_await First(PlayMovies(std::ranges::any_of(cardIds, IsGreat)), Skipped());
  Check(fallMovie, {Falls, Waits});
  Check(turnMovie, {Hit, Miss});
  fallMovie.Stop();
  turnMovie.Stop();
  for (const int sound : std::exchange(_sounds, {})) App::Get<SoundDevice>().Effects.Stop(sound);
  _showsCards = true;
  swipeHint.Hide();
  frame.Hide();
  co_await performanceCardView.Play(std::move(cardIds));
}

// Ends at once when a movie is missing.
Task<> GachaDrawPerformanceView::PlayMovies(bool isGreat) {
  if (!App::Current().Options().Draws) co_return;
  const double start = App::Current().Now();
  const bool hasFall = co_await fallMovie.Open({FileOf(Falls), FileOf(Waits)}, true);
  const bool hasTurn = co_await turnMovie.Open({FileOf(isGreat ? Hit : Miss)});
  if (!hasFall || !hasTurn) {
    Log::Error("演出再生エラー、演出をスキップします");
    co_return;
  }
  fallMovie.Show();
  fallMovie.Run(fallMovie.Play());
  PlaySound(GachaSeType::PLAY);
  const auto hasFallen = [start] { return App::Current().Now() - start >= TurnGachaWaitTime; };
  co_await Until(hasFallen);
  swipeHint.Show(!_turnedGacha);
  co_await Until([this] { return _turnedGacha; });
  swipeHint.Hide();
  turnMovie.Show();
  PlaySound(isGreat ? GachaSeType::ATARI : GachaSeType::HAZURE);
  fallMovie.Hide();
  fallMovie.Stop();
  co_await turnMovie.Play();
}

void GachaDrawPerformanceView::PlaySound(GachaSeType type) {
  _sounds.push_back(App::Get<SoundManager>().PlaySeForGacha(type));
}

Task<> GachaDrawPerformanceView::Skipped() { co_await _skip.Next(); }

// Skips the movies; called again, the cards.
void GachaDrawPerformanceView::Skip() { _showsCards ? performanceCardView.Skip() : _skip.Raise(); }

// A swipe to the right turns the card.
void GachaDrawPerformanceView::Dragged(const Touch& touch) {
  if (touch.At.X - touch.Start.X > SwipeDistance) _turnedGacha = true;
}

// In a wide window the movie is cropped at the top and bottom, and its arrows would cover the hint: moves the hint
// above them.
void GachaDrawPerformanceView::Frame(float) {
  constexpr float ArrowsBelowMiddle = 236, Gap = 22;
  const float wide = Box().W / 1334, place = swipeHint.Box().Y + swipeHint.Box().H / 2 - Box().H / 2;
  swipeHint.Motion.Offset.Y = wide > 1.01f ? std::min(0.0f, ArrowsBelowMiddle * wide - Gap - place) : 0;
}
