// The scenes of the story: their files, and how they are played.
#include <gtest/gtest.h>

#include <set>

#include "game/core/collections.h"
#include "game/core/scene_names.h"
#include "game/gui/dialogs.h"
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"
#include "game/master/quest_rows.h"
#include "game/quest/show/adventure_view.h"
#include "tests/flow/client.h"

namespace {

TEST(Scene, IsReadWithBothKindsOfColonAndBlank) {
  const auto cues = ReadScene(
      "title 消えた 灯り\n"
      "# a remark\n"
      "place night town 33; lamps 9; enter フワリ right 1192\n"
      "フワリ　gasp：火の：用心\n"
      "    {you}　は？\n"
      "pause 0.5\n",
      "x");
  ASSERT_EQ(cues.size(), 6u);
  EXPECT_EQ(cues[0].Text, "消えた 灯り");
  EXPECT_EQ(cues[1].Text, "scene/night/town/33");
  EXPECT_EQ(cues[3].Number, 1192);
  EXPECT_EQ(cues[4].Who + "|" + cues[4].Look + "|" + cues[4].Text, "フワリ|gasp|火の：用心\n{you} は？");
  EXPECT_FLOAT_EQ(cues[5].Seconds, 0.5f);
}

TEST(Scene, AFaultNamesItsLine) {
  for (const char* line : {"dance アカリ", "lamps 10", "lamps", "enter アカリ above", "pause long", "face アカリ angry",
                           "だれもいない", "アカリ angry: え？", "    つづき"}) {
    try {
      ReadScene("title 灯り\n" + std::string(line), "1001-before");
      ADD_FAILURE() << line;
    } catch (const SceneFault& fault) {
      EXPECT_TRUE(std::string(fault.what()).starts_with("1001-before:2: ")) << fault.what();
    }
  }
}

// Each scene in the tables has a file, all characters in it exist, and the fight after it is against one of them.
TEST(Scene, AllFilesAreSound) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  std::set<std::string> named;
  for (const QuestAdvModel& row : QuestAdvMap) {
    named.insert(row.StoryTitlePath);
    const auto text = ReadFile(ContentFolder() / "scenes" / (row.StoryTitlePath + ".txt"));
    ASSERT_TRUE(text) << row.StoryTitlePath;
    std::set<int> there;
    for (const SceneCue& cue : ReadScene(*text, row.StoryTitlePath)) {
      const CharacterModel* who = FindBy(CharacterMap, &CharacterModel::CharacterShortName, cue.Who);
      if (!cue.Who.empty()) EXPECT_TRUE(who) << row.StoryTitlePath << ":" << cue.Line << " " << cue.Who;
      if (cue.Number > 1000) EXPECT_TRUE(CharacterSeriesAppearanceMap.Find(cue.Number)) << cue.Number;
      if (who) there.insert(who->CharacterId);
    }
    if (row.AdvType != QuestEnums::AdvType::BeforeInGame) continue;
    const auto isThere = [&](const QuestBattleModel& wave) {
      const int look = EnemyMap.OrFirst(wave.EnemyId).CardAppearanceId;
      const int series = CharacterSeriesAppearanceMap.OrFirst(look).CharacterSeriesId;
      return there.contains(CharacterSeriesMap.OrFirst(series).CharacterId);
    };
    EXPECT_TRUE(std::ranges::any_of(QuestBattleMap.Find(QuestEpisodeMap.OrFirst(row.QuestEpId).QuestBattleId), isThere))
        << row.StoryTitlePath << " does not show who is fought after it";
  }
  for (const auto& file : std::filesystem::directory_iterator(ContentFolder() / "scenes"))
    EXPECT_TRUE(named.contains(file.path().stem().string())) << file.path().filename() << " is never told";
}

struct Listener : Manager {
  Task<> Hear(int episode, QuestEnums::AdvType type) {
    co_await PlayAdv(episode, type);
    ++Heard;
  }
  int Heard = 0;
};

TEST(Scene, GoesOnByTapsOrIsSkippedAndEndsOnce) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  auto& listener = App::Get<Listener>();
  listener.Run(listener.Hear(424242, QuestEnums::AdvType::Epilogue));
  EXPECT_EQ(listener.Heard, 1) << "no scene, no waiting";
  listener.Run(listener.Hear(1425, QuestEnums::AdvType::Epilogue));
  client.By.Wait("AdventureView.firstLine").Sleep(3);
  EXPECT_EQ(client.By.Read("AdventureView.speaker"), "灯守アカリ");
  const std::string first = client.By.Read("AdventureView.firstLine");
  client.By.Enter().Enter().Sleep(5);
  EXPECT_NE(client.By.Read("AdventureView.firstLine"), first);
  client.By.Tap("skipButton").WaitGone("AdventureView").Wait("userName");
  listener.Run(listener.Hear(1001, QuestEnums::AdvType::BeforeInGame));  // played over the current screen
  client.By.Wait("AdventureView.autoButton").Tap("autoButton");
  EXPECT_EQ(client.By.Read("autoButton"), "オートON");
  client.By.Wait("firstLine");
  listener.Run(Tell("お知らせ", "プレゼントが届きました。"));
  const std::string line = client.By.Wait("MessagePopup").Read("firstLine");
  client.By.Sleep(15);
  EXPECT_EQ(client.By.Read("firstLine"), line) << "nothing is missed below a window";
  client.By.Tap("MessagePopup.closeButton");
  client.By.Sleep(90).WaitGone("AdventureView");
  EXPECT_EQ(listener.Heard, 3);
  EXPECT_EQ(FrontScene(), SceneNames::Mypage);
}

TEST(Scene, WhoTapsOnWaitsForNoPause) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  auto& listener = App::Get<Listener>();
  listener.Run(listener.Hear(1011, QuestEnums::AdvType::BeforeInGame));  // has six seconds of pauses
  client.By.Wait("AdventureView.firstLine").Rest = 0;
  const double begin = client.Game.Now();
  while (listener.Heard == 0 && client.Game.Now() < begin + 60) client.By.Enter();
  EXPECT_LT(client.Game.Now() - begin, 4);
}

// With auto play each scene of the tables plays from its first word to its last, without a tap.
TEST(Scene, EachIsToldToItsEnd) {
  constexpr double longest = 600;
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  auto& listener = App::Get<Listener>();
  int told = 0;
  for (const QuestAdvModel& row : QuestAdvMap) {
    listener.Run(listener.Hear(row.QuestEpId, row.AdvType));
    if (told++ == 0) client.By.Tap("AdventureView.autoButton");  // it stays on for the next scenes
    const double until = client.Game.Now() + longest;
    while (listener.Heard < told && client.Game.Now() < until) client.Game.Step(0.1f);
    ASSERT_EQ(listener.Heard, told) << row.StoryTitlePath << " stops at " << client.By.Read("AdventureView.firstLine");
  }
  EXPECT_GT(told, 0);
}

}  // namespace
