// Coroutines for everything that takes longer than a frame. A task starts when it is called, and belongs to the object
// whose member function it is.
//   - A node's task ends with the node. A manager's task runs to its end, also when its caller is gone.
//   - When a task is ended, all tasks that wait for it are ended, too. Their local objects are destroyed, so guards and
//     overlays that they hold do not stay.
//   - Coroutine frames are destroyed only at the end of the App's frame, when no task is running.
#pragma once
#include <algorithm>
#include <concepts>
#include <coroutine>
#include <functional>
#include <optional>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/owner.h"

enum class Clock { Game, Unscaled, Real };

// The part of a task's state that does not depend on its result type.
struct TaskLink {
  std::coroutine_handle<> Handle;
  Owner* Self = nullptr;       // the object it belongs to
  TaskLink* Waiter = nullptr;  // the task that awaits it
  // The pointer inside the Task or TaskSlot object that refers to this task. It is set to null when the coroutine frame
  // is destroyed, so that the object never points to freed memory.
  void** Holder = nullptr;
  bool OfManager = false, Ended = false, Done = false;

  void Join(Owner& owner);
  void Leave();  // removes it from all lists, before its frame is destroyed
  // Whether the task must not continue: it was ended, or it works for a task that was. A manager's task never works for
  // another one, as it finishes what it began.
  bool MustEnd() const;
  void End();               // ends it and all tasks that wait for it
  float TimeScale() const;  // of the object that it belongs to
};

// The tasks of one App. They continue here, once a frame, never inside the code that has woken them.
class TaskLoop {
 public:
  TaskLoop();
  ~TaskLoop();
  static TaskLoop& Current();
  // Makes this loop the current one, and returns the one before.
  static TaskLoop* Enter(TaskLoop* loop);

  // Continues all tasks whose wait is over. The arguments are the seconds of this frame on each clock.
  void Step(float game, float unscaled, float real);
  // Destroys the coroutine frames of ended and finished tasks, and with them their local objects, such as guards.
  void Sweep();
  void NextFrame() { ++_frame; }

  // What one task waits for. It is stored in the task's coroutine frame.
  class Wait {
   public:
    Wait() = default;
    Wait(const Wait&) = delete;
    virtual ~Wait();
    // Called once a frame. True lets the task continue.
    virtual bool Over(float, float, float) { return false; }
    void Begin(TaskLink& who);
    // Lets the task continue in the current or next task phase.
    void Wake() { _woken = true; }

   protected:
    TaskLink* _who = nullptr;
    int _since = 0;  // the loop's frame number when the wait began

   private:
    friend class TaskLoop;
    std::size_t _place = 0;
    bool _woken = false;
  };

  int Frame() const { return _frame; }

 private:
  friend struct TaskLink;
  void Resume(Wait& wait);
  std::vector<Wait*> _waits;  // null where the task has continued
  std::vector<TaskLink*> _ended;
  int _frame = 0;
};

namespace task_detail {
void Fail();  // called inside a catch block: logs the exception

template <class T>
struct Result {
  std::optional<T> Value;
  template <class U = T>
  void return_value(U&& value) {
    Value.emplace(std::forward<U>(value));
  }
};
template <>
struct Result<void> {
  void return_void() {}
};
}  // namespace task_detail

template <class T = void>
class [[nodiscard("a task is awaited or run")]] Task {
 public:
  struct promise_type : task_detail::Result<T>, TaskLink {
    promise_type() = default;
    template <class First, class... Rest>
    explicit promise_type(First& first, Rest&&...) {
      if constexpr (std::derived_from<std::remove_cv_t<First>, Owner>) {
        OfManager = std::derived_from<std::remove_cv_t<First>, Manager>;
        Join(const_cast<std::remove_cv_t<First>&>(first));
      }
    }
    ~promise_type() {
      if (Holder) *Holder = nullptr;
      Leave();
    }
    Task get_return_object() {
      Handle = std::coroutine_handle<promise_type>::from_promise(*this);
      return Task(this);
    }
    std::suspend_never initial_suspend() noexcept { return {}; }
    struct Last {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> handle) noexcept {
        promise_type& self = handle.promise();
        self.Done = true;
        if (!self.Holder && !self.Ended) self.End();  // no task waits for it, so its frame goes with the next sweep
        if (self.MustEnd() || !self.Waiter || self.Waiter->MustEnd()) return std::noop_coroutine();
        return self.Waiter->Handle;
      }
      void await_resume() noexcept {}
    };
    Last final_suspend() noexcept { return {}; }
    void unhandled_exception() {
      task_detail::Fail();
      this->End();
    }
  };

  Task(Task&& other) noexcept : Task(static_cast<promise_type*>(std::exchange(other._promise, nullptr))) {}
  Task& operator=(Task&&) = delete;
  ~Task() {
    promise_type* promise = Promise();
    if (!promise) return;
    promise->Holder = nullptr;
    if (promise->Ended) return;  // the sweep destroys it
    if (promise->OfManager && !promise->Done) {
      promise->Waiter = nullptr;
    } else {
      promise->Handle.destroy();
    }
  }

  Owner* BelongsTo() const { return Promise() ? Promise()->Self : nullptr; }
  // The task will never finish. Its frame may be freed already.
  bool IsEnded() const { return !Promise() || Promise()->Ended; }
  bool await_ready() const { return !IsEnded() && Promise()->Done; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> waiter) {
    if (IsEnded()) return waiter.promise().End();
    Promise()->Waiter = &waiter.promise();
  }
  T await_resume() {
    if constexpr (!std::is_void_v<T>) return std::move(*Promise()->Value);
  }

 private:
  friend class Owner;
  friend class TaskSlot;
  explicit Task(promise_type* promise) : _promise(promise) {
    if (promise) promise->Holder = &_promise;
  }
  promise_type* Promise() const { return static_cast<promise_type*>(_promise); }
  // Gives up ownership: the task continues on its own.
  promise_type* Release() {
    promise_type* promise = Promise();
    _promise = nullptr;
    if (promise) promise->Holder = nullptr;
    return promise;
  }
  void* _promise;
};

