// The base of every screen.
#pragma once
#include "engine/scene/parts.h"

class BaseSceneView : public Node {
 public:
  // Gets what the screen shows; the loading overlay stays until it has ended.
  virtual Task<> Initialize() { co_return; }
  // True when the screen has handled going back itself.
  virtual bool BackScene() { return false; }
  // What the header calls it at the moment; empty: by its usual name.
  virtual std::string Title() const { return {}; }
};
