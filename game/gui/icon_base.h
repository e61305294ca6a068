// The base of all icons: a picture that reacts to taps and to a long press.
#pragma once
#include "game/gui/orbel_button.h"

class IconBase : public OrbelButton {
 public:
  std::function<void()> Held;  // called after a long press, unless the class overrides OnLongPress
  void LoadIconImage(std::string address) { Face().Load(std::move(address)); }

 protected:
  virtual void OnLongPress() {
    if (Held) Held();
  }
  void Pressed(const Touch& touch) override;
  void Released(const Touch& touch, bool tapped) override;
  void DragBegan(const Touch& touch) override;
  void Frame(float seconds) override;
  void Hidden() override;
  void Recycled() override;

 private:
  bool _isPressed = false;
  float _pressedTime = 0;
};
