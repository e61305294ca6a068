// The staged scenes of overdrives and skills.
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "game/battle/show/staging/skill_view.h"
#include "game/master/battle_rows.h"
#include "game/player/user_manager.h"
#include "tests/fight/ring.h"
#include "tests/flow/client.h"

namespace {

std::vector<std::filesystem::path> FilesIn(const char* folder) {
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(ContentFolder() / folder))
    if (entry.path().extension() == ".txt") files.push_back(entry);
  return files;
}

// Each scene has the name and the hits of its attack, and uses only existing poses and pictures.
TEST(Staging, EveryFileIsAWholeScene) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  auto& view = client.Game.Root().Add<StagingView>();
  std::size_t scenes = 0;
  for (const char* folder : {"overdrives", "skills"}) {
    for (const std::filesystem::path& file : FilesIn(folder)) {
      StagedMove move;
      ASSERT_NO_THROW(move = ReadStagedMove(*ReadFile(file), file.filename())) << file;
      const auto& rows = AttackMap.Find(move.Attack);
      ASSERT_FALSE(rows.empty()) << file;
      EXPECT_EQ(int(move.Hits.size()), rows[0].HitCount) << file;
      EXPECT_EQ(move.Name, rows[0].AttackName) << file;
      if (folder == std::string_view("overdrives"))
        EXPECT_GE(move.Length - move.Hits.back(), 20) << file << ": nobody can read the sum of all damage";
      const Log::Capture log;
      view.Prepare(
          {.Move = &move, .Me = {.Appearance = 1041}, .Foe = {.Appearance = 3001}, .FromRight = scenes % 2 == 1});
      for (int step = -CutInSteps; step <= move.Length; ++step) view.Play(float(step));
      EXPECT_TRUE(view.IsOver()) << file;
      EXPECT_EQ(log.Text(), "") << file;
      ++scenes;
    }
  }
  EXPECT_EQ(scenes, 58u);
}

TEST(Staging, EachCueTakesItsTurn) {
  const StagedMove move = ReadStagedMove(
      "5 二段  length 30  hits 8 12 20  # a remark\n"
      "each foe hurt turn -8/8; each put wisp foe in 3\n"
      "4 light 30; camera zoom +.1\n",
      "5.txt");
  EXPECT_EQ(move.Name, "二段");
  const auto at = [&](StageWord word) {
    std::vector<std::pair<int, float>> found;
    for (const StageCue& cue : move.Cues)
      if (cue.Word == word) found.push_back({cue.At, cue.Turn ? cue.Turn->Is : 0});
    return found;
  };
  EXPECT_EQ(at(StageWord::Foe), (std::vector<std::pair<int, float>>{{8, -8}, {12, 8}, {20, -8}}));
  // They start earlier, to arrive with the hits.
  EXPECT_EQ(at(StageWord::Put), (std::vector<std::pair<int, float>>{{5, 0}, {9, 0}, {17, 0}}));
  EXPECT_FLOAT_EQ(std::ranges::find(move.Cues, StageWord::Camera, &StageCue::Word)->Zoom->After(1), 1.1f);
}

TEST(Staging, FaultsNameFileAndLine) {
  const std::string head = "5 二段  length 30  hits 8 20\n";
  const std::pair<std::string, std::string> cases[] = {
      {"", "5.txt is empty"},
      {"5 二段  length 30\n", "5.txt:1: length and hits are missing: \"5 二段  length 30\""},
      {"5 二段  length 30  hits 20 8\n", "5.txt:1: hits must follow"},
      {"5 二段  length 8  hits 8\n", "5.txt:1: hits must follow"},
      {head + "\n0 dance\n", "5.txt:3: there is no word \"dance\""},
      {head + "0 me moonwalk\n", "5.txt:2: \"me\" knows no \"moonwalk\""},
      {head + "0 put nonsense foe\n", "5.txt:2: \"put\" knows no \"nonsense\""},
      {head + "0 me wait x left\n", "5.txt:2: no number: \"left\""},
      {head + "0 me wait face\n", "5.txt:2: there is no value for \"face\""},
      {head + "31 hush\n", "5.txt:2: outside of the scene"},
      {head + "10 sheet\n", "5.txt:2: there is no value for \"sheet\""},
      {head + "10 light in 3\n", "5.txt:2: there is no value for \"light\""},
      {head + "each sound taiko +\n", "5.txt:2: there is no note for \"taiko\""},
  };
  for (const auto& [text, message] : cases) {
    try {
      ReadStagedMove(text, "5.txt");
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with(message)) << error.what();
    }
  }
}

