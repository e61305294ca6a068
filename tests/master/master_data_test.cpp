#include "game/master/master_data.h"

#include <gtest/gtest.h>

#include "game/core/server_timer.h"
#include "game/master/card_rows.h"
#include "game/master/consts.h"
#include "game/master/queries.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/master/update.h"

namespace {

struct MasterDataTest : testing::Test {
  MasterDataTest() { App::Get<ServerTimer>().SetServerTime("20240110120000"); }
  App Game{{.ByHand = true}};
  App::Scope Scope{Game};
};

TEST_F(MasterDataTest, RowsStayAndAHalfUpdateChangesNothing) {
  ASSERT_TRUE(Update({{"m_tag", R"([{"tag_id": 3, "tag_name": "早い"}, {"tag_id": 1, "tag_name": "強い"}])"}}));
  const TagModel* tag = TagMap.Find(3);
  ASSERT_TRUE(tag);
  EXPECT_EQ(TagMap.OrFirst(9).TagId, 3);
  EXPECT_FALSE(Update({{"m_tag", R"([{"tag_id": 4}])"}, {"m_ability", "no list"}}));
  EXPECT_TRUE(TagMap.Find(3) && !TagMap.Find(4));
  EXPECT_TRUE(Update({{"m_tag", R"([{"tag_id": 4}])"}}));
  EXPECT_TRUE(!TagMap.Find(3) && TagMap.Find(4));
  EXPECT_EQ(tag->TagName, "早い");
}

TEST_F(MasterDataTest, GroupsKeepTheOrderOfTheTable) {
  ASSERT_TRUE(Update({{"m_limit_break", R"([{"limit_break_id": 2, "limit_break_sheet": 2, "enemy_panel_num": 5},
                                           {"limit_break_id": 1, "limit_break_sheet": 1, "enemy_panel_num": 1},
                                           {"limit_break_id": 2, "limit_break_sheet": 1, "enemy_panel_num": 9},
                                           {"limit_break_id": 2, "limit_break_sheet": 2, "enemy_panel_num": 2}])"}}));
  const auto panels = LimitBreakMap.Find(2, 2);
  ASSERT_EQ(panels.size(), 2u);
  EXPECT_EQ(panels[0].EnemyPanelNum, 5);
  EXPECT_EQ(panels[1].EnemyPanelNum, 2);
  EXPECT_EQ(LimitBreakMap.Find(2).size(), 3u);
  EXPECT_TRUE(LimitBreakMap.Find(3).empty());
}

TEST_F(MasterDataTest, FeaturesOpenAtTheirDates) {
  EXPECT_EQ(PvpBattleTime(), 180);
  EXPECT_FALSE(CanGuildLiberate());
  ASSERT_TRUE(Update({
      {"m_const", R"([{"key": "pvp_battle_time", "value": 0}])"},
      {"m_const_string",
       R"([{"key": "guild", "value": "20240110115959"}, {"key": "league_a", "value": "20240110120000"},
                            {"key": "league_s", "value": ""}])"},
      {"m_league_event", R"([{"event_id": 1, "league_type": 1, "release_at": "20240103120000"},
                            {"event_id": 2, "league_type": 1, "release_at": "20240107120000"},
                            {"event_id": 3, "league_type": 1, "release_at": "20240108120000"}])"},
      {"m_customize_item", R"([{"customize_item_id": 1, "release_at": "20240110120000"},
                              {"customize_item_id": 2, "release_at": "20240110120001"}])"},
      {"m_character_card", R"([{"character_card_id": 1}, {"character_card_id": 2, "release_at": "20240110120000"},
                              {"character_card_id": 3, "release_at": "20240110115959"}])"},
  }));
  EXPECT_EQ(PvpBattleTime(), 0);
  EXPECT_TRUE(CanGuildLiberate());
  EXPECT_FALSE(CanLeagueLiberate(false) || CanLeagueLiberate(true));
  ASSERT_TRUE(FindCurrentPvpEvent(MiscEnums::LeagueType::ALeague));
  EXPECT_EQ(FindCurrentPvpEvent(MiscEnums::LeagueType::ALeague)->EventId, 2);
  EXPECT_EQ(GetReleasedCustomizeItems().size(), 1u);
  ASSERT_EQ(FetchValidMdCharacterCards().size(), 1u);
  EXPECT_EQ(FetchValidMdCharacterCards()[0]->CharacterCardId, 3);
}

