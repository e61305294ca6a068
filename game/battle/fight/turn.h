// The data of one fighter's turn in a step, and the functions that the files of this folder share.
#pragma once

#include <algorithm>
#include <cmath>

#include "game/battle/fight/battle.h"

struct Turn {
  Turn(::Battle& battle, int side, CmdType command = CmdType::None)
      : Battle(battle),
        Side(side),
        Command(command),
        Me(battle.Fighters[side]),
        Foe(battle.Fighters[1 - side]),
        Data(battle.Start->Teams[side][Me.Member]),
        FoeData(battle.Start->Teams[1 - side][Foe.Member]),
        Hp(battle.Hp[side][Me.Member]),
        FoeHp(battle.Hp[1 - side][Foe.Member]),
        Facing(side == 0 ? 1.f : -1.f) {}
  Turn Other() const { return {Battle, 1 - Side}; }
  const AttackData* Attack(int index) const { return index < 0 ? nullptr : &Data.Attacks[index]; }
  float Distance() const { return std::abs(Foe.X - Me.X); }
  void Tell(Event event) const;  // the side is this one
  void Tell(Event::Kind kind, int id = 0, int value = 0) const {
    Tell({.What = kind, .Id = std::int16_t(id), .Value = value});
  }

  ::Battle& Battle;
  int Side;
  CmdType Command;
  Fighter &Me, &Foe;
  const FighterData &Data, &FoeData;
  std::int32_t &Hp, &FoeHp;
  float Facing;
};

// The value of a curve at a step; its last value stays.
inline float At(const std::vector<float>& curve, int step) {
  return curve.empty() ? 0 : curve[std::min(std::size_t(step), curve.size() - 1)];
}

// True for the blows that taps continue as a chain.
inline bool IsSwing(const AttackData& attack) {
  return attack.Type == AttackType::NormalAttack || attack.Type == AttackType::NormalAttackBurst;
}

// actions.cpp: the states that commands lead to
void Act(Turn& turn);
void Change(Turn& turn, ActionState next, bool force = false);
void FinishBurst(Turn& turn);

// motion.cpp: the motions that are shown
void Enter(Turn& turn, Motion motion);
bool EnterAttack(Turn& turn, AttackType type, int motion);
void Advance(Turn& turn);
bool StrikesYet(const Fighter& fighter, const FighterData& data);  // whether its motion has a hit or a shot to come
int ShownAttack(const Fighter& fighter);                           // -1: it shows none
bool ShowsDown(const Fighter& fighter);
int FindAttack(const FighterData& data, AttackType type, int motion);

// attacks.cpp: hit boxes, pushes and shots
void Reach(Turn& turn);
constexpr float Wall = 10;  // half the arena
constexpr float Near = 2;   // how close an attacker goes by itself
void Push(Turn& turn, float forward, int steps);
void Lunge(Turn& turn, float forward, int steps);
void MovePush(Turn& turn);
void Place(Turn& turn, float x);
void Shoot(Turn& turn);  // the volley of the skill, or of the overdrive that plays
void MoveShots(Turn& turn);

// damage.cpp
Weight WeightOf(const AttackData& attack, int hit);
void ResolveHits(Battle& battle);
void AddBurst(Turn& turn, float amount);

// abilities.cpp
void CheckAbilities(Turn& turn);
float CurrentAtk(const Turn& turn);
float CurrentDef(const Turn& turn);
