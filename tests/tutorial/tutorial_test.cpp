#include <gtest/gtest.h>

#include <regex>

#include "engine/scene/touch_router.h"
#include "game/master/title_rows.h"
#include "game/tutorial/lessons.h"
#include "tests/flow/client.h"
#include "tests/folder.h"

// A lesson without its text or its part would leave a new player with nothing to touch.
TEST(Tutorial, EveryLessonHasItsTextAndPointsAtSomething) {
  std::set<int> marks = {200, 201};  // set by lists: the last place of a team, and a card that can be chosen
  for (const auto& file : std::filesystem::directory_iterator(ContentFolder() / "layouts")) {
    const std::string text = ReadFile(file.path()).value();
    const std::regex mark("mark=\"(\\d+)\"");
    for (std::sregex_iterator found(text.begin(), text.end(), mark), end; found != end; ++found)
      marks.insert(std::stoi((*found)[1]));
  }
  Client client;
  App::Scope scope(client.Game);
  client.ToHome();  // the texts are master data
  for (const Lesson& lesson : Lessons()) {
    const std::string where = std::string(lesson.Place) + " at step " + std::to_string(lesson.Saved);
    if (lesson.Text > 0) EXPECT_TRUE(TutorialMap.Find(lesson.Text)) << where << ": text " << lesson.Text;
    if (lesson.Mark > 0) EXPECT_TRUE(marks.contains(lesson.Mark)) << where << ": mark " << lesson.Mark;
  }
}

// Whoever leaves at any step finds the way on at the next start.
TEST(Tutorial, GoesOnWhereItStood) {
  struct Case {
    int Step;
    const char* Sees;
  };
  for (const Case& now : {Case{0, "InGameScene"},
                          {130, "TextInputPopup"},
                          {140, "ようこそ、灯籠町へ！"},
                          {170, "新しい仲間が来てくれた！"},
                          {250, "tapGuide"},
                          {260, "大変！　また灯籠の火が消えているの。"},
                          {270, "大変！　また灯籠の火が消えているの。"},
                          {330, "tapGuide"},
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

// Does what the guide asks for, and between its lessons what there is to do.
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
    if (!_isAuto && by.Sees("InGamePvpUI.autoButton")) LetThemFight();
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
    const Node* node = There.By.Find(part);
    if (!node) return;
    const Point at = node->BoxOnScreen().Center();
    App::Scope scope(There.Game);
    for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, at});
  }

  Client& There;
  bool _isAuto = false;
};

}  // namespace

// From the name to the end of the guide. The player leaves every stretch of it several times, each time a bit later,
// answers get lost, and for a while Escape is pressed again and again.
TEST(Tutorial, WhoeverFollowsItArrives) {
  const Folder data, world;
  int step = TutorialConst::BattleEnd;
  for (int patience = 3; step < TutorialConst::FinishStep; patience *= 2) {
    ASSERT_LT(patience, 5000) << "nothing leads on from step " << step;
    Client client(data.Path, world.Path);
    client.Server->TutorialStep = step;
    client.Begin();
    client.By.Sleep(1);
    Newcomer newcomer(client);
    for (int i = 0; i < patience && client.Account().Info.TutorialStep == step; ++i) {
      if (i % 5 == 4) client.Server->Mishaps["*"] = {.Lost = true, .Times = 1};
      if (i < 120 && i % 3 == 1) client.By.Back();
      newcomer.GoOn();
    }
    if (client.Account().Info.TutorialStep == step) continue;
    step = client.Account().Info.TutorialStep;
    if (step == TutorialConst::Formed)
      EXPECT_NE(client.Account().Decks[0]->Slots[4].CharacterCd, "c2") << "nobody joined";
    patience = 3;
  }
}
