// Random hands on the whole game: they tap, drag, hold, press keys, type, and pull at the window. After each minute a
// careful player takes over and must find the way home, so a fault is found near its cause. The same seed does the
// same.
#pragma once
#include <random>

#include "engine/base/date.h"
#include "engine/scene/player.h"
#include "game/core/screen.h"

class Monkey {
 public:
  Monkey(App& app, unsigned seed);
  // Throws a PlayerError when there is no way home, or when the home button does nothing.
  void Play(float seconds);
  // Answers each dialog, follows the guide, gives up fights, and goes back.
  void GoHome();
  // Opens a screen, lets the hands act on whatever comes over it (the details of a picture, the menu, and on from
  // there), and comes back. `meanwhile` happens while something lies over it. Gives what the same screen reads
  // otherwise when it is opened anew; nothing when the hands have ended it.
  std::string Visit(SceneName screen, float seconds, std::function<void()> meanwhile);

  std::function<void()> Sometimes;  // happens now and then between two moves of the hands

 private:
  int UpTo(int most) { return int(_random() % unsigned(most)); }  // below `most`
  Point Place();
  void Act();
  void Touch(std::vector<Point> from, Point way, int frames);
  void StepHome();
  void HoldPicture();
  void UseMenu();
  bool IsInFront(SceneName screen) const;
  void Agree();
  void WriteName();
  bool FollowGuide();
  DateTime Time() const;
  bool IsFree() const;  // of the guide who leads new players
  bool IsHome();
  std::string FrontPopup() const;  // its class
  App& _app;
  Player _player;
  std::mt19937 _random;
  std::string _why;  // the careful player could not do something
};
