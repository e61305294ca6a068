// The blurred and dimmed background of the front popup. It takes all touches.
#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/node.h"

// A setting for slow machines.
struct MaskQuality {
  bool Blurs = true;
};

class PopupMask : public Node {
 public:
  Signal<> Tapped;
  void Renew();  // call it when something below has changed
  const PicturePtr& Below() const { return _below; }

 protected:
  bool TakesTouch() const override { return true; }
  void Released(const Touch&, bool tapped) override {
    if (tapped) Tapped.Raise();
  }
  void Hidden() override { Renew(); }
  void ArrangeChildren() override { Renew(); }  // the window's size has changed
  void Draw(Painter& painter) override;

 private:
  void ShowBelow(bool on);
  PicturePtr _below;
  bool _isWhole = false;  // all pictures below were drawn when it was made
};

// Fades the old mask out. Without it the screen would flash when one popup follows another.
class PopupVeil : public Node {
 public:
  void Follow(const PopupMask& mask);

 protected:
  void Hidden() override { _below = nullptr; }
  void Frame(float) override;
  void Draw(Painter& painter) override;

 private:
  PicturePtr _below;
  float _left = 0;  // opacity
};
