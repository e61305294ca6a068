#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/player.h"
#include "game/art/game_pictures.h"
#include "game/assets/sound_manager.h"
#include "game/core/perf_hud.h"
#include "game/core/status.h"
#include "game/core/upward.h"
#include "game/gui/app_review_popup.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/rewarded_ad_popup.h"
#include "game/gui/text_input_popup.h"
#include "tests/folder.h"
#include "tests/media/samples.h"

namespace {

struct Watcher : Manager {
  std::string Story;
  Task<> Watch() { Story += co_await ShowAdMove() ? "rewarded" : "nothing"; }
};

class CorePopups : public testing::Test {
 protected:
  GamePictures pictures;
  App app{{.Source = &pictures, .Content = ContentFolder(), .ByHand = true}};
  App::Scope scope{app};
  Player player{app};
};

TEST_F(CorePopups, AnAdIsRewardedAtItsEndAndTheGameIsSilentMeanwhile) {
  const Folder folder;
  WriteFile(folder.Path / "music", SheetWith({"long"}));
  auto& music = App::Get<SoundDevice>().Music;
  App::Get<SoundDevice>().AddSheet("music", folder.Path / "music");
  music.Play("music", "long", true);
  Watcher watcher;
  watcher.Run(watcher.Watch());
  player.Wait("あと5秒");
  EXPECT_FALSE(player.Sees("receiveButton"));
  EXPECT_FALSE(music.IsPlaying());
  player.Tap("receiveButton").WaitGone("RewardedAdPopup");
  EXPECT_EQ(watcher.Story, "rewarded");
  EXPECT_TRUE(music.IsPlaying());
  auto& sound = App::Get<SoundManager>();
  for (const bool isMinimised : {true, false}) {
    app.Minimised().Raise(isMinimised);
    sound.PauseBgm(), sound.ResumeBgm();  // as an overdrive does
    EXPECT_NE(music.IsPlaying(), isMinimised);
    App::Get<SoundManager>().PauseBgm();  // another screen may pause the music, too
    App::Get<SoundManager>().ResumeBgm();
    EXPECT_NE(music.IsPlaying(), isMinimised);
  }
}

TEST_F(CorePopups, AReviewIsAskedForOnce) {
  AppReviewWindow::Open(0);
  player.Tap("あとで").WaitGone("AppReviewPopup");
  AppReviewWindow::Open(1);
  player.Settle();
  EXPECT_FALSE(player.Sees("AppReviewPopup"));
}

TEST_F(CorePopups, TheSecondOfTwoQuickTapsDoesNotCloseWhatTheFirstOneOpened) {
  const auto tapBeside = [this] {
    for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, {9, 9}});
    player.Sleep(0.5f);
  };
  App::Get<PopupManager>().Run(Tell("お知らせ", "灯りがともりました。"));
  player.Sleep(0.4f);
  tapBeside();
  EXPECT_TRUE(player.Sees("MessagePopup"));
  tapBeside();
  EXPECT_FALSE(player.Sees("MessagePopup"));
}

// A player who taps quickly through dialogs must not press the buttons below them.
TEST_F(CorePopups, TheSecondOfTwoQuickTapsDoesNotReachWhatTheFirstOneUncovered) {
  auto& below = App::Get<Stage>().Screens.Add<Button>();
  below.Set("size", "100% 100%");
  int taps = 0;
  below.OnClick([&] { ++taps; });
  App::Get<PopupManager>().Run(Tell("お知らせ", "灯りがともりました。"));
  player.Settle();
  const Point at = player.Find("closeButton")->BoxOnScreen().Center();
  const auto tap = [&] {
    for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, at});
  };
  for (int i = 0; i < 5; ++i) tap(), player.Sleep(0.3f);
  EXPECT_FALSE(player.Sees("MessagePopup"));
  EXPECT_EQ(taps, 0);
  player.Sleep(0.3f);
  tap(), tap();
  EXPECT_EQ(taps, 2);
}

