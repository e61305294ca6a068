// The participants of a match, as the server sends them.
#include <gtest/gtest.h>

#include "game/deck/lineup.h"
#include "game/pvp/pvp_participants.h"
#include "tests/flow/client.h"

namespace {

const std::string Card = R"({"_id":"c1","character_card_id":10015,"exp":0,"level":9,"limitBreak":1,)"
                         R"("ability_1_level":2,"ability_2_level":3,"special_attack_level":4,)"
                         R"("overdrive_attack_level":1})";

std::string Side(const std::string& links, const std::string& more = "") {
  return R"([{"userCd":"7","id":2,"userName":"ホシ","achievementId":0,"level":5,"characters":[)" + Card +
         R"(],"deckSlots":[{"characterCd":"c1","linkCharacterCds":)" + links + R"(},{"characterCd":null}])" + more +
         "}]";
}

TEST(Participants, ComeFromTheRoomAsItSendsThem) {
  Client client;
  client.ToHome();
  const App::Scope scope(client.Game);
  const struct {
    const char *Links, *First, *Second;
  } rows[] = {{R"(["a",null,"b"])", "a", ""}, {R"([null,"b"])", "", "b"}, {"null", "", ""}, {"[]", "", ""}};
  for (const auto& row : rows) {
    const auto sides = ParticipantsFromRoom(Side(row.Links));
    ASSERT_EQ(sides.size(), 1) << row.Links;
    EXPECT_EQ(LinkOf(sides[0].Slots[0], 0), row.First) << row.Links;
    EXPECT_EQ(LinkOf(sides[0].Slots[0], 1), row.Second) << row.Links;
  }
  PvpParticipants side = ParticipantsFromRoom(Side("[]", R"(,"secretCards":[{"secret_card_id":"1"}])")).at(0);
  EXPECT_EQ(side.Id, 2);
  EXPECT_EQ(side.Rank, -1);
  EXPECT_EQ(side.AchievementName, "");
  EXPECT_EQ(side.League->LeagueType, MiscEnums::LeagueType::ALeague);
  PvpParticipants alone = side;
  alone.SecretCards.clear();
  side.Setup(), alone.Setup();
  ASSERT_EQ(side.OrganizableCharacters.size(), 1);
  EXPECT_EQ(side.OrganizableCharacters[0]->Level, 9);
  EXPECT_GT(side.OrganizableCharacters[0]->ViewDeckStats().Hp, alone.OrganizableCharacters[0]->ViewDeckStats().Hp)
      << "the collection of its player counts";
  const auto sent = ToRoomJson({side, side});
  EXPECT_EQ(ParticipantsFromRoom(sent).at(1).Slots[0].CharacterCd, "c1") << "and as we send them";

  const auto read = FromMessagePack<PvpParticipants>(
      "\x81\xA6userCd\xA1"
      "7");
  ASSERT_TRUE(read);
  EXPECT_EQ(read->UserCd, "7");
  EXPECT_EQ(read->Rank, 0);
}

TEST(ParticipantsSafety, WhatLacksSomethingIsNobody) {
  Client client;
  const App::Scope scope(client.Game);
  const std::string whole = Side("[]");
  for (const std::string key : {"userCd", "id", "userName", "achievementId", "level", "characters", "deckSlots", "_id",
                                "exp", "limitBreak", "overdrive_attack_level"}) {
    std::string damaged = whole;
    damaged.replace(damaged.find("\"" + key + "\""), key.size() + 2, "\"x\"");
    EXPECT_TRUE(ParticipantsFromRoom(damaged).empty()) << key;
  }
  for (const char* text : {"", "[", "{}", "[7]", "[[]]", "null", "[{\"userCd\":[]}]"})
    EXPECT_TRUE(ParticipantsFromRoom(text).empty()) << text;
}

}  // namespace
