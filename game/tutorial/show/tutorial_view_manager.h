// Leads a new player from lesson to lesson, wherever the player is, and explains some functions when they are first
// opened.
#pragma once
#include <set>

#include "game/core/feature_manager.h"
#include "game/enums/tutorial_enums.h"
#include "game/tutorial/lessons.h"
#include "game/tutorial/show/tutorial_view.h"

struct FunctionLesson;

// Takes every touch until she has looked round on a new screen or window.
class TutorialCover : public Node {
 public:
  std::function<bool()> Waits;

 protected:
  bool TakesTouch() const override { return Waits(); }
  bool StopsMotion() override { return true; }  // no tap: who was too soon is heard with the next one
};

class TutorialViewManager : public FeatureManager {
 public:
  using Gesture = TutorialView::Gesture;

  TutorialViewManager();
  Task<> LoadUserData(Caller) override;
  void Reset() override;

  // Once in a player's life, and again as often as the player likes.
  void ShowFunctionTutorial(TutorialEnums::FunctionType type);
  // Until she has nothing more to explain here: what opens by itself does not lie below her.
  Task<> Explained();

  // Until it was read; false when the player has left meanwhile.
  Task<bool> Say(int text, bool atBottom = false);
  void Point(int text, Node* target, Gesture gesture);  // until HideNaviText
  void HideNaviText() { _view.Clear(); }
  bool IsGuiding() const { return _view.IsShown(); }  // only what it points at can be touched
  bool IsSpeaking() const { return _view.IsSpeaking(); }
  bool Hears(KeyEvent::Kind key);  // true: nobody else may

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
  std::set<const Lesson*> _known;  // in this session
  // Where she has nothing to show: the player may touch everything. Nothing: everywhere.
  std::optional<std::string_view> _free = "";
  bool _isRead = false;
  TaskSlot _guiding, _explaining;
};
