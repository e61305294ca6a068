// One of the three missions of an episode, and whether it is fulfilled.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class QuestMissionElement : public Node {
  PARTS(Image, star, stamp)
  PARTS(Text, text)

 public:
  void Fill(std::string mission, bool isCleared);
  Task<> Earn();  // the star lights up, the stamp comes down
};
