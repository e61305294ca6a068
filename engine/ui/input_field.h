// A field to write in, with the system's input method for Japanese.
#pragma once
#include <memory>
#include <utility>

#include "engine/scene/keyboard.h"
#include "engine/ui/text.h"

class TextBlock;

class InputField : public Node, private Typing {
  PARTS(Text, text, hint)
  PARTS(Node, caret, refusal)  // refusal: why a letter was not taken

 public:
  InputField();
  ~InputField() override;
  void Set(std::string text);
  using Node::Set;
  const std::string& Get() const { return _text; }
  int Length() const;   // in UTF-16 units, as the server counts, with what is being composed
  int MaxLength = 250;  // more is not taken
  bool Lines = false;   // Enter makes a new line
  bool Narrow = false;  // letters and digits become half width, blanks are dropped: ids, addresses
  bool Capital = false;
  bool Secret = false;  // nobody can read along, and nothing but ASCII is taken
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
  std::string Settle() override;
  Rect OnScreen() const override;

  void Replace(std::string_view typed);  // what is selected, or puts it where the caret stands
  void MoveTo(std::size_t place, bool selects);
  std::size_t PlaceAfter(const KeyEvent& key);  // where a key leads that moves the caret
  std::size_t PlaceAt(Point onScreen);
  std::pair<std::size_t, std::size_t> Selected() const { return std::minmax(_caret, _anchor); }
  void Copy() const;
  bool Enter();
  std::string Taken(std::string_view typed);  // what this field takes of it
  void Look();

  // The text as it is seen, and its places: a secret letter is a dot of three bytes.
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
  std::size_t _caret = 0, _anchor = 0;  // bytes of the text; what lies between them is selected
  std::unique_ptr<TextBlock> _block;    // how the text lies, once somebody has asked
  float _width = 0;                     // for which it was laid
  double _pressedAt = -1;
  Rect _caretAt;  // where the text has followed it to
  Point _scroll;  // so far a text that is too long has moved
};