TEST_F(MasterDataTest, ShopsRanksAndLinkPlaces) {
  ASSERT_TRUE(Update({
      {"m_shop",
       R"([{"shop_id": 1, "display_type": 1, "display_num": 10}, {"shop_id": 2, "display_type": 1, "display_num": 30},
                    {"shop_id": 3, "display_type": 1, "display_num": 20}, {"shop_id": 4, "display_type": 2}])"},
      {"m_user_rank", R"([{"user_rank": 1}, {"user_rank": 2, "add_link_slot": 1}, {"user_rank": 3},
                         {"user_rank": 4, "add_link_slot": 2}])"},
      {"m_league_rank", R"([{"league_rank_id": 1, "league_type": 1, "threshold_point": 100},
                           {"league_rank_id": 2, "league_type": 1, "threshold_point": 200},
                           {"league_rank_id": 3, "league_type": 1, "threshold_point": 300}])"},
  }));
  std::vector<int> order;
  for (const ShopModel* shop :
       GetSortedShops(ShopModel::DisplayTypes::Gem, [](const ShopModel& one) { return one.ShopId == 2; })) {
    order.push_back(shop->ShopId);
  }
  EXPECT_EQ(order, (std::vector{3, 1, 2}));
  EXPECT_EQ(GetUnlockedDeckLinkCount(3), 1);
  EXPECT_EQ(GetUnlockedDeckLinkLevel(1), 2);
  EXPECT_EQ(GetUnlockedDeckLinkLevel(3), 4);
  EXPECT_EQ(GetUnlockedDeckLinkLevel(4), 2147483647);
  for (const int place : {1, 2, 3}) {  // each place opens at the level that the screen names
    const int level = GetUnlockedDeckLinkLevel(place);
    EXPECT_GE(GetUnlockedDeckLinkCount(level), place);
    EXPECT_LT(GetUnlockedDeckLinkCount(level - 1), place);
  }
  EXPECT_EQ(TotalScoreOf(LeagueRankMap.Find(MiscEnums::LeagueType::ALeague)[2]), 300);
}

// Damaged files are downloaded again at the next start.
TEST(MasterDataCache, DamagedFilesAreDownloadedAgain) {
  const Folder data, world;
  const auto set = data.Path / "Masterdata/masterdata.bytes", versions = data.Path / "Masterdata/versions.bytes";
  const auto fetched = [&] {
    Client client(data.Path, world.Path);
    client.ToHome();
    EXPECT_TRUE(client.The<MasterData>().IsComplete());
    return std::ranges::count_if(client.Asked, [](const std::string& call) { return call.ends_with(".bytes"); });
  };
  EXPECT_EQ(fetched(), 83);
  EXPECT_EQ(fetched(), 0);
  std::filesystem::resize_file(set, std::filesystem::file_size(set) / 2);
  EXPECT_EQ(fetched(), 83);
  std::filesystem::remove(set);
  EXPECT_EQ(fetched(), 83);
  std::filesystem::remove(versions);
  EXPECT_EQ(fetched(), 83);
  EXPECT_EQ(fetched(), 0);
}

// Other versions of the program read these files, too.
TEST(MasterDataCache, FilesKeepTheirForm) {
  const Folder data;
  App app({.Data = data.Path, .ByHand = true});
  App::Scope scope(app);
  EXPECT_TRUE(App::Get<MasterData>().VersionsAsJson().starts_with(R"({"m_battle_config":-1,"m_battle_ship":-1,)"));
  ASSERT_TRUE(Update({{"m_battle_config", R"([{"key": 1, "value": 300}])"}}));
  const std::string set = *ReadFile(data.Path / "Masterdata/masterdata.bytes"),
                    versions = *ReadFile(data.Path / "Masterdata/versions.bytes");
  EXPECT_TRUE(set.starts_with(
      std::string("\xDE\x00\x58\xAFm_battle_config\x91\x82\xA3key\x01\xA5value\xCD\x01\x2C\xA9m_ng_word\xC0", 46)));
  EXPECT_TRUE(versions.starts_with(std::string("\xDE\x00\x53\xAFm_battle_config\x00\xADm_battle_ship\xFF", 35)));
}

// Refused rows are never used, and the stored ones stay valid.
TEST(MasterDataCache, StaysValidAfterARefusedUpdate) {
  const Folder data;
  const auto set = data.Path / "Masterdata/masterdata.bytes";
  const auto start = [&](auto then) {
    App app({.Data = data.Path, .ByHand = true});
    App::Scope scope(app);
    App::Get<MasterData>().LoadLocalMasters();
    then(App::Get<MasterData>());
  };
  start([](MasterData&) {
    ASSERT_TRUE(Update({{"m_tag", R"([{"tag_id": 3}])"}, {"m_series", R"([{"series_id": 5}])"}}));
  });
  start([](MasterData& master) {
    EXPECT_FALSE(Update({{"m_tag", R"([{"tag_id": 4}])"}, {"m_series", "no list"}}));
    master.SetMasters();
    EXPECT_TRUE(TagMap.Find(3) && !TagMap.Find(4) && SeriesMap.Find(5));
  });

  std::string bytes = *ReadFile(set);
  bytes.replace(bytes.find("\xA6tag_id\x03"), 8, "\xA6tag_id\xC1");
  ASSERT_TRUE(WriteFile(set, bytes));
  start([](MasterData& master) {
    EXPECT_EQ(master.VersionOf("m_tag"), -1);
    master.LoadLocalMasters();  // as on the return to the title
    EXPECT_EQ(master.VersionOf("m_tag"), -1);
    EXPECT_EQ(master.VersionOf("m_series"), 0);
  });
}

TEST(MasterDataCache, AFullDiskDoesNotKeepAnyoneOut) {
  const Folder data;
  std::filesystem::create_directories(data.Path / "Masterdata/masterdata.bytes/taken");
  Client client(data.Path);
  client.ToHome();
}

// When the version check fails, the game uses its stored tables.
TEST(MasterDataCache, IsUsedWhenTheVersionCheckFails) {
  const Folder data, world;
  Client(data.Path, world.Path).ToHome();
  Client client(data.Path, world.Path);
  client.Server->Mishaps["master/getVersions"] = Mishap::From("code=1004");
  client.ToHome();
}

}  // namespace
