#include "engine/scene/app.h"

#include <algorithm>
#include <atomic>
#include <cassert>
#include <chrono>

#include "engine/base/boot_time.h"
#include "engine/scene/closing.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/layout.h"
#include "engine/scene/touch_router.h"

namespace {
thread_local App* current = nullptr;
constexpr float LongestFrame = 0.1f;
}  // namespace

App::Scope::Scope(App& app) : _app(std::exchange(current, &app)), _loop(TaskLoop::Enter(&app._loop)) {}
App::Scope::~Scope() {
  current = _app;
  TaskLoop::Enter(_loop);
}

App& App::Current() {
  assert(current && "no App is running here");
  return *current;
}
App* App::CurrentOrNull() { return current; }

App::App(AppOptions options) : _options(std::move(options)) {
  Scope scope(*this);
  if (_options.Draws && _options.Source) {
    _window = Window::Open(_options.Windowed ? Window::Kind::Visible : Window::Kind::Hidden, _options.Title,
                           *_options.Source, _options.Width, _options.Height);
    Provide(std::shared_ptr<Pictures>(&_window->GetPictures(), [](Pictures*) {}));
  } else if (_options.Source) {
    Provide(std::shared_ptr<Pictures>(MeasureOnly(*_options.Source)));
  }
  Get<Layouts>().ReadFolder(_options.Content);
  _root = std::make_unique<Node>();
  _root->_name = "Root";
  _root->_built = true;
  _root->Rules.Children = Flow::Stack;
  _root->UpdateVisible();
}

App::~App() {
  Scope scope(*this);
  _root->Destroy();
  for (const Service* service : _inOrder) {
    if (service->Tasks) service->Tasks->EndTasks();
  }
  DeleteDestroyed();
  _root = nullptr;
  while (!_inOrder.empty()) {  // in reverse order of creation: later services may use earlier ones
    Service* last = _inOrder.back();
    _inOrder.pop_back();
    last->Object.reset();
  }
  _loop.Sweep();
}

int App::NextNumber() {
  static std::atomic<int> next = 0;
  return next++;
}

App::Service& App::ServiceOf(int number) {
  if (std::size_t(number) >= _services.size()) _services.resize(std::size_t(number) + 1);
  auto& service = _services[std::size_t(number)];
  if (!service) service = std::make_unique<Service>();
  return *service;
}

void App::Post(std::function<void()> function) {
  const std::lock_guard lock(_postLock);
  _posts.push_back(std::move(function));
}

void App::Resize(int width, int height) {
  _options.Width = width;
  _options.Height = height;
  if (_window) _window->Resize(width, height);
}

double App::Now() const { return _options.ByHand ? _byHand : SecondsSinceBoot(); }

void App::TakeInput() {
  if (!_window) return;
  const WindowInput input = _window->Poll();
  for (const InputEvent& event : input.Events) {
    if (const auto* pointer = std::get_if<PointerEvent>(&event))
      Get<TouchRouter>().Hear(*pointer);
    else
      Get<Keyboard>().Hear(event);
  }
  if (input.Minimised || input.Restored) Minimised().Raise(input.Minimised);
  if (input.Closed && Get<Closing>().Attempt()) Quit();
}

Signal<bool>& App::Minimised() {
  struct MinimisedSignal : Signal<bool> {};
  return Get<MinimisedSignal>();
}

void App::Step(float seconds) {
  Scope scope(*this);
  _frameSeconds = std::clamp(seconds, 0.0f, LongestFrame);
  _byHand += seconds;
  std::vector<std::function<void()>> posts;
  {
    const std::lock_guard lock(_postLock);
    posts.swap(_posts);
  }
  for (const auto& post : posts) post();
  TakeInput();
  Get<TouchRouter>().Step(_frameSeconds);
  _root->CallFrame(_frameSeconds, false);
  _loop.Step(_frameSeconds, _frameSeconds, seconds);
  _root->CallFrame(_frameSeconds, true);
  const Point pixels{float(_options.Width), float(_options.Height)};
  const Point size = _window ? _window->Size() : pixels * (1 / ScaleOf(_options.Width, _options.Height));
  _root->Arrange({0, 0, size.X, size.Y});
  if (_window) _window->Frame([this](Painter& painter) { _root->Render(painter); });
  DeleteDestroyed();
  _loop.NextFrame();
}

// The end of a frame: ends tasks, calls Destroyed, then frees the destroyed nodes.
void App::DeleteDestroyed() {
  _loop.Sweep();
  while (!_destroyed.empty()) {
    // A node inside another destroyed node gets its call through that one.
    const auto isWithin = [this](const Node* node) {
      while ((node = node->Parent()) && std::ranges::find(_destroyed, node) == _destroyed.end()) {
      }
      return node != nullptr;
    };
    for (Node* node : std::vector(_destroyed)) {
      if (!isWithin(node)) node->CallDestroyed();
    }
    _loop.Sweep();
    for (const auto nodes = std::exchange(_destroyed, {}); Node * node : nodes) {
      if (std::ranges::find(nodes, node->Parent()) != nodes.end()) continue;
      Node* parent = node->Parent();
      if (!parent) continue;
      node->Detach();
      std::erase_if(parent->_owned, [node](const auto& owned) { return owned.get() == node; });
    }
  }
}

bool App::StepUntil(const std::function<bool()>& condition, float seconds) {
  for (float past = 0; past < seconds; past += FrameByHand) {
    {
      Scope scope(*this);
      if (condition()) return true;
    }
    Step(FrameByHand);
  }
  Scope scope(*this);
  return condition();
}

void App::Run() {
  double last = Now();
  while (!_over) {
    const double now = Now();
    Step(float(now - last));
    last = now;
  }
}
