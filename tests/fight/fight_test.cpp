// Whole battles: they end, can be repeated exactly, are fair, and are decided by the rules of their mode.
#include <gtest/gtest.h>

#include <random>

#include "engine/base/files.h"
#include "tests/fight/play.h"
#include "tests/fight/ring.h"

namespace {

const Fighters& Examples() {
  static const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  return fighters;
}

std::shared_ptr<BattleStart> Mixed(const Mode& mode, unsigned seed) {
  const int left = int(seed), right = int(seed / 6);
  Teams teams{{{{left, left + 1, left + 2}, {right, right + 1, right + 2}}},
              {int(seed % 5) + 1, int(seed / 5 % 5) + 1}};
  if (&mode == &Modes[DuelMode]) teams.Members = {{{left}, {right}}};
  return StartOf(Examples(), mode, teams);
}

TEST(Fight, EveryBattleEndsInEveryMode) {
  for (const Mode& mode : Modes) {
    const auto battles = PlayAll(10000, [&](unsigned seed) { return Play(Mixed(mode, seed), seed); });
    EXPECT_EQ(std::ranges::count(battles, true, &Played::Ended), 10000) << mode.Name;
  }
}

// A recording gives exactly the same battle, with and without optimisation, and after a copy of the battle has
// continued separately.
TEST(FightSafety, ARecordingPlaysAgain) {
  constexpr std::uint64_t digests[] = {0x25526ef6c2bff833, 0xb1ee81bd7f5905b3, 0x84ea73556fa0af73, 0x7522483d0b98f1ed,
                                       0x1c6fbfa2223f65a4};  // depend on the rules and the fighters
  for (std::size_t i = 0; i < std::size(Modes); ++i) {
    const auto start = Mixed(Modes[i], 7);
    const Recording written{Modes[i].Name, {}, Play(start, 7, true).Inputs};
    const std::vector<Input> inputs = ReadRecording(Write(written)).Inputs;
    ASSERT_EQ(inputs.size(), written.Inputs.size());
    Battle battle(start);
    std::vector<Battle> copies;
    for (std::size_t step = 0; step < inputs.size(); ++step) {
      if (step % 400 == 150) copies.push_back(battle);
      Step(battle, inputs[step]);
    }
    EXPECT_EQ(Digest(battle), digests[i]) << Modes[i].Name << std::hex << ": 0x" << Digest(battle);
    for (Battle& copy : copies) {
      const int from = copy.Step;
      while (std::size_t(copy.Step) < inputs.size()) Step(copy, inputs[std::size_t(copy.Step)]);
      EXPECT_EQ(Digest(copy), Digest(battle)) << Modes[i].Name << " from step " << from;
    }
  }
}

// Constant blows leave no moment for burst mode. Otherwise a full gauge must not stay unused.
TEST(Fight, AFullGaugeIsSoonUsed) {
  for (const int level : {Beginner, 2, 3}) {
    const auto duels = PlayAll(720, [&](unsigned at) {
      return Play(StartOf(Examples(), Modes[DuelMode], {{{{int(at % 6)}, {int(at / 6 % 6)}}}, {level, level}}), at);
    });
    EXPECT_LT(std::ranges::count_if(duels, [](const Played& one) { return one.Full > 15; }), 36) << level;
  }
}

TEST(Fight, IsFair) {
  constexpr unsigned seeds = 300;
  const unsigned tools = unsigned(Examples().size()), count = tools * tools * seeds;
  const auto duels = [&](std::array<int, 2> levels, unsigned battles) {
    return PlayAll(battles, [&, levels](unsigned at) {
      const int left = int(at / seeds / tools), right = int(at / seeds % tools);
      return Play(StartOf(Examples(), Modes[DuelMode], {{{{left}, {right}}}, levels}), at);
    });
  };
  const auto battles = duels({4, 4}, count);
  std::vector<int> won(tools);
  int left = 0, lasting = 0;
  for (unsigned at = 0; at < count; ++at) {
    const unsigned sides[] = {at / seeds / tools, at / seeds % tools};
    const Played& battle = battles[at];
    left += battle.Winner == 0;
    lasting += battle.Seconds >= 20 && battle.Seconds <= 90;
    if (battle.Winner >= 0) ++won[sides[battle.Winner]];
  }
  EXPECT_NEAR(float(left) / float(count), 0.5f, 0.05f);
  EXPECT_GT(float(lasting) / float(count), 0.95f);
  for (unsigned tool = 0; tool < tools; ++tool)
    EXPECT_NEAR(float(won[tool]) / float(2 * tools * seeds), 0.5f, 0.05f) << Examples()[tool].Tool;
  for (int worse = Beginner; const int level : {2, 3, 4, 5})
    EXPECT_GT(std::ranges::count(duels({level, std::exchange(worse, level)}, 1000), 0, &Played::Winner), 750) << level;
}

// Tapping alone beats beginners, but wins at most about half of the battles against good players, at any speed.
TEST(Fight, TappingAloneIsNotEnough) {
  const unsigned tools = unsigned(Examples().size()), count = tools * tools * 10;
  for (int taps = 5; taps <= 15; ++taps) {
    std::array<int, Beginner + 1> won{};
    for (const int level : {Beginner, 3, 4})
      for (const Played& battle : PlayAll(count, [&](unsigned at) {
             const Teams teams{{{{int(at / tools % tools)}, {int(at % tools)}}}, {0, level}};
             return Play(StartOf(Examples(), Modes[DuelMode], teams), at, false, taps);
           }))
        won[std::size_t(level)] += battle.Winner == 0;
    EXPECT_GT(won[Beginner], int(count) * 9 / 10) << "a tap every " << taps << " steps";
    EXPECT_LT(won[3], int(count) * 6 / 10) << "a tap every " << taps << " steps";
    EXPECT_LT(won[4], int(count) * 3 / 10) << "a tap every " << taps << " steps";
  }
}

// A dash followed by taps, from the starting positions.
TEST(Fight, TheFirstComboOfEveryToolFells) {
  for (const ExampleFighter& fighter : Examples()) {
    auto start = std::make_shared<BattleStart>();
    start->Teams = {{{fighter.Data}, {Examples().front().Data}}};
    Battle battle(start);
    bool fell = false;
    for (int step = 0; step < 120 && !fell; step += battle.State == BattleState::Play) {
      Step(battle, {.Commands = {step == 0 ? CmdType::FlickRight : step % 3 == 0 ? CmdType::TapRight : CmdType::None}});
      fell |= std::ranges::count(battle.Events, Event::Down, &Event::What) > 0;
    }
    EXPECT_TRUE(fell) << fighter.Tool;
  }
}

// Any input keeps the fighters inside the arena, and they come to rest when it ends.
TEST(FightSafety, RandomFingers) {
  for (unsigned seed = 0; seed < 300; ++seed) {
    std::mt19937 random(seed);
    const auto upTo = [&](unsigned below) { return random() % below; };
    auto start = Mixed(Modes[seed % std::size(Modes)], seed);
    for (auto& team : start->Teams)
      for (FighterData& fighter : team)  // some fighters lack an attack
        if (upTo(3) == 0) fighter.Attacks.erase(fighter.Attacks.begin() + upTo(unsigned(fighter.Attacks.size())));
    Battle battle(start);
    Input input;
    for (int quiet = 0, step = 0; step < 4000; ++step) {
      input.Order = upTo(100) == 0 ? Order(upTo(5)) : Order::None;
      for (CmdType& command : input.Commands)
        if (upTo(8) == 0) command = CmdType(upTo(9));
      const bool lifted = step % 500 >= 300;
      if (lifted) input = {};
      Step(battle, input);
      quiet = lifted && battle.State == BattleState::Play ? quiet + 1 : 0;
      for (std::size_t side : {0, 1}) {
        const Fighter& fighter = battle.Fighters[side];
        const FighterData& data = start->Teams[side][std::size_t(fighter.Member)];
        const int hp = battle.Hp[side][std::size_t(fighter.Member)];
        const bool rests = fighter.Action == ActionState::Wait && fighter.Motion == Motion::Wait;
        ASSERT_TRUE(hp >= 0 && hp <= data.MaxHp && fighter.Burst >= 0 && fighter.Burst <= data.BurstMax) << seed;
        ASSERT_TRUE(quiet < 180 || hp == 0 || rests) << "seed " << seed << ", step " << step << ", side " << side
                                                     << ": " << int(fighter.Action) << " " << int(fighter.Motion);
      }
      const float left = battle.Fighters[0].X, right = battle.Fighters[1].X;
      const bool apart = left >= -10 && right - left > 1.19f && right <= 10;
      ASSERT_TRUE(apart || battle.State == BattleState::WaveMove) << "seed " << seed << ", step " << step;
    }
  }
}

// ---- the end of a battle

constexpr Mode Quest = Modes[1], Challenge = Modes[2], League = Modes[3], Online = Modes[4];

// In each round, the left and the right fighter are set to this HP. Below 0, nothing is done until time runs out.
TEST(Rounds, AreWonAsTheModeTells) {
  using enum BattleResultStatus;
  struct Case {
    const char* Name;
    const Mode& Is;
    std::vector<std::array<int, 2>> Hp;
    BattleResultStatus Left, Right;
  };
  for (const Case& one : {
           Case{"quest: three enemies fall", Quest, {{9, 0}, {9, 0}, {9, 0}}, Win, Lose},
           Case{"quest: fallen members are replaced", Quest, {{0, 9}, {0, 9}, {9, 0}, {9, 0}, {9, 0}}, Win, Lose},
           Case{"quest: all members fall", Quest, {{0, 9}, {9, 0}, {0, 9}, {0, 9}}, Lose, Win},
           Case{"quest: the last two fall together", Quest, {{0, 9}, {0, 9}, {9, 0}, {9, 0}, {0, 0}}, Win, Lose},
           Case{"quest: time", Quest, {{9, 0}, {-1, 5}}, Lose, Win},
           Case{"challenge: one loss is enough", Challenge, {{9, 0}, {0, 9}}, Lose, Win},
           Case{"challenge: three wins", Challenge, {{9, 0}, {9, 0}, {9, 0}}, Win, Lose},
           Case{"league: two wins of three", League, {{9, 0}, {0, 9}, {9, 0}}, Win, Lose},
           Case{"league: time is a draw", League, {{9, 0}, {-9, 1}, {-9, 1}}, Lose, Lose},
           Case{"online: time goes to more HP", Online, {{9, 0}, {-9, 1}, {0, 9}}, Win, Lose},
           Case{"online: a draw counts for nobody", Online, {{9, 0}, {-5, 5}, {0, 9}}, Lose, Lose},
       }) {
    auto start = Mixed(one.Is, 0);
    start->Rules.Limit = 300;
    Battle battle(start);
    std::size_t fights = 0;
    for (int step = 0; step < 9000 && battle.State != BattleState::End; ++step) {
      Step(battle, {});
      for (const Event& event : battle.Events) {
        if (event.What != Event::Fight || fights == one.Hp.size()) continue;
        for (std::size_t side : {0, 1})
          battle.Hp[side][std::size_t(battle.Fighters[side].Member)] = std::abs(one.Hp[fights][side]);
        ++fights;
      }
    }
    EXPECT_EQ(fights, one.Hp.size()) << one.Name;
    EXPECT_EQ(int(battle.Results[0]), int(one.Left)) << one.Name;
    EXPECT_EQ(int(battle.Results[1]), int(one.Right)) << one.Name;
  }
}

TEST(Rounds, AContinueBringsTheDeckBack) {
  for (const Mode* mode : {&Quest, &Challenge}) {
    auto start = Mixed(*mode, 0);
    start->Rules.Limit = 60;
    Battle battle(start);
    const auto until = [&](BattleState state) {
      for (int step = 0; step < 2000 && battle.State != state; ++step) Step(battle, {});
    };
    until(BattleState::Play);
    battle.Hp[1][0] = 7;
    until(BattleState::End);  // by the time limit
    Step(battle, {.Order = Order::Continue});
    until(BattleState::Play);
    EXPECT_EQ(battle.State, BattleState::Play) << mode->Name;
    EXPECT_EQ(battle.Rest, 59) << mode->Name;
    EXPECT_EQ(battle.Hp[0][0], start->Teams[0][0].MaxHp);
    EXPECT_EQ(battle.Fighters[0].Burst, start->Teams[0][0].BurstMax);
    EXPECT_EQ(battle.Hp[1][0], 7) << "the enemy keeps its wounds";
  }
}

TEST(Rounds, NothingOfAWaveReachesTheNext) {
  AttackData overdrive = Blow(AttackType::BurstAttack, 1);
  overdrive.Damage = 90000;
  Ring ring({Blow(AttackType::NormalAttack, 1), overdrive}, [](BattleStart& start) {
    start.Rules.Pairs = false;
    start.Teams[1].push_back(start.Teams[1][0]);
  });
  for (Fighter& fighter : ring.Now->Fighters) fighter.Burst = 1000, fighter.Bursting = true;
  ring.Go(1, CmdType::Overdrive, CmdType::Overdrive).Go(60).Until(BattleState::Play).Go(60);
  EXPECT_EQ(ring.Now->Round, 1);
  EXPECT_FALSE(ring.Now->Tally.FinishedByOverdrive) << "the last enemy still stands";
  EXPECT_EQ(ring.Count(Event::CutIn), 1) << "the fallen enemy's overdrive is forgotten";
  EXPECT_EQ(ring.Left().Combo, 0);
  EXPECT_FLOAT_EQ(ring.Left().X, -3);
  ring.Left().Burst = 1000, ring.Left().Bursting = true;
  ring.Go(1, CmdType::Overdrive).Go(60);
  EXPECT_TRUE(ring.Now->Tally.FinishedByOverdrive);
}

TEST(Rounds, BurstModeIsNotUsedUpOnTheWayToTheNextWave) {
  Ring ring({Blow(AttackType::NormalAttack, 1)}, [](BattleStart& start) {
    start.Rules.Pairs = false;
    start.Teams[1].push_back(start.Teams[1][0]);
  });
  for (Fighter& fighter : ring.Now->Fighters) fighter.Burst = 500, fighter.Bursting = true;
  ring.Now->Hp[1][0] = 1;
  ring.Go(1, CmdType::TapRight).Until(BattleState::WaveMove);
  EXPECT_FALSE(ring.Right().Bursting) << "but with its fighter's fall";
  ring.Until(BattleState::Play);
  EXPECT_EQ(ring.Now->Round, 1);
  EXPECT_GE(ring.Left().Burst, 450);
  EXPECT_LT(ring.Go(20).Left().Burst, 400);
}

TEST(Rounds, WhoFallsWithItsEnemyIsReplacedInTheNextWave) {
  Ring ring({Blow(AttackType::NormalAttack, 1)}, [](BattleStart& start) {
    start.Rules.Pairs = false;
    for (auto& team : start.Teams) team.push_back(team[0]);
  });
  ring.Now->Hp[0][0] = ring.Now->Hp[1][0] = 0;
  ring.Go(1).Until(BattleState::Play);
  EXPECT_EQ(ring.Now->Round, 1);
  EXPECT_EQ(ring.Left().Member, 1);
  EXPECT_EQ(ring.Right().Member, 1);
  EXPECT_EQ(ring.Now->Tally.Downs, 1);
}

// After a player has given up, or time has run out, no blow is shown and no burst mode begins.
TEST(Rounds, NothingGoesOnAfterTheDecision) {
  struct Case {
    const char* Name;
    CmdType First;
    int Steps;  // until the player gives up
  };
  for (const Case& one :
       {Case{"transforming", CmdType::Overdrive, 5}, Case{"in the own overdrive", CmdType::Overdrive, 46},
        Case{"in a swing", CmdType::TapRight, 2}, Case{"while something flies", CmdType::Skill, 8}}) {
    AttackData skill = Blow(AttackType::SkillAttack, 1);
    skill.Cues = {{.At = 4, .What = MoveCue::Shot}};
    Ring ring({Blow(AttackType::NormalAttack, 1), Blow(AttackType::BurstAttack, 1, 8), skill}, [](BattleStart& start) {
      start.Rules.Pairs = false;
      start.Teams[0][0].SkillShot = {{.Speeds = {6}}};
    });
    ring.Left().Burst = 1000;
    ring.Go(one.Steps, one.First).Go(1, CmdType::None, CmdType::None, Order::Retire);
    ring.Heard.clear();
    ring.Go(70);
    EXPECT_EQ(ring.Count(Event::Strikes) + ring.Count(Event::Boosted) + ring.Count(Event::Struck), 0) << one.Name;
  }
}

TEST(Rounds, WhoGivesUpDuringACutInLeavesNothingOfIt) {
  Ring ring({Blow(AttackType::NormalAttack, 1), Blow(AttackType::BurstAttack, 1)});
  ring.Left().Burst = 1000, ring.Left().Bursting = true;
  ring.Go(1, CmdType::Overdrive).Go(3);
  ASSERT_GT(ring.Now->CutIn, 0);
  ring.Go(1, CmdType::None, CmdType::None, Order::Retire);
  EXPECT_EQ(ring.Now->CutIn, 0) << "nobody invokes it any more";
}

}  // namespace
