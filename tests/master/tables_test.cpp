// What the local server hands out fits together.
#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"
#include "game/master/group_rows.h"
#include "game/master/master_data.h"
#include "game/master/quest_rows.h"
#include "game/master/skill_rows.h"

namespace {

TEST(ContentTables, EveryIdLeadsSomewhere) {
  App app({.ByHand = true});
  App::Scope scope(app);
  MasterSet set;
  for (const MasterTable& table : MasterTables()) {
    const auto text = ReadFile(ContentFolder() / "tables" / (std::string(table.Name) + ".json"));
    const auto rows = text ? table.FromText(*text) : std::nullopt;
    ASSERT_TRUE(rows) << table.Name;
    EXPECT_NE(*rows, "\x90") << table.Name << " is empty";
    set[table.Name].MessagePack = *rows;
  }
  ASSERT_TRUE(App::Get<MasterData>().DiffUpdate(std::move(set), {}));

  const auto leads = [](auto found, const char* what, std::int64_t from) {
    if constexpr (requires { found.empty(); })
      EXPECT_FALSE(found.empty()) << what << " of " << from;
    else
      EXPECT_TRUE(found) << what << " of " << from;
  };
  for (const CharacterCardModel& card : CharacterCardMap) {
    const int id = card.CharacterCardId;
    leads(CharacterSeriesAppearanceMap.Find(card.CharacterAppearanceId), "appearance", id);
    leads(CharacterSellMap.Find(card.CharacterSellId), "price", id);
    leads(SkillBonusMap.Find(card.SkillBonusId), "skill bonus", id);
    leads(AbilityMap.Find(card.AbilityId1), "ability 1", id);
    leads(AbilityMap.Find(card.AbilityId2), "ability 2", id);
    if (card.AbilityId3 > 0) leads(AbilityMap.Find(card.AbilityId3), "ability 3", id);
    for (const int attack : {card.NormalAttackId, card.DashAttackId, card.PowerfulAttackId, card.SpecialAttackId,
                             card.OverdriveAttackId, card.GuardId, card.BackStepId}) {
      if (attack > 0) leads(AttackMap.Find(attack), "attack", id);
    }
    EXPECT_GT(card.MaxHp, card.MinHp) << id;
  }
  for (const CharacterSeriesAppearanceModel& look : CharacterSeriesAppearanceMap) {
    const int id = look.CharacterAppearanceId;
    const CharacterSeriesModel* place = CharacterSeriesMap.Find(look.CharacterSeriesId);
    ASSERT_TRUE(place) << id;
    leads(CharacterMap.Find(place->CharacterId), "character", id);
    leads(SeriesMap.Find(place->SeriesId), "series", id);
    leads(TagGroupMap.Find(look.TagGroupId), "tags", id);
    leads(CardLevelGroupMap.Find(look.CardLevelGroupId), "levels", id);
    leads(LimitBreakMap.Find(look.LimitBreakId, 5), "limit break", id);
  }
  for (const LimitBreakModel& panel : LimitBreakMap)
    leads(QuestEpisodeMap.Find(panel.QuestEpId), "episode", panel.QuestEpId);
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    leads(QuestBattleMap.Find(episode.QuestBattleId), "battle", episode.QuestEpId);
    leads(QuestDetailMap.Find(episode.QuestDetailId), "detail", episode.QuestEpId);
  }
  for (const QuestBattleModel& battle : QuestBattleMap)
    leads(EnemyMap.Find(battle.EnemyId), "enemy", battle.QuestBattleId);
}

}  // namespace
