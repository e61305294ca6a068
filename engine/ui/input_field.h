// A field to write in, with the system's input method for Japanese.
#pragma once
#include "engine/ui/keyboard.h"
#include "engine/ui/text.h"

class InputField : public Node, private Typing {
  PARTS(Text, text, hint)
  PARTS(Node, caret)

 public:
  ~InputField() override;
  void Set(std::string text);
  using Node::Set;
  const std::string& Get() const { return _text; }
  int Length() const;   // in UTF-16 units, as the server counts, with what is being composed
  int MaxLength = 0;    // above 0: more is not taken
  bool Lines = false;   // Enter makes a new line
  bool Secret = false;  // nobody can read along
  void Focus();
  std::string Reads() const override { return _text; }

  Signal<const std::string&> Changed;  // also while text is being composed
  Signal<> Entered;

 protected:
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;
  void Hidden() override;
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Frame(float seconds) override;

 private:
  void Type(const TypedText& typed) override;
  bool Press(KeyEvent::Kind key) override;
  void LoseFocus() override;
  Rect OnScreen() const override;
  void Change(std::string text);
  void Look();
  std::string Legible(std::string_view part) const;
  Point CaretPlace(float width);
  std::string _text, _composing;
  std::size_t _cursor = 0;  // a byte of the text, between two characters
};
