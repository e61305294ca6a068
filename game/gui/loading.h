// The loading overlay: a sheet of paper that covers the change of screens, and lamps while the server is asked. Each
// user holds a guard object. The overlay disappears with the last one.
#pragma once
#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class LoadingOverlay;

class LoadingManager : public Manager {
 public:
  LoadingManager();
  Task<> Covered();  // waits until the sheet covers the whole screen

 private:
  friend class SceneLoading;
  friend class ApiLoading;
  friend class LoadingOverlay;
  std::set<int> _scenes, _calls;
  LoadingOverlay& _overlay;
};

class SceneLoading {
 public:
  SceneLoading();
  SceneLoading(const SceneLoading&) = delete;
  ~SceneLoading();

 private:
  LoadingManager& _manager;
  int _number;
};

class ApiLoading {
 public:
  ApiLoading();
  ApiLoading(const ApiLoading&) = delete;
  ~ApiLoading();

 private:
  LoadingManager& _manager;
  int _number;
};

// Waits until all visible pictures are drawn, at most `patience` seconds. The limit is needed because some screens
// never stop loading new ones.
Task<> PicturesReady(double patience = 15);
// The same with the overlay shown.
Task<> Drawn(double patience = 15);
// Shows a node when its pictures are drawn. Its texts are drawn sooner and would appear without a background. Input is
// off until then if the node has buttons.
Task<> ShowWhole(Node& node, bool hasButtons = true);

// Waits for the task, with the lamps on and input off. Both end with it, even when it fails.
template <class T>
Task<T> Busy(Task<T> task) {
  ApiLoading loading;
  InputBlock block;
  co_return co_await task;
}
