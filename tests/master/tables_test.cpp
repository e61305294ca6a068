// The local server's tables are consistent.
#include <gtest/gtest.h>
#include <algorithm>

#include <map>

#include "engine/base/date.h"
#include "engine/base/files.h"
#include "game/character/card_make.h"
#include "game/core/server_timer.h"
#include "game/icons/contentable_icon.h"
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"
#include "game/master/group_rows.h"
#include "game/master/master_data.h"
#include "game/master/player_rows.h"
#include "game/master/pvp_rows.h"
#include "game/master/quest_rows.h"
#include "game/master/rarity.h"
#include "game/master/reward_rows.h"
#include "game/master/shop_rows.h"
#include "game/master/skill_rows.h"
#include "game/master/title_rows.h"
#include "game/rewards/campaigns.h"

namespace {

class ContentTables : public testing::Test {
 protected:
  void SetUp() override {
    MasterSet set;
    for (const MasterTable& table : MasterTables()) {
      const auto text = ReadFile(ContentFolder() / "tables" / (std::string(table.Name) + ".json"));
      const auto rows = text ? table.FromText(*text) : std::nullopt;
      ASSERT_TRUE(rows) << table.Name;
      EXPECT_NE(*rows, "\x90") << table.Name << " is empty";
      set[table.Name].MessagePack = *rows;
    }
    ASSERT_TRUE(App::Get<MasterData>().DiffUpdate(std::move(set), {}));
  }

