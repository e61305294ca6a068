// What a new player is led through, from the first draw to the second story: where, and which step of the tutorial was
// reached by then. Parts that are pointed at carry a mark in their layout.
#pragma once
#include <span>
#include <string_view>

struct Lesson {
  enum Way { Say, Show, Press, Choose };

  int Saved;               // the step that the server keeps
  std::string_view Place;  // a screen, or a popup over it
  Way Does;                // Say: a text. Show: the marked part too. Press: it leads on. Choose: it stays open
  int Text = 0;            // of m_tutorial
  int Mark = 0;
  int Saves = 0;          // the step that is reached with it
  int Needs = 0;          // a mark: while something lies over that part, there is more to see
  bool IsBright = false;  // the rest of the screen is to be looked at
};
std::span<const Lesson> Lessons();
