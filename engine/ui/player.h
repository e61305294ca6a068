// Plays the program as a person would: finds parts by name, taps, drags, types and reads. Each step waits until it can
// be done, and ends when what it has set off is at rest: no motion, change of screens or call keeps the fingers off.
// What cannot be done within `Patience` seconds of the App's clock throws a PlayerError.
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

// What a step asks for by name, and where that step stands.
struct Sought {
  template <std::convertible_to<std::string_view> Text>
  Sought(const Text& part, std::source_location step = std::source_location::current()) : Part(part), Step(step) {}
  std::string_view Part;
  std::source_location Step;
};

// Called after each frame that a Player runs, so that others can take part.
struct PlayerStepHook {
  std::function<void()> Do;
};

class Player {
 public:
  explicit Player(App& app) : _app(app) {}

  // A part is named by itself or by what it lies in: "okButton", "PresentBoxPopup.list[0].receive". A name is a part's,
  // a class's or the text that is read there, "@201" the part with that mark; the frontmost visible one counts.
  Player& Tap(Sought part);
  Player& Hold(Sought part, float seconds = 1);
  Player& Drag(Sought part, Point way, float seconds = 0.3f);
  Player& Type(Sought part, std::string text);
  Player& Wait(Sought part);  // until it can be seen
  Player& WaitGone(Sought part);
  Player& Sleep(float seconds);  // for what takes its time: a cooldown, a film, somebody who does nothing
  Player& Back() { return Press(KeyEvent::Back); }
  Player& Enter() { return Press(KeyEvent::Enter); }
  std::string Read(Sought part);  // waits for it first
  bool Sees(std::string_view part);
  Node* Find(std::string_view part);  // null while it is not visible

  float Patience = 15;
  float Rest = 3;   // so long at most a step waits for what it has set off; 0: the next one may come at once
  float Haste = 0;  // by hand: so many of the App's seconds may pass in a real one; 0: any number

 private:
  void Until(const std::function<bool()>& condition, const std::function<std::string()>& what, const Sought& part);
  Point Reach(const Sought& part);
  std::string InFront();
  Player& Settle();
  void Hear(PointerEvent::Kind what, Point at);
  Player& Press(KeyEvent::Kind key);
  void Step();
  App& _app;
};
