// Guards that switch the player's input off. They are counted, so input stays off until the last one is gone.
#pragma once
#include <set>
#include <vector>

// All guards of one App. A guard has no effect while a window that opened later is open. So a dialog can always be
// answered.
class Gate {
 public:
  bool IsOpen() const;
  bool HasFront() const { return !_fronts.empty(); }        // a window is open
  bool HasQuestion() const { return !_questions.empty(); }  // everything waits for the player's answer
  // A higher number means a later guard or window.
  int Next() { return ++_number; }
  bool IsBehindWindow(int number) const { return !_fronts.empty() && number < *_fronts.rbegin(); }
  bool Rests(int guard) const { return IsBehindWindow(guard) || (!_questions.empty() && guard > *_questions.begin()); }

 private:
  friend class InputBlock;
  friend class InputFront;
  friend class InputQuestion;
  int _number = 0;
  std::set<int> _blocks, _fronts, _questions;
};

// Input is off while this object exists.
class InputBlock {
 public:
  InputBlock();
  InputBlock(InputBlock&& other) noexcept;
  ~InputBlock();

 private:
  Gate* _gate;
  int _number;
};

// A window holds this while it is open. Guards from before it opened do not affect it.
class InputFront {
 public:
  InputFront();
  InputFront(const InputFront&) = delete;
  ~InputFront();

 private:
  Gate* _gate;
  int _number;
};

// A window holds this while the rest of the game waits for its answer. Guards from after it opened do not affect it
// either.
class InputQuestion {
 public:
  InputQuestion();
  InputQuestion(const InputQuestion&) = delete;
  ~InputQuestion();

 private:
  Gate* _gate;
  int _number;
};