// The first tap hits the curtain that is just leaving, and has no effect.
TEST_F(CorePopups, ATapOnTheLeavingCurtainDoesNotBlockTheNextOne) {
  auto& button = App::Get<Stage>().Screens.Add<Button>();
  button.Set("size", "100% 100%");
  int taps = 0;
  button.OnClick([&] { ++taps; });
  std::optional<SceneLoading> loading(std::in_place);
  player.Sleep(0.5f);
  loading.reset();
  for (int i = 0; i < 2; ++i) {
    player.Sleep(0.15f);
    for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, {600, 300}});
    EXPECT_EQ(taps, i);
  }
}

// It would lie in front of the mask and could be touched.
TEST_F(CorePopups, AWindowThatIsCoveredWhileItOpensIsHidden) {
  auto& popups = App::Get<PopupManager>();
  popups.Run(Tell("お知らせ", "灯りがともりました。"));
  player.Sleep(0.1f);
  const PopupWindowBase* below = popups.Top();
  popups.Run(Tell("お知らせ", "灯りが消えました。"));
  player.Settle();
  EXPECT_EQ(below->Motion.Scale, (Point{0, 0}));
  popups.Top()->Dismiss();
  player.Settle();
  EXPECT_EQ(popups.Top(), below);
  EXPECT_EQ(below->Motion.Scale, (Point{1, 1}));
}

// A window that opens while another one closes must not start its animation twice.
TEST_F(CorePopups, AWindowOpensOnceWhileAnotherOneCloses) {
  auto& popups = App::Get<PopupManager>();
  popups.Run(Tell("お知らせ", "灯りがともりました。"));
  player.Settle();
  popups.Top()->Close();
  player.Sleep(0.1f);
  popups.Run(Tell("お知らせ", "灯りが消えました。"));
  player.Sleep(0.15f);
  EXPECT_GT(popups.Top()->Motion.Scale.X, 0.9f);
}

// All calls wait behind the failed one, and may have switched input off.
TEST_F(CorePopups, AConnectionErrorCanBeAnsweredWhileInputIsBlocked) {
  auto& popups = App::Get<PopupManager>();
  popups.Run(AskRetry());
  player.Settle();
  const InputBlock block;
  const SceneLoading sheet;
  player.Tap("retryButton").WaitGone("ConnectionErrorPopup");
}

TEST_F(CorePopups, ALoginDialogCanBeAnsweredWhileInputIsBlocked) {
  App::Get<PopupManager>().Run(AskForNewStart());
  player.Settle();
  const InputBlock block;
  player.Tap("閉じる").WaitGone("データが見つかりません");
}

// Closing the dialog without an answer would mean that the player gives up.
TEST_F(CorePopups, AWindowOverAConnectionErrorDoesNotAnswerIt) {
  auto& popups = App::Get<PopupManager>();
  popups.Run(AskRetry());
  player.Settle();
  popups.Run(ShowError(Status::NotReadyToRelease));
  player.Tap("MessagePopup.closeButton");
  EXPECT_TRUE(player.Sees("ConnectionErrorPopup"));
  popups.Run(Open<TextInputPopup>(TextQuestion{.Title = "挨拶", .Max = 20}));
  player.Type("TextInputPopup.field", "灯り");
  EXPECT_EQ(player.Read("TextInputPopup.field"), "灯り");
}

TEST_F(CorePopups, ATextMayBeEmptyWhereThatMakesSense) {
  for (const bool mayBe : {false, true}) {
    App::Get<PopupManager>().Run(Open<TextInputPopup>(TextQuestion{.Title = "挨拶", .Max = 20, .MayBeEmpty = mayBe}));
    player.Tap("okButton");
    EXPECT_EQ(player.Sees("入力エラー"), !mayBe);
    App::Get<PopupManager>().CloseAndDestroyAllPopup();
  }
}

TEST_F(CorePopups, ThePerformanceOverlayCountsFrames) {
  App::Get<Stage>().Touches.Add<PerfHUD>();
  player.Wait("FPS: 30\nAVG: 30\nMIN: 30  MAX: 30");
}

}  // namespace
