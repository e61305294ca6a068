// The rules of teams, without a screen. Each letter stands for a card. 10111 to 10124 are cards of one character, and
// 10111 and 10112 have the same appearance, as have 10412 and 10423 of another character.
#include <gtest/gtest.h>

#include "game/character/card_make.h"
#include "game/core/status.h"
#include "game/deck/auto_formation.h"
#include "game/deck/deck_text.h"
#include "game/deck/formation_selection.h"
#include "game/deck/lineup.h"
#include "game/master/quest_rows.h"
#include "tests/flow/client.h"

namespace {

struct LineupTest : testing::Test {
  LineupTest() {
    Game.ToHome();
    const std::pair<char, int> cards[] = {{'a', 10111}, {'A', 10112}, {'b', 10124}, {'k', 10412},
                                          {'K', 10423}, {'r', 10512}, {'d', 10313}, {'g', 10612},
                                          {'h', 10713}, {'n', 11112}, {'m', 11213}};
    for (const auto& [name, id] : cards) {
      Cards[name] = std::make_shared<UserCharacterModel>(CreateCharacter({.CardId = id, .Level = 10}));
      Cards[name]->ObjectCd = name;
    }
  }
  Lineup::Card Of(char name) { return name == '-' ? nullptr : Cards.at(name).get(); }
  // Reads a team from text: "kr- d-- ---" are three members with two links each.
  Lineup Team(std::string_view text) {
    Lineup team;
    for (std::size_t i = 0; i < DeckMaxSlots && i * 4 < text.size(); ++i) {
      team.Places[i].Member = Of(text[i * 4]);
      team.Places[i].Links = {Of(text[i * 4 + 1]), Of(text[i * 4 + 2])};
    }
    return team;
  }
  static std::string Write(const Lineup& team) {
    std::string text;
    const auto name = [](Lineup::Card card) { return card ? card->ObjectCd : "-"; };
    for (const Lineup::Place& place : team.Places)
      text += (text.empty() ? "" : " ") + name(place.Member) + name(place.Links[0]) + name(place.Links[1]);
    return text;
  }
  // The new team, with "?" in front when the player is asked first. For a refusal, the dialog's title.
  static std::string Result(const LineupChange& change) {
    if (change.Kind == LineupChange::Refused) return change.Title;
    return (change.Kind == LineupChange::AsksFirst ? "?" : "") + Write(change.After).substr(0, 11);
  }
  Client Game;
  App::Scope Scope{Game.Game};
  std::map<char, std::shared_ptr<UserCharacterModel>> Cards;
};

TEST_F(LineupTest, ACardTakesThePlaceOfAMember) {
  struct Case {
    std::string_view Team;
    std::size_t Place;
    char Card;
    std::string_view Result;
  };
  for (const Case& one :
       {Case{"a-- k-- ---", 2, 'r', "a-- k-- r--"}, Case{"a-- k-- ---", 1, 'r', "a-- r-- ---"},
        Case{"a-- k-- ---", 2, 'b', "チーム編成エラー"},  // the same character with another appearance
        Case{"a-- k-- ---", 0, 'b', "b-- k-- ---"},       // but it may replace that card
        Case{"a-- kr- ---", 0, 'k', "k-- ar- ---"},       // two members are exchanged
        Case{"a-- kA- ---", 0, 'k', "チーム編成エラー"},  // not onto a link of the same look
        Case{"a-- kr- ---", 2, 'r', "?a-- k-- r--"},      // a link becomes a member
        Case{"a-- kr- ---", 2, 'k', "?a-- --- k--"},      // the old place loses its links
        Case{"a-- k-- ---", 2, 'k', "a-- --- k--"}, Case{"a-- k-- ---", 2, 'a', "編成エラー"},
        Case{"a-- k-- ---", 0, '-', "編成エラー"},  // a team needs a leader
        Case{"a-- kr- ---", 1, '-', "a-- --- ---"}}) {
    EXPECT_EQ(Result(PlanMember(Team(one.Team), one.Place, Of(one.Card))), one.Result) << one.Team << one.Card;
  }
}

TEST_F(LineupTest, ACardIsLinked) {
  struct Case {
    std::string_view Team;
    std::size_t Place, Link;
    char Card;
    std::string_view Result;
  };
  for (const Case& one :
       {Case{"a-- k-- ---", 0, 0, 'r', "ar- k-- ---"}, Case{"a-- k-- ---", 0, 1, 'b', "a-b k-- ---"},
        Case{"a-- k-- ---", 0, 0, 'A', "変更不可"}, Case{"a-- k-- ---", 0, 0, 'a', "変更不可"},
        Case{"kaA d-- ---", 0, 0, 'A', "kAa d-- ---"},       // the two links are exchanged
        Case{"ka- d-- ---", 0, 1, 'A', "リンク編成エラー"},  // two links with the same appearance
        Case{"ka- d-- ---", 0, 0, 'A', "kA- d-- ---"},       // but one may replace the other
        Case{"ar- k-- ---", 1, 0, 'r', "?a-- kr- ---"}, Case{"a-- kr- ---", 0, 0, 'k', "?ak- --- ---"},
        Case{"a-- k-- ---", 1, 0, 'a', "リンク編成エラー"},  // the leader cannot become a link
        Case{"ar- k-- ---", 0, 0, '-', "a-- k-- ---"}}) {
    EXPECT_EQ(Result(PlanLink(Team(one.Team), one.Place, one.Link, Of(one.Card))), one.Result) << one.Team << one.Card;
  }
}

TEST_F(LineupTest, AFaultyTeamIsKnown) {
  const std::tuple<std::string_view, int, int> cases[] = {
      {"--- --- ---", 0, 0},
      {"ar- k-g ---", 7, 0},
      {"ar- k-g ---", 6, Status::DeckParameterInvalid},  // the seventh place is the second link of the second member
      {"a-- r-- k--", 0, 0},
      {"a-- b-- ---", 9, Status::DeckDuplicateCardInADeck},
      {"a-- kr- r--", 9, Status::DeckDuplicateCardInADeck},
      {"aA- k-- ---", 9, Status::DeckParameterInvalid},
      {"a-- -r- ---", 9, Status::DeckParameterInvalid},
      {"--- k-- ---", 9, Status::DeckParameterInvalid}};
  for (const auto& [team, unlocked, fault] : cases) EXPECT_EQ(FaultOf(Team(team), unlocked), fault) << team;
}

// For any set of cards, the proposed team keeps the rules. It has to be ready within one frame.
TEST_F(LineupTest, TheProposedTeamKeepsTheRules) {
  std::vector<std::shared_ptr<UserCharacterModel>> cards;
  for (int i = 0; cards.size() < 3000; ++i) {
    for (const CharacterCardModel& row : CharacterCardMap) {
      cards.push_back(std::make_shared<UserCharacterModel>(
          CreateCharacter({.CardId = row.CharacterCardId, .Level = 1 + (i * 7 + row.CharacterCardId) % 20})));
      cards.back()->ObjectCd = std::to_string(cards.size());
    }
  }
  for (const int unlocked : {0, 3, 7, 10}) {
    const Lineup team = ProcessAutoFormation(cards, unlocked);
    ASSERT_EQ(team.Count(), 5);
    EXPECT_EQ(team.Places[0].Member->Style(), CharacterEnums::Style::Attack);
    EXPECT_EQ(FaultOf(team, unlocked), 0);
    int links = 0;
    for (const Lineup::Place& place : team.Places) links += bool(place.Links[0]) + bool(place.Links[1]);
    EXPECT_EQ(links, unlocked);
  }
  const std::shared_ptr<UserCharacterModel> two[] = {Cards['a'], Cards['b']}, supporter[] = {Cards['r']};
  EXPECT_EQ(ProcessAutoFormation(two, 10).Count(), 1) << "one character";
  EXPECT_EQ(ProcessAutoFormation(supporter, 10).Count(), 0) << "nobody to lead";
}

// The proposed team can fight wherever any team of these cards can: it has as many fighters as possible, and fits a
// quest for five.
TEST_F(LineupTest, AnyBoxOfCardsGivesATeamThatMayFight) {
  std::mt19937 random(7);
  const auto fights = [](const auto& card) { return card->Style() != CharacterEnums::Style::Support; };
  for (int round = 0; round < 300; ++round) {
    std::vector<std::shared_ptr<UserCharacterModel>> box;
    std::set<int> fighters, everybody;
    bool hasLeader = false;
    for (std::size_t size = 1 + random() % 14; box.size() < size;) {
      const auto& row = CharacterCardMap.All()[random() % CharacterCardMap.All().size()];
      const int level = 1 + int(random() % 60);
      box.push_back(
          std::make_shared<UserCharacterModel>(CreateCharacter({.CardId = row.CharacterCardId, .Level = level})));
      box.back()->ObjectCd = std::to_string(box.size());
      everybody.insert(box.back()->CharacterMaster().CharacterId);
      if (fights(box.back())) fighters.insert(box.back()->CharacterMaster().CharacterId);
      hasLeader |= box.back()->Style() == CharacterEnums::Style::Attack;
    }
    if (!hasLeader) continue;
    const Lineup team = ProcessAutoFormation(box, 10);
    FormationSelection quest(1001);
    std::size_t fighting = 0;
    for (const Lineup::Place& place : team.Places) {
      if (!place.Member) continue;
      fighting += fights(place.Member);
      if (fighters.size() >= FightersOfSide) EXPECT_FALSE(quest.WhyNot(place.Member)) << round;
      quest.Add(place.Member);
    }
    EXPECT_GE(fighting, std::min(fighters.size(), FightersOfSide)) << round;
    EXPECT_EQ(std::size_t(team.Count()), std::min(everybody.size(), DeckMaxSlots)) << round;
  }
}

TEST_F(LineupTest, TeamsAreSentAsText) {
  UserDeckModel deck;
  deck.DeckId = 2;
  deck.DeckName = "隊\"𠮷";
  deck.Slots.resize(2);
  deck.Slots[0] = {"c1", {"", "c7"}};
  deck.ForLeagueA = true;
  EXPECT_EQ(WriteDecks({std::make_shared<UserDeckModel>(deck)}),
            R"({"2":{"deckName":"\u968a\"\ud842\udfb7","deckId":"2","slots":[)"
            R"({"characterCd":"c1","linkCharacterCds":[null,"c7"]},)"
            R"({"characterCd":null,"linkCharacterCds":[null,null]}],"forLeagueA":"true","forLeagueS":"false"}})");
}

// Episode 1001 takes five cards, at most two of them as supporters.
TEST_F(LineupTest, AQuestSaysWhoMayFight) {
  FormationSelection selection(1001);
  const auto refusal = [&](char card) {
    const auto reason = selection.WhyNot(Of(card));
    return reason ? reason->Title : "";
  };
  EXPECT_EQ(selection.Advice(), "あと<color=red>5人</color>選択してください。");
  for (const char card : {'a', 'r', 'm'}) {
    EXPECT_EQ(refusal(card), "");
    selection.Add(Of(card));
  }
  EXPECT_EQ(refusal('b'), "選択エラー") << "fights already, in other clothes";
  EXPECT_TRUE(selection.IsMasked(Of('b')));
  EXPECT_EQ(refusal('K'), "サポートキャラクター選択不可");
  selection.Add(Of('k'));
  EXPECT_FALSE(selection.IsReady());
  selection.Add(Of('g'));
  EXPECT_TRUE(selection.IsReady());
  EXPECT_EQ(refusal('d'), "出撃キャラクター選択済");
  selection.Remove(Of('a'));
  EXPECT_FALSE(selection.IsMasked(Of('b')));
  EXPECT_EQ(selection.TurnOf(Of('g')), 4);
}

}  // namespace
