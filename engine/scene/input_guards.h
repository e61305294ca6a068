// Guards that switch the player's input off. They are counted, so input stays off until the last one is gone.
#pragma once
#include <set>
#include <vector>

// All guards of one App. A guard has no effect while a window that opened later is open, so a dialog can always be
// answered.
class InputGuards {
 public:
  bool IsOpen() const;
  bool HasModal() const { return !_modals.empty(); }        // a window is open
  bool HasQuestion() const { return !_questions.empty(); }  // a window that the rest of the game waits for
  // A number for a new guard or window. Later ones are higher.
  int Next() { return ++_number; }
  bool IsBehindWindow(int number) const { return !_modals.empty() && number < *_modals.rbegin(); }
  bool Rests(int guard) const { return IsBehindWindow(guard) || (!_questions.empty() && guard > *_questions.begin()); }

 private:
  friend class InputBlock;
  friend class ModalInput;
  friend class InputQuestion;
  int _number = 0;
  std::set<int> _blocks, _modals, _questions;
};

// Input is off while this object exists.
class InputBlock {
 public:
  InputBlock();
  InputBlock(InputBlock&& other) noexcept;
  ~InputBlock();

 private:
  InputGuards* _guards;
  int _number;
};

// A window holds this while it is open. Guards from before it opened do not affect it.
class ModalInput {
 public:
  ModalInput();
  ModalInput(const ModalInput&) = delete;
  ~ModalInput();

 private:
  InputGuards* _guards;
  int _number;
};

// A window holds this while the rest of the game waits for its answer. Neither earlier nor later guards affect it.
class InputQuestion {
 public:
  InputQuestion();
  InputQuestion(const InputQuestion&) = delete;
  ~InputQuestion();

 private:
  InputGuards* _guards;
  int _number;
};
