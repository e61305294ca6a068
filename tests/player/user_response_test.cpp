#include "game/player/user_response.h"

#include "game/core/diff.h"
#include "game/player/user_info_model.h"
#include "game/player/user_item_model.h"

#include <gtest/gtest.h>

// Client and server share the record types, so a mistake there would not show. This test has the bytes of a real
// answer.
TEST(UserResponse, IsReadAsTheServerSendsIt) {
  constexpr std::string_view bytes =
      "\x84\xaasystemDate\xae"
      "20260102030405\xa4user\x84\xa4gold\x05\xa5level\xc0\xa7message\xa0\xa9"
      "creditSet\x82\xa6unused\x03\xa7item_id\xff"
      "\xa5items\x82\xa3upd\x91\x82\xa7item_id\xcd\x0f\xa4\xa5"
      "count\x07\xa3"
      "del\xc0\xabmaintenance\x80";
  const auto answer = FromMessagePack<UserUpdateNameResponse>(bytes);
  ASSERT_TRUE(answer);
  EXPECT_EQ(answer->SystemDate, "20260102030405");
  EXPECT_TRUE(answer->Maintenance);  // an empty object counts as present
  EXPECT_EQ(answer->Items->Updated->at(0)->ItemId, 4004);
  EXPECT_EQ(answer->Items->Updated->at(0)->Count, 7);
  EXPECT_FALSE(answer->Characters);

  UserInfoModel held;
  held.level = 12;
  held.message = "hello";
  held.TutorialStep = 440;
  Merge(held, *answer->Info);
  EXPECT_EQ(held.Gold(), 5);
  EXPECT_EQ(held.Level(), 12);
  EXPECT_EQ(held.message, "");
  EXPECT_EQ(held.TutorialStep, 440);
  EXPECT_EQ(held.UserCreditSet->SubscriptionItemId, -1);
}

TEST(UserResponse, IsWrittenWithItsOwnKeysFirst) {
  const std::string json = ToJson(UserUpdateNameResponse{});
  std::size_t at = 0;
  for (const char* key :
       {"userName", "exchanges", "libraries", "config", "user", "characters", "items", "quests", "decks",
        "customizeItems", "loginBonus", "systemDate", "userNotice", "maintenance", "appVersion"}) {
    const std::size_t next = json.find('"' + std::string(key) + "\":");
    ASSERT_NE(next, std::string::npos) << key;
    EXPECT_GE(next, at) << key;
    at = next;
  }
}
