#include "game/battle/build/example_fighters.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/base/files.h"
#include "engine/base/record.h"
#include "game/art/moves.h"

namespace {

struct StyleRow {
  RECORD((std::string, Tool, "tool"), (int, Hp, "hp"), (int, Attack, "attack"), (int, Defense, "defense"),
         (float, Reach, "reach"), (float, StepSpeed, "stepSpeed"),
         (int, Shots, "shots"))  // that its skill sends; 0: it strikes by hand
};
struct MoveRow {
  RECORD((std::string, Type, "type"), (int, Motion, "motion"), (std::string, Move, "move"), (int, Damage, "damage"),
         (std::optional<int>, Hits, "hits"), (float, Reach, "reach"),  // beyond that of the tool
         (float, Push, "push"), (float, Knockback, "knockback"), (std::optional<float>, Guard, "guard"),
         (std::string, Reaction, "reaction"), (std::string, Last, "last"), (int, Weight, "weight"),
         (std::optional<int>, WeightBoosted, "weightBoosted"), (float, Distance, "distance"))
};
struct FighterFile {
  RECORD((std::vector<StyleRow>, Styles, "styles"), (std::vector<MoveRow>, Moves, "moves"))
};

template <class Value>
struct Named {
  const char* Name;
  Value Is;
};
constexpr Named<AttackType> Types[] = {
    {"NormalAttack", AttackType::NormalAttack}, {"StepAttack", AttackType::StepAttack},
    {"ChargeAttack", AttackType::ChargeAttack}, {"SkillAttack", AttackType::SkillAttack},
    {"BurstAttack", AttackType::BurstAttack},   {"NormalAttackBurst", AttackType::NormalAttackBurst},
    {"BackStep", AttackType::BackStep},         {"Guard", AttackType::Guard}};
constexpr Named<DamageType> Reactions[] = {{"", DamageType::None},
                                           {"LowerLight", DamageType::LowerLight},
                                           {"LowerHeavy", DamageType::LowerHeavy},
                                           {"UpperLight", DamageType::UpperLight},
                                           {"UpperHeavy", DamageType::UpperHeavy},
                                           {"HitOver", DamageType::HitOver}};

template <class Value, std::size_t Count>
Value ValueOf(const Named<Value> (&values)[Count], const std::string& name) {
  const auto found = std::ranges::find(values, name, &Named<Value>::Name);
  if (found == std::end(values)) throw std::runtime_error("there is no " + name);
  return found->Is;
}

std::int16_t Steps(float seconds) { return std::int16_t(std::ceil(seconds * StepsASecond)); }

// The row's hits are spread over the time in which the doll strikes.
void AddHits(AttackData& attack, const Move& move, bool shoots) {
  const float first = move.Hits.empty() ? move.Length() / 3 : move.Hits.front();
  const float last = std::max(move.Hits.empty() ? first : move.Hits.back(), first + 0.07f * float(attack.Hits - 1));
  attack.Length = std::max(Steps(move.Length()), std::int16_t(Steps(last) + 3));
  if (shoots) {
    attack.Cues.push_back({.At = Steps(first), .What = MoveCue::Shot});
    return;
  }
  for (int hit = 0; hit < attack.Hits; ++hit) {
    const float share = attack.Hits > 1 ? float(hit) / float(attack.Hits - 1) : 0;
    attack.Cues.push_back({.At = Steps(first + (last - first) * share), .What = MoveCue::Hit});
  }
}

Weight WeightOf(AttackType type, int motion) {
  switch (type) {
    case AttackType::NormalAttack:
      return motion < 3 ? Weight::Light : Weight::Strong;
    case AttackType::NormalAttackBurst:
      return motion < 3 ? Weight::Light : Weight::Heavy;
    case AttackType::StepAttack:
      return Weight::Strong;
    case AttackType::ChargeAttack:
    case AttackType::SkillAttack:
      return Weight::Heavy;
    case AttackType::BurstAttack:
      return Weight::Overdrive;
    default:
      return Weight::None;
  }
}

// The triggers on which a computer player may choose the attack, as bits of AIController.
std::int16_t TriggersOf(AttackType type) {
  switch (type) {
    case AttackType::Guard:
      return 1 | 64;
    case AttackType::BackStep:
      return 1 | 4;
    case AttackType::StepAttack:
      return 2 | 16 | 32;
    case AttackType::ChargeAttack:
      return 16;
    case AttackType::NormalAttack:
      return 2 | 4 | 8 | 16;
    default:
      return 2 | 4 | 16;
  }
}

AttackData AttackOf(const MoveRow& row, const StyleRow& style) {
  AttackData attack;
  attack.Type = ValueOf(Types, row.Type);
  attack.Motion = std::int8_t(row.Motion);
  attack.Hits = std::int8_t(row.Hits.value_or(1));
  attack.Damage = float(row.Damage);
  attack.Burst = float(row.Damage) / 10;
  attack.GuardRate = row.Guard.value_or(0.25f);
  attack.Reach = style.Reach + row.Reach;
  attack.Knockback = row.Knockback;
  attack.Reaction = ValueOf(Reactions, row.Reaction);
  attack.LastReaction = ValueOf(Reactions, row.Last);
  attack.Weight = WeightOf(attack.Type, row.Motion);
  attack.AiTriggers = TriggersOf(attack.Type);
  attack.AiWeight = std::int16_t(row.Weight);
  attack.AiWeightOnBoost = std::int16_t(row.WeightBoosted.value_or(row.Weight));
  attack.AiDistance = row.Distance;
  if (row.Move.empty()) return attack;
  if (row.Push != 0) attack.Cues.push_back({.At = 0, .What = MoveCue::Push, .Value = row.Push, .Steps = 4});
  AddHits(attack, MoveNamed(row.Move), style.Shots > 0 && attack.Type == AttackType::SkillAttack);
  return attack;
}

// One shot goes through its target and hits three times. Several spread out and find their way.
std::vector<ShotData> VolleyOf(int shots) {
  if (shots == 1) return {{.Speeds = {15}, .Every = 4, .Hits = 3}};
  std::vector<ShotData> volley;
  for (int i = 0; i < shots; ++i) {
    const float up = float(2 * i - shots + 1) / float(shots);
    volley.push_back({.Speeds = {12, 13, 14}, .Turns = {34}, .Cos = std::sqrt(1 - up * up), .Sin = up});
  }
  return volley;
}

// The way of a back step over nine steps, the fastest part first.
std::vector<float> BackEase() {
  std::vector<float> ease;
  for (int step = 1; step <= 9; ++step) ease.push_back(1 - float((9 - step) * (9 - step)) / 81);
  return ease;
}

}  // namespace

std::vector<ExampleFighter> ReadExampleFighters(const std::filesystem::path& file) {
  const auto text = ReadFile(file);
  const auto read = text ? FromJson<FighterFile>(*text) : std::nullopt;
  if (!read) throw std::runtime_error(file.string() + (text ? " is damaged" : " is missing"));
  std::vector<std::string> moves;
  for (const MoveRow& row : read->Moves) moves.push_back(row.Move);
  std::vector<ExampleFighter> fighters;
  for (const StyleRow& style : read->Styles) {
    FighterData data{.MaxHp = style.Hp, .Attack = style.Attack, .Defense = style.Defense};
    data.StepSpeeds = {style.StepSpeed};
    data.BackEase = BackEase();
    for (const MoveRow& row : read->Moves) data.Attacks.push_back(AttackOf(row, style));
    data.SkillShot = VolleyOf(style.Shots);
    fighters.push_back({style.Tool, std::move(data), moves});
  }
  return fighters;
}
