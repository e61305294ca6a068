// Base of all objects that run tasks and listen to signals. Both end with the object; tasks can also be ended before.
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

  // Lets references and subscriptions find out that this object is gone.
  const LifetimeFlag& Alive() const { return _life; }
  // The speed of this object's game clock: 0 stops it, 1 is normal.
  virtual float TimeScale() const { return 1; }

 protected:
  // Safe to call from one of these tasks: the coroutine frames are destroyed at the end of the frame.
  void EndTasks();
  void EndLife();  // marks the object as gone, and ends its tasks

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
