// The blurred and dimmed background of the front popup. It takes all touches.
#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/app.h"
#include "engine/scene/node.h"

struct MaskQuality {
  bool Blurs = true;  // a setting for slow machines
  int Clear = 0;      // how many ClearMask exist
};

// As long as one exists, the screen behind a popup is only dimmed, because something goes on there. The blurred picture
// stands still.
class ClearMask {
 public:
  ClearMask() { ++_quality.Clear; }
  ClearMask(const ClearMask&) = delete;
  ~ClearMask() { --_quality.Clear; }

 private:
  MaskQuality& _quality = App::Get<MaskQuality>();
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
