// The layer of the tutorial over all screens and popups: darkens everything but one part, shows with a hand how to
// touch it, and shows the guide's words.
#pragma once
#include <optional>

#include "engine/draw/window.h"
#include "engine/ui/image.h"
#include "game/gui/fighter_view.h"
#include "game/gui/revealed_text.h"
#include "game/master/title_rows.h"

// The guide's doll and its words, which appear letter by letter.
class TutorialNaviView : public Node {
  PARTS(FighterView, naviChara)
  PARTS(Node, sheet)
  PARTS(Text, speaker)
  PARTS(Many<RevealedText>, lines)
  PARTS(Image, paper, textEndArrow)

 public:
  enum Place { Right, Left, Top };  // of the sheet; Top hides the doll
  void SetText(const TutorialModel& text, bool waits);
  // `free`: the height above the lower edge that the sheet leaves free for the target, unless the sheet is below it.
  void Stand(Place place, bool isBelow, float free);
  bool SkipMessage();  // completes the text; true when it was complete before
  bool IsStanding() const { return IsShown() && naviChara.IsShown(); }

 protected:
  void Frame(float seconds) override;

 private:
  float _typed = 0;
  int _length = 0, _lineCount = 0, _appearance = 0;
  bool _waits = false;  // for a tap
};

// Takes the touches outside the opening.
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
  PARTS(Many<TutorialMask>, masks)  // above, below, left and right of the opening; the last one covers it
  PARTS(Node, opening)
  PARTS(Image, ring, tapGuide)
  PARTS(TutorialNaviView, navi)

 public:
  enum class Gesture { None, Tap, ComboTap, Hold, SwipeRight, SwipeLeft };

  // In a fight the words are at the top and the masks let touches through: the fight decides which move counts.
  bool IsInFight = false;
  // Darkens everything but the target, if there is one. It can be touched if there is a gesture.
  void SetUnmask(Node* target, Gesture gesture);
  void Lighten();               // after SetUnmask: darkens the rest less
  void Hush() { navi.Hide(); }  // after SetUnmask: nothing is said
  // Called after SetUnmask. `atBottom`: without the doll, at the lower edge.
  void Say(const TutorialModel& text, bool waits, bool atBottom = false);
  void LetThrough();  // lets touches through until the next SetUnmask
  void Clear();
  // Goes on with the text; Enter also presses the target. False for Back while a fight waits for a move.
  bool Press(KeyEvent::Kind key);
  Node* Target() const { return _target.Get(); }  // null when there is none or it was destroyed
  bool IsSpeaking() const { return IsShown() && navi.IsStanding(); }
  Signal<> Done;  // the text was read, or the button pressed

 protected:
  void Created() override;
  void Frame(float seconds) override;
  void ArrangeChildren() override;

 private:
  void Skip();
  void PlaceWords();  // beside the target
  Ref<Node> _target;
  std::optional<Owner> _ear;  // owns the subscription to the target's clicks
  Rect _hole;
  Rect _window;  // the window's size when the words were placed
  Gesture _gesture = Gesture::None;
  float _clock = 0;
  bool _waits = false, _isAtBottom = false;
};
