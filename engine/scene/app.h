// One running client: its node tree, clocks and services. There are no globals, so several can run in one process.
#pragma once
#include <cassert>
#include <concepts>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/signal.h"
#include "engine/base/task.h"
#include "engine/draw/picture.h"
#include "engine/draw/window.h"
#include "engine/scene/node.h"

struct AppOptions {
  const PictureSource* Source = nullptr;
  std::string Title;
  std::filesystem::path Content;   // layouts and settings that come with the program
  std::filesystem::path Data;      // where it stores its files; empty: nothing is stored
  bool Windowed = false;           // false: it draws in memory
  int Width = 1334, Height = 750;  // the window's first size in pixels
  bool Draws = true;               // false: no pictures at all, for tests
  bool ByHand = false;             // the clock moves only by calls of Step, in frames of 1/30 s
};

class App {
 public:
  explicit App(AppOptions options);
  App(const App&) = delete;
  ~App();

  // The App that is running on this thread.
  static App& Current();
  static App* CurrentOrNull();
  // Makes an App the current one while this object exists.
  class Scope {
   public:
    explicit Scope(App& app);
    ~Scope();

   private:
    App* _app;
    TaskLoop* _loop;
  };

  // The current App's only object of this class. It is created on first use.
  template <class T>
  static T& Get() {
    Service& service = Current().ServiceOf(Number<T>());
    if constexpr (std::default_initializable<T>) {
      if (!service.Object) Current().Keep(service, std::make_shared<T>());
    }
    assert(service.Object && "this service was never provided");
    return *static_cast<T*>(service.Object.get());
  }
  // Registers the object that Get<T> returns, for instance an implementation of an interface.
  template <class T>
  void Provide(std::shared_ptr<T> object) {
    Keep(ServiceOf(Number<T>()), std::move(object));
  }

  Node& Root() { return *_root; }
  const AppOptions& Options() const { return _options; }
  Window* GetWindow() { return _window.get(); }
  void Resize(int width, int height);  // size in pixels

  static constexpr float FrameByHand = 1 / 30.0f;  // seconds
  // Runs one frame. `seconds` is the time since the last one, of which at most 0.1 s count.
  void Step(float seconds);
  // Runs frames of 1/30 s until the condition is true. False when that takes longer than `seconds`.
  bool StepUntil(const std::function<bool()>& condition, float seconds = 10);
  // Runs frames at the display's rate until Quit is called or the window is closed.
  void Run();
  void Quit() { _over = true; }
  bool IsOver() const { return _over; }

  float FrameSeconds() const { return _frameSeconds; }
  // Seconds on a clock that never stops. With ByHand it moves with the frames.
  double Now() const;
  // Calls the function at the start of the next frame. Thread-safe.
  void Post(std::function<void()> function);

  Signal<bool>& Minimised();
  int LayoutWork() const { return _layoutWork; }  // number of boxes arranged so far, for benchmarks

 private:
  friend class Node;
  struct Service {
    std::shared_ptr<void> Object;
    Manager* Tasks = nullptr;  // the same object, if it is a Manager
  };
  static int NextNumber();
  template <class T>
  static int Number() {
    static const int number = NextNumber();
    return number;
  }
  Service& ServiceOf(int number);
  template <class T>
  void Keep(Service& service, std::shared_ptr<T> object) {
    if constexpr (std::derived_from<T, Manager>) service.Tasks = object.get();
    service.Object = std::move(object);
    _inOrder.push_back(&service);
  }
  void DeleteLater(Node& node) { _destroyed.push_back(&node); }
  void Forget(Node& node) { std::erase(_destroyed, &node); }
  void CountLayout() { ++_layoutWork; }
  void TakeInput();
  void DeleteDestroyed();

  AppOptions _options;
  TaskLoop _loop;
  std::unique_ptr<Window> _window;
  std::vector<std::unique_ptr<Service>> _services;
  std::vector<Service*> _inOrder;  // in order of creation
  std::unique_ptr<Node> _root;
  std::vector<Node*> _destroyed;
  std::mutex _postLock;
  std::vector<std::function<void()>> _posts;
  double _byHand = 0;
  float _frameSeconds = 0;
  int _layoutWork = 0;
  bool _over = false;
};
