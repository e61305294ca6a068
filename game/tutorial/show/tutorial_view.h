// The guide over every screen and popup: everything goes dark but for one button, a hand shows how to touch it, and the
// guide says why.
#pragma once
#include <optional>

#include "engine/draw/window.h"
#include "engine/ui/image.h"
#include "game/gui/fighter_view.h"
#include "game/gui/revealed_text.h"
#include "game/master/title_rows.h"

// What she says, letter by letter.
class TutorialNaviView : public Node {
  PARTS(FighterView, naviChara)
  PARTS(Node, sheet)
  PARTS(Text, speaker)
  PARTS(Many<RevealedText>, lines)
  PARTS(Image, paper, textEndArrow)

 public:
  enum Place { Right, Left, Top };  // of the sheet; at the top there is no room for her
  void SetText(const TutorialModel& text, bool waits);
  // `free`: so much from the lower edge on is left to what she points at, unless she speaks below it.
  void Stand(Place place, bool isBelow, float free);
  bool SkipMessage();  // true when it was complete already
  bool IsStanding() const { return IsShown() && naviChara.IsShown(); }

 protected:
  void Frame(float seconds) override;

 private:
  float _typed = 0;
  int _length = 0, _lineCount = 0, _appearance = 0;
  bool _waits = false;  // for a tap
};

// Swallows touches beside the opening.
class TutorialMask : public Node {
 public:
  bool Blocks = true;
  Signal<> Tapped;

 protected:
  bool TakesTouch() const override { return Blocks; }
  void Released(const Touch&, bool tapped) override {
    if (tapped) Tapped.Raise();
  }
};

class TutorialView : public Node {
  PARTS(Many<TutorialMask>, masks)  // above, below, left and right of the opening, and over it
  PARTS(Node, opening)
  PARTS(Image, ring, tapGuide)
  PARTS(TutorialNaviView, navi)

 public:
  enum class Gesture { None, Tap, ComboTap, Hold, SwipeRight, SwipeLeft };

  // In a fight she speaks from above, and the dark stops no touch: the fight itself says which move counts.
  bool IsInFight = false;
  // Shows one part of what lies below, if any; it can be touched if there is a gesture for it.
  void SetUnmask(Node* target, Gesture gesture);
  void Lighten();  // after SetUnmask: the rest is worth a look, too
  // After SetUnmask. At the bottom she leaves the screen free, and only her words are seen.
  void Say(const TutorialModel& text, bool waits, bool atBottom = false);
  void LetThrough();  // touches, until the next part is shown
  void Clear();
  void Press(KeyEvent::Kind key);                 // reads on; "enter" also presses the button
  Node* Target() const { return _target.Get(); }  // null: nothing, or it has gone
  bool IsSpeaking() const { return IsShown() && navi.IsStanding(); }
  Signal<> Done;  // the text was read, or the button pressed

 protected:
  void Created() override;
  void Frame(float seconds) override;
  void ArrangeChildren() override;

 private:
  void Skip();
  void PlaceWords();  // where they leave free what she points at
  Ref<Node> _target;
  std::optional<Owner> _ear;  // hears the button
  Rect _hole;
  Rect _window;  // for which her words were placed
  Gesture _gesture = Gesture::None;
  float _clock = 0;
  bool _waits = false, _isAtBottom = false;
};
