// The stack of screens. One is in front, the others wait below it. Each screen exists at most once.
#pragma once
#include <vector>

#include "engine/base/signal.h"
#include "engine/scene/app.h"
#include "game/flow/screens.h"

class GameSceneManager : public Manager {
 public:
  GameSceneManager();
  SceneName CurrentSceneName() const { return _stack.empty() ? SceneName() : _stack.back().Facts->Name; }
  BaseSceneView* CurrentScene() const { return _stack.empty() ? nullptr : _stack.back().View.Get(); }
  bool IsOpen(SceneName scene) const;  // in front, covered, or a story scene over the front one

  Task<> Load(Destination to);
  Task<> StayIn(Destination to);  // until it has been left
  // Loads the front screen again, with the same data unless `given` replaces them.
  Task<> Reload(std::any given = {});
  Task<> BackScene();
  Task<> ReturnTo(Destination to);  // ends those that cover it; if it is not open, it replaces the front one
  // Ends every screen.
  void UnloadAllScenes();
  void Reset() override { UnloadAllScenes(); }

  Signal<const ScreenFacts&> Changed;

 private:
  struct Screen {
    const ScreenFacts* Facts;
    Ref<BaseSceneView> View;
  };
  struct ScreenChange;  // only one change of screen at a time
  Task<> Close();       // the window, when the player is sure
  Task<Ref<BaseSceneView>> Make(const ScreenFacts* facts, std::any given);
  void Place(Screen screen);
  void PutPopupsAside(const ScreenFacts& next);
  void Leave();  // destroys the front screen
  void Front();
  Task<> Reveal();
  std::vector<Screen> _stack;  // the front screen is the last
  Ref<BaseSceneView> _overlaid;
  bool _loading = false;
  TaskSlot _closing;  // asks before the window closes
};
