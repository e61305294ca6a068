// A monkey test: random taps, drags, keys, texts and window sizes. After each minute it must find the way back to the
// home screen, so a fault shows up near its cause. The same seed gives the same run.
#pragma once
#include <random>

#include "engine/base/date.h"
#include "engine/ui/player.h"
#include "game/core/screen.h"

class Monkey {
 public:
  Monkey(App& app, unsigned seed);
  // Throws a PlayerError when it cannot get home or when the home button does nothing.
  void Play(float seconds);
  // Answers dialogs, follows the tutorial, gives up fights and goes back until the home screen is in front.
  void GoHome();
  // Opens a screen, lets the hands act on whatever comes over it (the details of a picture, the menu, and on from
  // there), and comes back. `meanwhile` happens while something lies over it. Gives what the same screen reads
  // otherwise when it is opened anew; nothing when the hands have ended it.
  std::string Visit(SceneName screen, float seconds, std::function<void()> meanwhile);

  std::function<void()> Sometimes;  // called now and then between two random actions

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
  bool IsFree() const;  // the tutorial has ended
  bool IsHome();
  std::string FrontPopup() const;  // its class name
  App& _app;
  Player _player;
  std::mt19937 _random;
  std::string _why;  // why the last step failed
};
