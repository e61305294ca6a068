// The server ends up with the player's last choice, however bad the connection is.
// `tests --gtest_filter='Saving*' --gtest_shuffle --gtest_random_seed=5 --gtest_repeat=20` plays other seeds.
#include <gtest/gtest.h>

#include <random>

#include "engine/base/format.h"
#include "engine/scene/input_guards.h"
#include "game/core/scene_names.h"
#include "game/deck/deck_manager.h"
#include "game/flow/monkey.h"
#include "tests/flow/client.h"
#include "tests/seed.h"

namespace {

class SavingSafety : public testing::Test {
 protected:
  SavingSafety() { There.ToHome(); }
  int UpTo(int most) { return int(_random() % unsigned(most)); }  // below `most`
  void Note(const std::string& what) { Log += " " + what; }

  // Waits, and tries again whenever the game asks.
  void Wait(float seconds) {
    for (const double until = There.Game.Now() + seconds; There.Game.Now() < until; By.Sleep(0.3f)) {
      for (const char* button : {"retryButton", "LoginBonusReceiveEffectPopup.backgroundButton", "nextStepButton"})
        TryTo(button);
    }
  }
  void TryTo(const char* button) try {
    if (By.Sees(button)) By.Tap(button);
  } catch (const PlayerError&) {  // the button has gone in the meantime
  }
  void Choose(const char* button, const char* opens) {
    for (int tries = 0; !By.Sees(opens) && tries < 100; ++tries) {
      Wait(0.5f);
      if (App::Get<InputGuards>().IsOpen()) TryTo(By.Sees(button) ? button : "subMenuButton");
    }
    By.Wait(opens);
  }
  void LeaveScreen() {
    for (int tries = 0; FrontScene() == SceneNames::DeckFormation && tries < 100; ++tries) {
      if (App::Get<InputGuards>().IsOpen()) By.Back();
      Wait(0.5f);
    }
  }

  void Trouble() {
    constexpr const char* Calls[] = {"deck/update", "title/maintenance/update", "user/config/update", "*"};
    constexpr const char* Whats[] = {"lost", "delay=2", "delay=4", "cut=5", "body=x"};
    const std::string call = Calls[UpTo(4)], what = Format("{0},times={1}", Whats[UpTo(5)], 1 + UpTo(3));
    There.Server->Mishaps[call] = Mishap::From(what);
    Note(call + ":" + what);
  }
  void NearMidnight() {
    const DateTime day(DayOf(App::Get<ServerTimer>().GetServerTimeNow()));
    const std::string date = FormatDate(day + std::chrono::seconds(24 * 60 * 60 - 2 - UpTo(8)), ServerDateFormat);
    There.Server->SetDate(date);
    App::Get<ServerTimer>().SetServerTime(date);
    Note("midnight");
  }
  void NameATeam() {
    const int id = 1 + UpTo(10);
    Names[id] = Format("n{0}", UpTo(100));
    Note(Format("{0}={1}", id, Names[id]));
    App::Get<DeckManager>().ChangeName(id, Names[id]);
  }
  void ChangeSettings() {
    Choose("settingButton", "UserConfigPopup");
    for (int more = UpTo(3); more >= 0; --more) {
      Wait(0.3f);
      Speed = UpTo(3);
      Note(Format("speed={0}", *Speed));
      By.Tap(Format("envTextSpeedRadio.option[{0}]", *Speed)).Sleep(float(UpTo(30)) / 10);
    }
    Wait(0.5f);
    By.Tap("UserConfigPopup.closeButton").WaitGone("UserConfigPopup");
  }

  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
  std::map<int, std::string> Names;
  std::optional<int> Speed;
  std::string Log;

 private:
  std::mt19937 _random{Seed()};
};

TEST_F(SavingSafety, KeepsTheLastChoiceHoweverBadTheLine) {
  for (int round = 0; round < 10 && !HasFailure(); ++round) {
    Log = Format("seed {0}, round {1}:", Seed(), round);
    Monkey(There.Game, Seed()).GoHome();
    Wait(40);  // too many logins in a short time are refused
    if (UpTo(3) == 0) NearMidnight();
    Go(SceneNames::DeckFormation);
    By.Wait("deckNameLabel");
    for (int steps = 1 + UpTo(6); steps > 0; --steps) {
      if (UpTo(2)) Trouble();
      UpTo(4) ? NameATeam() : ChangeSettings();
      Wait(float(UpTo(40)) / 10);
    }
    if (UpTo(2)) {
      Note("title");
      Choose("titleButton", "ConfirmPopup");
      By.Tap("ConfirmPopup.okButton");
      for (int tries = 0; FrontScene() != SceneNames::Top && tries < 400; ++tries) Wait(0.5f);
      There.Server->Mishaps.clear();
      Monkey(There.Game, Seed()).GoHome();  // the next login sends what could not be sent before
    } else {
      LeaveScreen();
      Wait(20);
    }
    There.Server->Mishaps.clear();
    By.Sleep(16);  // what has failed is sent again after 15 s
    std::map<int, std::string> kept;
    for (const auto& deck : There.Account().Decks) kept[deck->DeckId] = deck->DeckName;
    for (const auto& [id, name] : Names) EXPECT_EQ(kept[id], name) << Log;
    if (Speed) EXPECT_EQ(There.Account().Config.AdvTextSpeed, *Speed) << Log;
  }
}

}  // namespace