 private:
  App _app{{.ByHand = true}};
  App::Scope _scope{_app};
};

bool Found(const auto& found) {
  if constexpr (requires { found.empty(); })
    return !found.empty();
  else
    return found != nullptr;
}

// All ids in these columns exist in the other table. With Optional, ids below 1 mean none.
enum class Id { Needed, Optional };
template <class Row, class... Members>
void Lead(const PlainTable<Row>& from, const auto& to, Id id, Members... members) {
  for (const Row& row : from) {
    for (const auto value : {std::int64_t(row.*members)...}) {
      if (value > 0 || id == Id::Needed)
        EXPECT_TRUE(Found(to.Find(int(value)))) << from.Name << " → " << to.Name << ' ' << value;
    }
  }
}

template <class Row, auto Key>
void KeysDiffer(const Table<Row, Key>& table) {
  for (const Row& row : table) EXPECT_EQ(table.Find(row.*Key), &row) << table.Name << " has a key twice";
}

template <class Row>
void ContentsExist(const PlainTable<Row>& rewards) {
  for (const Row& row : rewards) {
    const int id = row.ContentId;
    const auto own = [id](const CustomizeItemModel& item) { return item.CustomizeItemId == id; };
    const bool exists = row.ContentType == ContentType::Card          ? Found(CharacterCardMap.Find(id))
                        : row.ContentType == ContentType::Contentable ? Found(ContentableCardMap.Find(id))
                        : row.ContentType == ContentType::Item        ? Found(ItemMap.Find(id))
                        : row.ContentType == ContentType::Achievement ? Found(AchievementMap.Find(id))
                        : row.ContentType == ContentType::LoginBonus  ? Found(LoginBonusMap.Find(id))
                        : row.ContentType == ContentType::Mission     ? Found(MissionGroupMap.Find(id))
                        : row.ContentType == ContentType::Customized  ? std::ranges::any_of(CustomizeItemModels, own)
                                                                      : row.ContentType == ContentType::CardFrame;
    EXPECT_TRUE(exists) << rewards.Name << ": " << int(row.ContentType) << ' ' << id;
  }
}

TEST_F(ContentTables, EveryIdLeadsSomewhere) {
  using enum Id;
  using Card = CharacterCardModel;
  using Look = CharacterSeriesAppearanceModel;
  Lead(CharacterSeriesMap, CharacterMap, Needed, &CharacterSeriesModel::CharacterId);
  Lead(CharacterSeriesMap, SeriesMap, Needed, &CharacterSeriesModel::SeriesId);
  Lead(CharacterSeriesAppearanceMap, CharacterSeriesMap, Needed, &Look::CharacterSeriesId);
  Lead(CharacterSeriesAppearanceMap, TagGroupMap, Needed, &Look::TagGroupId);
  Lead(CharacterSeriesAppearanceMap, CardLevelGroupMap, Needed, &Look::CardLevelGroupId);
  Lead(CharacterCardMap, CharacterSeriesAppearanceMap, Needed, &Card::CharacterAppearanceId);
  Lead(CharacterCardMap, CharacterSellMap, Needed, &Card::CharacterSellId);
  Lead(CharacterCardMap, SkillBonusMap, Needed, &Card::SkillBonusId);
  Lead(CharacterCardMap, AbilityMap, Needed, &Card::AbilityId1, &Card::AbilityId2);
  Lead(CharacterCardMap, AbilityMap, Optional, &Card::AbilityId3);
  Lead(CharacterCardMap, AttackMap, Needed, &Card::NormalAttackId, &Card::DashAttackId, &Card::PowerfulAttackId,
       &Card::GuardId, &Card::BackStepId);
  Lead(CharacterCardMap, AttackMap, Optional, &Card::SpecialAttackId, &Card::OverdriveAttackId);
  Lead(ContentableCardMap, CharacterCardMap, Needed, &ContentableCardModel::CharacterCardId);
  Lead(ExhibitionMasters, ContentableCardMap, Needed, &ExhibitionModel::MCharacterCardId);
  Lead(CharacterSellMap, ItemMap, Needed, &CharacterSellModel::ItemId);

  Lead(AbilityMap, ParameterGroupMap, Needed, &AbilityModel::ParameterGroupId);
  Lead(AbilityMap, TargetGroupMap, Optional, &AbilityModel::RangeTargetGroupId, &AbilityModel::TriggerTargetGroupId);
  Lead(TagGroupMap, TagMap, Needed, &TagGroupModel::TagId);
  Lead(TagMap, ParameterGroupMap, Needed, &TagModel::ParameterGroupId);
  Lead(TagMap, TargetGroupMap, Optional, &TagModel::RangeTargetGroupId);
  Lead(SkillBonusMap, ParameterGroupMap, Needed, &SkillBonusModel::ParameterGroupId);
  Lead(AttackMap, AddSkillMap, Optional, &AttackModel::AddSkillId);
  Lead(AddSkillMap, ParameterGroupMap, Needed, &AddSkillModel::ParameterGroupId);
  Lead(TargetGroupMap, CardGroupMap, Optional, &TargetGroupModel::CardGroupId);
  Lead(TargetGroupMap, CharacterGroupMap, Optional, &TargetGroupModel::CharacterGroupId);
  Lead(TargetGroupMap, SeriesGroupMap, Optional, &TargetGroupModel::SeriesGroupId);
  Lead(TargetGroupMap, RarityGroupMap, Optional, &TargetGroupModel::RarityGroupId);
  Lead(TargetGroupMap, AttributeGroupMap, Optional, &TargetGroupModel::AttributeGroupId);
  Lead(TargetGroupMap, AttitudeGroupMap, Optional, &TargetGroupModel::AttitudeGroupId);

  Lead(EnemyMap, CharacterSeriesAppearanceMap, Needed, &EnemyModel::CardAppearanceId);
  Lead(EnemyMap, DescriptionMap, Needed, &EnemyModel::DescriptionId);
  Lead(EnemyMap, AbilityMap, Optional, &EnemyModel::AbilityId1, &EnemyModel::AbilityId2);
  Lead(EnemyMap, AttackMap, Needed, &EnemyModel::NormalAttackId, &EnemyModel::DashAttackId,
       &EnemyModel::PowerfulAttackId, &EnemyModel::GuardId, &EnemyModel::BackStepId);
  Lead(EnemyMap, AttackMap, Optional, &EnemyModel::SpecialAttackId, &EnemyModel::OverdriveAttackId);
  Lead(LeagueNpcMap, EnemyMap, Needed, &LeagueNpcModel::Npc1, &LeagueNpcModel::Npc2, &LeagueNpcModel::Npc3,
       &LeagueNpcModel::Npc4, &LeagueNpcModel::Npc5);

  Lead(LimitBreakMap, QuestEpisodeMap, Needed, &LimitBreakModel::QuestEpId);
  Lead(QuestScheduleMap, QuestSeriesMap, Needed, &QuestScheduleModel::QuestSeriesId);
  Lead(QuestSeriesMap, ExchangeShopMap, Optional, &QuestSeriesModel::ExchangeId);
  Lead(QuestStoryMap, QuestSeriesMap, Needed, &QuestStoryModel::QuestSeriesId);
  Lead(QuestEpisodeMap, QuestStoryMap, Needed, &QuestEpModel::QuestStoryId);
  Lead(QuestEpisodeMap, QuestBattleMap, Needed, &QuestEpModel::QuestBattleId);
  Lead(QuestEpisodeMap, QuestDetailMap, Needed, &QuestEpModel::QuestDetailId);
  Lead(QuestEpisodeMap, QuestClearRewardMap, Needed, &QuestEpModel::QuestClearRewardGroupId);
  Lead(QuestEpisodeMap, QuestMissionMap, Needed, &QuestEpModel::QuestMissionId);
  Lead(QuestAdvMap, QuestEpisodeMap, Needed, &QuestAdvModel::QuestEpId);
  Lead(QuestBattleMap, EnemyMap, Optional, &QuestBattleModel::EnemyId);
  Lead(QuestBattleMap, AILevelMap, Needed, &QuestBattleModel::AILevelId);
  Lead(QuestMissionMap, QuestMissionMainMap, Needed, &QuestMissionModel::MissionId1, &QuestMissionModel::MissionId2,
       &QuestMissionModel::MissionId3);
  Lead(QuestMissionMap, QuestMissionRewardMap, Needed, &QuestMissionModel::QuestMissionRewardGroupId);
  Lead(QuestMissionRewardMap, ItemMap, Needed, &QuestMissionRewardGroupModel::ItemId);
  Lead(TrainingMasters, ItemMap, Optional, &TrainingModel::TicketId, &TrainingModel::SkipCostId);
  Lead(TrainingMasters, QuestStoryMap, Optional, &TrainingModel::OpenQuest);
  Lead(ExchangeShopMap, ItemMap, Needed, &ExchangeShopModel::MedalId);
  Lead(ExchangeShopProductListMap, ExchangeShopMap, Needed, &ExchangeShopProductModel::ExchangeShopId);
  Lead(ShopMap, ShopGroupMap, Needed, &ShopModel::ShopGroupId);
  Lead(MissionMap, MissionGroupMap, Needed, &MissionModel::MissionGroupId);

  Lead(CampaignMap, ItemMap, Optional, &CampaignModel::TargetItem);

  ContentsExist(QuestClearRewardMap);
  ContentsExist(ExchangeShopProductListMap);
  ContentsExist(ShopGroupMap);
  ContentsExist(MissionMap);
  ContentsExist(LoginBonusIncentiveMap);
  ContentsExist(LeagueRankingRewardMap);
  ContentsExist(LeagueSeasonRewardMap);
  ContentsExist(LeagueWinRewardMap);
  ContentsExist(GuildAchievementRewardMap);
  ContentsExist(BattleShipRankingRewardMap);

  KeysDiffer(CharacterCardMap);
  KeysDiffer(CharacterSeriesAppearanceMap);
  KeysDiffer(AbilityMap);
  KeysDiffer(ItemMap);
  KeysDiffer(EnemyMap);
  KeysDiffer(QuestEpisodeMap);
  KeysDiffer(BattleConfigMap);
  KeysDiffer(ConstMap);
}

// Of two cards with the same appearance, the rarer one is stronger at every level.
TEST_F(ContentTables, RarerCardsAreBetter) {
  std::map<std::pair<int, CharacterEnums::Rarity>, const CharacterCardModel*> cards;
  for (const CharacterCardModel& card : CharacterCardMap) cards[{card.CharacterAppearanceId, card.Rarity}] = &card;
  const CharacterCardModel* less = nullptr;
  for (const auto& [key, card] : cards) {
    if (less && less->CharacterAppearanceId == card->CharacterAppearanceId) {
      for (const auto value : {&CharacterCardModel::MinHp, &CharacterCardModel::MaxHp, &CharacterCardModel::MinAtk,
                               &CharacterCardModel::MaxAtk, &CharacterCardModel::MinDef, &CharacterCardModel::MaxDef})
        EXPECT_GT(card->*value, less->*value) << card->CharacterCardId;
    }
    less = card;
  }
}

// The first fight would reduce a card above its limit to that limit.
TEST_F(ContentTables, NoCardIsGivenAboveItsLimit) {
  for (const ContentableCardModel& row : ContentableCardMap) {
    const auto card = CardIn({ContentType::Contentable, row.ContentableCardId, 1});
    EXPECT_LE(card->Level, card->UserMaxLevel()) << row.ContentableCardId;
  }
}

// Support cards do not fight, so skills that only affect their owner would be useless.
TEST_F(ContentTables, SupportersHelpOthers) {
  for (const CharacterCardModel& row : CharacterCardMap) {
    const UserCharacterModel card = CreateByCatalog(row);
    if (card.Style() != CharacterEnums::Style::Support) continue;
    for (const UserAbilityModel& ability : card.ActiveAbilities())
      EXPECT_GE(ability.AbilityMaster->RangeTargetGroupId, 0) << row.CharacterCardId << ' ' << ability.Name();
  }
}

// Every weekend has a campaign, and the quests that it applies to are open.
TEST_F(ContentTables, EachWeekendHasItsCampaign) {
  const DateTime first = ParseDate("20260103000001", ServerDateFormat).value();
  for (DateTime saturday = first; FormatDate(saturday, "yyyy") < "2041"; saturday += std::chrono::days(7)) {
    std::vector<int> ids;
    for (const auto since : {std::chrono::seconds(0), std::chrono::seconds(2 * 86400 - 2)}) {
      App::Get<ServerTimer>().SetServerTime(FormatDate(saturday + since, ServerDateFormat));
      for (const CampaignModel* one : RunningCampaigns()) {
        if (!one->CloseAt.empty()) ids.push_back(one->CampaignId);
      }
    }
    ASSERT_TRUE(ids.size() == 2 && ids[0] == ids[1]) << FormatDate(saturday, "yyyy/MM/dd");
  }
}

// Every card can reach its highest level: there is enough experience, and each sheet for a limit break has nine panels.
TEST_F(ContentTables, CardsCanBeRaisedToTheEnd) {
  for (const CharacterCardModel& card : CharacterCardMap) {
    const CharacterSeriesAppearanceModel& look = *CharacterSeriesAppearanceMap.Find(card.CharacterAppearanceId);
    const RarityFacts& facts = FactsOf(card.Rarity);
    const ConstModel* highest = ConstMap.Find(facts.MaxLevelKey);
    ASSERT_TRUE(highest) << facts.MaxLevelKey;
    EXPECT_GE(int(CardLevelGroupMap.Find(look.CardLevelGroupId).size()), highest->Value) << card.CharacterCardId;
    for (int sheet = 1; sheet <= facts.Sheets; ++sheet)
      EXPECT_EQ(LimitBreakMap.Find(look.LimitBreakId, sheet).size(), 9u) << card.CharacterCardId << ' ' << sheet;
  }
}

}  // namespace
