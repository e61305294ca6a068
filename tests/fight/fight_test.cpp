#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <optional>

#include "engine/base/files.h"
#include "tests/fight/play.h"

namespace {

const Fighters& Examples() {
  static const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  return fighters;
}

// Three against three, other ones for each number.
std::shared_ptr<BattleStart> Mixed(const Mode& mode, unsigned number) {
  const int at = int(number);
  return StartOf(Examples(), mode,
                 {{{{at, at + 1, at + 2}, {at / 6, at / 6 + 1, at / 6 + 2}}}, {at % 5 + 1, at / 5 % 5 + 1}});
}

TEST(Fight, EveryBattleEndsInEveryMode) {
  for (const Mode& mode : Modes) {
    const auto battles = PlayAll(10000, [&](unsigned seed) { return Play(Mixed(mode, seed), seed); });
    EXPECT_EQ(std::ranges::count(battles, true, &Played::Ended), 10000) << mode.Name;
  }
}

// Debug and release builds, and a copy that goes on by itself, agree to the bit.
TEST(FightSafety, ARecordingPlaysAgain) {
  constexpr std::uint64_t digests[] = {0xc1244095131c2c04, 0x66e4c00c1ba031dc, 0xd0a602b36cf815c9, 0xc1244095131c2c04,
                                       0x75f33212993cbb89};
  for (std::size_t mode = 0; mode < std::size(Modes); ++mode) {
    const auto start = Mixed(Modes[mode], 7);
    const Played played = Play(start, 7, true);
    EXPECT_EQ(played.Digest, digests[mode]) << std::hex << "0x" << played.Digest;
    Battle battle(start);
    for (std::size_t step = 0; step < played.Inputs.size(); ++step) {
      if (step % 500 == 499) {
        Battle copy = battle;
        for (std::size_t rest = step; rest < played.Inputs.size(); ++rest) Step(copy, played.Inputs[rest]);
        EXPECT_EQ(Digest(copy), played.Digest) << Modes[mode].Name << " from step " << step;
      }
      Step(battle, played.Inputs[step]);
    }
    EXPECT_EQ(Digest(battle), played.Digest);
  }
}

std::shared_ptr<BattleStart> Duel(int left, int right, std::array<int, 2> levels = {4, 4}) {
  return StartOf(Examples(), Modes[DuelMode], {{{{left}, {right}}}, levels});
}

TEST(Fight, IsFair) {
  constexpr unsigned seeds = 300;
  const unsigned tools = unsigned(Examples().size()), count = tools * tools * seeds;
  const auto battles = PlayAll(
      count, [&](unsigned at) { return Play(Duel(int(at / seeds / tools), int(at / seeds % tools)), at % seeds); });
  std::vector<int> won(tools);
  int left = 0;
  float seconds = 0;
  for (unsigned at = 0; at < count; ++at) {
    const Played& battle = battles[at];
    left += battle.Winner == 0;
    seconds += battle.Seconds;
    if (battle.Winner >= 0) ++won[battle.Winner == 0 ? at / seeds / tools : at / seeds % tools];
  }
  EXPECT_NEAR(float(left) / float(count), 0.5f, 0.1f);
  EXPECT_GT(seconds / float(count), 20);
  EXPECT_LT(seconds / float(count), 90);
  for (unsigned tool = 0; tool < tools; ++tool) {
    EXPECT_LT(float(won[tool]) / float(2 * tools * seeds), 0.6f) << Examples()[tool].Tool;
  }
  const auto uneven = PlayAll(1000, [&](unsigned seed) { return Play(Duel(0, 0, {5, 2}), seed); });
  EXPECT_GT(std::ranges::count(uneven, 0, &Played::Winner), 750) << "the better player wins";
}

// ---- one blow at a time

AttackData Blow(AttackType type, int motion, int hits = 1) {
  AttackData attack{.Type = type, .Motion = std::int8_t(motion), .Hits = std::int8_t(hits), .Length = 20};
  for (int hit = 0; hit < hits; ++hit) attack.Cues.push_back({.At = std::int16_t(4 + 2 * hit), .What = MoveCue::Hit});
  attack.Reach = 20;
  attack.GuardRate = 0.5f;
  attack.Burst = 100;
  return attack;
}

struct Ring {
  explicit Ring(std::vector<AttackData> attacks, std::function<void(BattleStart&)> change = {}) {
    auto start = std::make_shared<BattleStart>();
    start->Rules.Pairs = true;
    FighterData fighter{.MaxHp = 1000, .Attack = 100, .Defense = 100};
    fighter.Attacks = std::move(attacks);
    start->Teams = {{{fighter}, {fighter}}};
    if (change) change(*start);
    Now.emplace(start);
    while (Now->State != BattleState::Play) Go();
    Go(3);
  }
  Ring& Go(int steps = 1, CmdType left = CmdType::None, CmdType right = CmdType::None) {
    for (int i = 0; i < steps; ++i) {
      Step(*Now, {.Commands = {left, right}});
      for (const Event& event : Now->Events) Heard.push_back(event);
    }
    return *this;
  }
  int Lost(int side = 1) const { return 1000 - Now->Hp[std::size_t(side)][0]; }
  int Count(Event::Kind what) const { return int(std::ranges::count(Heard, what, &Event::What)); }
  Fighter& Left() { return Now->Fighters[0]; }
  Fighter& Right() { return Now->Fighters[1]; }
  std::optional<Battle> Now;
  std::vector<Event> Heard;
};

TEST(Fight, DamageFollowsItsRule) {
  struct Case {
    const char* Name;
    int Hits;
    float GuardRate;
    bool Guards;
    int Combo;
    float Guts;
    int Lost;
  };
  for (const Case& one :
       {Case{"half of the attack", 1, 0.5f, false, 0, 1, 50}, Case{"three hits share it", 3, 0.5f, false, 0, 1, 48},
        Case{"a guard halves it", 1, 0.5f, true, 0, 1, 25}, Case{"a broken guard", 1, 1, true, 0, 1, 50},
        Case{"the third of a combo", 1, 0.5f, false, 2, 1, 40},
        Case{"the twelfth, in single precision", 1, 0.5f, false, 11, 1, 4},
        Case{"guts", 1, 0.5f, false, 0, 1.25f, 37}}) {
    AttackData blow = Blow(AttackType::NormalAttack, 1, one.Hits);
    blow.GuardRate = one.GuardRate;
    Ring ring({blow}, [&](BattleStart& start) { start.GutsValues = {one.Guts, 1, 1, 1}; });
    if (one.Guards) ring.Go(4, CmdType::None, CmdType::PressLeft);
    ring.Left().Combo = std::int16_t(one.Combo);
    ring.Go(1, CmdType::TapRight, one.Guards ? CmdType::PressLeft : CmdType::None);
    ring.Go(14, CmdType::None, one.Guards ? CmdType::PressLeft : CmdType::None);
    EXPECT_EQ(ring.Lost(), one.Lost) << one.Name;
    EXPECT_EQ(ring.Count(Event::Guarded), one.Guards && one.GuardRate < 1) << one.Name;
    EXPECT_EQ(ring.Count(Event::GuardBroken), one.Guards && one.GuardRate >= 1) << one.Name;
  }
  Ring both({Blow(AttackType::NormalAttack, 1)});
  both.Go(1, CmdType::TapRight, CmdType::TapRight).Go(10);
  EXPECT_EQ(both.Lost(0), 50);
  EXPECT_EQ(both.Lost(1), 50) << "blows that meet both count";
}

TEST(Fight, CommandsLeadToStates) {
  struct Case {
    CmdType Command;
    ActionState State;
  };
  const std::vector<AttackData> attacks = {Blow(AttackType::NormalAttack, 1), Blow(AttackType::NormalAttack, 2),
                                           Blow(AttackType::StepAttack, 1),   Blow(AttackType::ChargeAttack, 1),
                                           Blow(AttackType::SkillAttack, 1),  Blow(AttackType::BurstAttack, 1)};
  for (const Case& one : {Case{CmdType::None, ActionState::Wait}, Case{CmdType::TapRight, ActionState::Attack},
                          Case{CmdType::FlickRight, ActionState::Step}, Case{CmdType::FlickLeft, ActionState::BackStep},
                          Case{CmdType::PressLeft, ActionState::Guard}, Case{CmdType::LongPress, ActionState::Charge},
                          Case{CmdType::Overdrive, ActionState::Wait}}) {
    EXPECT_EQ(int(Ring(attacks).Go(1, one.Command).Left().Action), int(one.State)) << int(one.Command);
  }
  Ring held(attacks);
  held.Go(10, CmdType::PressLeft);
  EXPECT_EQ(held.Left().Action, ActionState::Guard);
  EXPECT_EQ(held.Go(1).Left().Action, ActionState::Wait) << "a guard ends with the finger";

  Ring charged(attacks);
  charged.Go(1, CmdType::LongPress).Go(17);
  EXPECT_EQ(charged.Left().Action, ActionState::Charge);
  EXPECT_EQ(charged.Go(1).Left().Action, ActionState::ChargeAttack) << "by itself after 0.6 s";

  Ring skill(attacks);
  skill.Go(1, CmdType::Skill).Go(30).Go(1, CmdType::Skill).Go(30);
  EXPECT_EQ(skill.Now->Tally.Skills, 1) << "it needs time to be ready again";

  Ring combo(attacks);
  combo.Go(1, CmdType::TapRight).Go(3, CmdType::TapRight).Go(20);
  EXPECT_EQ(combo.Count(Event::AttackStarts), 2) << "a tap during a swing queues the next";

  Ring burst(attacks);
  burst.Left().Burst = 1000;
  burst.Go(1, CmdType::Overdrive).Go(16);
  EXPECT_TRUE(burst.Left().Bursting);
  burst.Go(1, CmdType::Overdrive).Go(1);
  EXPECT_EQ(burst.Now->Invoker, 0);
  burst.Go(60);
  EXPECT_FALSE(burst.Left().Bursting) << "the burst ends with its overdrive";
  EXPECT_EQ(burst.Count(Event::OverdriveEnds), 1);
}

TEST(Fight, TheComputerChoosesByItsTable) {
  AttackData near = Blow(AttackType::NormalAttack, 1), far = Blow(AttackType::StepAttack, 1),
             never = Blow(AttackType::ChargeAttack, 1);
  for (AttackData* attack : {&near, &far, &never}) attack->AiTriggers = 127;
  near.AiWeight = 100, near.AiDistance = 2;
  far.AiWeight = 1, far.AiDistance = 20;
  const auto first = [&](std::int16_t response, float burst = 0) {
    Ring ring({near, far, never}, [&](BattleStart& start) { start.Teams[0][0].Ai = {.Response = response}; });
    ring.Left().Burst = burst;
    AIController player(0, 3);
    for (int i = 0; i < 200; ++i) {
      const CmdType command = player.Next(*ring.Now);
      if (command != CmdType::None) return command;
    }
    return CmdType::None;
  };
  EXPECT_EQ(first(1000), CmdType::FlickRight) << "the opponent is 6 away";
  EXPECT_EQ(first(0), CmdType::None);
  EXPECT_EQ(first(1000, 1000), CmdType::Overdrive) << "a full gauge comes first";
}

}  // namespace
