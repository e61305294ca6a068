// Reads a scene of the story from its file in content/scenes/: the title, the landscape, the characters and their
// words.
//
//   title 消えた灯り
//   place night town 33; lamps 9; music BGM_5; enter アカリ left; move アカリ point
//   アカリ: 九百九十七、九百九十八、九百九十……
//   アカリ gasp: ……八。
//
// A line that begins with a Latin letter holds directions, any other line speech. An indented line continues the speech
// before it. "#" begins a comment.
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct SceneCue {
  enum Kind { Title, Place, Lamps, Music, Sound, Enter, Leave, Move, Face, Pause, Say } What;
  int Line = 0;
  std::string Who = {};   // the short name of a character
  std::string Text = {};  // a title, sound, pose, speech, or the address of a landscape
  std::string Look = {};  // a face; for Enter the side: left, middle or right
  int Number = 0;         // of lamps; for Enter the appearance, 0: the first one
  float Seconds = 0;
};

// A mistake in a file, such as "1001-before:3: cannot be done: lamps 12".
struct SceneFault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::vector<SceneCue> ReadScene(std::string_view text, const std::string& name);
