// The fights of all episodes are lively, and fair for players with cards of the episode's level.
#include <gtest/gtest.h>

#include <map>

#include "game/battle/build/pvp_battle.h"
#include "game/pvp/pvp_participants.h"
#include "server/battles.h"
#include "tests/fight/stories.h"
#include "tests/master/update.h"

namespace {

struct Stories : testing::Test {
  Stories() { LoadTables(); }
  App Game{{.ByHand = true}};
  App::Scope Scope{Game};
};

TEST_F(Stories, AreWonByThoseWhoTry) {
  constexpr unsigned count = 20;
  float seconds = 0, idle = 0;
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    const Cards cards = CardsFor(LevelOf(episode));
    unsigned won = 0;
    for (const Played& battle : PlayEpisode(episode, cards, 5, count)) {
      won += battle.Winner == 0;
      seconds += battle.Seconds;
      idle += battle.Idle;
    }
    EXPECT_GE(won, count * 3 / 4) << episode.QuestEpId;
    for (const Played& battle : PlayEpisode(episode, cards, 0, 2))
      EXPECT_NE(battle.Winner, 0) << episode.QuestEpId << ": nobody fought";
  }
  EXPECT_LT(idle / seconds, 0.25f) << "of the time nobody strikes";
}

// The server refuses wins that come too soon. Even the strongest cards must not be faster than that.
TEST_F(Stories, AreNotWonSoonerThanTheServerBelieves) {
  constexpr int Conclusion = 75;  // steps shown after the end, when the result is already sent
  const Cards veterans = CardsFor(100);
  auto& timer = App::Get<ServerTimer>();
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    const Played battle = Play(BuildStory(episode, veterans).Start, 1, true);
    const std::string since = timer.ToString();
    timer.MoveOn(double(int(battle.Inputs.size()) - Conclusion) / 30);
    EXPECT_TRUE(battle.Winner != 0 || TookItsTime(since, QuestBattleMap.Find(episode.QuestBattleId).size()))
        << episode.QuestEpId << " in " << battle.Inputs.size() << " steps";
  }
}

// Both players choose from the same cards, so no card may decide the match.
TEST_F(Stories, AnExhibitionIsFairWhoeverIsChosen) {
  constexpr unsigned count = 40;
  const Cards cards = ExhibitionCards(true);
  std::map<const UserCharacterModel*, double> won;
  for (const auto& left : cards) {
    for (const auto& right : cards) {
      const auto start = BuildPvpBattle({.PlayerCharacters = {left}, .OpponentCharacters = {right}}).Start;
      for (auto& team : start->Teams) team[0].Ai = HandOf(4);
      for (const Played& battle : PlayAll(left == right ? 0 : count, [&](unsigned seed) { return Play(start, seed); }))
        won[(battle.Winner == 0 ? left : right).get()] += 0.5 / double(count * (cards.size() - 1));
    }
  }
  for (const auto& [card, share] : won) EXPECT_NEAR(share, 0.5, 0.12) << card->Name();
}

// An ordinary hand wins more than half, and everybody finds an equal: beginners the first rival, masters the second.
TEST_F(Stories, AnExhibitionAgainstTheComputerIsFair) {
  constexpr unsigned count = 200;
  const Cards own = ExhibitionCards(true), rivals = ExhibitionCards(false);
  const auto share = [&](int hand, const Cards& players, const Cards& opponents) {
    const auto start = BuildPvpBattle({.PlayerCharacters = players, .OpponentCharacters = opponents}).Start;
    for (FighterData& fighter : start->Teams[0]) fighter.Ai = HandOf(hand);
    const auto played = PlayAll(count, [&](unsigned seed) { return Play(start, seed); });
    return double(std::ranges::count(played, 0, &Played::Winner)) / count;
  };
  EXPECT_NEAR(share(3, {own[0], own[1], own[2]}, rivals), 0.65, 0.2);
  for (const auto& [hand, rival] : {std::pair{2, 0}, {5, 1}, {3, 2}}) {
    double won = 0;
    for (const auto& card : own) won += share(hand, {card}, {rivals[std::size_t(rival)]}) / double(own.size());
    EXPECT_NEAR(won, 0.6, 0.25) << "hand " << hand;
  }
}

using StoriesSafety = Stories;

// Any number in the tables gives a battle that can be computed.
TEST_F(StoriesSafety, AbsurdNumbersDoNoHarm) {
  const Cards cards = CardsFor(20);
  for (const char* number : {"0", "-1", "2147483647", "-2147483648", "40000"}) {
    const auto row = [&](std::string text) {
      for (std::size_t at; (at = text.find('#')) != text.npos;) text.replace(at, 1, number);
      return "[" + text + "]";
    };
    ASSERT_TRUE(Update(
        {{"m_enemy",
          row(R"({"enemy_id":1,"card_appearance_id":1191,"enemy_level":#,"ability_id_1":1,"normal_attack_id":1,)"
              R"("special_attack_id":1,"overdrive_attack_id":1,"special_attack_recast_time":#,"special_attack_level":#,)"
              R"("ability_id_1_level":#,"hp":#,"atk":#,"def":#,"boost_scale_factor":#,"boost_time":#,)"
              R"("guts_receive_damage":#})")},
         {"m_attack",
          row(R"({"attack_id":1,"motion_count":1,"hit_count":#,"min_damage":#,"max_damage":#,"boost_scale_base":#,)"
              R"("guard_damage_factor":#,"add_skill_id":1,"ai_action_trigger_after":1,"ai_action_trigger_inter":1,)"
              R"("ai_frequency_normal":#,"ai_frequency_boost":#,"ai_distance":#})")},
         {"m_ai_level", row(R"({"ai_level_id":1,"response_probability":#,"combo_probability":#,)"
                            R"("before_action_delay_normal":#,"after_action_delay_normal":#})")},
         {"m_battle_config", row(R"({"key":9,"value":#})")},
         {"m_quest_battle", row(R"({"quest_battle_id":1,"wave_num":1,"enemy_id":1,"ai_level_id":1})")},
         {"m_quest_ep", row(R"({"quest_ep_id":1,"quest_battle_id":1,"battle_time":60})")}}));
    for (const Played& battle : PlayEpisode(QuestEpisodeMap.OrFirst(1), cards, 5, 3))
      EXPECT_TRUE(battle.Ended) << number;
  }
}

}  // namespace
