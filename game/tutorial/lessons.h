// The lessons of the tutorial after the first fight, in order: from the first draw to the second episode. Each names
// its screen and the saved step at which it is due. The parts that it points at have a mark in their layout.
#pragma once
#include <span>
#include <string_view>

struct Lesson {
  enum Way { Say, Show, Press, Choose };

  int Saved;               // the step that the server keeps
  std::string_view Place;  // a screen, or a popup over it
  Way Does;      // Say: only a text. Show: the marked part, too. Press: it opens another place. Choose: it does not
  int Text = 0;  // id in m_tutorial; 0: none
  int Mark = 0;
  int Saves = 0;          // the step to save after it; 0: none
  int Needs = 0;          // a mark: the lesson waits while that part is covered
  bool IsBright = false;  // darkens the rest of the screen less
};
std::span<const Lesson> Lessons();
