#include "game/battle/build/battle_builder.h"

#include <algorithm>
#include <cmath>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/battle/build/example_fighters.h"
#include "game/battle/build/staged_move.h"
#include "game/core/enum_texts.h"
#include "game/core/parameter_utils.h"
#include "game/master/battle_rows.h"
#include "game/master/group_rows.h"
#include "game/master/quest_rows.h"
#include "game/master/skill_rows.h"
#include "game/quest/quest_rules.h"

namespace {

constexpr int AutoLevel = 5;                    // how well a computer plays the player's own cards
constexpr int MostHits = 32, MostAttacks = 60;  // of an attack, and of a fighter
constexpr int Most = 100'000'000;               // of any number that a table names
constexpr int FirstGutsRange = 1, FirstGutsValue = 5, BurstMaxKey = 9;

int Config(int key) {
  const BattleConfigModel* row = BattleConfigMap.Find(key);
  return row ? row->Value : 0;
}

// The moves that go with a tool. The tool is found by the sound of the normal attack.
ExampleFighter BodyFor(const std::string& sound) {
  static const std::vector<ExampleFighter> bodies = ReadExampleFighters(ContentFolder() / "fighters.json");
  const auto found = std::ranges::find_if(bodies, [&](const ExampleFighter& body) {
    return std::ranges::equal(body.Tool, sound, [](char a, char b) { return std::toupper(a) == b; });
  });
  return found == bodies.end() ? bodies.front() : *found;
}

// Limits values from the tables, which are downloaded, to what a fight can compute with.
int Within(int value, int least, int most) { return std::clamp(value, least, most); }
std::int16_t Steps(int value) { return std::int16_t(Within(value, 0, 1000 * StepsASecond)); }

// Gives the attack `count` hits, spread over the time in which its motion strikes.
void SpreadHits(AttackData& attack, int count) {
  count = std::min(count, MostHits);
  if (attack.Hits == count || count < 1) return;
  attack.Hits = std::int8_t(count);
  const auto isHit = [](const MoveCue& cue) { return cue.What == MoveCue::Hit; };
  const auto first = std::ranges::find_if(attack.Cues, isHit);
  if (first == attack.Cues.end()) return;  // it shoots
  const int from = first->At;
  const int to =
      std::max<int>(std::find_if(attack.Cues.rbegin(), attack.Cues.rend(), isHit)->At, from + 2 * (count - 1));
  std::erase_if(attack.Cues, isHit);
  for (int hit = 0; hit < count; ++hit) {
    const int at = count > 1 ? from + (to - from) * hit / (count - 1) : from;
    attack.Cues.push_back({.At = std::int16_t(at), .What = MoveCue::Hit});
  }
  attack.Length = std::max(attack.Length, std::int16_t(to + 3));
}

// Shares the hits of the attack among the shots of its volley.
void ShareHits(std::vector<ShotData>& volley, int count) {
  count = Within(count, 1, MostHits);
  if (volley.empty()) return;
  if (int(volley.size()) > count) volley.resize(std::size_t(count));
  volley.back().Hits = std::int16_t(count - int(volley.size()) + 1);
}

bool Changes(int parameterGroup, CharacterEnums::Parameter parameter) {
  return std::ranges::count(ParametersIn(parameterGroup), parameter) > 0;
}

AddedSkill AddedBy(int addSkillId, int level, int growFactor) {
  const AddSkillModel* row = addSkillId > 0 ? AddSkillMap.Find(addSkillId) : nullptr;
  if (!row || row->IngameAttackCondition != IngameEnums::IngameAttackCondition::Hit) return {};
  const int value =
      GetLevelValue(level, MaxSkillLevel, row->MinValueScaleFactor, row->MaxValueScaleFactor, float(growFactor));
  const float change = PerThousandToRate(value) - 1;
  return {.OnFoe = row->AddSkillType == IngameEnums::AddSkill::Debuff,  // all other types act like a buff
          .Attack = Changes(row->ParameterGroupId, CharacterEnums::Parameter::Atk) ? change : 0,
          .Defense = Changes(row->ParameterGroupId, CharacterEnums::Parameter::Def) ? change : 0,
          .Gauge = Changes(row->ParameterGroupId, CharacterEnums::Parameter::BoostScale) ? change : 0};
}

std::int16_t AiTriggersOf(const AttackModel& row) {
  const int triggers[] = {row.ActionTriggerBefore,   row.ActionTriggerAfter,    row.ActionTriggerDamage,
                          row.ActionTriggerGuard,    row.ActionTriggerInterval, row.ActionTriggerStart,
                          row.ActionTriggerOverdrive};
  int bits = 0;
  for (int i = 0; i < 7; ++i) bits |= (triggers[i] == 1) << i;
  return std::int16_t(bits);
}

void SetAttack(AttackData& attack, const AttackModel& row, const CharacterParameters::Attack& source,
               const CharacterParameters& who) {
  const int damage =
      GetLevelValue(std::max(1, source.Level), MaxSkillLevel, row.MinDamage, row.MaxDamage, float(who.GrowFactor));
  attack.Damage = std::clamp(source.Buff.Rate * float(damage) + float(source.Buff.Control), 0.0f, float(Most));
  attack.Burst = float(Within(row.BoostScaleBase, 0, Most)) * 0.5f;
  attack.GuardRate = PerThousandToRate(row.GuardDamageFactor);
  attack.Added = AddedBy(row.AddSkillId, source.Level, who.GrowFactor);
  attack.AiTriggers = AiTriggersOf(row);
  attack.AiWeight = std::int16_t(Within(row.ActionWeightNormal, 0, 10000));
  attack.AiWeightOnBoost = std::int16_t(Within(row.ActionWeightBoost, 0, 10000));
  attack.AiDistance = float(row.ActionDistance) / 100 + 5;
  SpreadHits(attack, row.HitCount);
}

// A staged move strikes at the steps of its scene, at any distance. Only its last hit fells the opponent.
void TakeStaging(AttackData& attack, const StagedMove& move) {
  attack.Length = std::int16_t(move.Length);
  attack.Hits = std::int8_t(move.Hits.size());
  attack.Cues.clear();
  for (const int hit : move.Hits) attack.Cues.push_back({.At = std::int16_t(hit), .What = MoveCue::Hit});
  attack.Reach = 99;
  attack.Weight = Weight::Overdrive;
  attack.Knockback = 0;
  attack.Reaction = DamageType::LowerLight;
  attack.LastReaction = DamageType::HitOver;
}

// A staged skill strikes at the steps of its scene, too, while the fight goes on. Its shots fly fast enough to arrive
// with the pieces of the scene; those that start at an angle turn harder towards the target.
void TakeSkill(AttackData& attack, const StagedMove& move, std::vector<ShotData>& volley) {
  constexpr float ShotSpeed = 36, ShotTurn = 240;
  constexpr int Flight = 3;  // steps
  const bool shoots = !volley.empty();
  if (volley.size() > move.Hits.size()) volley.resize(move.Hits.size());  // each of them hits once
  attack.Length = std::int16_t(move.Length);
  attack.Hits = std::int8_t(move.Hits.size());
  attack.Cues.clear();
  for (const int hit : move.Hits)
    attack.Cues.push_back(
        {.At = std::int16_t(shoots ? std::max(1, hit - Flight) : hit), .What = shoots ? MoveCue::Shot : MoveCue::Hit});
  attack.Reach = 99;  // only a guard and a step back help
  for (ShotData& shot : volley) {
    shot.Speeds = {ShotSpeed}, shot.Life = 20, shot.Hits = 1;
    if (!shot.Turns.empty()) shot.Turns = {ShotTurn};
  }
}

// The moves of the body that master data know, each with its numbers.
void TakeAttacks(const CharacterParameters& who, const ExampleFighter& body, FighterData& data, FighterLook& look) {
  data.Attacks.clear();
  for (const CharacterParameters::Attack& source : who.Attacks) {
    if (source.Id <= 0) continue;
    for (const AttackModel& row : AttackMap.Find(source.Id)) {
      if (int(data.Attacks.size()) == MostAttacks) return;
      const AttackType type = row.IsKaltor ? AttackType::NormalAttackBurst : source.Type;
      const bool isMove = type != AttackType::BackStep && type != AttackType::Guard;
      const auto found = std::ranges::find_if(body.Data.Attacks, [&](const AttackData& attack) {
        return attack.Type == type && (attack.Motion == row.MotionCount || !isMove);
      });
      if (found == body.Data.Attacks.end()) {
        Log::Error("No body moves like attack {0}, motion {1}.", source.Id, row.MotionCount);
        continue;
      }
      SetAttack(data.Attacks.emplace_back(*found), row, source, who);
      if (const StagedMove* staged = StagingOf(source.Id); staged && type == AttackType::BurstAttack)
        TakeStaging(data.Attacks.back(), *staged);
      const std::string& move = body.Moves[std::size_t(found - body.Data.Attacks.begin())];
      look.Attacks.push_back({row.AttackName, move, row.SeAttack, row.SeDamage, row.Voice});
      if (type == AttackType::SkillAttack) {
        look.SkillAttackId = source.Id;
        if (const StagedMove* staged = StagingOf(source.Id))
          TakeSkill(data.Attacks.back(), *staged, data.SkillShot);
        else
          ShareHits(data.SkillShot, row.HitCount);
      }
      if (type == AttackType::BurstAttack) look.BurstAttackId = source.Id;
    }
  }
}

// There is room for a few words beside the faces: 攻撃力 15%アップ.
std::string ShortText(const AbilityModel& row, int value) {
  std::string text;
  for (const CharacterEnums::Parameter parameter : ParametersIn(row.ParameterGroupId))
    text += std::string(text.empty() ? "" : "・") + std::string(GetTargetParameterName(parameter));
  return Format("{0} {1}%{2}", text, std::round(PerThousandToPercentage(value)), value < 1000 ? "ダウン" : "アップ");
}

void TakeAbilities(const CharacterParameters& who, FighterData& data, FighterLook& look) {
  for (const CharacterParameters::Ability& source : who.Abilities) {
    const AbilityModel* row = source.Id > 0 ? AbilityMap.Find(source.Id) : nullptr;
    if (!row || row->IsTriggeredOutgame == 1) continue;
    const int value = GetLevelValue(std::max(1, source.Level), MaxSkillLevel, row->MinValueScaleFactor,
                                    row->MaxValueScaleFactor, float(who.GrowFactor));
    using enum IngameEnums::IngameStatusCondition;
    const auto when = row->TriggerIngameCondition;
    const float change = PerThousandToRate(value) - 1;
    data.Abilities.push_back({.When = when == HpUpper   ? AbilityData::HpUpper
                                      : when == HpUnder ? AbilityData::HpUnder
                                      : when == Dead    ? AbilityData::Dead
                                                        : AbilityData::Never,
                              .Threshold = PerThousandToRate(row->TriggerIngameConditionScaleFactor),
                              .Attack = Changes(row->ParameterGroupId, CharacterEnums::Parameter::Atk) ? change : 0,
                              .Defense = Changes(row->ParameterGroupId, CharacterEnums::Parameter::Def) ? change : 0});
    look.Abilities.push_back({row, ShortText(*row, value)});
  }
}

AILevel LevelOf(const CharacterParameters& who) {
  if (who.AILevelId < 1) return {.Response = 0};  // it stands still
  const AILevelModel& row = AILevelMap.OrFirst(who.AILevelId);
  using enum IngameEnums::AIDelayType;
  const auto delay = [&](int fast, int normal, int slow) {
    return Steps(who.Delay == Fast ? fast : who.Delay == Slow ? slow : normal);
  };
  return {.Before = delay(row.DelayFastBefore, row.DelayNormalBefore, row.DelaySlowBefore),
          .After = delay(row.DelayFastAfter, row.DelayNormalAfter, row.DelaySlowAfter),
          .GuardMin = Steps(row.DelayGuardMin),
          .GuardMax = Steps(row.DelayGuardMax),
          .Response = std::int16_t(Within(row.ReactionRate, 0, 1000)),
          .Combo = std::int16_t(Within(row.ComboRate, 0, 1000))};
}

// A group that a criterion names; 0 or less names none.
bool Belongs(const CharacterParameters& who, const TargetGroupModel& group) {
  const auto holds = [](const auto& groups, int id, auto member, auto value) {
    return id <= 0 || std::ranges::any_of(groups.OrFirst(id), [&](const auto& row) { return row.*member == value; });
  };
  return holds(CharacterGroupMap, group.CharacterGroupId, &CharacterGroupModel::CharacterId, who.CharacterId) &&
         holds(CardGroupMap, group.CardGroupId, &CardGroupModel::CharacterCardId, who.CardId) &&
         holds(SeriesGroupMap, group.SeriesGroupId, &SeriesGroupModel::SeriesId, who.SeriesId) &&
         holds(RarityGroupMap, group.RarityGroupId, &RarityGroupModel::Rarity, who.Rarity) &&
         holds(AttributeGroupMap, group.AttributeGroupId, &AttributeGroupModel::Attribute, who.Attribute) &&
         holds(AttitudeGroupMap, group.AttitudeGroupId, &AttitudeGroupModel::Attitude, who.Attitude);
}

std::uint32_t Members(const BattleLooks& looks, int groupId) {
  const TargetGroupModel& group = TargetGroupMap.OrFirst(groupId);
  std::uint32_t bits = 0;
  for (std::size_t side : {0, 1}) {
    for (std::size_t i = 0; i < looks.Teams[side].size(); ++i)
      bits |= std::uint32_t(Belongs(looks.Teams[side][i].Who, group)) << NumberOf(int(side), int(i));
  }
  return bits;
}

}  // namespace

