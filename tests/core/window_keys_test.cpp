#include <gtest/gtest.h>

#include "engine/device/store.h"
#include "engine/media/sound.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "game/core/scene_names.h"
#include "game/flow/popups.h"
#include "game/gui/dialogs.h"
#include "game/gui/icon_base.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"

namespace {

struct Asker : Manager {
  std::string Answers;
  Task<> Question() { Answers += co_await Ask("確認", "よろしいですか？") ? "yes " : "no "; }
};

TEST(WindowKeys, EscapeCancelsAndEnterConfirms) {
  Client client;
  client.ToHome();
  client.Leave();  // keys must also work in the second session
  client.ToHome();
  App::Scope scope(client.Game);
  Asker asker;
  asker.Run(asker.Question());
  client.By.Wait("ConfirmPopup").Back().WaitGone("ConfirmPopup");
  asker.Run(asker.Question());
  client.By.Wait("ConfirmPopup").Enter().WaitGone("ConfirmPopup");
  EXPECT_EQ(asker.Answers, "no yes ");
}

// From the splash to the home screen without a mouse.
TEST(WindowKeys, EnterStartsTheGame) {
  Client client;
  client.ToHome();
  client.Leave();
  for (int i = 0; i < 10 && !client.By.Sees("startButton"); ++i) client.By.Enter();
  client.By.Enter().Wait("userName");
}

// Escape closes every popup except those that need a choice. Enter still confirms these.
TEST(WindowKeys, EveryPopupAnswersThem) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  const std::string_view hasToChoose[] = {"MaintenancePopup",      "AppVersionPopup", "ConnectionErrorPopup",
                                          "UserDataCreationPopup", "RewardedAdPopup", "LoginBonusReceiveEffectPopup"};
  auto& popups = App::Get<PopupManager>();
  for (const std::string_view name : PopupNames()) {
    SCOPED_TRACE(name);
    const bool chooses = std::ranges::find(hasToChoose, name) != std::end(hasToChoose);
    for (const auto key : {&Player::Back, &Player::Enter}) {
      if (!OpenPopup(name)) continue;
      client.By.Settle();
      PopupWindowBase* popup = popups.Top();
      if (!popup) continue;  // nothing to show
      if (chooses) EXPECT_FALSE(client.By.Sees("batuButton"));
      (client.By.*key)();
      if (key == &Player::Back) EXPECT_EQ(popups.Top() == popup, chooses);
      popups.CloseAndDestroyAllPopup();
    }
  }
}

TEST(Icons, AnIconShowsDetailsOnlyWhileAFingerRestsOnIt) {
  Client there;
  const App::Scope scope(there.Game);
  auto& icon = there.Game.Root().Add<IconBase>();
  icon.Set("size", "100 100");
  int told = 0;
  icon.Held = [&told] { ++told; };
  there.By.Sleep(2);
  auto& touches = App::Get<TouchRouter>();
  const auto hold = [&](Point to) {
    touches.Hear({.What = PointerEvent::Down, .At = {50, 50}});
    touches.Hear({.What = PointerEvent::Move, .At = to});
    there.By.Sleep(1);
    touches.Hear({.What = PointerEvent::Up, .At = to});
  };
  hold({400, 300});
  EXPECT_EQ(told, 0) << "it has left";
  hold({51, 50});
  EXPECT_EQ(told, 1);
}

TEST(WindowKeys, EscapeFoldsTheMenuBeforeItLeadsBack) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  Go(SceneNames::Profile);
  client.By.Wait("nameEditButton").Tap("subMenuButton").Back().WaitGone("titleButton");
  EXPECT_EQ(FrontScene(), SceneNames::Profile);
  client.By.Back().WaitGone("nameEditButton");
  EXPECT_EQ(FrontScene(), SceneNames::Mypage);
}

// Text that the input method is still composing is shown, counted and kept. Then Enter confirms the window.
TEST(WindowKeys, ATextIsComposedAndConfirmed) {
  Client client;
  App::Scope scope(client.Game);
  ASSERT_TRUE(OpenPopup("TextInputPopup"));
  client.By.Wait("TextInputPopup");
  auto& keyboard = App::Get<Keyboard>();
  keyboard.Hear(TypedText{"かげ", true});
  EXPECT_EQ(client.By.Read("textLength"), "4 / 1〜10");
  client.By.Enter();  // confirms the composed text
  EXPECT_TRUE(client.By.Sees("TextInputPopup"));
  keyboard.Hear(TypedText{"影"});
  EXPECT_EQ(client.By.Read("field"), "ホシ影");
  client.By.Enter().WaitGone("TextInputPopup");
}

TEST(Settings, VolumesAreHeardAtOnceAndKept) {
  Client client;
  client.ToHome().Tap("subMenuButton").Tap("settingButton");
  client.By.Tap("UserConfigPopup.tabs.option[1]").Tap("soundBgmSlider");
  App::Scope scope(client.Game);
  const SoundPlayer& music = App::Get<SoundDevice>().Music;
  EXPECT_NEAR(music.Volume(), 0.5f, 0.02f);
  EXPECT_EQ(App::Get<Preferences>().GetFloat("BGM_VOLUME", 0), music.Volume()) << "the next title is as loud";
  client.By.Drag("soundBgmSlider", {300, 0});
  EXPECT_EQ(music.Volume(), 1);
  client.By.Sleep(3);
  EXPECT_EQ(client.Account().Config.BgmVolume, 100) << "whatever becomes of this program";
  client.By.Tap("soundMute");
  EXPECT_EQ(music.Volume(), 0);
  client.By.Tap("soundMute").Tap("UserConfigPopup.closeButton").WaitGone("UserConfigPopup");
  EXPECT_EQ(client.Account().Config.BgmVolume, 100);
  EXPECT_EQ(App::Get<Preferences>().GetFloat("BGM_VOLUME", 0), 1);
}

// The first choice may still be on its way, or may have failed.
TEST(Settings, TheLastChoiceCountsHoweverBadTheLine) {
  Client client;
  client.ToHome().Tap("subMenuButton");
  App::Scope scope(client.Game);
  // From the second time on, the old value is the choice from the last round.
  for (const char* line : {"delay=3,times=1", "delay=3,times=1", "body=x,times=1"}) {
    client.By.Tap("settingButton");
    client.Server->Mishaps["title/maintenance/update"] = Mishap::From(line);
    client.By.Tap("envTextSpeedRadio.option[0]").Sleep(2.5f).Tap("envTextSpeedRadio.option[2]");
    client.By.Tap("UserConfigPopup.closeButton").Sleep(6);
    EXPECT_EQ(client.Account().Config.AdvTextSpeed, 2);
    EXPECT_EQ(App::Get<UserManager>().Config().AdvTextSpeed, 2);
  }
}

// The return to the title ends all running calls.
TEST(Settings, TheTitleWaitsForTheLastChoice) {
  Client client;
  client.ToHome().Tap("subMenuButton").Tap("settingButton");
  client.Server->Mishaps["user/config/update"] = Mishap::From("delay=5,times=1");
  client.By.Tap("envTextSpeedRadio.option[0]").Sleep(2.5f).Tap("envTextSpeedRadio.option[2]");
  client.By.Tap("UserConfigPopup.closeButton");
  client.By.Tap("titleButton").Tap("ConfirmPopup.okButton").Wait("displayId");
  EXPECT_EQ(client.Account().Config.AdvTextSpeed, 2);
}

}  // namespace
