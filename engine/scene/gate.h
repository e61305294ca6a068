// Who may touch the screen: guards that count, so that none can open what another has shut.
#pragma once
#include <set>
#include <vector>

// All guards of one App. A guard rests while a window that opened after it is open, so a dialog can always be answered.
class Gate {
 public:
  bool IsOpen() const;
  bool HasFront() const { return !_fronts.empty(); }        // a window is open
  bool HasQuestion() const { return !_questions.empty(); }  // others wait for the player's answer
  // Guards are numbered in the order in which they were shut.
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

// Input is off while this lives.
class InputBlock {
 public:
  InputBlock();
  InputBlock(InputBlock&& other) noexcept;
  ~InputBlock();

 private:
  Gate* _gate;
  int _number;
};

// Held by a window while it is open: what was blocked before it opened does not block it.
class InputFront {
 public:
  InputFront();
  InputFront(const InputFront&) = delete;
  ~InputFront();

 private:
  Gate* _gate;
  int _number;
};

// Held while everything may wait for the answer that the player gives a window: what is blocked after it opened does
// not block it either.
class InputQuestion {
 public:
  InputQuestion();
  InputQuestion(const InputQuestion&) = delete;
  ~InputQuestion();

 private:
  Gate* _gate;
  int _number;
};
