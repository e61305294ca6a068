// The data of a fighter: FighterData stays the same during a battle, Fighter is its state at a step.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

// All times of a fight are steps.
inline constexpr int StepsASecond = 30;
inline constexpr int OpeningSteps = 45, BossSteps = 60, CutInSteps = 25;  // before a fight, a boss, an overdrive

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
// How heavy a blow is. Sets the length of the hit stop and the strength of the effects. Blows of an overdrive cause no
// hit stop: its scene sets the pauses.
enum class Weight : std::int8_t { None, Light, Strong, Heavy, Overdrive };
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

// Something that happens at one step of a move.
struct MoveCue {
  enum Kind : std::int8_t { Hit, Shot, Push };
  std::int16_t At = 0;  // steps after the move's start
  Kind What = Hit;
  std::int8_t Who = 0;     // 0 the attacker, 1 its opponent
  float Value = 0;         // Push: world units forward
  std::int16_t Steps = 1;  // how long it lasts
};

// A further effect of a blow that lands: changes the multipliers of one fighter until it leaves.
struct AddedSkill {
  bool OnFoe = false;
  float Attack = 0, Defense = 0, Gauge = 0;  // Gauge: of what the burst gauge gains
};

// One motion of one attack.
struct AttackData {
  AttackType Type = AttackType::NormalAttack;
  std::int8_t Motion = 1, Hits = 1;
  std::int16_t Length = 12;  // steps
  std::vector<MoveCue> Cues;
  DamageType Reaction = DamageType::LowerLight, LastReaction = DamageType::None;
  float Damage = 1000, Burst = 0, GuardRate = 0;  // per mille; gauge; share that passes a guard, 1 breaks it
  float Reach = 3, Knockback = 0;                 // world units
  float Flight = 1, FlightTime = 1;               // factors of how far and how long the struck one falls
  ::Weight Weight = ::Weight::None;               // of its last hit; those before are light, but for an overdrive's
  AddedSkill Added;
  std::int16_t AiTriggers = 0, AiWeight = 0, AiWeightOnBoost = 0;
  float AiDistance = 5;
};

struct AbilityData {
  enum Condition : std::int8_t { HpUpper, HpUnder, Dead, Never };
  Condition When = Never;
  float Threshold = 0;
  std::uint32_t Judged = 0, Receivers = 0;  // fighters, a bit each: NumberOf (battle.h)
  float Attack = 0, Defense = 0;            // added to the multipliers
};

// A projectile. Lists hold a value for each step since its start or last hit; the last value stays.
struct ShotData {
  std::vector<float> Speeds{3};        // units a second
  std::vector<float> Turns;            // how fast it turns towards its target; empty: it flies straight
  float Cos = 1, Sin = 0;              // of the angle at which it starts, upwards
  float Reach = 0.6f, Damping = 0.1f;  // half its width; what is left of its speed after a hit
  std::int16_t Life = 90, Every = 30;  // steps until it ends, and until it hits again
  std::int16_t Hits = 1;               // after which it ends; 0: only with its time
};

// How a computer plays this fighter: a row of m_ai_level, in steps and per mille.
struct AILevel {
  std::int16_t Before = 4, After = 4;        // reaction delays: to what the opponent does; to all else
  std::int16_t GuardMin = 2, GuardMax = 8;   // how long it takes to answer a guarded blow
  std::int16_t Response = 800, Combo = 700;  // chances to act at all (0: never), and to go on with a combo
};

struct FighterData {
  int MaxHp = 1000, Attack = 100, Defense = 100;
  float GutsScale = 1, BurstMax = 1000, BurstStart = 0, BurstDrain = 5;  // a share of the gauge; drain a step
  float GaugeScale = 1;                                                  // of all that its gauge gains
  std::int16_t Recast = 300;
  std::vector<float> StepSpeeds{0.4f};  // units in each step of a dash; the last goes on
  float StepMax = 8;
  std::vector<float> BackEase{0.5f, 0.8f, 1};  // share of the way after each step of a back step
  float BackDistance = 3, Flight = 2.2f, FlightHeight = 1.2f;
  std::int16_t FlightSteps = 9;
  AILevel Ai;
  std::vector<AttackData> Attacks;
  std::vector<AbilityData> Abilities;          // up to two
  std::vector<ShotData> SkillShot, BurstShot;  // what one Shot sends: several fly as a volley
};

// The last hit taken. A copy, because the attacker may have left before the struck fighter stands up.
struct DamageData {
  AttackType By = AttackType::NormalAttack;
  DamageType Reaction = DamageType::HitOver;
  std::int16_t Stop = 0;
  float Knockback = 0, Flight = 1, FlightTime = 1, Burst = 0;
};

// A fighter as it stood before this step. The opponent reads this, so the order of moves within a step does not matter.
struct Seen {
  float X = 0;
  bool Touchable = true;
};

struct Fighter {
  std::int8_t Member = 0;
  ActionState Action = ActionState::Wait;
  // The motion entered last. While Settling counts down, the old one is still shown.
  ::Motion Motion = ::Motion::Wait, Old = ::Motion::Wait;
  std::int8_t Attack = -1, OldAttack = -1, Settling = 0;
  std::int16_t Time = 0, OldTime = 0, NextCue = 0;
  bool ComboWish = false, ShotWish = false, Bursting = false, Touchable = true, Deadly = false;
  std::int8_t HitIndex = 0, CurrentAttack = -1;    // stays after the motion
  std::int16_t ShotHits = 0;                       // of the last volley, all its shots together
  std::int16_t Counter = 0, Stop = 0, Recast = 0;  // steps in the action; hit stop left; skill recast left
  float X = 0, Burst = 0;
  ::Seen Seen;
  float From = 0, To = 0, Moved = 0;  // of a dash or a back step
  float PushEnd = 0, PushSpeed = 0;
  std::int16_t PushSteps = 0;
  DamageData Damage;
  std::int16_t Combo = 0, Hits = 0;
  std::int8_t Counted = -1;                                 // as an attacker
  float AttackBoost = 0, DefenseBoost = 0, GaugeBoost = 0;  // added skills, for good
  std::uint64_t Received = 0;                               // abilities in force, a bit each: NumberOf (battle.h)
};
