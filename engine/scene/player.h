// Plays the program as a person would: finds parts by name, taps, drags, types and reads. Each call goes on until it
// can be done, and throws a PlayerError that says why when that takes longer than `Patience` seconds of the App's
// clock.
#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/scene/app.h"

struct PlayerError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What others do after each frame that an App's players let pass.
struct Meanwhile {
  std::function<void()> Do;
};

class Player {
 public:
  explicit Player(App& app) : _app(app) {}

  // A part is named by itself or by what it lies in: "okButton", "PresentBoxPopup.list[0].receive". A name is a part's,
  // a class's or the text that is read there, "@201" the part with that mark; the frontmost visible one counts.
  Player& Tap(std::string_view part);
  Player& Hold(std::string_view part, float seconds = 1);
  Player& Drag(std::string_view part, Point way, float seconds = 0.3f);
  Player& Type(std::string_view part, std::string text);
  Player& Wait(std::string_view part);  // until it can be seen
  Player& WaitGone(std::string_view part);
  Player& Sleep(float seconds);
  Player& Back() { return Press(KeyEvent::Back); }
  Player& Enter() { return Press(KeyEvent::Enter); }
  std::string Read(std::string_view part);  // waits for it first
  bool Sees(std::string_view part);
  Node* Find(std::string_view part);  // null when it is not to be seen now

  float Patience = 15;
  float Haste = 0;  // by hand: so many of the App's seconds may pass in a real one; 0: any number

 private:
  void Until(const std::function<bool()>& condition, const std::function<std::string()>& what);
  Point Reach(std::string_view part);
  void Hear(PointerEvent::Kind what, Point at);
  Player& Press(KeyEvent::Kind key);
  void Step();
  App& _app;
};
