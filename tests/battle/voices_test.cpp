// The voices in a fight.
#include <gtest/gtest.h>

#include <set>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/media/cue_sheet.h"
#include "game/assets/media_asset_manager.h"
#include "game/assets/sound_manager.h"
#include "game/battle/fight/ai.h"
#include "game/battle/show/battle_voices.h"
#include "game/battle/show/staging/staging_view.h"
#include "game/character/card_question.h"
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tools/sound_maker/cast.h"
#include "tools/sound_maker/score.h"

namespace {

std::vector<Line> AllLines() {
  const pugi::xml_document voices = ReadXml(ContentFolder() / "sound/voices.xml");
  return ReadLines(voices.first_child());
}

// The server has a sheet for every character. Each cue lasts half a second.
struct Voices : testing::Test {
  Voices() {
    std::map<std::string, CueSheet> sheets;
    for (const Line& line : AllLines()) sheets[line.Sheet].Cues.push_back({line.Cue, 0.5f, ""});
    std::filesystem::create_directories(Media.Path / "Sound/Voice");
    for (const auto& [name, sheet] : sheets)
      WriteFile(Media.Path / "Sound/Voice" / (name + ".acb"), ToMessagePack(sheet));
    Of.ToHome();
    Of.Server->MediaFiles = Media.Path;
    Scope.emplace(Of.Game);
  }

  // A fight between two opponents from the tables.
  BuiltBattle Fight(int left, int right) {
    BuiltBattle battle;
    for (const int side : {0, 1}) {
      CharacterParameters who = ParametersOf(EnemyMap.OrFirst(side == 0 ? left : right));
      who.AILevelId = 5;
      AddFighter(battle, side, who);
    }
    battle.Start->Rules.Limit = 40 * 30;
    return battle;
  }
  void Download(const BattleLooks& looks) {
    auto& sound = App::Get<SoundManager>();
    sound.Run(sound.Download(SoundsOf(looks)));
    Of.Game.StepUntil([&] {
      return std::ranges::all_of(looks.Teams, [&](const auto& team) {
        return sound.IsInstalledVoice(VoiceType::BATTLE_START, team[0].Who.CharacterId, 0);
      });
    });
  }