// The fight pauses during the scene, and the hits come with it, also against a fighter who was stepping back.
TEST(Staging, TheFightFollowsTheScene) {
  const StagedMove move = *StagingOf(7040);
  AttackData overdrive = Blow(AttackType::BurstAttack, 1, 0);
  overdrive.Hits = std::int8_t(move.Hits.size()), overdrive.Length = std::int16_t(move.Length), overdrive.Reach = 99;
  for (const int hit : move.Hits) overdrive.Cues.push_back({.At = std::int16_t(hit), .What = MoveCue::Hit});
  Ring ring({Blow(AttackType::NormalAttack, 1), Blow(AttackType::BackStep, 1), overdrive},
            [](BattleStart& start) { start.Teams[1][0].MaxHp = 1000000; });
  ring.Go(1, CmdType::None, CmdType::None, Order::FillGauge).Go(1, CmdType::Overdrive).Go(20);
  ring.Go(1, CmdType::Overdrive, CmdType::FlickLeft);
  ring.Heard.clear();
  int steps = 0;
  for (; ring.Count(Event::OverdriveEnds) == 0 && steps < 500; ++steps) ring.Go();
  EXPECT_EQ(ring.Count(Event::Struck), 8);
  EXPECT_NEAR(steps, CutInSteps + move.Length, 2);
}

// A stage with two fighters, of whom the left one has this skill.
class Bout {
 public:
  explicit Bout(int skill, int waves = 1) : _scope((_client.ToHome(), _client.Game)) {
    BuiltBattle built;
    const auto hasSkill = [&](const EnemyModel& enemy) { return enemy.SpecialAttackId == skill; };
    AddFighter(built, 0, ParametersOf(*std::ranges::find_if(EnemyMap, hasSkill)));
    for (int i = 0; i < waves; ++i) AddFighter(built, 1, ParametersOf(EnemyMap.OrFirst(1)));
    built.Start->Rules.Invincible = {true, true};
    Arena.Load(built.Looks);
    Skills.Join(Arena);
    Now.emplace(built.Start);
    while (Now->State != BattleState::Play) Go();
    Go(20);
  }
  Bout& Go(int steps = 1, CmdType left = CmdType::None, CmdType right = CmdType::None) {
    for (int i = 0; i < steps; ++i) {
      const auto before = Now->Fighters;
      Step(*Now, {.Commands = {left, right}});
      Struck += int(std::ranges::count(Now->Events, Event::Struck, &Event::What));
      Arena.AfterStep(*Now), Skills.AfterStep(*Now, Arena);
      Arena.Place(before, *Now, 0), Skills.Update(*Now, 0, Arena);
    }
    return *this;
  }

 private:
  Client _client;
  App::Scope _scope;

 public:
  ArenaView& Arena = _client.Game.Root().Add<ArenaView>();
  SkillView& Skills = _client.Game.Root().Add<SkillView>();
  std::optional<Battle> Now;
  int Struck = 0;
};

// The fighter disappears, strikes from behind, and returns to its place in the fight.
TEST(Staging, ASkillMovesItsFighterAndGivesItBack) {
  Bout bout(5040);
  BattleFighter& me = bout.Arena.Fighter(0);
  bout.Go(1, CmdType::Skill).Go(3);
  EXPECT_EQ(me.Bearing.Alpha, 0);
  bout.Go(5);
  EXPECT_EQ(me.Bearing.Alpha, 1);
  EXPECT_EQ(me.Reads(), "cut");
  EXPECT_TRUE(me.Mirrored);
  bout.Go(60);
  EXPECT_EQ(bout.Struck, 2) << "from the place where the fight begins";
  EXPECT_EQ(me.Reads(), "wait");
  EXPECT_FALSE(me.Mirrored);
}

