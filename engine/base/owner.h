// Whoever can run tasks and listen to signals. Both end with it; its tasks may also end before.
#pragma once
#include <vector>

#include "engine/base/lifetime_flag.h"

struct TaskLink;
template <class T>
class Task;

class Owner {
 public:
  Owner() = default;
  Owner(const Owner&) = delete;
  virtual ~Owner();

  // Starts a task without waiting for it.
  template <class T>
  void Run(Task<T> task);
  // Calls the function again and again, every `seconds` of the owner's game clock. The first call comes after one
  // interval.
  template <class Function>
  void Every(float seconds, Function function);

  // The life that references to this object and its subscriptions watch.
  const LifetimeFlag& Alive() const { return _life; }
  // How fast the game clock runs for this owner: 0 stands still.
  virtual float TimeScale() const { return 1; }

 protected:
  // Their frames go at the end of the frame, so it may be called from any of them.
  void EndTasks();
  void EndLife();  // and all tasks

 private:
  template <class T>
  friend class Task;
  friend struct TaskLink;
  std::vector<TaskLink*> _tasks;
  LifetimeFlag _life;
};

// A service, or the data and rules of a feature. It lives as long as the App. Its tasks run to their end, even when the
// screen that started them is gone.
class Manager : public Owner {
 public:
  // Forgets the account. Called on the return to the title, one frame after EndTasks.
  virtual void Reset() {}
  using Owner::EndTasks;
};
