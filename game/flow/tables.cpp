// The list of all master data tables.
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"
#include "game/master/group_rows.h"
#include "game/master/player_rows.h"
#include "game/master/pvp_rows.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"
#include "game/master/shop_rows.h"
#include "game/master/skill_rows.h"
#include "game/master/table_reader.h"
#include "game/master/title_rows.h"

namespace {

template <class Row>
constexpr MasterTable Of(const PlainTable<Row>& rows, int placeInSet) {
  return {rows.Name, placeInSet, []() -> TableStore& { return App::Get<TableReader<Row>>(); },
          [](std::string_view json) -> std::optional<std::string> {
            const auto read = FromJson<std::vector<Row>>(json);
            return read ? std::optional(ToMessagePack(*read)) : std::nullopt;
          }};
}

constexpr MasterTable Tables[] = {
    Of(BattleConfigMap, 1),
    Of(BattleShipMasters, 46),
    Of(BattleShipMatchingMap, 47),
    Of(BattleShipRankingRewardMap, 48),
    Of(BattleShipWinRewardMap, 49),
    Of(BattleShipAchievementRewardMap, 50),
    Of(CampaignMap, 73),
    Of(CharacterMap, 13),
    Of(SeriesMap, 14),
    Of(CharacterSeriesMap, 15),
    Of(CharacterSeriesAppearanceMap, 16),
    Of(CharacterCardMap, 17),
    Of(AbilityMap, 18),
    Of(TagGroupMap, 19),
    Of(TagMap, 20),
    Of(SkillBonusMap, 21),
    Of(AttackMap, 22),
    Of(HitDamagePatternMap, 23),
    Of(AddSkillMap, 24),
    Of(CardLevelGroupMap, 25),
    Of(LimitBreakMap, 26),
    Of(TargetGroupMap, 27),
    Of(CardGroupMap, 28),
    Of(CharacterGroupMap, 29),
    Of(SeriesGroupMap, 30),
    Of(RarityGroupMap, 31),
    Of(AttributeGroupMap, 32),
    Of(AttitudeGroupMap, 33),
    Of(ParameterGroupMap, 34),
    Of(DescriptionMap, 35),
    Of(CharacterSellMap, 36),
    Of(ContentableCardMap, 37),
    Of(AILevelMap, 38),
    Of(InitCustomMasters, 39),  // used by the server only, which fills the rooms of new players from it
    Of(ConstMap, 55),
    Of(ConstStringMap, 56),
    Of(CustomizeItemModels, 85),
    Of(NaviVoiceModels, 86),
    Of(EnemyMap, 51),
    Of(ExchangeShopMap, 3),
    Of(ExchangeShopProductListMap, 4),
    Of(GuildMemberRoleMap, 87),
    Of(GuildAchievementRewardMap, 88),
    Of(ItemMap, 60),
    Of(LibraryMasters, 57),
    Of(SecretCardMap, 58),
    Of(AchievementMap, 59),
    Of(LoginBonusMap, 44),
    Of(LoginBonusIncentiveMap, 45),
    Of(MissionGroupMap, 52),
    Of(MissionMap, 53),
    Of(LeagueMissionMap, 54),
    Of(NgWordMasters, 2),
    Of(LeagueRankMap, 78),
    Of(LeagueRankingRewardMap, 79),
    Of(LeagueSeasonRewardMap, 80),
    Of(LeagueWinRewardMap, 81),
    Of(LeagueEventMap, 82),
    Of(LeagueNpcMap, 83),  // not used: the leagues' opponents are residents of the server
    Of(ExhibitionMasters, 84),
    Of(QuestScheduleMap, 61),
    Of(QuestSeriesMap, 62),
    Of(QuestStoryMap, 63),
    Of(QuestEpisodeMap, 64),
    Of(QuestBattleMap, 65),
    Of(QuestDetailMap, 66),
    Of(QuestClearRewardMap, 67),
    Of(QuestMissionMap, 68),
    Of(QuestMissionMainMap, 69),
    Of(QuestMissionRewardMap, 70),
    Of(QuestSecretMissionMap, 71),
    Of(QuestAdvMap, 72),
    Of(ShopMap, 41),
    Of(ShopGroupMap, 42),
    Of(TitleMap, 7),
    Of(UrlSettingsMap, 8),
    Of(IntroductionMasters, 9),
    Of(TipsMasters, 10),
    Of(PopupAppealMasters, 11),
    Of(TrainingMasters, 40),
    Of(LightTutorialMasters, 5),
    Of(TutorialMap, 6),
    Of(UserRankMasters, 43),
};

}  // namespace

std::span<const MasterTable> MasterTables() { return Tables; }
