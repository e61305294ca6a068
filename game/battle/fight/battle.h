// A battle as plain data, and Step, which moves it on by 1/30 second.
//
// It covers everything from the opening of the first round to the last conclusion, in every mode. It uses no clock,
// screen, server or random numbers: the same start and inputs give the same battle on every machine.
#pragma once

#include <boost/container/static_vector.hpp>
#include <memory>

#include "game/battle/fight/fighter.h"

enum class BattleState : std::int8_t { Start, Play, Finish, Conclusion, PlayerChange, WaveMove, End };
enum class BattleResultStatus : std::int8_t { None, Win, Lose };

// The rules that differ between modes.
struct Rules {
  bool Pairs = false;     // each round has a new fighter on both sides; otherwise only a fallen one is replaced
  bool LossEnds = false;  // the first lost round ends the battle
  bool ByHp = false;      // at a round's end more HP wins it; otherwise only a knock-out does
  bool LimitPerRound = false;
  std::int32_t Limit = -1;  // steps; below 0: none
  std::int8_t First = 0;    // the side that moves first in a step
  std::array<bool, 2> Invincible{};
};

struct BattleStart {
  ::Rules Rules;
  std::array<std::vector<FighterData>, 2> Teams;  // side 0 stands left
  std::array<float, 4> GutsRanges{0.75f, 0.5f, 0.25f, 0}, GutsValues{1, 1, 1, 1};
  std::vector<bool> Boss;  // by round
};

// The whole input of a step. Orders are what a mode may do from outside; a recording keeps them with the commands.
enum class Order : std::int8_t { None, Retire, Continue, FillGauge, Finisher };
struct Input {
  std::array<CmdType, 2> Commands{};
  ::Order Order = ::Order::None;
};

// What happened in an instant. Everything that lasts is read from the Battle itself: a hit stop from Fighter::Stop (for
// as long, that fighter neither moves nor is moved), a flight from FlightHeight, a chain of hits from Fighter::Hits.
struct Event {
  enum Kind : std::int8_t {
    Entered,       // Id: the member
    Opens,         // Id: the round, from 0
    Fight,         // commands count from now on
    MotionStarts,  // Id: a Motion. Fall: it is struck off its feet, and flies when its hit stop is over
    AttackStarts,  // Id: the attack
    // A blow sends two events: Strikes for the attacker, then one of the others for the fighter it meets. Id: the
    // attacker's attack. How: its weight.
    Strikes,      // Value: which hit of the attack, from 1
    Struck,       // Value: the damage; 0 after Order::Finisher. IsLast: nothing is left of its HP
    Guarded,      // the same; the guard holds
    GuardBroken,  // the same; Struck follows
    Down,         // it has come down after a flight. Id 1: it stays there and fades
    Boosted,
    BoostEnded,
    CutIn,          // of an overdrive; its AttackStarts follows when Battle::CutIn is over
    OverdriveEnds,  // what it felled has perhaps not come down yet
    AbilityOn,      // Id: its number, for AbilityAt
    AbilityOff,
    ShotFlies,  // Id: its place in Battle::Shots
    ShotEnds,
    TimeUp,
    Finishes,   // slow motion after the last blow of a round or battle. Side: the winner
    Concludes,  // Results are set
    Ended
  };
  Kind What;
  std::int8_t Side = 0;
  std::int16_t Id = 0;
  std::int32_t Value = 0;
  Weight How = Weight::None;
  bool IsLast = false;
};

struct Shot {
  std::int8_t Side = -1, Kind = 0;  // place in the fighter's SkillShot or BurstShot
  bool Burst = false;
  std::int16_t Hits = 0, Age = 0;  // steps since it started, or since its last hit
  float X = 0, Y = 0;              // Y above a fighter's chest
  float SpeedX = 0, SpeedY = 0;    // units a second
};
struct Hit {
  std::int8_t Side, Attack, Index;
};

// What quest missions count, for side 0.
struct Tally {
  std::int16_t Downs = 0, Overdrives = 0, Skills = 0, LongestCombo = 0;
  bool FinishedByOverdrive = false;
};

struct Battle {
  static constexpr std::size_t TeamMax = 16;

  // Throws std::length_error when a team is empty or too large.
  explicit Battle(std::shared_ptr<const BattleStart> start);

  std::shared_ptr<const BattleStart> Start;
  std::int32_t Step = 0;
  BattleState State = BattleState::Start;
  std::int16_t Wait = 0, Waited = 0;  // steps left and passed, in states that end by time
  std::int8_t Round = 0;              // from 0
  bool BeginsRound = false;           // in State Start: a new round begins, not only the player's next fighter
  std::array<Fighter, 2> Fighters;
  std::array<std::array<std::int32_t, TeamMax>, 2> Hp{};  // of every member; full until it has fought
  std::int32_t Rest = -1;                                 // steps until time is up
  std::array<Shot, 12> Shots{};
  boost::container::static_vector<Hit, 16> Hits;               // struck, not yet resolved
  boost::container::static_vector<std::int8_t, 2> Overdrives;  // sides that wait for their cut-in
  std::int8_t Invoker = -1;                                    // the side that plays its overdrive; -1: none
  std::int16_t CutIn = 0;
  boost::container::static_vector<std::int8_t, TeamMax> Winners;  // by round: the side, or -1 for a draw
  std::array<BattleResultStatus, 2> Results{};                    // by side: in a drawn series both lose
  ::Tally Tally;
  boost::container::static_vector<Event, 64> Events;  // of the last step
};

// The fighters of both teams are numbered, and so are their abilities, two each.
constexpr int NumberOf(int side, int member) { return side * int(Battle::TeamMax) + member; }
struct AbilityPlace {
  int Side, Member, Which;
};
constexpr int NumberOf(const AbilityPlace& at) { return NumberOf(at.Side, at.Member) * 2 + at.Which; }
constexpr AbilityPlace AbilityAt(int number) {
  return {number / 2 / int(Battle::TeamMax), number / 2 % int(Battle::TeamMax), number % 2};
}

void Step(Battle& battle, const Input& input);

// Of the fighter that a side has on the stage.
inline const FighterData& DataOf(const Battle& battle, int side) {
  return battle.Start->Teams[std::size_t(side)][std::size_t(battle.Fighters[std::size_t(side)].Member)];
}
inline std::int32_t HpOf(const Battle& battle, int side) {
  return battle.Hp[std::size_t(side)][std::size_t(battle.Fighters[std::size_t(side)].Member)];
}
inline float HpShareOf(const Battle& battle, int side) {
  return float(HpOf(battle, side)) / float(DataOf(battle, side).MaxHp);
}
inline constexpr float LowHp = 0.3f;  // the share below which a fighter looks exhausted

std::uint64_t Digest(const Battle& battle);  // to compare the battles of two machines
bool IsMatch(const Rules& rules);            // of two players: all rounds are fought, and each counts
bool IsFinalRound(const Battle& battle);
bool HasReplacement(const Battle& battle);              // the player's next fighter takes the place of a fallen one
bool StrikesWithSkill(const Battle& battle, int side);  // and still has blows to come
bool IsDecided(const Battle& battle);  // hits no longer count, and the screen no longer emphasises them
inline constexpr float FinishTempo = 0.3f;
float Tempo(const Battle& battle);  // the speed to show it at: slower during the finishing blow
// Height of a fighter that was struck off its feet, in world units; 0 on the ground.
float FlightHeight(const Battle& battle, int side);
