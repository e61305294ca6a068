#include <gtest/gtest.h>

#include <random>
#include <regex>

#include "engine/base/format.h"
#include "engine/scene/touch_router.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_screen.h"
#include "game/master/title_rows.h"
#include "game/player/user_manager.h"
#include "game/tutorial/lessons.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/seed.h"

// Without its text or the part that it points at, a lesson would block a new player.
TEST(Tutorial, EveryLessonHasItsTextAndPointsAtSomething) {
  std::set<int> marks = {200, 201, 330};  // set by screens: a place in a team, a card for it, and a complete team
  for (const auto& file : std::filesystem::directory_iterator(ContentFolder() / "layouts")) {
    const std::string text = ReadFile(file.path()).value();
    const std::regex mark("mark=\"(\\d+)\"");
    for (std::sregex_iterator found(text.begin(), text.end(), mark), end; found != end; ++found)
      marks.insert(std::stoi((*found)[1]));
  }
  Client client;
  App::Scope scope(client.Game);
  client.ToHome();  // loads the master data with the texts
  for (const Lesson& lesson : Lessons()) {
    const std::string where = std::string(lesson.Place) + " at step " + std::to_string(lesson.Saved);
    if (lesson.Text > 0) EXPECT_TRUE(TutorialMap.Find(lesson.Text)) << where << ": text " << lesson.Text;
    if (lesson.Mark > 0) EXPECT_TRUE(marks.contains(lesson.Mark)) << where << ": mark " << lesson.Mark;
  }
}

// The tutorial goes on at the next start, at whatever step the player has left.
TEST(Tutorial, GoesOnWhereItStood) {
  struct Case {
    int Step;
    const char* Sees;
  };
  for (const Case& now : {Case{0, "InGameScene"},
                          {130, "TextInputPopup"},
                          {140, "ようこそ、灯籠町へ！"},
                          {170, "新しい仲間が来てくれた！"},
                          {250, "修行をのぞいてみよう。"},
                          {260, "大変！　また灯籠の火が消えているの。"},
                          {270, "大変！　また灯籠の火が消えているの。"},
                          {330, "ようすを見に行こう。"},
                          {400, "届いた贈りものは、"}}) {
    SCOPED_TRACE(now.Step);
    Client client;
    client.Server->TutorialStep = now.Step;
    client.Begin();
    if (now.Step > 130) {
      client.By.Wait("TextInputPopup");
      client.EnterName();
    }
    EXPECT_NO_THROW(client.By.Wait(now.Sees));
  }
}

namespace {

// Follows the lessons, and taps through the dialogs, scenes and fights between them.
struct Newcomer {
  explicit Newcomer(Client& client) : There(client) {}

  void GoOn() {
    Player& by = There.By;
    by.Sleep(0.4f);
    if (by.Sees("retryButton")) return TapAt("retryButton");
    if (by.Sees("ConfirmPopup")) return TapAt("okButton");
    if (by.Sees("InGameMenuPopup")) return TapAt("InGameMenuPopup.closeButton");
    if (by.Sees("TutorialView")) return Follow();
    if (by.Sees("TextInputPopup")) return There.EnterName();
    for (const char* button : {"AdventureView.skipButton", "InGameResultView.nextButton", "MessagePopup.closeButton",
                               "CharacterTrainingResultView.result"}) {
      if (by.Sees(button)) return TapAt(button);
    }
    if (!_isAuto && by.Sees("InGamePvpUI.autoButton")) return LetThemFight();
    if (by.Sees("InGamePvpUI")) TapAt("rightArea");  // AUTO may have been switched off again
  }

  void LetThemFight() {
    try {
      There.By.Tap("InGamePvpUI.autoButton");
      _isAuto = true;
    } catch (const PlayerError&) {  // a scene comes first
    }
  }

  void Follow() {
    const bool asks = There.By.Sees("TutorialView.tapGuide");
    TapAt(asks ? "TutorialView.opening" : "TutorialView");
  }

  void TapAt(const char* part) {
    if (const Node* node = There.By.Find(part)) TapAt(node->BoxOnScreen().Center());
  }
  void TapAt(Point at, Point way = {}) {
    for (const auto what : {PointerEvent::Down, PointerEvent::Move, PointerEvent::Up}) {
      App::Scope scope(There.Game);
      App::Get<TouchRouter>().Hear({what, what == PointerEvent::Down ? at : at + way});
      if (!(way == Point{})) There.Game.Step(App::FrameByHand);
    }
  }

  Client& There;
  bool _isAuto = false;
};

int PowerOf(Client& client, const std::vector<std::string>& cards) {
  const App::Scope scope(client.Game);
  int power = 0;
  for (const std::string& code : cards)
    power += App::Get<UserManager>().GetUser().GetCharacter(code)->GetViewDeckTotalPower();
  return power;
}

}  // namespace

// The first fight teaches a move that the player wants to repeat in the next one.
TEST(Tutorial, TheFirstLeaderHasAFinishingMove) {
  Client client;
  client.ToHome();
  const App::Scope scope(client.Game);
  const UserModel& user = App::Get<UserManager>().GetUser();
  const auto leader = user.GetCharacter(user.Decks.front()->Slots.front().CharacterCd);
  EXPECT_GT(leader->OverdriveAttackLevel(), 0);
  EXPECT_NE(leader->Style(), CharacterEnums::Style::Support);
}

