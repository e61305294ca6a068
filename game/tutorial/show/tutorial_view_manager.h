// Runs the tutorial: finds the next lesson for the screen on which the player is, and explains some functions when they
// are first opened.
#pragma once
#include <set>

#include "game/core/feature_manager.h"
#include "game/enums/tutorial_enums.h"
#include "game/tutorial/lessons.h"
#include "game/tutorial/show/tutorial_view.h"

struct FunctionLesson;

// Takes all touches on a new screen or popup until the manager knows the next lesson.
class TutorialCover : public Node {
 public:
  std::function<bool()> Waits;

 protected:
  bool TakesTouch() const override { return Waits(); }
  bool StopsMotion() override { return true; }  // a touch that comes too early is dropped
};

class TutorialViewManager : public FeatureManager {
 public:
  using Gesture = TutorialView::Gesture;

  TutorialViewManager();
  Task<> LoadUserData(Caller) override;
  void Reset() override;

  // Explains the function, once for each player. At the end the player can have it repeated.
  void ShowFunctionTutorial(TutorialEnums::FunctionType type);
  // Ends after the explanation. Popups that open by themselves wait for it.
  Task<> Explained();

  // Ends when the text was read; false when the player left the screen.
  Task<bool> Say(int text, bool atBottom = false);
  void Point(int text, Node* target, Gesture gesture);  // stays until HideNaviText
  void HideNaviText() { _view.Clear(); }
  bool IsGuiding() const { return _view.IsShown(); }  // only the target can be touched
  bool IsSpeaking() const { return _view.IsSpeaking(); }
  bool Hears(KeyEvent::Kind key);  // true when no other node may use the key

 private:
  Task<> Guide();
  bool Leads() const;
  bool LooksRound() const;
  const Lesson* Next(std::string_view place) const;
  Task<> Teach(const Lesson* lesson);
  Task<> Explain(const FunctionLesson* function);
  Task<> KeepUp();
  Task<bool> Save(int step);
  void SetUnmask(Node* target, Gesture gesture);
  void ShowText(int text, bool waits, bool atBottom = false);

  TutorialView& _view;
  std::set<const Lesson*> _known;  // lessons that were taught in this session
  // The screen or popup that has no lesson now: everything there can be touched. Null: all of them.
  std::optional<std::string_view> _free = "";
  bool _isRead = false;
  TaskSlot _guiding, _explaining;
};
