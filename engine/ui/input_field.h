// A text field. It works with the system's input method for Japanese.
#pragma once
#include <memory>
#include <utility>

#include "engine/scene/keyboard.h"
#include "engine/ui/text.h"

class TextBlock;

class InputField : public Node, private KeyboardTarget {
  PARTS(Text, text, hint)
  PARTS(Node, caret, refusal)  // refusal: the reason why a letter was rejected

 public:
  InputField();
  ~InputField() override;
  void Set(std::string text);
  using Node::Set;
  const std::string& Get() const { return _text; }
  int Length() const;   // in UTF-16 units, as the server counts; includes text that is being composed
  int MaxLength = 250;  // longer text is cut off
  bool Lines = false;   // Enter makes a new line
  bool Narrow = false;  // converts to half width and drops blanks: for ids and addresses
  bool Capital = false;
  bool Secret = false;  // shows dots, and accepts only ASCII
  void Focus();
  std::string Reads() const override { return _text; }

  Signal<const std::string&> Changed;  // also while text is being composed
  Signal<> Entered;

 protected:
  void Created() override;
  bool TakesTouch() const override { return true; }
  bool TakesDrag(Point) const override { return true; }
  void Pressed(const Touch& touch) override;
  void Dragged(const Touch& touch) override;
  bool Wheel(float turn) override;
  void Hidden() override;
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;

 private:
  void Type(const TypedText& typed) override;
  bool Press(const KeyEvent& key) override;
  std::string FinishComposing() override;
  Rect OnScreen() const override;

  void Replace(std::string_view typed);  // replaces the selection, or inserts at the caret
  void MoveTo(std::size_t place, bool selects);
  std::size_t PlaceAfter(const KeyEvent& key);  // the caret's place after this key
  std::size_t PlaceAt(Point onScreen);
  std::pair<std::size_t, std::size_t> Selected() const { return std::minmax(_caret, _anchor); }
  void Copy() const;
  bool Enter();
  std::string Taken(std::string_view typed);  // the accepted part of typed or pasted text
  void Look();

  // Conversions between the text and what is displayed: a secret letter is displayed as a dot of three bytes.
  std::string Seen(std::string_view part) const;
  std::size_t SeenAt(std::size_t place) const { return Secret ? place * 3 : place; }
  std::size_t PlaceOf(std::size_t seen) const { return Secret ? seen / 3 : seen; }
  const TextBlock& Block();
  struct Marks {
    std::size_t Caret, From, To;
  };
  Marks Marked() const;

  std::string _text;
  TypedText _composing;
  std::size_t _caret = 0, _anchor = 0;  // byte offsets in _text; the text between them is selected
  std::unique_ptr<TextBlock> _block;    // the measured text; null until it is needed
  float _width = 0;                     // for which _block was measured
  double _pressedAt = -1;
  Rect _caretAt;  // where the caret was when the text last scrolled
  Point _scroll;  // how far a text that is too long has scrolled
};