TEST(Staging, ASkillThatWinsAWaveGoesOn) {
  Bout bout(5040, 2);
  BattleFighter& me = bout.Arena.Fighter(0);
  bout.Now->Fighters[0].Deadly = true;
  bout.Go(1, CmdType::Skill);
  for (int i = 0; i < 20 && bout.Now->State == BattleState::Play; ++i) bout.Go();
  ASSERT_EQ(bout.Now->State, BattleState::WaveMove);
  bout.Go(5);
  EXPECT_TRUE(me.Mirrored) << "she is behind the other";
  bout.Go(40);
  EXPECT_FALSE(me.Mirrored);
  EXPECT_EQ(me.Reads(), "wait");
}

TEST(Staging, TheBandOfASkillHidesNoHead) {
  constexpr float DollHeight = 300, Band = 330;  // height of a doll, and the lower edge of the band
  Bout bout(5160);
  bout.Go(1, CmdType::Skill);
  for (int i = 0; i < 15 && bout.Struck == 0; ++i) bout.Go();
  ASSERT_EQ(bout.Struck, 1);
  EXPECT_GT(bout.Arena.Camera().ToScreen({1334, 750})(bout.Arena.Feet(1) - Point{0, DollHeight}).Y, Band);
}

TEST(Staging, ABlowEndsASkill) {
  Bout bout(5160);
  bout.Go(1, CmdType::FlickRight).Go(90);
  bout.Struck = 0;
  bout.Go(1, CmdType::None, CmdType::TapRight).Go(1, CmdType::Skill).Go(2);
  EXPECT_EQ(bout.Arena.Fighter(0).Reads(), "point");
  for (int i = 0; i < 10 && bout.Struck == 0; ++i) bout.Go();
  ASSERT_EQ(bout.Now->Fighters[0].Action, ActionState::Damage);
  EXPECT_NE(bout.Arena.Fighter(0).Reads(), "point");
}

// In a match both fighters begin with a full gauge, and each burst pushes the other one away.
TEST(Staging, BothAreSeenWhenBothBurst) {
  Bout bout(5040);
  for (const int side : {0, 1}) bout.Now->Fighters[std::size_t(side)].Burst = DataOf(*bout.Now, side).BurstMax;
  bout.Go(1, CmdType::None, CmdType::Overdrive).Go(1).Go(1, CmdType::Overdrive).Go(20);
  ASSERT_TRUE(bout.Now->Fighters[0].Bursting && bout.Now->Fighters[1].Bursting);
  for (const int side : {0, 1}) {
    const float x = bout.Arena.Camera().ToScreen({1334, 750})(bout.Arena.Feet(side)).X;
    EXPECT_TRUE(x > 100 && x < 1234) << side << " at " << x;
  }
}

// The setting for a calm picture switches off shaking, as soon as the server has it.
TEST(Staging, ALightPictureStandsStill) {
  Client client;
  client.ToHome();
  const auto isJolted = [&] {
    App::Scope scope(client.Game);
    BattleCamera camera;
    const Matrix before = camera.ToScreen({1334, 750});
    camera.Shake(20, 8);
    camera.Follow(-3, 3, 0);
    const Point jolt = camera.ToScreen({1334, 750})({0, 0}) - before({0, 0});
    return std::hypot(jolt.X, jolt.Y) > 1;
  };
  EXPECT_TRUE(isJolted());
  {
    App::Scope scope(client.Game);
    auto& user = App::Get<UserManager>();
    ConfigModel light = user.Config();
    light.GameQuality = 0;
    user.ChangeConfig(light);
  }
  client.By.Sleep(0.5f);
  EXPECT_FALSE(isJolted());
}

}  // namespace
