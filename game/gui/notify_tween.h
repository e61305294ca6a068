// Good news in passing: a strip of paper that slides down from the upper edge, rests, and slides back. Several come one
// after another.
#pragma once
#include "engine/scene/app.h"
#include "engine/ui/text.h"

class NotifyTween : public Node {
  PARTS(Text, text)

 public:
  Task<> StartAnimate(std::string message);
};

// While this lives, notices wait: somebody fights.
class NoticeBreak {
 public:
  NoticeBreak();
  NoticeBreak(const NoticeBreak&) = delete;
  ~NoticeBreak() { --*_count; }

 private:
  std::shared_ptr<int> _count;
};

// Goes on when the notice has gone.
Task<> Notify(std::string message);
