// The framed picture of a content. A tap tells more about it.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/rewards/contents.h"

class RewardIcon : public Node {
  PARTS(Image, frame, picture)
  PARTS(Text, count)

 public:
  void Fill(const ContentContextModel& content, bool showsCount = false);

 protected:
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;

 private:
  ContentContextModel _content;
};