// A coroutine takes no references, as they could outlive the referenced object. The only exception is the owner that it
// belongs to. So a lambda cannot be a coroutine; it returns the task of a member function.
template <class T, class First, class... Rest>
struct std::coroutine_traits<Task<T>, First, Rest...> {
  static_assert((!std::is_reference_v<First> || std::derived_from<std::remove_cvref_t<First>, Owner>) &&
                    !(std::is_reference_v<Rest> || ...),
                "a task takes values, no references; a lambda returns the task of a member function");
  using promise_type = typename Task<T>::promise_type;
};

template <class T>
void Owner::Run(Task<T> task) {
  TaskLink* link = task.Promise();
  if (!link || link->Done) return;
  task.Release();
  if (!link->Self) link->Join(*this);
}

// Holds at most one task. Assigning a new one ends the old one.
class TaskSlot {
 public:
  TaskSlot() = default;
  TaskSlot(const TaskSlot&) = delete;
  ~TaskSlot() { End(); }
  template <class T>
  TaskSlot& operator=(Task<T> task) {
    End();
    TaskLink* link = task.Release();
    if (link && link->Done) {
      link->End();
    } else if (link) {
      _running = link;
      link->Holder = &_running;
    }
    return *this;
  }
  bool Running() const { return _running && !static_cast<TaskLink*>(_running)->Done; }
  void End() {
    auto* link = static_cast<TaskLink*>(std::exchange(_running, nullptr));
    if (!link) return;
    link->Holder = nullptr;
    if (!link->Ended) link->End();
  }

 private:
  void* _running = nullptr;
};

// ---- what a task can wait for ----------------------------------------------------------------------------------

template <class Self>
struct Awaitable : public TaskLoop::Wait {
  bool await_ready() const { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> handle) {
    Begin(handle.promise());
  }
  void await_resume() const {}
};

// Continues in the n-th frame from now.
struct Frames : Awaitable<Frames> {
  explicit Frames(int count) : _count(count) {}
  bool Over(float, float, float) override { return TaskLoop::Current().Frame() - _since >= _count; }

 private:
  int _count;
};

struct Seconds : Awaitable<Seconds> {
  explicit Seconds(float seconds, Clock clock = Clock::Game) : _left(seconds), _clock(clock) {}
  bool await_ready() const { return _left <= 0; }
  bool Over(float game, float unscaled, float real) override {
    _left -= _clock == Clock::Game ? game * _who->TimeScale() : _clock == Clock::Unscaled ? unscaled : real;
    return _left <= 1e-5f;
  }

 private:
  double _left;  // double: a day adds up from many small steps
  Clock _clock;
};

// Continues when the condition is true. It is tested once a frame.
struct Until : Awaitable<Until> {
  explicit Until(std::function<bool()> condition) : _condition(std::move(condition)) {}
  bool await_ready() const { return _condition(); }
  bool Over(float, float, float) override { return _condition(); }

 private:
  std::function<bool()> _condition;
};

// Ends the task that awaits it, and all tasks that wait for that one. None of them continues.
struct EndThisTask : Awaitable<EndThisTask> {
  template <class P>
  void await_suspend(std::coroutine_handle<P> handle) {
    handle.promise().End();
  }
};

template <class Function>
void Owner::Every(float seconds, Function function) {
  struct Repeat {
    static Task<> Go(float seconds, Function function) {
      for (;;) {
        co_await Seconds(seconds);
        function();
      }
    }
  };
  Run(Repeat::Go(seconds, std::move(function)));
}

// Waits until all tasks are done. Also continues when one of them was ended.
template <class... Ts>
Task<> All(Task<Ts>... tasks) {
  co_await Until([&] { return (tasks.IsEnded() || ...) || (tasks.await_ready() && ...); });
  (co_await tasks, ...);
}

namespace task_detail {
Task<> NoteFirst(Task<> task, int number, int* first);
}

// Waits until one of the tasks is done, and returns its index. The others are ended. Ends itself when all of them were
// ended.
template <class... Ts>
Task<int> First(Task<Ts>... tasks) {
  int first = -1, number = 0;
  std::vector<Task<>> racing;
  racing.reserve(sizeof...(Ts));
  (racing.push_back(task_detail::NoteFirst(std::move(tasks), number++, &first)), ...);
  co_await Until([&] { return first >= 0 || std::ranges::all_of(racing, &Task<>::IsEnded); });
  if (first < 0) co_await EndThisTask();
  co_return first;
}
