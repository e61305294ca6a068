// The base of all screens.
#pragma once
#include "game/core/screen.h"
#include "game/enums/tutorial_enums.h"
#include "game/gui/record_view.h"

class BaseSceneView : public RecordView {
 public:
  BaseSceneView() { Hide(); }  // FirstShown comes when it is ready
  // The data with which the screen was opened: `Given(SceneNames::League)`. Changes to them stay when the screen is
  // loaded again. They are replaced before `Shown` when the way back brings others.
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
  // Called when the screen is opened again while others cover it. Returns whether it can be used again. If not, a new
  // one replaces it.
  virtual Task<bool> ReInitialize() { co_return false; }
  // True when the screen has handled "back" itself.
  virtual bool BackScene() { return false; }
  virtual void ConfirmScene() {}  // the Enter key, for screens with one obvious next step
  // The title in the header, if it changes; empty: the usual one. Call UpdateHeader() after a change.
  virtual std::string Title() const { return {}; }
  virtual bool ShowsHeader() const { return true; }
  virtual std::string_view Music() const { return {}; }  // the music, if it changes; empty: the usual one
  // The function whose help the header offers, if the screen has several. Call UpdateHeader() after a change.
  virtual TutorialEnums::FunctionType Explains() const { return TutorialEnums::FunctionType::None; }

 private:
  std::any _given;
};