void AddFighter(BuiltBattle& battle, int side, const CharacterParameters& who) {
  if (battle.Start->Teams[std::size_t(side)].size() == Battle::TeamMax) return;
  const auto& normal = AttackMap.Find(who.Attacks[0].Id);
  const ExampleFighter body = BodyFor(normal.empty() ? "" : normal[0].SeAttack);
  FighterData data = body.Data;
  FighterLook look{.Who = who, .Tool = body.Tool};
  data.MaxHp = Within(who.Hp, 1, Most);
  data.Attack = Within(who.Atk, 0, Most);
  data.Defense = Within(who.Def, 0, Most);
  if (who.Speed > 0) data.StepSpeeds = {0.36f + float(who.Speed) * 0.0002f};  // from 0.38 to 0.47
  data.GutsScale = PerThousandToRate(who.GutsReceiveDamage);
  data.BurstMax = float(Within(Config(BurstMaxKey), 1, Most));
  data.GaugeScale = PerThousandToRate(who.BoostScale);
  data.BurstStart = std::clamp(who.GaugeInitial, 0.0f, 1.0f);
  data.BurstDrain = data.BurstMax / float(std::max(1, who.BoostSeconds)) / StepsASecond;
  data.Recast = Steps(Within(who.RecastSeconds, 0, 1000) * StepsASecond);
  data.Ai = LevelOf(who);
  TakeAttacks(who, body, data, look);
  TakeAbilities(who, data, look);
  battle.Start->Teams[std::size_t(side)].push_back(std::move(data));
  battle.Looks.Teams[std::size_t(side)].push_back(std::move(look));
}

