// The base of every modal window: its close buttons, its way in and out, its answer.
#pragma once
#include <any>
#include <memory>
#include <variant>

#include "engine/scene/gate.h"
#include "game/assets/sound_types.h"
#include "game/gui/orbel_button.h"
#include "game/gui/record_view.h"

struct PopupOptions {
  bool KeepsDisplay = false;  // stays visible under the popup above it
  bool TapCloses = true;      // a tap beside it closes it
  int ClosesBelow = 0;        // so many popups beneath it close along
  bool ClosesAll = false;     // the whole stack closes along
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
  using Answer = std::monostate;  // what Open gives; a popup that answers says its own type
  PopupOptions Options;

  void Close();             // harmless while it closes already
  void CloseImmediately();  // without motion and sound
  bool IsClosing() const { return _closing; }
  virtual void Dismiss();  // as its close button does; nothing where the player has to choose
  void Confirm();          // as its gold button does, or its close button where it has none

 protected:
  // Keeps the first answer, and closes.
  template <class Self>
  void Reply(this Self& self, typename Self::Answer answer) {
    if (self.IsClosing()) return;
    self._answer = std::move(answer);
    self.Close();
  }
  virtual void PopupWillOpen() {}
  virtual void OnOpen() {}                           // after the opening motion
  bool TakesTouch() const override { return true; }  // what lies behind it gets no touch

 private:
  friend class PopupManager;
  bool CanDismiss() const { return closeButton.IsVisible() || Options.TapCloses; }
  void Start();
  Task<> Opening();
  Task<> Closing();
  Task<> ScaleIn();
  Task<> ScaleOut();
  Task<> Scale(float from, float to, float seconds, Ease ease);
  Task<std::any> Result();  // ends with the popup, and its opener with it, when it is closed by force
  void Leave();

  std::any _answer;
  Signal<> _left;
  std::optional<InputFront> _front;
  bool _closing = false, _isLeft = false;
  int _motions = 0;
};
