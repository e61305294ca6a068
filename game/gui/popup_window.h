// The base of all popups: opening, closing and the answer.
#pragma once
#include <any>
#include <memory>
#include <variant>

#include "engine/scene/input_guards.h"
#include "game/assets/sound_types.h"
#include "game/gui/orbel_button.h"
#include "game/gui/record_view.h"

struct PopupOptions {
  bool KeepsDisplay = false;  // stays visible below another popup
  bool TapCloses = true;      // a tap outside closes it
  int ClosesBelow = 0;        // how many popups below it close with it
  bool ClosesAll = false;     // all popups close with it
  bool AnimatesOpening = true, AnimatesClosing = true;
  SeType OpeningSe = SeType::WINDOW, ClosingSe = SeType::CLOSE;
};

class PopupWindowBase : public RecordView {
 protected:
  OPTIONAL_PARTS(OrbelButton, closeButton, batuButton)
  OPTIONAL_PARTS(Button, backMaskButton)
  OPTIONAL_PARTS(Node, baseObject)

 public:
  PopupWindowBase();
  using Answer = std::monostate;  // what Open returns; popups with an answer declare their own type
  PopupOptions Options;

  void Close();             // does nothing while it closes
  void CloseImmediately();  // without animation and sound
  bool IsClosing() const { return _closing; }
  virtual void Dismiss();  // Escape: like the close button; nothing when the player must choose
  virtual void Confirm();  // Enter: presses the gold button, or the close button if there is none

 protected:
  // Closes the popup with this answer. A second answer is ignored.
  template <class Self>
  void Reply(this Self& self, typename Self::Answer answer) {
    if (self.IsClosing()) return;
    self._answer = std::move(answer);
    self.Close();
  }
  virtual void PopupWillOpen() {}
  virtual void OnOpen() {}                           // after the opening animation
  bool TakesTouch() const override { return true; }  // keeps touches from what lies behind it

 private:
  friend class PopupManager;
  bool CanDismiss() const { return closeButton.IsVisible() || Options.TapCloses; }
  void Start();
  Task<> Opening();
  Task<> Closing();
  Task<> ScaleIn();
  Task<> ScaleOut();
  Task<> Scale(float from, float to, float seconds, Ease ease);
  Task<std::any> Result();  // when the popup is closed by force, this ends, and with it the task that opened the popup
  void Leave();

  std::any _answer;
  Signal<> _left;
  std::optional<ModalInput> _front;
  bool _closing = false, _isLeft = false;
  int _motions = 0;
};