  Folder Data, Media;
  Client Of{Data.Path};
  std::optional<App::Scope> Scope;
};

TEST_F(Voices, EveryCardHasOne) {
  std::set<std::string> cues;
  int cards = 0;
  for (const Line& line : AllLines()) EXPECT_TRUE(cues.insert(line.Sheet + " " + line.Cue).second) << line.Cue;
  const auto expect = [&](int appearanceId, int skill, int overdrive) {
    const CharacterSeriesAppearanceModel& look = CharacterSeriesAppearanceMap.OrFirst(appearanceId);
    const int id = CharacterSeriesMap.OrFirst(look.CharacterSeriesId).CharacterId;
    for (int type = int(VoiceType::BATTLE_ATTACK_1_1); type <= int(VoiceType::TRAINING); ++type) {
      const VoiceType voice = VoiceType(type);
      const bool isCalled = voice == VoiceType::BATTLE_ATTACK_SKILL || voice == VoiceType::BATTLE_CUTIN;
      if (isCalled || voice == VoiceType::BATTLE_HIT_3) continue;
      const std::string cue = ToFileName(voice, id, look.VoicePattern);
      EXPECT_TRUE(cues.contains(ToSheetName(voice, id, look.VoicePattern) + " " + cue)) << cue;
    }
    for (const int attack : {skill, overdrive}) {
      if (attack > 0) EXPECT_TRUE(cues.contains(Format("Voice_{0} VOX_BATTLE_ATTACK_{0}", attack))) << attack;
    }
    if (overdrive > 0) EXPECT_TRUE(cues.contains(Format("Voice_{0} VOX_BATTLE_CUTIN_{0}", overdrive))) << overdrive;
  };
  for (const CharacterCardModel& card : CharacterCardMap)
    expect(card.CharacterAppearanceId, card.SpecialAttackId, card.OverdriveAttackId), ++cards;
  EXPECT_GT(cards, 50);
}

TEST_F(Voices, SpeakAtTheRightMoments) {
  const BuiltBattle built = Fight(7, 1);
  Download(built.Looks);
  const auto& spoken = App::Get<SoundDevice>().Voices;
  Battle battle(built.Start);
  BattleVoices voices;
  std::string heard;
  AIController left(0, 1), right(1, 2);
  while (battle.State != BattleState::End && battle.Step < 20000) {
    Step(battle, {.Commands = {left.Next(battle), right.Next(battle)}});
    const std::string before = spoken.CurrentCue();
    voices.AfterStep(battle, built.Looks);
    if (spoken.CurrentCue() != before) heard += spoken.CurrentCue() + " ";
    Of.Game.Step(1 / 30.f);
  }
  const int id = built.Looks.Teams[0][0].Who.CharacterId, other = built.Looks.Teams[1][0].Who.CharacterId;
  EXPECT_TRUE(heard.starts_with(Format("VOX_BATTLE_START_{0}_0 ", id))) << heard;
  const bool won = battle.Results[0] == BattleResultStatus::Win;
  EXPECT_TRUE(heard.ends_with(Format("VOX_BATTLE_{0}_{1}_0 ", won ? "WIN" : "LOSE", id))) << heard;
  for (const int who : {id, other}) {
    EXPECT_NE(heard.find(Format("VOX_BATTLE_ATTACK_{0}_1_", who)), heard.npos) << heard;
    EXPECT_NE(heard.find(Format("VOX_BATTLE_HIT_{0}_1", who)), heard.npos) << heard;
  }
}

// Most decisive overdrives defeat the opponent before their last blow.
TEST_F(Voices, AnOverdriveIsCalledThoughItsLastBlowMeetsNobody) {
  for (const int hp : {1, 1000000}) {
    BuiltBattle built = Fight(1, 3);
    built.Start->Teams[1][0].BurstStart = 1;
    built.Start->Teams[0][0].MaxHp = hp;
    Download(built.Looks);
    const int overdrive = built.Looks.Teams[1][0].BurstAttackId;
    Of.Game.StepUntil([&] { return App::Get<SoundAssetManager>().IsInstalled(Format("Voice_{0}", overdrive)); });
    Battle battle(built.Start);
    BattleVoices voices;
    const std::string name = Format("VOX_BATTLE_ATTACK_{0}", overdrive);
    int calls = 0;
    std::string last;
    while (battle.Step < 400) {
      Step(battle, {.Commands = {CmdType::None, CmdType::Overdrive}});
      voices.AfterStep(battle, built.Looks);
      const std::string now = App::Get<SoundDevice>().Voices.CurrentCue();
      calls += now != std::exchange(last, now) && now == name;
    }
    EXPECT_EQ(calls, 1) << hp;
    App::Get<SoundDevice>().Voices.Stop();
  }
}

// Where the overdrive is only a picture among others, it has no voice.
TEST_F(Voices, APictureOfAnOverdriveIsSilent) {
  const BattleLooks looks = Fight(3, 1).Looks;
  const int overdrive = looks.Teams[0][0].BurstAttackId;
  Download(looks);
  Of.Game.StepUntil([&] { return App::Get<SoundAssetManager>().IsInstalled(Format("Voice_{0}", overdrive)); });
  StagingView& staging = Of.Game.Root().Add<StagingView>();
  const auto speaks = [&](bool isSilent) {
    App::Get<SoundDevice>().Voices.Stop();
    staging.Prepare(
        {.Move = StagingOf(overdrive), .Me = {.Appearance = 1021}, .Foe = {.Appearance = 1011}, .IsSilent = isSilent});
    staging.Play(-CutInSteps);
    return App::Get<SoundDevice>().Voices.IsPlaying();
  };
  EXPECT_TRUE(speaks(false));
  EXPECT_FALSE(speaks(true));
}

// Outside of fights only one voice speaks at a time, and it ends with the screen.
TEST_F(Voices, ANewVoiceOrScreenEndsTheOneBefore) {
  auto& sound = App::Get<SoundManager>();
  const auto& spoken = App::Get<SoundDevice>().Voices;
  const auto speaking = [&] {
    int count = 0;
    for (int i = 0; i < 100; ++i) count += spoken.IsPlaying(i);
    return count;
  };
  for (const int character : {1, 3}) {
    sound.PlayVoice(VoiceType::GACHA_GET, character, 0);
    Of.Game.StepUntil([&] { return spoken.CurrentCue() == ToFileName(VoiceType::GACHA_GET, character, 0); });
  }
  EXPECT_EQ(speaking(), 1);
  sound.PlayVoice(VoiceType::GACHA_GET, 4, 0);  // not downloaded yet
  Go(SceneNames::CharacterList);
  EXPECT_EQ(speaking(), 0);
  Of.By.Wait("CharacterListView");
  EXPECT_EQ(spoken.CurrentCue(), ToFileName(VoiceType::GACHA_GET, 3, 0)) << "the one that comes too late is not heard";
}

// The greeting begins while the title is being loaded, and continues when it is shown.
TEST_F(Voices, SomebodyGreetsAtTheTitle) {
  auto& sound = App::Get<SoundManager>();
  const auto& spoken = App::Get<SoundDevice>().Voices;
  std::vector<std::string> greetings;
  for (const int character : {1, 3, 4, 6, 38}) greetings.push_back(ToSheetName(VoiceType::SPLASH, character, 0));
  sound.Run(sound.Download(greetings));
  Of.By.Sleep(1);
  Of.By.Rest = 0;  // leaves before the greeting ends
  Of.Leave();
  EXPECT_TRUE(spoken.CurrentCue().ends_with("_01")) << spoken.CurrentCue();
  EXPECT_TRUE(spoken.IsPlaying());
}

// Eight blows in a row have one cry. A shout ends when the same character speaks again.
TEST_F(Voices, NobodySpeaksWithTwoMouths) {
  const BuiltBattle built = Fight(7, 1);
  Download(built.Looks);
  Battle battle(built.Start);
  BattleVoices voices;
  const auto happens = [&](Event event) {
    battle.Events = {event};
    voices.AfterStep(battle, built.Looks);
  };
  const auto& spoken = App::Get<SoundDevice>().Voices;
  App::Get<SoundDevice>().Voices.Stop();
  happens({.What = Event::Struck, .Side = 0});
  int cry = 1000;
  while (cry > 0 && !spoken.IsPlaying(cry)) --cry;
  ASSERT_GT(cry, 0);
  happens({.What = Event::Struck, .Side = 0});
  EXPECT_FALSE(spoken.IsPlaying(cry + 1));
  happens({.What = Event::Struck, .Side = 1});
  EXPECT_TRUE(spoken.IsPlaying(cry) && spoken.IsPlaying(cry + 1)) << "the other has a mouth too";
  happens({.What = Event::MotionStarts, .Side = 0, .Id = int(Motion::Fall)});
  EXPECT_TRUE(!spoken.IsPlaying(cry) && spoken.IsPlaying(cry + 2));
}

}  // namespace
