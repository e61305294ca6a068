// Two fighters in a battle that tests control step by step, with one command for each side.
#pragma once
#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include "game/battle/fight/battle.h"

inline AttackData Blow(AttackType type, int motion, int hits = 1) {
  AttackData attack{.Type = type, .Motion = std::int8_t(motion), .Hits = std::int8_t(hits), .Length = 20};
  for (int hit = 0; hit < hits; ++hit) attack.Cues.push_back({.At = std::int16_t(4 + 2 * hit), .What = MoveCue::Hit});
  attack.Reach = 20;
  attack.GuardRate = 0.5f;
  attack.Burst = 100;
  attack.AiTriggers = 127;
  attack.AiDistance = 20;
  return attack;
}

class Ring {
 public:
  using Change = std::function<void(BattleStart&)>;
  explicit Ring(std::vector<AttackData> attacks, const Change& change = {}) {
    auto start = std::make_shared<BattleStart>();
    start->Rules.Pairs = true;
    FighterData fighter{.MaxHp = 1000, .Attack = 100, .Defense = 100};
    fighter.Attacks = std::move(attacks);
    start->Teams = {{{fighter}, {fighter}}};
    if (change) change(*start);
    Now.emplace(start);
    Until(BattleState::Play).Go(2);
  }
  Ring& Go(int steps = 1, CmdType left = CmdType::None, CmdType right = CmdType::None, Order order = Order::None) {
    for (int i = 0; i < steps; ++i) {
      Step(*Now, {.Commands = {left, right}, .Order = order});
      Heard.insert(Heard.end(), Now->Events.begin(), Now->Events.end());
    }
    return *this;
  }
  Ring& Until(BattleState state) {
    for (int i = 0; i < 20000 && Now->State != state; ++i) Go();
    return *this;
  }
  int Lost(int side = 1) const {
    const std::size_t member = std::size_t(Now->Fighters[std::size_t(side)].Member);
    return Now->Start->Teams[std::size_t(side)][member].MaxHp - Now->Hp[std::size_t(side)][member];
  }
  int Count(Event::Kind what) const { return int(std::ranges::count(Heard, what, &Event::What)); }
  Fighter& Left() { return Now->Fighters[0]; }
  Fighter& Right() { return Now->Fighters[1]; }

  std::optional<Battle> Now;
  std::vector<Event> Heard;
};
