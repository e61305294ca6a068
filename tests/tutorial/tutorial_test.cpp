#include <gtest/gtest.h>

#include <regex>

#include "game/master/title_rows.h"
#include "game/tutorial/lessons.h"
#include "tests/flow/client.h"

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
