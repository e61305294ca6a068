// Large words over the fight: that it begins, and how it ends.
#pragma once
#include "engine/ui/text.h"

class BattleBanner : public Node {
  PARTS(Text, words, small)

 public:
  // `stays`: until the next words.
  void Say(std::string text, std::string second = "", bool stays = false);

 private:
  Task<> Play(bool stays);
  Only _play;
};
