// The base of every screen.
#pragma once
#include "game/core/screen.h"
#include "game/gui/record_view.h"
#include "game/master/tutorial_enums.h"

class BaseSceneView : public RecordView {
 public:
  BaseSceneView() { Hide(); }  // FirstShown comes when it is ready
  // What was handed over on the way here: `Given(SceneNames::League)`. The screen may change it, and finds it so when
  // it is loaded anew. Who comes back with something else to show has replaced it before `Shown`.
  template <class T>
  T& Given(const Screen<T>&) {
    if (!std::any_cast<T>(&_given)) _given = T();
    return *std::any_cast<T>(&_given);
  }
  template <class T>
  const T& Given(const Screen<T>& here) const {
    return const_cast<BaseSceneView*>(this)->Given(here);
  }
  const std::any& AllGiven() const { return _given; }
  void Give(std::any given) {
    if (given.has_value()) _given = std::move(given);
  }
  // Gets what the screen shows; the loading overlay stays until it has ended.
  virtual Task<> Initialize() { co_return; }
  // It lay covered, and somebody goes there anew, perhaps with something else to show. False: a new one takes its
  // place.
  virtual Task<bool> ReInitialize() { co_return false; }
  // True when the screen has handled going back itself.
  virtual bool BackScene() { return false; }
  virtual void ConfirmScene() {}  // Enter, where there is one way on
  // What the header calls it at the moment; empty: by its usual name. After a change: UpdateHeader().
  virtual std::string Title() const { return {}; }
  virtual bool ShowsHeader() const { return true; }
  virtual std::string_view Music() const { return {}; }  // when it is not always the same; empty: the usual one
  // The function that it is for at the moment, where it has several. After a change: UpdateHeader().
  virtual TutorialEnums::FunctionType Explains() const { return TutorialEnums::FunctionType::None; }

 private:
  std::any _given;
};
