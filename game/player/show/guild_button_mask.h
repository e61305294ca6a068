// Lies over a button that leads to the guilds until they are open for the player, and says when that will be.
#pragma once
#include "engine/ui/text.h"

class GuildButtonMask : public Node {
  PARTS(Text, text)

 public:
  void SetActiveMask();

 protected:
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;
};
