// Single blows: damage, guard, gauges, reactions and projectiles.
#include <gtest/gtest.h>

#include <cmath>

#include "tests/fight/ring.h"

namespace {

// The left fighter attacks once. The right one guards, or does nothing.
void Strike(Ring& ring, bool guards = false) {
  const CmdType right = guards ? CmdType::PressLeft : CmdType::None;
  if (guards) ring.Go(4, CmdType::None, right);
  ring.Go(1, CmdType::TapRight, right).Go(10, CmdType::None, right);
}

TEST(Blows, DamageFollowsItsRule) {
  struct Case {
    const char* Name;
    int Lost;
    int Hits = 1;
    float GuardRate = 0.5f;
    bool Guards = false;
    int Combo = 0;
    float Guts = 1;
    int Hp = 1000;  // of the defender before the blow
    float Attack = 0, Defense = 0;
  };
  for (const Case& one :
       {Case{"half of the attack", 50}, Case{"three hits share it, each rounded down", 48, 3},
        Case{"a guard halves it", 25, 1, 0.5f, true}, Case{"a broken guard lets all through", 50, 1, 1, true},
        Case{"the second of a combo", 50, 1, 0.5f, false, 1}, Case{"the third", 40, 1, 0.5f, false, 2},
        Case{"the fourth", 35, 1, 0.5f, false, 3}, Case{"the twelfth is as weak as the tenth", 4, 1, 0.5f, false, 11},
        Case{"guts", 37, 1, 0.5f, false, 0, 1.25f},
        Case{"guts below the second threshold", 50, 1, 0.5f, false, 0, 1.25f, 500},
        Case{"a strengthened attacker", 133, 1, 0.5f, false, 0, 1, 1000, 1},
        Case{"a weakened defender", 66, 1, 0.5f, false, 0, 1, 1000, 0, -0.5f},
        Case{"nobody has strength", 0, 1, 0.5f, false, 0, 1, 1000, -1, -1}}) {
    AttackData blow = Blow(AttackType::NormalAttack, 1, one.Hits);
    blow.GuardRate = one.GuardRate;
    Ring ring({blow}, [&](BattleStart& start) { start.GutsValues = {one.Guts, 1, 1, 1}; });
    ring.Left().Combo = std::int16_t(one.Combo);
    ring.Left().AttackBoost = one.Attack, ring.Right().DefenseBoost = one.Defense;
    ring.Now->Hp[1][0] = one.Hp;
    Strike(ring, one.Guards);
    EXPECT_EQ(ring.Lost() - (1000 - one.Hp), one.Lost) << one.Name;
    EXPECT_EQ(ring.Count(Event::Guarded), one.Guards && one.GuardRate < 1) << one.Name;
    EXPECT_EQ(ring.Count(Event::GuardBroken), one.Guards && one.GuardRate >= 1) << one.Name;
    EXPECT_EQ(ring.Left().Hits, one.Guards && one.GuardRate < 1 ? 0 : one.Hits) << one.Name;
  }
}

TEST(Blows, GaugesFillWithWhatHappens) {
  struct Case {
    const char* Name;
    CmdType Right;
    int Hp;
    float Left, RightGains;
    float Scale = 1;  // GaugeScale of the right fighter
  };
  for (const Case& one :
       {Case{"a hit", CmdType::None, 1000, 100, 50}, Case{"a guarded hit", CmdType::PressLeft, 1000, 50, 25},
        Case{"a dodged one", CmdType::FlickLeft, 1000, 0, 100},
        Case{"hurt", CmdType::None, 540, 100, 50 * 1.05f},  // 490 of 1000 HP remain
        Case{"nearly beaten", CmdType::None, 200, 100, 50 * 1.25f},
        Case{"a gauge that fills faster arms nobody else", CmdType::None, 1000, 100, 50 * 1.5f, 1.5f}}) {
    Ring ring({Blow(AttackType::NormalAttack, 1)},
              [&](BattleStart& start) { start.Teams[1][0].GaugeScale = one.Scale; });
    ring.Now->Hp[1][0] = one.Hp;
    if (one.Right == CmdType::PressLeft) ring.Go(4, CmdType::None, one.Right);
    ring.Go(1, CmdType::TapRight, one.Right)
        .Go(6, CmdType::None, one.Right == CmdType::PressLeft ? one.Right : CmdType::None);
    EXPECT_FLOAT_EQ(ring.Left().Burst, one.Left) << one.Name;
    EXPECT_FLOAT_EQ(ring.Right().Burst, one.RightGains) << one.Name;
  }
}

TEST(Blows, TheStruckOneReacts) {
  struct Case {
    const char* Name;
    DamageType Reaction, Last;
    int Hits, Hp;
    ActionState After;
  };
  for (const Case& one :
       {Case{"it reels", DamageType::UpperLight, DamageType::None, 1, 1000, ActionState::Damage},
        Case{"it falls", DamageType::HitOver, DamageType::None, 1, 1000, ActionState::DamageOver},
        Case{"the last of several hits fells", DamageType::LowerLight, DamageType::HitOver, 2, 1000,
             ActionState::DamageOver},
        Case{"a single hit is no last one", DamageType::LowerLight, DamageType::HitOver, 1, 1000, ActionState::Damage},
        Case{"a light blow kills", DamageType::LowerLight, DamageType::None, 1, 20, ActionState::DamageOver}}) {
    AttackData blow = Blow(AttackType::NormalAttack, 1, one.Hits);
    blow.Reaction = one.Reaction, blow.LastReaction = one.Last, blow.Weight = Weight::Heavy;
    Ring ring({blow});
    ring.Now->Hp[1][0] = one.Hp;
    ring.Go(1, CmdType::TapRight).Go(8);
    EXPECT_EQ(int(ring.Right().Action), int(one.After)) << one.Name;
    EXPECT_EQ(ring.Right().Touchable, one.After == ActionState::Damage) << one.Name << ": the fallen cannot be hit";
    ring.Go(70);
    EXPECT_EQ(ring.Right().Action == ActionState::Wait, one.Hp > 50) << one.Name << ": only the dead stay down";
  }
}

// Heavier blows stop both fighters for longer. Neither of them moves in that time.
TEST(Blows, LandWithTheirWeight) {
  struct Case {
    const char* Name;
    Weight Is;
    bool Guards;
    float GuardRate;
    int Hits, Attacker, Struck;  // hits before this one, and the steps for which attacker and defender stand still
  };
  for (const Case& one :
       {Case{"light", Weight::Light, false, 0.5f, 0, 2, 5}, Case{"strong", Weight::Strong, false, 0.5f, 0, 3, 7},
        Case{"heavy", Weight::Heavy, false, 0.5f, 0, 6, 10},
        Case{"the fifth of a chain", Weight::Light, false, 0.5f, 4, 2, 6},
        Case{"a guard holds", Weight::Heavy, true, 0.5f, 0, 2, 3},
        Case{"a guard breaks", Weight::Light, true, 1, 0, 6, 10}}) {
    AttackData blow = Blow(AttackType::NormalAttack, 1);
    blow.Weight = one.Is;
    blow.GuardRate = one.GuardRate;
    blow.Knockback = 2;
    Ring ring({blow});
    ring.Left().Hits = std::int16_t(one.Hits);
    const CmdType right = one.Guards ? CmdType::PressLeft : CmdType::None;
    ring.Go(4, CmdType::None, right).Go(1, CmdType::TapRight, right);
    for (int step = 0; step < 20 && ring.Left().Stop == 0; ++step) ring.Go(1, CmdType::None, right);
    EXPECT_EQ(ring.Left().Stop, one.Attacker) << one.Name;
    EXPECT_EQ(ring.Right().Stop, one.Struck) << one.Name;
    const auto isBlow = [](const Event& event) {
      return event.What >= Event::Struck && event.What <= Event::GuardBroken;
    };
    EXPECT_EQ(std::ranges::find_if(ring.Heard, isBlow)->How, one.Is) << one.Name;
    const float from = ring.Right().X;
    ring.Go(one.Struck, CmdType::None, right);
    EXPECT_EQ(ring.Right().X, from) << one.Name;
    ring.Go(5, CmdType::None, right);
    EXPECT_GT(ring.Right().X, from) << one.Name;
  }
}

TEST(Blows, MeetingBlowsBothCount) {
  Ring ring({Blow(AttackType::NormalAttack, 1)});
  ring.Go(1, CmdType::TapRight, CmdType::TapRight).Go(10);
  EXPECT_EQ(ring.Lost(0), 50);
  EXPECT_EQ(ring.Lost(1), 50);
}

TEST(Blows, TheInvincibleReactButLoseNothing) {
  Ring ring({Blow(AttackType::NormalAttack, 1)}, [](BattleStart& start) { start.Rules.Invincible = {true, true}; });
  ring.Go(1, CmdType::TapRight).Go(6);
  EXPECT_EQ(ring.Lost(), 0);
  EXPECT_EQ(ring.Right().Action, ActionState::Damage);
  EXPECT_EQ(ring.Left().Combo, 1);
  ring.Go(40).Go(1, CmdType::None, CmdType::None, Order::Finisher).Go(1, CmdType::TapRight).Go(10);
  EXPECT_EQ(ring.Now->Hp[1][0], 0) << "the tutorial's last blow";
  const auto last = std::ranges::find(ring.Heard, true, &Event::IsLast);
  EXPECT_EQ(last->Value, 0) << "its damage is no number to show";
}

TEST(Blows, AddedSkillsStayAndAddUp) {
  AttackData blow = Blow(AttackType::NormalAttack, 1);
  blow.Added = {.OnFoe = true, .Defense = -0.25f};
  Ring ring({blow});
  for (int i = 0; i < 2; ++i) ring.Go(1, CmdType::TapRight).Go(60);
  EXPECT_FLOAT_EQ(ring.Right().DefenseBoost, -0.5f);
  EXPECT_EQ(ring.Lost(), 50 + 57);
}

TEST(Blows, AbilitiesComeAndGoWithTheirCondition) {
  const auto change = [](BattleStart& start) {
    const std::uint32_t own = 1u << 16, foe = 1;  // the right and the left fighter
    start.Teams[1][0].Abilities = {
        {.When = AbilityData::HpUpper, .Threshold = 0.96f, .Judged = own, .Receivers = own, .Defense = 1},
        {.When = AbilityData::HpUnder, .Threshold = 0.95f, .Judged = own, .Receivers = foe, .Attack = -0.5f}};
  };
  Ring ring({Blow(AttackType::NormalAttack, 1)}, change);
  const auto lost = [&] { return ring.Go(1, CmdType::TapRight).Go(60).Lost(); };
  EXPECT_EQ(lost(), 33) << "its defence is doubled";
  EXPECT_EQ(lost(), 66);
  EXPECT_EQ(lost(), 66 + 16) << "now it is hurt: no more defence, but a weaker opponent";
  EXPECT_EQ(ring.Count(Event::AbilityOn), 2);
  EXPECT_EQ(ring.Count(Event::AbilityOff), 1);
}

TEST(Blows, ShotsFly) {
  struct Case {
    const char* Name;
    std::vector<ShotData> Volley;
    int Strikes, Last;  // steps from the first hit to the last
  };
  const ShotData homing{.Speeds = {12}, .Turns = {30}, .Cos = 0.6f, .Sin = 0.8f};
  ShotData lost = homing;
  lost.Turns.clear();
  for (const Case& one :
       {Case{"one hits once", {{.Speeds = {12}}}, 1, 0},
        Case{"one hits three times, a second apart", {{.Speeds = {12}, .Damping = 0, .Hits = 3}}, 3, 60},
        Case{"too slow, it ends before", {{.Speeds = {1}}}, 0, 0},
        Case{"a volley hits step by step", {{.Speeds = {12}}, {.Speeds = {12}}, {.Speeds = {12}}}, 3, 2},
        Case{"one that finds its way", {homing}, 1, 0}, Case{"one that flies over", {lost}, 0, 0}}) {
    AttackData skill = Blow(AttackType::SkillAttack, 1, 3);
    skill.Cues = {{.At = 4, .What = MoveCue::Shot}};
    Ring ring({skill}, [&](BattleStart& start) { start.Teams[0][0].SkillShot = one.Volley; });
    ring.Go(1, CmdType::Skill);
    std::vector<int> struck;
    for (int step = 0; step < 200; ++step) {
      ring.Go();
      for (const Event& event : ring.Now->Events)
        if (event.What == Event::Struck) struck.push_back(step);
    }
    EXPECT_EQ(int(struck.size()), one.Strikes) << one.Name;
    if (one.Strikes > 0) EXPECT_EQ(struck.back() - struck.front(), one.Last) << one.Name;
    EXPECT_EQ(ring.Count(Event::ShotFlies), ring.Count(Event::ShotEnds)) << one.Name;
  }
}

}  // namespace
