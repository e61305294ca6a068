#include "engine/base/task.h"

#include <algorithm>
#include <cassert>
#include <exception>

#include "engine/base/log.h"

namespace {
thread_local TaskLoop* current = nullptr;
}

Owner::~Owner() { EndLife(); }

void Owner::EndTasks() {
  for (TaskLink* task : std::exchange(_tasks, {})) {
    task->Self = nullptr;
    if (!task->Done || !task->Holder) task->End();  // a finished task keeps its result until it is read
  }
}

void Owner::EndLife() {
  _life.End();
  EndTasks();
}

void TaskLink::Join(Owner& owner) {
  Self = &owner;
  owner._tasks.push_back(this);
  if (owner.Alive().Over()) End();  // the owner is gone: the task runs up to its first wait, and no further
}

void TaskLink::Leave() {
  if (Self) std::erase(Self->_tasks, this);
  if (Ended) std::erase(TaskLoop::Current()._ended, this);
}

bool TaskLink::MustEnd() const {
  for (const TaskLink* link = this; link; link = link->OfManager ? nullptr : link->Waiter) {
    if (link->Ended) return true;
  }
  return false;
}

void TaskLink::End() {
  for (TaskLink* link = this; link && !link->Ended; link = link->Waiter) {
    link->Ended = true;
    TaskLoop::Current()._ended.push_back(link);
  }
}

float TaskLink::TimeScale() const {
  const TaskLink* link = this;
  while (!link->Self && link->Waiter) link = link->Waiter;
  return link->Self ? link->Self->TimeScale() : 1;
}

TaskLoop::TaskLoop() = default;

TaskLoop::~TaskLoop() {
  TaskLoop* before = Enter(this);
  Sweep();
  Enter(before == this ? nullptr : before);
}

TaskLoop& TaskLoop::Current() {
  assert(current && "tasks run inside an App");
  return *current;
}

TaskLoop* TaskLoop::Enter(TaskLoop* loop) { return std::exchange(current, loop); }

TaskLoop::Wait::~Wait() {
  if (_who && Current()._waits.size() > _place && Current()._waits[_place] == this) Current()._waits[_place] = nullptr;
}

void TaskLoop::Wait::Begin(TaskLink& who) {
  TaskLoop& loop = Current();
  _who = &who;
  _since = loop._frame;
  _place = loop._waits.size();
  loop._waits.push_back(this);
}

void TaskLoop::Resume(Wait& wait) {
  _waits[wait._place] = nullptr;
  wait._who->Handle.resume();
}

void TaskLoop::Step(float game, float unscaled, float real) {
  for (std::size_t i = 0, count = _waits.size(); i < count; ++i) {
    Wait* wait = _waits[i];
    if (wait && !wait->_who->MustEnd() && (wait->_woken || wait->Over(game, unscaled, real))) Resume(*wait);
  }
  // Tasks can wake each other within a frame. The limit keeps two tasks that do so without end from blocking the frame.
  for (int round = 0, woken = 1; woken && round < 100; ++round) {
    woken = 0;
    for (std::size_t i = 0; i < _waits.size(); ++i) {
      Wait* wait = _waits[i];
      if (!wait || !wait->_woken || wait->_who->MustEnd()) continue;
      Resume(*wait);
      ++woken;
    }
  }
  std::erase(_waits, nullptr);
  for (std::size_t i = 0; i < _waits.size(); ++i) _waits[i]->_place = i;
}

void TaskLoop::Sweep() {
  while (!_ended.empty()) {
    TaskLink* link = _ended.front();
    _ended.erase(_ended.begin());
    link->Ended = false;  // not in the list any more
    link->Handle.destroy();
  }
}

namespace task_detail {

void Fail() {
  try {
    throw;
  } catch (const std::exception& error) {
    Log::Error("A task failed: {0}", error.what());
  } catch (...) {
    Log::Error("A task failed.");
  }
}

Task<> NoteFirst(Task<> task, int number, int* first) {
  co_await task;
  if (*first < 0) *first = number;
}

}  // namespace task_detail
