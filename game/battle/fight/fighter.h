// What a fighter brings into a battle (never changes) and how it stands at this step (plain data).
#pragma once

#include <array>
#include <cstdint>
#include <vector>

enum class CmdType : std::int16_t {
  None,
  TapRight,
  FlickRight,
  FlickLeft,
  PressLeft,
  LongPress,
  Release,
  Skill,
  Overdrive
};
enum class AttackType : std::int8_t {
  NormalAttack,
  StepAttack,
  ChargeAttack,
  SkillAttack,
  BurstAttack,
  NormalAttackBurst,
  BackStep,
  Guard
};
enum class DamageType : std::int8_t { None, LowerLight, LowerHeavy, UpperLight, UpperHeavy, HitOver };
enum class ActionState : std::int8_t {
  Wait,
  Attack,
  Step,
  BackStep,
  Guard,
  Charge,
  ChargeAttack,
  Damage,
  DamageOver,
  Burst
};
enum class Motion : std::int8_t {
  Wait,
  Step,
  BackStep,
  Guard,
  GuardHit,
  Charge,
  Burst,
  Hurt,
  Fall,
  Ground,
  GetUp,
  Attack
};

// Something that happens at one step of a move. The fight itself knows Hit, Shot and Push; every other kind is
// passed on to whoever draws, as an event.
struct MoveCue {
  enum Kind : std::int8_t { Hit, Shot, Push, Effect, Sound, Voice, Camera, Tint, Flash, Name };
  std::int16_t At = 0;  // steps after the move's start
  Kind What = Hit;
  std::int8_t Who = 0;     // 0 the attacker, 1 its opponent
  float Value = 0;         // Push: world units forward; else the looks' own number
  std::int16_t Steps = 1;  // how long it lasts
};

// One motion of one attack.
struct AttackData {
  AttackType Type = AttackType::NormalAttack;
  std::int8_t Motion = 1, Hits = 1;
  std::int16_t Length = 12;  // steps
  std::vector<MoveCue> Cues;
  DamageType Reaction = DamageType::LowerLight, LastReaction = DamageType::None;
  float Damage = 1000, Burst = 0, GuardRate = 0;  // per mille; gauge; share that passes a guard, 1 breaks it
  float Reach = 3, Knockback = 0, Flight = 0;     // world units
  std::int16_t HitStop = 0, Stop = 0, FlightSteps = 0;
  std::int8_t Boost = -1;  // added skill: index in FighterData::boosts
  std::int16_t AiTriggers = 0, AiWeight = 0, AiWeightOnBoost = 0;
  float AiDistance = 5;
};

struct AbilityData {
  enum Condition : std::int8_t { HpUpper, HpUnder, Dead, Never };
  Condition When = Never;
  float Threshold = 0;
  std::uint32_t Judged = 0, Receivers = 0;  // fighters, a bit each: side * 16 + place in the team
  float Attack = 0, Defense = 0;            // added to the multipliers
};

struct ShotData {
  float Speed = 3, Reach = 0.6f, Damping = 0.1f;
  std::int16_t Life = 90, Every = 30;
  std::int8_t Hits = 1;
};

struct FighterData {
  int MaxHp = 1000, Attack = 100, Defense = 100;
  float GutsScale = 1, BurstMax = 1000, BurstStart = 0, BurstDrain = 5;  // drain a step
  std::int16_t Recast = 300, BackSteps = 9, FlightSteps = 15;
  float StepSpeed = 0.4f, StepMax = 8, BackDistance = 3, Flight = 3;
  std::int8_t Ai = 1;
  std::vector<AttackData> Attacks;
  std::vector<AbilityData> Abilities;  // up to two
  std::vector<AbilityData> Boosts;     // added skills of attacks
  ShotData SkillShot, BurstShot;
};

// The last hit taken. Copied, for the attacker may be gone before its victim stands again.
struct DamageData {
  AttackType By = AttackType::NormalAttack;
  DamageType Reaction = DamageType::HitOver;
  std::int16_t Stop = 0, FlightSteps = 0;
  float Knockback = 0, Flight = 0, Burst = 0;
};

struct Fighter {
  std::int8_t Member = 0;
  ActionState Action = ActionState::Wait;
  // The motion entered last. While it is still being blended in, `settling` counts down and the old one is what shows.
  ::Motion Motion = ::Motion::Wait, Old = ::Motion::Wait;
  std::int8_t Attack = -1, OldAttack = -1, Settling = 0;
  std::int16_t Time = 0, OldTime = 0, NextCue = 0;
  bool ComboWish = false, Bursting = false, Touchable = true, Deadly = false;
  std::int8_t HitIndex = 0, CurrentAttack = -1;    // stays after the motion
  std::int16_t Counter = 0, Stop = 0, Recast = 0;  // steps in the action; hit stop left; skill recast left
  float X = 0, Moved = 0, Burst = 0;
  float PushEnd = 0, PushSpeed = 0;
  std::int16_t PushSteps = 0;
  DamageData Damage;
  std::int16_t Combo = 0, Hits = 0;
  std::int8_t Counted = -1;                 // as an attacker
  float AttackBoost = 0, DefenseBoost = 0;  // added skills, for good
  std::uint32_t Received = 0;               // abilities in force, a bit each: (side * 8 + member) * 2 + n
};
