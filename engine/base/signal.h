// Signals notify their listeners. A Value is a signal that keeps its last value.
#pragma once
#include <functional>
#include <memory>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/base/task.h"

template <class... Args>
class Signal {
  // What a waiting task receives: nothing, the one argument, or a tuple.
  static auto Result() {
    if constexpr (sizeof...(Args) == 1) {
      return std::tuple_element_t<0, std::tuple<std::decay_t<Args>...>>();
    } else {
      return std::tuple<std::decay_t<Args>...>();
    }
  }
  struct Waiting : TaskLoop::Wait {
    explicit Waiting(Signal& signal) : _signal(&signal) {}
    ~Waiting() override {
      if (_signal) std::erase(_signal->_waiting, this);
    }
    bool await_ready() const { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
      Begin(handle.promise());
      _signal->_waiting.push_back(this);
    }
    auto await_resume() {
      if constexpr (sizeof...(Args) > 0) return std::move(*_result);
    }
    void Hear(const std::decay_t<Args>&... args) {
      if constexpr (sizeof...(Args) > 0) _result.emplace(args...);
      _signal = nullptr;
      Wake();
    }
    Signal* _signal;
    std::optional<decltype(Result())> _result;
  };

 public:
  Signal() = default;
  Signal(const Signal&) = delete;
  Signal& operator=(const Signal&) = delete;
  ~Signal() {
    for (Waiting* waiting : _waiting) waiting->_signal = nullptr;
  }

  // Calls the function at each Raise until the listener is destroyed.
  void Listen(const Owner* listener, std::function<void(Args...)> function) {
    _listeners.push_back(std::make_shared<Listener>(listener->Alive(), std::move(function)));
  }
  // Listeners may be added and removed during the call. A new one is called from the next Raise on.
  void Raise(Args... args) {
    std::erase_if(_listeners, [](const auto& listener) { return listener->Alive.Over(); });
    for (const auto& listener : std::vector(_listeners)) {
      if (!listener->Alive.Over()) listener->Function(args...);
    }
    for (Waiting* waiting : std::exchange(_waiting, {})) waiting->Hear(args...);
  }
  // Waits for the next Raise and returns its arguments.
  Waiting Next() { return Waiting(*this); }

 private:
  struct Listener {
    LifetimeFlag Alive;
    std::function<void(Args...)> Function;
  };
  std::vector<std::shared_ptr<Listener>> _listeners;
  std::vector<Waiting*> _waiting;
};

// A value that notifies its listeners when it changes. Setting an equal value notifies no listener.
template <class T>
class Value {
 public:
  Value(T value = {}) : _value(std::move(value)) {}
  Value& operator=(const Value& other) { return *this = T(other._value); }  // copies the value, not the listeners
  const T& Get() const { return _value; }
  operator const T&() const { return _value; }
  const T* operator->() const { return &_value; }
  Value& operator=(T value) {
    if (value == _value) return *this;
    _value = std::move(value);
    _changed.Raise(_value);
    return *this;
  }
  // Calls the function now and at every change.
  void Listen(const Owner* listener, std::function<void(const T&)> function) {
    function(_value);
    _changed.Listen(listener, std::move(function));
  }
  // Waits until the value equals `wanted`.
  auto Is(T wanted) {
    return Until([this, wanted = std::move(wanted)] { return _value == wanted; });
  }

 private:
  T _value;
  Signal<const T&> _changed;
};
