// The dimmed, blurred picture of everything below the front popup. It takes all touches.
#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/node.h"

// A player with a slow machine may do without the blur.
struct MaskQuality {
  bool Blurs = true;
};

class PopupMask : public Node {
 public:
  Signal<> Tapped;
  void Renew();  // what lies below has changed
  const PicturePtr& Below() const { return _below; }

 protected:
  bool TakesTouch() const override { return true; }
  void Released(const Touch&, bool tapped) override {
    if (tapped) Tapped.Raise();
  }
  void Hidden() override { Renew(); }
  void ArrangeChildren() override { Renew(); }  // the window has another size
  void Draw(Painter& painter) override;

 private:
  void ShowBelow(bool on);
  PicturePtr _below;
  bool _isWhole = false;  // nothing new is still missing in it
};

// What the mask showed, fading away in front: a window that follows the last one at once comes without a flash.
class PopupVeil : public Node {
 public:
  void Follow(const PopupMask& mask);

 protected:
  void Hidden() override { _below = nullptr; }
  void Frame(float) override;
  void Draw(Painter& painter) override;

 private:
  PicturePtr _below;
  float _left = 0;  // how much of it
};
