// A scripted player: finds parts by name, taps, drags, types and reads. Each step waits until it is possible, and
// returns when the program accepts input again, so that the next line can look at the result. A step that stays
// impossible for `Patience` seconds of the App's clock throws a PlayerError.
#pragma once
#include <functional>
#include <source_location>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/scene/app.h"

struct PlayerError : std::runtime_error {
  explicit PlayerError(const std::string& why) : runtime_error(why), Why(why) {}
  PlayerError(const std::string& why, const std::source_location& step);
  std::string Why;  // without the step's place in the source
};

// The part that a step asks for, and the step's place in the source.
struct Sought {
  template <std::convertible_to<std::string_view> Text>
  Sought(const Text& part, std::source_location step = std::source_location::current()) : Part(part), Step(step) {}
  std::string_view Part;
  std::source_location Step;
};

// Called after each frame that a Player runs, for example to run another client's frame.
struct PlayerStepHook {
  std::function<void()> Do;
};

class Player {
 public:
  explicit Player(App& app) : _app(app) {}

  // A part is found by its name, its class or its text, or by "@201" with that mark. A path narrows the search:
  // "PresentBoxPopup.list[0].receive". Of several visible parts the frontmost one is meant.
  Player& Tap(Sought part);
  Player& Hold(Sought part, float seconds = 1);
  Player& Drag(Sought part, Point way, float seconds = 0.3f);
  Player& Type(Sought part, std::string text);
  Player& Wait(Sought part);  // until it can be seen
  Player& WaitGone(Sought part);
  // Waits until the program accepts input, as each step does at its end. For calls that are no steps, such as Go().
  Player& Settle();
  Player& Sleep(float seconds);  // only for what takes a certain time, such as a cooldown or a movie
  Player& Back() { return Press(KeyEvent::Back); }
  Player& Enter() { return Press(KeyEvent::Enter); }
  std::string Read(Sought part);  // waits for it first
  bool Sees(std::string_view part);
  Node* Find(std::string_view part);  // null while it is not visible

  float Patience = 15;
  float Rest = 3;   // the longest time that Settle waits; 0: steps return at once
  float Haste = 0;  // limits the App's seconds in each real second while its clock is driven by hand; 0: no limit

 private:
  void Until(const std::function<bool()>& condition, const std::function<std::string()>& what, const Sought& part);
  Point Reach(const Sought& part);
  std::string InFront();
  void Touch(PointerEvent::Kind what, Point at);
  Player& Press(KeyEvent::Kind key);
  void Step();
  App& _app;
};
