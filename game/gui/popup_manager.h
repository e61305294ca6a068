// The stack of popups above all screens. One mask lies behind the front popup.
#pragma once
#include "engine/scene/app.h"
#include "game/core/stage.h"
#include "game/gui/popup_window.h"

class PopupMask;
class PopupVeil;

class PopupManager : public Manager {
 public:
  PopupManager();

  // Creates the popup, fills it while it is hidden, opens it and waits until it has closed.
  template <class P, class... Args>
  Task<std::optional<typename P::Answer>> Open(Args... args) {
    Half half(App::Get<Stage>().Popups.Add<P>());
    P& popup = static_cast<P&>(*half.Popup);
    if constexpr (requires {
                    { popup.Fill(args...) } -> std::same_as<Task<bool>>;
                  }) {
      InputBlock block;
      if (!co_await popup.Fill(std::move(args)...)) co_return std::nullopt;
    } else if constexpr (requires { popup.Fill(args...); }) {
      popup.Fill(std::move(args)...);
    } else {
      static_assert(sizeof...(Args) == 0, "the popup has no Fill that takes these arguments");
    }
    popup.Start();
    std::any answer = co_await popup.Result();
    Remove(popup);
    half.Popup = {};
    if (!answer.has_value()) co_return std::nullopt;
    co_return std::any_cast<typename P::Answer>(std::move(answer));
  }

  bool IsPopupOpened() const { return !_stack.empty(); }
  PopupWindowBase* Top() const;              // null when there is none, or while it closes
  void CloseAndDestroyCurrentOpenedPopup();  // without animation; tasks that wait for its answer end
  void CloseAndDestroyAllPopup();
  // false: hides the whole stack while the player looks at another screen; true: shows it again.
  void ToggleCurrentPopupActiveSelf(bool shown);
  void DestroyPutAside();  // when the player does not come back to them
  void Reset() override { CloseAndDestroyAllPopup(); }

 private:
  friend class PopupWindowBase;
  // Destroys the popup unless it opens.
  struct Half {
    explicit Half(PopupWindowBase& popup) : Popup(popup) { popup.Hide(); }
    ~Half() {
      if (Popup) Popup->Destroy();
    }
    Ref<PopupWindowBase> Popup;
  };
  void Push(PopupWindowBase& popup);
  void Remove(PopupWindowBase& popup);
  void ShowTop();
  void TapMask();

  std::vector<PopupWindowBase*> _stack, _aside;  // the front popup is the last
  double _changedAt = 0;                         // when another popup came to the front
  PopupMask& _mask;
  PopupVeil& _veil;
};

// Opens a popup and waits until it is closed. Returns its answer, or nothing when it was closed without one.
template <class P, class... Args>
auto Open(Args... args) {
  return App::Get<PopupManager>().Open<P>(std::move(args)...);
}
