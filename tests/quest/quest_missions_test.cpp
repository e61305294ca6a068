// A quest's mission is fulfilled exactly at the number in its text.
#include "game/battle/data/quest_missions.h"

#include <gtest/gtest.h>

#include "game/master/quest_rows.h"
#include "tests/flow/client.h"

namespace {

struct Deed {
  const char* Text;  // the text before its number
  void (*Do)(Battle& battle, int count);
};
const Deed Deeds[] = {
    {"倒れた人数", [](Battle& battle, int count) { battle.Tally.Downs = count; }},
    {"必殺技の使用回数", [](Battle& battle, int count) { battle.Tally.Overdrives = std::int16_t(count); }},
    {"最大コンボ数", [](Battle& battle, int count) { battle.Tally.LongestCombo = std::int16_t(count); }},
    {"スキル使用回数", [](Battle& battle, int count) { battle.Tally.Skills = std::int16_t(count); }},
    {"HP", [](Battle& battle, int percent) { battle.Hp[0][0] = percent * 10; }},
};

TEST(QuestMissions, AreWonByWhatTheirTextSays) {
  Client there;
  there.ToHome();
  const App::Scope scope(there.Game);
  const auto start = std::make_shared<BattleStart>();
  for (auto& team : start->Teams) team.push_back({.MaxHp = 1000});
  std::set<std::string> seen;
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    const auto texts = MissionTexts(episode.QuestEpId);
    const auto missions = MissionsOf(episode.QuestEpId);
    for (std::size_t i = 0; i < missions.size(); ++i) {
      const std::string& text = texts[i];
      if (!seen.insert(text).second) continue;
      SCOPED_TRACE(text);
      Battle battle(start);
      const auto wins = [&](bool usesFriend = false) {
        return std::ranges::count(ClearedMissionIds(episode.QuestEpId, &battle, usesFriend),
                                  missions[i]->MissionMainId) > 0;
      };
      if (text.starts_with("仲間")) {
        const bool with = text.find("しないで") == text.npos;
        EXPECT_TRUE(wins(with));
        EXPECT_FALSE(wins(!with));
      }
      for (const Deed& deed : Deeds) {
        if (!text.starts_with(deed.Text)) continue;
        const int count = std::atoi(text.c_str() + std::string_view(deed.Text).size());
        const bool isMost = text.find("以下") != text.npos;
        deed.Do(battle, count);
        EXPECT_TRUE(wins());
        deed.Do(battle, isMost ? count + 1 : count - 1);
        EXPECT_FALSE(wins());
      }
    }
  }
  for (const Deed& deed : Deeds)
    EXPECT_TRUE(std::ranges::any_of(seen, [&](const auto& text) { return text.starts_with(deed.Text); })) << deed.Text;
}

}  // namespace
