#include "engine/media/sound.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <fstream>
#include <pugixml.hpp>
#include <thread>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/scene/app.h"
#include "tests/folder.h"
#include "tests/media/samples.h"
#include "tools/sound_maker/score.h"

namespace {

using namespace std::chrono_literals;

class SoundSafety : public testing::Test {
 protected:
  std::filesystem::path Save(const std::string& name, const std::string& bytes) {
    WriteFile(folder.Path / name, bytes);
    return folder.Path / name;
  }
  Folder folder;
  App app{{.Draws = false, .ByHand = true}};
  App::Scope scope{app};
  Log::Capture quiet;
};
using Sound = SoundSafety;

TEST_F(Sound, PlaysSilentlyForAsLongAsItLasts) {
  auto& sound = App::Get<SoundDevice>();
  ASSERT_TRUE(sound.AddSheet("A", Save("a.acb", SheetWith({"short", "long"}))));
  EXPECT_TRUE(sound.AddSheet("A", Save("b.acb", SheetWith({"other"}))));  // the first one stays
  EXPECT_EQ(sound.Effects.Play("A", "other"), 0);
  EXPECT_EQ(sound.Effects.Play("B", "short"), 0);

  const int brief = sound.Effects.Play("A", "short"), longer = sound.Effects.Play("A", "long");
  ASSERT_TRUE(brief && longer && brief != longer);
  app.StepUntil([&] { return !sound.Effects.IsPlaying(brief); });
  EXPECT_NEAR(app.Now(), 0.5, 0.05);
  EXPECT_TRUE(sound.Effects.IsPlaying(longer));
  sound.Effects.Pause();
  EXPECT_FALSE(sound.Effects.IsPlaying());
  app.StepUntil([] { return false; }, 3);
  sound.Effects.Resume();
  app.StepUntil([&] { return !sound.Effects.IsPlaying(); });
  EXPECT_NEAR(app.Now(), 5, 0.1);  // it resumed where it had paused
}

TEST_F(Sound, TheSameEffectTwiceAtOneMomentPlaysOnce) {
  auto& sound = App::Get<SoundDevice>();
  sound.AddSheet("A", Save("a.acb", SheetWith({"short", "long"})));
  const int one = sound.Effects.Play("A", "short");
  EXPECT_EQ(sound.Effects.Play("A", "short"), one);
  EXPECT_NE(sound.Effects.Play("A", "long"), one);
  EXPECT_NE(sound.Voices.Play("A", "short"), sound.Voices.Play("A", "short")) << "two may shout alike";
  app.StepUntil([] { return false; }, 0.1f);
  EXPECT_NE(sound.Effects.Play("A", "short"), one);
}

TEST_F(Sound, MusicReplacesMusic) {
  auto& sound = App::Get<SoundDevice>();
  sound.AddSheet("A", Save("a.acb", SheetWith({"short", "long"})));
  const int first = sound.Music.Play("A", "short", true), second = sound.Music.Play("A", "long", true);
  EXPECT_FALSE(sound.Music.IsPlaying(first));
  EXPECT_EQ(sound.Music.CurrentCue(), "long");
  app.StepUntil([] { return false; }, 5);
  EXPECT_TRUE(sound.Music.IsPlaying(second));  // it loops
  sound.Music.Stop();
  EXPECT_FALSE(sound.Music.IsPlaying());
}

// Uses SDL's disk driver, which writes the sound into a file.
struct SoundOnDisk : SoundSafety {
  SoundOnDisk() {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", Heard.c_str(), 1);
  }
  ~SoundOnDisk() override { unsetenv("SDL_AUDIODRIVER"); }
  int Loudest() const {
    std::ifstream file(Heard, std::ios::binary);
    int most = 0;
    for (std::int16_t sample; file.read(reinterpret_cast<char*>(&sample), 2);) most = std::max(most, std::abs(sample));
    return most;
  }
  // Waits until something is audible, with a time limit.
  bool Listen(std::chrono::seconds most) {
    const auto end = std::chrono::steady_clock::now() + most;
    while (Loudest() < 8000 && std::chrono::steady_clock::now() < end) {
      app.Step(0.01f);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return Loudest() >= 8000;
  }
  const std::string Heard = folder.Path / "heard";
};
using SoundOnDiskSafety = SoundOnDisk;

TEST_F(SoundOnDisk, MusicThatComesBackGoesOnWithItsNextSection) {
  SoundDevice sound(true);
  ASSERT_TRUE(sound.IsHeard());
  sound.AddSheet("A", Save("a.acb", SheetWith({"late"})));
  for (const bool comesBack : {false, true}) {
    sound.Music.Play("A", "late", true);
    EXPECT_EQ(Listen(1s), comesBack);
    sound.Music.Stop();
  }
}

TEST_F(SoundOnDiskSafety, WhatPlaysIsHeardAndDamagedSoundIsNot) {
  {
    SoundDevice sound(true), second(true);
    ASSERT_TRUE(sound.IsHeard());
    EXPECT_FALSE(second.IsHeard());
    CueSheet damaged{{{"noise", 1, "OggS no sound at all"}}};
    sound.AddSheet("A", Save("a.acb", SheetWith({"short", "long"})));
    sound.AddSheet("D", Save("d.acb", ToMessagePack(damaged)));
    EXPECT_NE(sound.Effects.Play("D", "noise"), 0);
    EXPECT_NE(sound.Music.Play("D", "noise"), 0);
    for (int i = 0; i < 60; ++i) sound.Voices.Play("A", "short");  // more than there are channels
    sound.Music.Play("A", "long", true);
    sound.RemoveSheet("A");
    EXPECT_TRUE(Listen(5s));
    sound.Voices.Stop();
  }
  EXPECT_LT(Loudest(), 32500);  // many sounds together do not clip
}

// The sound server restarts, and is not there at once.
TEST_F(SoundOnDiskSafety, MusicComesBackWithTheDevice) {
  SoundDevice sound(true);
  sound.AddSheet("A", Save("a.acb", SheetWith({"short", "long", "late"})));
  sound.Music.Play("A", "late", true);
  const int before = sound.Effects.Play("A", "long");
  auto stream = sound.Open([](std::int16_t*, std::size_t) {});
  ASSERT_TRUE(Listen(5s));
  std::filesystem::remove(Heard);
  std::filesystem::create_directory(Heard);  // in its place no device can be opened
  SDL_Event gone{.adevice = {.type = SDL_AUDIODEVICEREMOVED, .which = 2}};
  SDL_PushEvent(&gone);
  app.Step(0.01f);
  sound.Music.Play("A", "long", true);
  for (const char* cue : {"short", "long"}) EXPECT_TRUE(sound.Effects.IsPlaying(sound.Effects.Play("A", cue)));
  for (SoundPlayer* player : {&sound.Music, &sound.Effects}) player->Pause(), player->SetVolume(1), player->Resume();
  sound.Effects.Stop(before);
  stream = nullptr;
  std::filesystem::remove(Heard);
  app.Step(3);
  EXPECT_TRUE(Listen(1s)) << "the new piece, which does not begin with silence";
}

TEST_F(SoundSafety, DamagedSheetsAreRefused) {
  auto& sound = App::Get<SoundDevice>();
  const std::string whole = SheetWith({"short"});
  EXPECT_FALSE(sound.AddSheet("none", folder.Path / "none"));
  for (std::size_t length = 0; length < whole.size(); length += 1 + length / 3)
    EXPECT_FALSE(sound.AddSheet("cut", Save("cut.acb", whole.substr(0, length)))) << length;
  EXPECT_EQ(sound.Effects.Play("cut", "short"), 0);
}

// Effects must not end half a tone beside a note of the music. The two dark pieces contain such notes themselves.
TEST(SoundContent, EffectsFitTheMusic) {
  const pugi::xml_document music = ReadXml(ContentFolder() / "sound/music.xml");
  for (const pugi::xml_node& song : music.first_child().children()) {
    const std::string name = song.name();
    if (name == "BGM_21" || name == "BGM_26") continue;
    for (const std::string_view step : Words(song.attribute("scale").value())) {
      const int key = int(KeyNamed(song.attribute("key").value())) + std::stoi(std::string(step));
      for (const char* end : {"D4", "G4", "A4"}) {
        const int apart = (key - int(KeyNamed(end)) + 120) % 12;
        EXPECT_TRUE(apart != 1 && apart != 11) << name << " " << step << " beside " << end;
      }
    }
  }
}

// Only sounds that the program plays are allowed in the content.
TEST(SoundContent, EveryCommonCueIsDescribed) {
  pugi::xml_document effects;
  ASSERT_TRUE(effects.load_file((ContentFolder() / "sound/effects.xml").c_str()));
  const std::pair<const char*, std::vector<const char*>> sheets[] = {
      {"SE",
       {"SE_COM_SELECT",
        "SE_COM_CANCEL",
        "SE_COM_TAB",
        "SE_COM_SLIDE",
        "SE_COM_GET",
        "SE_COM_WINDOW",
        "SE_COM_CLOSE",
        "SE_COM_NEWS",
        "SE_COM_OPEN",
        "SE_COM_CHAT",
        "SE_COM_LOGIN",
        "SE_COM_CREDIT",
        "SE_COM_VIDEO",
        "SE_COM_TURN",
        "SE_COM_RECORD",
        "SE_COM_TITLE_1",
        "SE_COM_POPUP",
        "SE_RESULT",
        "SE_RESULT_INSPIRATION",
        "SE_RESULT_EXP",
        "SE_RESULT_LEVEL",
        "SE_RESULT_MISSION",
        "SE_RESULT_REWARD",
        "SE_OTHER",
        "SE_ADV",
        "SE_ADV_TITLE"}},
      {"SE_BATTLE",
       {"SE_BATTLE_ATTACK_OVERDRIVE", "SE_BATTLE_MOVE_STEP", "SE_BATTLE_MOVE_BACK_STEP", "SE_BATTLE_GUARD",
        "SE_BATTLE_CHARGE", "SE_BATTLE_DOWN", "SE_BATTLE_KALTOR_MAX", "SE_BATTLE_KALTOR_BOOST", "SE_BATTLE_TIME_COUNT",
        "SE_BATTLE_BOSS", "SE_BATTLE_WIN", "SE_BATTLE_LOSE"}},
      {"SE_GACHA", {"SE_GACHA", "SE_GACHA_ATARI", "SE_GACHA_HAZURE"}},
      {"Voice_1_0", {"VOX_TITLE_1_01", "VOX_TITLE_1_02"}}};
  for (const auto& [sheet, cues] : sheets) {
    for (const char* cue : cues) EXPECT_TRUE(effects.first_child().child(sheet).child(cue)) << cue;
  }
}

}  // namespace