// A group may have members on both sides. Without one, the condition is checked for the owner, and the effect reaches
// the owner, or the other side if it weakens.
void AimAbilities(BuiltBattle& battle) {
  using Type = CharacterEnums::AbilityType;
  for (std::size_t side : {0, 1}) {
    for (std::size_t i = 0; i < battle.Start->Teams[side].size(); ++i) {
      const std::uint32_t owner = 1u << NumberOf(int(side), int(i)), others = side == 0 ? 0xffff0000u : 0x0000ffffu;
      for (std::size_t n = 0; n < battle.Looks.Teams[side][i].Abilities.size(); ++n) {
        const AbilityModel& row = *battle.Looks.Teams[side][i].Abilities[n].Row;
        AbilityData& ability = battle.Start->Teams[side][i].Abilities[n];
        ability.Judged = row.TriggerTargetGroupId > 0 ? Members(battle.Looks, row.TriggerTargetGroupId) : owner;
        ability.Receivers = row.RangeTargetGroupId > 0        ? Members(battle.Looks, row.RangeTargetGroupId)
                            : row.AbilityType == Type::Buff   ? owner
                            : row.AbilityType == Type::Debuff ? others
                                                              : 0;
      }
    }
  }
}

void SetGuts(BattleStart& start) {
  for (int i = 0; i < 4; ++i) {
    start.GutsRanges[std::size_t(i)] = PerThousandToRate(Config(FirstGutsRange + i));
    start.GutsValues[std::size_t(i)] = PerThousandToRate(Config(FirstGutsValue + i));
  }
}