// The error dialog of a call by the tutorial lies below the guide's layer, and can still be touched.
TEST(Tutorial, AnErrorOfItsOwnCallsCanBeAnswered) {
  Client client;
  client.Server->TutorialStep = TutorialConst::SecondWin;
  client.Begin();
  client.By.Wait("TextInputPopup");
  client.EnterName();
  client.By.Wait("届いた贈りものは、");
  client.Server->Mishaps["user/tutorial/update"] = Mishap::From("lost,times=1");
  const auto isFree = [&] {
    const App::Scope scope(client.Game);
    return App::Get<UserManager>().GetUser().IsFinishedTutorial();
  };
  Newcomer newcomer(client);
  for (int i = 0; i < 60 && !isFree(); ++i) newcomer.GoOn();
  EXPECT_TRUE(isFree());
}

// The words must not cover the target in windows of any shape.
TEST(Tutorial, ItsWordsStayOffTheButtonInEveryShape) {
  Client client;
  client.Server->TutorialStep = TutorialConst::FirstWin;
  client.Begin();
  Newcomer newcomer(client);
  for (int i = 0; i < 60 && !client.By.Sees("QuestEpisodeView"); ++i) newcomer.GoOn();
  client.By.Wait("この調子で、");
  for (const int width : {1334, 1000, 1750}) {
    client.Game.Resize(width, 750);
    client.By.Settle();
    const Rect button = client.By.Find("TutorialView.opening")->BoxOnScreen();
    const Rect words = client.By.Find("TutorialView.sheet")->BoxOnScreen();
    EXPECT_TRUE(words.Bottom() <= button.Y || words.Y >= button.Bottom()) << width;
  }
}

// Plays from the name to the end of the tutorial. The player leaves each step several times, each time a bit later.
// Some answers are lost, and for a while Escape is pressed again and again.
TEST(Tutorial, FollowingItLeadsToItsEnd) {
  const Folder data, world;
  int step = TutorialConst::BattleEnd;
  for (int patience = 3; step < TutorialConst::FinishStep; patience *= 2) {
    ASSERT_LT(patience, 5000) << "nothing leads on from step " << step;
    Client client(data.Path, world.Path);
    client.Server->TutorialStep = step;
    client.Begin();
    Newcomer newcomer(client);
    for (int i = 0; i < patience && client.Account().Info.TutorialStep == step; ++i) {
      if (i % 5 == 4) client.Server->Mishaps["*"] = {.Lost = true, .Times = 1};
      if (i < 120 && i % 3 == 1) client.By.Back();
      newcomer.GoOn();
    }
    if (client.Account().Info.TutorialStep == step) continue;
    step = client.Account().Info.TutorialStep;
    if (step == TutorialConst::Formed) {
      std::vector<std::string> team;
      for (const auto& slot : client.Account().Decks[0]->Slots) team.push_back(slot.CharacterCd);
      EXPECT_GT(PowerOf(client, team), PowerOf(client, {"c1", "c2", "c3", "c4", "c5"})) << "a friend who helps";
    }
    patience = 3;
  }
}

// Random taps and swipes after each step do not lock the player in, and the ten cards are drawn.
// `tests --gtest_filter='*ImpatientHands*' --gtest_shuffle --gtest_random_seed=1 --gtest_repeat=100` plays 300 lives.
TEST(Tutorial, ImpatientHandsArrive) {
  const unsigned seed = Seed();
  for (unsigned life = 0; life < 3; ++life) {
    SCOPED_TRACE(Format("seed {0}, life {1}", seed, life));
    std::mt19937 random(seed * 3 + life);
    const auto anywhere = [&random] { return Point{float(random() % 1334), float(random() % 750)}; };
    Client client;
    client.Server->TutorialStep = TutorialConst::BattleEnd;
    client.Server->Seed(seed * 3 + life);
    client.Server->SetDate(FirstDay());
    client.Begin();
    Newcomer newcomer(client);
    const auto reached = [&client] { return client.Account().Info.TutorialStep; };
    for (int steps = 0; reached() < TutorialConst::FinishStep; ++steps) {
      if (steps == 3000) {
        const App::Scope scope(client.Game);
        const PopupWindowBase* top = App::Get<PopupManager>().Top();
        FAIL() << "nothing leads on from step " << reached() << ", " << ToString(FrontScene()) << " "
               << (top ? top->ClassName() : "");
      }
      for (int taps = 0; taps < 6; ++taps) {
        newcomer.TapAt(anywhere(), random() % 6 == 0 ? anywhere() - anywhere() : Point());
        client.By.Sleep(0.1f);
      }
      try {
        newcomer.GoOn();
      } catch (const PlayerError&) {  // another tap has opened something in the meantime
      }
    }
    EXPECT_GE(client.Account().Characters.size(), 20u);
  }
}

// The first visit to the guild explains it before its first popup opens. Enter reads on.
TEST(Tutorial, ExplainsAFunctionBeforeItsWindowsOpen) {
  Client client;
  client.Server->Level = 10;
  client.ToHome();
  App::Scope scope(client.Game);
  App::Get<UserManager>().GetUser().Info->FunctionTutorialStep = 0;
  Go(SceneNames::Guild);
  client.By.Wait("TutorialView");
  for (int pages = 0; pages < 10 && !client.By.Sees("TutorialAgainPopup"); ++pages) {
    EXPECT_FALSE(client.By.Sees("GuildInitialMenuPopup"));
    client.By.Enter();
  }
  client.By.Enter().WaitGone("TutorialAgainPopup").Wait("GuildInitialMenuPopup");
}
