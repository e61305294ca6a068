#include "tests/fight/stories.h"

#include <algorithm>

#include "engine/base/files.h"
#include "game/battle/build/battle_builder.h"
#include "game/character/card_make.h"
#include "game/deck/lineup.h"
#include "game/master/battle_rows.h"
#include "game/master/master_data.h"

namespace {

// A typical team from this level on.
struct Stage {
  int Level;
  std::array<int, 3> CardIds;
  int Skills;
};
constexpr Stage Stages[] = {{1, {10112, 10512, 10214}, 1},   // the first team
                            {15, {10113, 10713, 10214}, 2},  // after a few draws
                            {30, {10124, 10713, 10214}, 3}, {50, {10124, 10714, 10214}, 5},
                            {75, {10124, 10815, 10214}, 7}, {90, {10125, 10815, 10425}, 8}};

}  // namespace

void LoadTables() {
  MasterSet set;
  for (const MasterTable& table : MasterTables()) {
    const auto text = ReadFile(ContentFolder() / "tables" / (std::string(table.Name) + ".json"));
    if (text) set[table.Name].MessagePack = table.FromText(*text).value();
  }
  App::Get<MasterData>().DiffUpdate(std::move(set), {});
}

int LevelOf(const QuestEpModel& episode) {
  int level = 1;
  for (const QuestBattleModel& wave : QuestBattleMap.OrFirst(episode.QuestBattleId))
    level = std::max(level, EnemyMap.OrFirst(wave.EnemyId).EnemyLevel);
  return level;
}

Cards CardsFor(int level) {
  const Stage& stage = *std::prev(std::ranges::upper_bound(Stages, level, {}, &Stage::Level));
  Cards cards;
  for (const int id : stage.CardIds) {
    const CharacterCardModel& row = CharacterCardMap.OrFirst(id);
    const auto skill = [&](std::int64_t skill) { return skill > 0 ? stage.Skills : 0; };
    auto card =
        std::make_shared<UserCharacterModel>(CreateCharacter({.CardId = id,
                                                              .Level = level,
                                                              .Ability1 = stage.Skills,
                                                              .Ability2 = stage.Skills,
                                                              .Ability3 = skill(row.AbilityId3),
                                                              .SpecialAttack = skill(row.SpecialAttackId),
                                                              .OverdriveAttack = skill(row.OverdriveAttackId)}));
    card->ObjectCd = std::to_string(id);
    cards.push_back(std::move(card));
  }
  return cards;
}

BuiltBattle BuildStory(const QuestEpModel& episode, const Cards& cards) {
  return BuildQuestBattle({.Characters = Lineup().At(cards), .QuestEpisodeId = episode.QuestEpId});
}

std::vector<Played> PlayEpisode(const QuestEpModel& episode, const Cards& cards, int hand, unsigned count) {
  const BuiltBattle built = BuildStory(episode, cards);
  for (FighterData& fighter : built.Start->Teams[0]) fighter.Ai = HandOf(hand);
  return PlayAll(count, [&](unsigned seed) { return Play(built.Start, seed, true); });
}
