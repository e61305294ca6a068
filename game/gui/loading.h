// The loading overlay: a paper sheet over everything while a screen changes, lamps over the screen while the server is
// asked. Whoever needs it holds a guard; it goes when the last guard has gone.
#pragma once
#include "engine/scene/app.h"
#include "engine/scene/gate.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class LoadingOverlay;

class LoadingManager : public Manager {
 public:
  LoadingManager();
  Task<> Covered();  // the sheet lies over the whole screen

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

// Until everything that is shown has been drawn, at most so many seconds: some things are drawn anew all the time.
Task<> PicturesReady(double patience = 15);
// The sheet lies over the front screen meanwhile.
Task<> Drawn(double patience = 15);
// Shows a node once its sheets are there: its words are quicker, and would hang in the air.
Task<> ShowWhole(Node& node, std::vector<Image*> sheets);

// Waits for the task with the lamps on and input off, on every road out of it.
template <class T>
Task<T> Busy(Task<T> task) {
  ApiLoading loading;
  InputBlock block;
  co_return co_await task;
}
