// The effects of commands, and the choices of the computer player.
#include <gtest/gtest.h>

#include <string>

#include "game/battle/fight/ai.h"
#include "tests/fight/ring.h"

namespace {

using enum CmdType;

const std::vector<AttackData>& AllAttacks() {
  static const std::vector<AttackData> attacks = [] {
    std::vector<AttackData> all = {Blow(AttackType::NormalAttack, 1),      Blow(AttackType::NormalAttack, 2),
                                   Blow(AttackType::StepAttack, 1),        Blow(AttackType::ChargeAttack, 1),
                                   Blow(AttackType::SkillAttack, 1),       Blow(AttackType::BurstAttack, 1),
                                   Blow(AttackType::NormalAttackBurst, 1), Blow(AttackType::NormalAttackBurst, 2)};
    for (AttackData& attack : all) attack.Reach = 0;  // too short to reach the opponent
    return all;
  }();
  return attacks;
}

struct Part {
  int Steps;
  CmdType Command;
};

TEST(Commands, LeadToStates) {
  struct Case {
    const char* Name;
    std::vector<Part> Parts;
    ActionState Action;
    int Attack = -1;  // index in AllAttacks of the attack that plays
    float Burst = 0;
    int Attacks = 0;  // number of attacks that have begun
  };
  using enum ActionState;
  for (const Case& one : {
           Case{"nothing", {{1, None}}, Wait},
           Case{"a tap", {{1, TapRight}}, Attack, 0, 0, 1},
           Case{"a tap queues the next swing", {{1, TapRight}, {2, None}, {1, TapRight}, {11, None}}, Attack, 1, 0, 2},
           Case{"in the last third of a swing it is lost",
                {{1, TapRight}, {13, None}, {1, TapRight}, {8, None}},
                Wait,
                -1,
                0,
                1},
           Case{"at the end of a swing it starts anew", {{1, TapRight}, {19, None}, {1, TapRight}}, Attack, 0, 0, 2},
           Case{"a swing ends at rest", {{1, TapRight}, {21, None}}, Wait, -1, 0, 1},
           Case{"a dash", {{1, FlickRight}}, ActionState::Step},
           Case{"ends with its attack", {{1, FlickRight}, {12, None}}, Wait, 2, 0, 1},
           Case{"or with the skill, asked for at its end", {{1, FlickRight}, {7, None}, {1, Skill}}, Wait, 4, 0, 1},
           Case{"a held finger does not change that", {{1, FlickRight}, {9, LongPress}}, Wait, 2, 0, 1},
           Case{"no dash during a step attack", {{1, FlickRight}, {12, None}, {1, FlickRight}}, Wait, 2, 0, 1},
           Case{"no guard before rest", {{1, FlickRight}, {15, PressLeft}}, Wait, 2, 0, 1},
           Case{"but as soon as there is rest", {{1, FlickRight}, {32, PressLeft}}, Guard, -1, 0, 1},
           Case{"a back step", {{1, FlickLeft}}, BackStep},
           Case{"a guard is held", {{20, PressLeft}}, Guard},
           Case{"and ends with the finger", {{20, PressLeft}, {1, None}}, Wait},
           Case{"a back step out of a guard", {{5, PressLeft}, {1, FlickLeft}}, BackStep},
           Case{"a dash needs rest first", {{5, PressLeft}, {1, FlickRight}}, Wait},
           Case{"a tap out of a guard", {{5, PressLeft}, {1, TapRight}}, Attack, 0, 0, 1},
           Case{"a charge", {{1, LongPress}, {17, LongPress}}, Charge},
           Case{"goes off by itself", {{1, LongPress}, {18, LongPress}}, ChargeAttack, 3, 0, 1},
           Case{"or when the finger is lifted", {{5, LongPress}, {1, Release}}, ChargeAttack, 3, 0, 1},
           Case{"a skill leaves the state as it is", {{1, Skill}}, Wait, 4, 0, 1},
           Case{"a held finger does not break it off", {{1, Skill}, {3, LongPress}}, Wait, 4, 0, 1},
           Case{"but charges after its last blow", {{1, Skill}, {9, LongPress}}, Charge, -1, 0, 1},
           Case{"also during a swing", {{1, TapRight}, {3, None}, {1, Skill}}, Attack, 4, 0, 2},
           Case{"it needs time to be ready again", {{1, Skill}, {299, None}, {1, Skill}}, Wait, -1, 0, 1},
           Case{"and is", {{1, Skill}, {300, None}, {1, Skill}}, Wait, 4, 0, 2},
           Case{"no burst without a full gauge", {{1, Overdrive}}, Wait, -1, 999},
           Case{"burst mode", {{1, Overdrive}, {14, None}}, Burst, -1, 1000},
           Case{"brings its own swings", {{1, Overdrive}, {16, None}, {1, TapRight}}, Attack, 6, 1000, 1},
           Case{"and an overdrive", {{1, Overdrive}, {16, None}, {1, Overdrive}, {26, None}}, Wait, 5, 1000, 1},
       }) {
    Ring ring(AllAttacks());
    ring.Left().Burst = one.Burst;
    for (const Part& part : one.Parts) ring.Go(part.Steps, part.Command);
    EXPECT_EQ(int(ring.Left().Action), int(one.Action)) << one.Name;
    EXPECT_EQ(ring.Left().Attack, one.Attack) << one.Name;
    EXPECT_EQ(ring.Count(Event::AttackStarts), one.Attacks) << one.Name;
  }
}

TEST(Commands, MoveFighters) {
  struct Case {
    const char* Name;
    CmdType Command;
    float From, Foe, To;
  };
  for (const Case& one : {Case{"a dash stops in front of the opponent", FlickRight, -3, 3, 0.2f},
                          Case{"at once when it is near", FlickRight, 0, 2.5f, 0.4f},
                          Case{"and after its longest way", FlickRight, -9, 9, -1},
                          Case{"a back step", FlickLeft, -3, 3, -6}, Case{"ends at the wall", FlickLeft, -8, 3, -10}}) {
    Ring ring(AllAttacks(), [](BattleStart& start) { start.Teams[0][0].BackEase = {0.5f, 0.9f, 1}; });
    ring.Left().X = one.From, ring.Right().X = one.Foe;
    ring.Go(1, one.Command).Go(40);
    EXPECT_NEAR(ring.Left().X, one.To, 0.001f) << one.Name;
  }
}

TEST(Commands, WhoMovesFirstInAStepHasNoAdvantage) {
  for (std::int8_t first : {0, 1}) {
    Ring ring({Blow(AttackType::StepAttack, 1)}, [&](BattleStart& start) {
      start.Rules.First = first;
      for (auto& team : start.Teams) team[0].Attacks[0].Reach = 3;
    });
    ring.Go(1, FlickRight, FlickRight).Go(30);
    EXPECT_EQ(ring.Lost(0), 50) << "side " << int(first) << " first";
    EXPECT_EQ(ring.Lost(1), 50) << "side " << int(first) << " first";
  }
}

TEST(Commands, AnOverdriveHoldsTheFight) {
  AttackData skill = Blow(AttackType::SkillAttack, 1);
  skill.Cues = {{.At = 4, .What = MoveCue::Shot}};
  Ring ring({Blow(AttackType::NormalAttack, 1), Blow(AttackType::BurstAttack, 1, 3), skill}, [](BattleStart& start) {
    start.Rules.Limit = 900;
    start.Teams[1][0].SkillShot = {{.Speeds = {3}}};
  });
  ring.Go(1, None, Skill).Go(40);  // its projectile approaches slowly
  for (Fighter& fighter : ring.Now->Fighters) fighter.Burst = 1000, fighter.Bursting = true;
  ring.Left().Stop = 14;  // a blow has just landed: the overdrive does not wait for the pause after it
  ring.Go(1, Overdrive, Overdrive);
  const int rest = ring.Now->Rest;
  ring.Go(40, Overdrive, TapRight);
  EXPECT_EQ(ring.Now->Rest, rest) << "time stands still";
  EXPECT_EQ(ring.Lost(0), 0) << "and so do the opponent and what it has shot";
  EXPECT_EQ(ring.Lost(1), 48);
  ring.Go(120);
  EXPECT_EQ(ring.Lost(0), 48 + 50) << "then it is the other one's turn, and the shot arrives";
  EXPECT_EQ(ring.Count(Event::CutIn), 2) << "asked for often, it plays once";
  EXPECT_FALSE(ring.Left().Bursting || ring.Right().Bursting) << "burst mode ends with it";
  EXPECT_EQ(ring.Now->Tally.Overdrives, 1);
}

// ---- the computer player

std::string Played(Ring& ring, int steps, int count = 1000) {
  AIController player(0, 3);
  std::string played;
  for (int step = 0; step < steps && int(played.size()) < count; ++step) {
    const CmdType command = player.Next(*ring.Now);
    if (command != None) played += ".t><gcrso"[int(command)];
    ring.Go(1, command);
  }
  return played;
}

TEST(Computer, DrawsWhatFits) {
  struct Case {
    const char* Name;
    AttackType Type;
    const char* Command;
    int Weight = 1, Response = 1000;
    float Distance = 20;
    int Triggers = 127;
    bool FoeLies = false, FullGauge = false, Bursting = false;
  };
  for (const Case& one :
       {Case{"a swing", AttackType::NormalAttack, "t"}, Case{"a dash", AttackType::StepAttack, ">"},
        Case{"a charge", AttackType::ChargeAttack, "c"}, Case{"a skill", AttackType::SkillAttack, "s"},
        Case{"a back step", AttackType::BackStep, "<"}, Case{"a guard", AttackType::Guard, "g"},
        Case{"swings of burst mode mean a guard", AttackType::NormalAttackBurst, "g"},
        Case{"no weight", AttackType::NormalAttack, "", 0},
        Case{"another weight while bursting", AttackType::NormalAttack, "", 1, 1000, 20, 127, false, false, true},
        Case{"it never responds", AttackType::NormalAttack, "", 1, 0},
        Case{"too far away", AttackType::NormalAttack, "", 1, 1000, 5.9f},
        Case{"just near enough", AttackType::NormalAttack, "t", 1, 1000, 6},
        Case{"not for this occasion", AttackType::NormalAttack, "", 1, 1000, 20, 2 + 4 + 8},
        Case{"nobody strikes the fallen", AttackType::NormalAttack, "", 1, 1000, 20, 127, true},
        Case{"but one may step back", AttackType::BackStep, "<", 1, 1000, 20, 127, true},
        Case{"a full gauge comes first", AttackType::Guard, "o", 1, 1000, 20, 127, false, true}}) {
    AttackData attack = Blow(one.Type, 1);
    attack.AiWeight = std::int16_t(one.Weight), attack.AiDistance = one.Distance;
    attack.AiTriggers = std::int16_t(one.Triggers);
    Ring ring({attack}, [&](BattleStart& start) { start.Teams[0][0].Ai.Response = std::int16_t(one.Response); });
    if (one.FoeLies) {
      ring.Right().Motion = Motion::Ground;
      ring.Right().Action = ActionState::DamageOver;
      ring.Right().Stop = 100;
    }
    if (one.FullGauge || one.Bursting) ring.Left().Burst = 1000, ring.Left().Bursting = one.Bursting;
    EXPECT_EQ(Played(ring, 20, 1), one.Command) << one.Name;
  }
}

TEST(Computer, BreaksOffNoSkillThatThePlayerHasCalled) {
  AttackData skill = Blow(AttackType::SkillAttack, 1);
  skill.Length = 60, skill.Cues[0].At = 50;
  Ring ring({skill});
  ring.Left().Burst = 1000;
  ring.Go(1, Skill);
  EXPECT_EQ(Played(ring, 45), "");
  EXPECT_EQ(Played(ring, 40, 1), "o") << "burst mode follows the last blow";
}

TEST(Computer, GoesOnWithACombo) {
  struct Case {
    const char* Name;
    AttackType First;
    const char* Commands;
    int Combo = 1000;
    bool LastFells = false, SkillReady = true, Bursting = false;
  };
  constexpr AttackType Tap = AttackType::NormalAttack;
  for (const Case& one : {Case{"three swings, then the skill", Tap, "ttts"},
                          Case{"the skill in place of the blow that fells", Tap, "tts", 1000, true},
                          Case{"no skill ready", Tap, "ttt", 1000, true, false},
                          Case{"while bursting, the overdrive", Tap, "tto", 1000, true, false, true},
                          Case{"from a dash into swings", AttackType::StepAttack, ">tt"},
                          Case{"a tap after a charge", AttackType::ChargeAttack, "ct"},
                          Case{"or into the overdrive", AttackType::ChargeAttack, "co", 1000, false, true, true},
                          Case{"it never goes on", Tap, "tt", 0}}) {
    const AttackType chain = one.Bursting ? AttackType::NormalAttackBurst : Tap;
    std::vector<AttackData> attacks = {Blow(AttackType::StepAttack, 1), Blow(AttackType::ChargeAttack, 1),
                                       Blow(AttackType::SkillAttack, 1), Blow(AttackType::BurstAttack, 1),
                                       Blow(Tap, 1)};
    for (int motion : {1, 2, 3})
      if (chain != Tap || motion > 1) attacks.push_back(Blow(chain, motion));
    if (one.LastFells) attacks.back().Reaction = DamageType::HitOver;
    for (AttackData& attack : attacks) {
      attack.Weight = Weight::Heavy;
      attack.AiWeight = attack.AiWeightOnBoost = attack.Type == one.First && attack.Motion == 1;
    }
    Ring ring(attacks, [&](BattleStart& start) {
      start.Teams[0][0].Ai = {.Before = 4, .After = 4, .Response = 1000, .Combo = std::int16_t(one.Combo)};
      start.Teams[0][0].BurstDrain = 0;
      start.Teams[1][0].MaxHp = 100000;
    });
    if (one.Bursting) ring.Left().Burst = 1000, ring.Left().Bursting = true;
    if (!one.SkillReady) ring.Left().Recast = 3000;
    const std::string commands = one.Commands;
    EXPECT_EQ(Played(ring, 200, int(commands.size())), commands) << one.Name;
  }
}

}  // namespace
