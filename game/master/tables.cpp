#include "game/core/list_of.h"
#include "game/master/master_data.h"

// In the order in which their versions are sent.
LIST_OF(const MasterTable, Tables, BattleConfigTable, BattleShipTable, BattleShipMatchingTable,
        BattleShipRankingRewardTable, BattleShipWinRewardTable, BattleShipAchievementRewardTable, CampaignTable,
        CharacterTable, SeriesTable, CharacterSeriesTable, CharacterSeriesAppearanceTable, CharacterCardTable,
        AbilityTable, TagGroupTable, TagTable, SkillBonusTable, AttackTable, HitDamagePatternTable, AddSkillTable,
        CardLevelGroupTable, LimitBreakTable, TargetGroupTable, CardGroupTable, CharacterGroupTable, SeriesGroupTable,
        RarityGroupTable, AttributeGroupTable, AttitudeGroupTable, ParameterGroupTable, DescriptionTable,
        CharacterSellTable, ContentableCardTable, AILevelTable, InitCustomTable, ConstTable, ConstStringTable,
        CustomizeItemTable, NaviVoiceTable, EnemyTable, ExchangeShopTable, ExchangeShopProductListTable,
        GuildMemberRoleTable, GuildAchievementRewardTable, ItemTable, LibraryTable, SecretCardTable, AchievementTable,
        LoginBonusTable, LoginBonusIncentiveTable, MissionGroupTable, MissionTable, LeagueMissionTable, NgWordTable,
        LeagueRankTable, LeagueRankingRewardTable, LeagueSeasonRewardTable, LeagueWinRewardTable, LeagueEventTable,
        LeagueNpcTable, ExhibitionTable, QuestScheduleTable, QuestSeriesTable, QuestStoryTable, QuestEpisodeTable,
        QuestBattleTable, QuestDetailTable, QuestClearRewardTable, QuestMissionTable, QuestMissionMainTable,
        QuestMissionRewardTable, QuestSecretMissionTable, QuestAdvTable, ShopTable, ShopGroupTable, TitleTable,
        UrlSettingsTable, IntroductionTable, TipsTable, PopupAppealTable, TrainingTable, LightTutorialTable,
        TutorialTable, UserRankTable);

std::span<const std::reference_wrapper<const MasterTable>> MasterTables() { return Tables; }
