#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "engine/scene/player.h"
#include "engine/scene/touch_router.h"
#include "game/art/game_pictures.h"
#include "game/assets/sound_manager.h"
#include "game/core/perf_hud.h"
#include "game/gui/app_review_popup.h"
#include "game/gui/dialogs.h"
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
  for (const bool isMinimised : {true, false}) {
    app.Minimised().Raise(isMinimised);
    EXPECT_NE(music.IsPlaying(), isMinimised);
  }
}

TEST_F(CorePopups, AReviewIsAskedForOnce) {
  AppReviewWindow::Open(0);
  player.Tap("あとで").WaitGone("AppReviewPopup");
  AppReviewWindow::Open(1);
  player.Sleep(0.5f);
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

// It would lie in front of the mask, where it can be touched.
TEST_F(CorePopups, AWindowThatIsCoveredWhileItOpensLeaves) {
  auto& popups = App::Get<PopupManager>();
  popups.Run(Tell("お知らせ", "灯りがともりました。"));
  player.Sleep(0.1f);
  const PopupWindowBase* below = popups.Top();
  popups.Run(Tell("お知らせ", "灯りが消えました。"));
  player.Sleep(1);
  EXPECT_EQ(below->Motion.Scale, (Point{0, 0}));
  popups.Top()->Dismiss();
  player.Sleep(1);
  EXPECT_EQ(popups.Top(), below);
  EXPECT_EQ(below->Motion.Scale, (Point{1, 1}));
}

TEST_F(CorePopups, ATextMayBeEmptyWhereThatMakesSense) {
  for (const bool mayBe : {false, true}) {
    App::Get<PopupManager>().Run(Open<TextInputPopup>(TextQuestion{.Title = "挨拶", .Max = 20, .MayBeEmpty = mayBe}));
    player.Sleep(0.5f).Tap("okButton").Sleep(0.6f);
    EXPECT_EQ(player.Sees("入力エラー"), !mayBe);
    App::Get<PopupManager>().CloseAndDestroyAllPopup();
  }
}

TEST_F(CorePopups, ThePerformanceOverlayCountsFrames) {
  App::Get<Stage>().Touches.Add<PerfHUD>();
  player.Wait("FPS: 30\nAVG: 30\nMIN: 30  MAX: 30");
}

}  // namespace
