// How an overdrive or a skill is staged: a list of cues, read from a file that people can write.
//
//   7040 九つの鈴影  length 96  hits 18 24 30 36 42 47 52 72
//   0   hush; light 30; me off; shades 8 iai ring
//   each foe flung y 130 turn +15; each camera tilt -7/7
//   72  show star 1.7 foe; shake 24 12
//
// A number is a step of 1/30 s and holds until the next one; below 0 lies the cut-in. `each` means every hit but the
// last. "+" adds to what was before, "a/b" takes the next one at every hit, "#" starts a remark. All words stand in
// content/overdrives/words.md.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/fight/fighter.h"

enum class StageWord {
  Me,
  Foe,
  Shades,
  Put,
  Show,
  Camera,
  Shake,
  Light,
  Beam,
  Lamps,
  Sky,
  Sheet,
  Floor,
  Crowd,
  Sound,
  Hush,
  Music,
  Voice,
  Slip,
  Say,
  Shout,
  Hold,
  Flash,
  Black,
  Shuffle,
  Call,
  Numbers
};

struct StageValue {
  float Is = 0;
  bool Adds = false;
  float After(float before) const { return Adds ? before + Is : Is; }
};

struct StageCue {
  int At = 0;
  StageWord Word = StageWord::Me;
  std::vector<std::string> Names;  // a pose, a piece, a colour ...
  std::vector<StageValue> Numbers;
  int Count = 0;  // "put 7 bowl"
  std::optional<StageValue> X, Y, Size, Turn, Zoom, Tilt;
  std::optional<int> In;  // steps that it takes
  std::string Face, Text;
  bool OfHit = false;  // one of an `each`

  bool Has(std::string_view name) const;
  float Number(std::size_t index, float otherwise) const {
    return index < Numbers.size() ? Numbers[index].Is : otherwise;
  }
};

struct StagedMove {
  int Attack = 0;
  std::string Name;
  int Length = 0;  // steps, without the cut-in
  std::vector<int> Hits;
  std::vector<StageCue> Cues;  // in the order of their steps
};

// Throws std::runtime_error that names the file, the line and what is wrong there.
StagedMove ReadStagedMove(std::string_view text, const std::string& file);

// The staging of an attack; null when no file has one, or a damaged one.
const StagedMove* StagingOf(int attackId);