BuiltBattle BuildQuestBattle(const Formation& formation) {
  BuiltBattle battle;
  BattleStart& start = *battle.Start;
  const QuestEpModel& episode = QuestEpisodeMap.OrFirst(formation.QuestEpisodeId);
  start.Rules.Limit = episode.BattleTime > 0 ? std::min(episode.BattleTime, 3600) * StepsASecond : -1;
  // On the challenge road each card meets one opponent, and the first loss is the last.
  const auto category = SeriesOf(formation.QuestEpisodeId).QuestCategory;
  start.Rules.Pairs = start.Rules.LossEnds = category == QuestEnums::Category::Event_Challenge;
  SetGuts(start);
  for (const UpdatedCharacterStatusContext& context : ComputePassiveEffects(formation)) {
    if (context.Character->Style() == CharacterEnums::Style::Support) continue;  // only strengthens the others
    CharacterParameters who = ParametersOf(*context.Character, context.After);
    who.AILevelId = AutoLevel;
    AddFighter(battle, 0, who);
  }
  for (const QuestBattleModel& wave : QuestBattleMap.OrFirst(episode.QuestBattleId)) {
    const EnemyModel* enemy = EnemyMap.Find(wave.EnemyId);
    if (!enemy) {
      if (wave.EnemyId > 0) Log::Error("enemyId: {0} is not found in m_enemy", wave.EnemyId);
      continue;
    }
    CharacterParameters who = ParametersOf(*enemy);
    who.AILevelId = wave.AILevelId;
    AddFighter(battle, 1, who);
    if (start.Boss.size() == Battle::TeamMax) break;
    start.Boss.push_back(wave.IsBoss == 1 && !start.Rules.Pairs);  // the challenge road announces no boss
    battle.Looks.Backgrounds.push_back(wave.BattleBgAsset);
    battle.Looks.Music.push_back(wave.BattleBgmAsset);
  }
  AimAbilities(battle);
  return battle;
}
