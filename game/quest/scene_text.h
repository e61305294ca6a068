// A scene of the story, as its file in content/scenes/ tells it: a title, a landscape, who comes and goes, and what
// they say.
//
//   title 消えた灯り
//   place night town 33; lamps 9; music BGM_5; enter アカリ left; move アカリ point
//   アカリ: 九百九十七、九百九十八、九百九十……
//   アカリ gasp: ……八。
//
// A line that begins with a Latin letter holds directions, any other speech; an indented one goes on with the sheet
// before it. "#" begins a remark.
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct SceneCue {
  enum Kind { Title, Place, Lamps, Music, Sound, Enter, Leave, Move, Face, Pause, Say } What;
  int Line = 0;
  std::string Who = {};   // the short name of a character
  std::string Text = {};  // a title, a sound, a pose, a face, what is said; the address of a landscape
  std::string Look = {};  // a face that comes with the words; where somebody enters: left, middle, right
  int Number = 0;         // lamps; another look of who enters
  float Seconds = 0;
};

// "1001-before:3: what is wrong"
struct SceneFault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::vector<SceneCue> ReadScene(std::string_view text, const std::string& name);
