// The screens: one in front, those that it covers, and the way from one to the next.
#pragma once
#include <vector>

#include "engine/base/signal.h"
#include "engine/scene/app.h"
#include "game/flow/screens.h"

class GameSceneManager : public Manager {
 public:
  GameSceneManager();
  SceneNames CurrentSceneName() const { return _stack.empty() ? SceneNames::Undefined : _stack.back().Facts->Name; }
  BaseSceneView* CurrentScene() const { return _stack.empty() ? nullptr : _stack.back().View.Get(); }
  bool IsLoading() const { return _loading; }

  Task<> Load(SceneNames scene);
  Task<> BackScene();
  Task<> ReturnToMyPageScene();
  // Ends what loads, and every screen.
  void UnloadAllScenes();

  Signal<const ScreenFacts&> Changed;

 private:
  struct Screen {
    const ScreenFacts* Facts;
    Ref<BaseSceneView> View;
  };
  struct Turn;  // only one change of screen at a time
  void Front();
  std::vector<Screen> _stack;  // the front one last
  bool _loading = false;
};
