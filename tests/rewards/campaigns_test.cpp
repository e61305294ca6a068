// The server gives what a campaign's mark promises.
#include <gtest/gtest.h>

#include <set>

#include "engine/base/format.h"
#include "game/quest/quest_rules.h"
#include "game/quest/quest_screens.h"
#include "game/rewards/show/campaign_popups.h"
#include "server/battles.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

using enum CampaignEnums::Type;

namespace {

constexpr int Main = 1001, Daily = 2002, Descendent = 3001, Medal = 4001, Steps = 6001;
constexpr int AllSeries[] = {Main, Daily, Descendent, Medal, Steps};

struct CampaignsTest : testing::Test {
  CampaignsTest() {
    There.ToHome();
    std::string open;
    for (const int series : {Main, 1002, Daily, 20005, Descendent, Medal, Steps})
      open += Format(R"({1}{{"quest_id":{0}}})", series, open.empty() ? "" : ",");
    EXPECT_TRUE(Update({{"m_quest_schedule", "[" + open + "]"}}));
  }
  void Run(const std::string& rows) { ASSERT_TRUE(Update({{"m_campaign", "[" + rows + "]"}})); }
  void Run(CampaignEnums::Type kind, int series, const std::string& more = "") {
    Run(Format(R"({{"campaign_id":1,"campaign_type":{0},"target_quest_series_id":{1},"campaign_value":2000,)"
               R"("m_target_group_id":-1,"target_item":6001{2}}})",
               int(kind), series, more));
  }
  // The server's result for a win in a series, always with the same three cards.
  BattleResultModel Win(int series) {
    QuestEpModel episode;
    for (const QuestEpModel& one : QuestEpisodeMap) {
      if (SeriesOf(one.QuestEpId).QuestSeriesId == series && one.CharacterExp > 0) episode = one;
    }
    episode.OverDriveInspireLotteryScaleFactor = 500;  // doubled, it is certain
    episode.QuestClearRewardGroupId = 1;
    EXPECT_TRUE(Update(
        {{"m_quest_clear_reward_group",
          R"([{"quest_clear_reward_group_id":1,"content_type":4,"content_id":6001,"content_amount":10,"quest_clear_reward_lottery_scale_factor":1000},)"
          R"({"quest_clear_reward_group_id":1,"content_type":1,"content_id":10111,"content_amount":1,)"
          R"("quest_clear_reward_lottery_scale_factor":500}])"}}));
    Account player = There.Account();
    for (auto& card : player.Characters) card = std::make_shared<UserCharacterModel>(*card);
    for (const auto& card : player.Characters) card->overdriveAttackLevel = 1;
    player.Fighters = {player.Characters[0]->ObjectCd, player.Characters[1]->ObjectCd, player.Characters[2]->ObjectCd};
    player.BattleCampaigns = IdsOf(CampaignsOf(QuestSeriesMap.OrFirst(series)));
    const std::map<std::string, std::string> form;
    CallContext context{*There.Server, player, form};
    const int exp = player.Characters[0]->Exp;
    BattleResultModel result;
    Grow(context, episode, result);
    Learned = player.Characters[0]->Exp - exp;
    DrawRewards(context, episode, true, result);
    return result;
  }
  int Learned = 0;
  Client There;
  App::Scope Scope{There.Game};
};

// Each kind of campaign applies to some series. Only there it is marked and has an effect.
TEST_F(CampaignsTest, MarksAndRewardsFollowOneTable) {
  struct Case {
    CampaignEnums::Type Kind;
    std::set<int> Series;
    int (*Given)(const CampaignsTest&, const BattleResultModel&);
  };
  const auto gold = [](const CampaignsTest&, const BattleResultModel& one) { return one.AddGold; };
  const auto playerExp = [](const CampaignsTest&, const BattleResultModel& one) { return one.AddUserExp; };
  const auto cardExp = [](const CampaignsTest& test, const BattleResultModel&) { return test.Learned; };
  const auto items = [](const CampaignsTest&, const BattleResultModel& one) { return one.ClearRewards.front().Amount; };
  const Case cases[] = {{QuestMarcaUp, {Main, Daily}, gold},
                        {QuestPlayerExpUp, {Main, Daily}, playerExp},
                        {QuestCharacterExpUp, {Daily}, cardExp},
                        {QuestRewardItemDropNumUp, {Main, Daily, Descendent, Medal, Steps}, items},
                        {QuestCardDropRateUp, {Descendent}, nullptr},
                        {QuestInspireRateUp, {Main, Daily, Descendent}, nullptr},
                        {LeagueRewardItemDropNumUp, {}, nullptr},
                        {TrainingExpUp, {}, nullptr}};
  for (const int series : AllSeries) {
    Run("");
    const BattleResultModel plain = Win(series);
    const int learned = Learned;
    for (const auto& [kind, counts, given] : cases) {
      const std::string what = Format("kind {0} in {1}", kind, series);
      Run(kind, series);
      EXPECT_EQ(!CampaignsOf(QuestSeriesMap.OrFirst(series)).empty(), counts.contains(series)) << what;
      EXPECT_EQ(HasCampaign(QuestSeriesMap.OrFirst(series).QuestCategory), counts.contains(series)) << what;
      const BattleResultModel more = Win(series);
      if (kind == QuestInspireRateUp && counts.contains(series))
        EXPECT_EQ(more.InspiredCharacterCds.size(), 3u) << what;
      if (!given) continue;
      const int now = given(*this, more);
      Learned = learned;
      const int before = given(*this, plain);
      EXPECT_GT(before, 0) << what;
      EXPECT_EQ(now, before * (counts.contains(series) ? 2 : 1)) << what;
    }
  }
}

TEST_F(CampaignsTest, SomeCountOnlyForTheirSeriesItemLeagueOrCards) {
  const QuestSeriesModel &medal = QuestSeriesMap.OrFirst(Medal), &other = QuestSeriesMap.OrFirst(1002);
  Run(QuestMarcaUp, Main);
  EXPECT_FALSE(CampaignsOf(other).empty()) << "the main story is one";
  Run(QuestCharacterExpUp, 20005);
  EXPECT_TRUE(CampaignsOf(QuestSeriesMap.OrFirst(Daily)).empty()) << "another daily quest";
  Run(QuestRewardItemDropNumUp, Medal, R"(,"close_at":"20240101000000")");
  EXPECT_TRUE(CampaignsOf(medal).empty()) << "over";

  // ヒバナ belongs to group 16, アカリ does not. Each card of the group adds a fifth.
  const CharacterCardModel &hibana = CharacterCardMap.OrFirst(10714), &akari = CharacterCardMap.OrFirst(10112);
  Run(QuestRewardItemDropNumUp, Medal, R"(,"m_target_group_id":16,"campaign_value":1200)");
  EXPECT_EQ(DropBonusOf(hibana, medal), 20);
  EXPECT_EQ(DropBonusOf(akari, medal), 0);
  EXPECT_EQ(Raise(10, ItemRate(CampaignsOf(medal), 6001, {&hibana, &akari, &hibana})), 14);
  EXPECT_EQ(ItemRate(CampaignsOf(medal), 6002, {&hibana}), 1);

  Run(LeagueRewardItemDropNumUp, 0, R"(,"league_type":2)");
  EXPECT_TRUE(CampaignsOf(MiscEnums::LeagueType::ALeague).empty());
  EXPECT_EQ(ItemRate(CampaignsOf(MiscEnums::LeagueType::SLeague), 6001, {}), 2);
}

TEST_F(CampaignsTest, TheListLeadsThereAndIsOpenAgainOnTheWayBack) {
  Run("");
  There.By.Tap("campaignButton").Wait("現在開催中のキャンペーンはありません。");
  There.By.Tap("OpenCampaignPopup.closeButton");
  Run(QuestRewardItemDropNumUp, Medal,
      R"(,"m_target_group_id":16,"campaign_value":1250,"campaign_title":"{target_quest_series}{campaign_value}",)"
      R"("campaign_detail":"[{target_item}]","target_item":99,"transition":22)");
  There.By.Tap("campaignButton").Wait("OpenCampaignItem");
  EXPECT_EQ(There.By.Read("campaignTitle"), "花火大会の準備25");
  EXPECT_EQ(There.By.Read("campaignDescription"), "[]") << "no such item";
  There.By.Tap("OpenCampaignItem.button").Wait("CampaignCharactersPopup");
  EXPECT_EQ(There.By.Read("targetValue"), "25%UP");
  There.By.Tap("eventButton");
  EXPECT_EQ(FrontScene(), SceneNames::EventQuest);
  EXPECT_FALSE(There.By.Sees("OpenCampaignPopup"));
  There.By.Back().Wait("OpenCampaignPopup").Tap("OpenCampaignPopup.closeButton");
  There.By.Tap("customButton").Wait("costumeButton").Back().Wait("userName");
  EXPECT_FALSE(There.By.Sees("OpenCampaignPopup")) << "once";
}

}  // namespace
