// A notice: a strip that slides down from the upper edge, stays for a moment and slides back. Several are shown one
// after another.
#pragma once
#include "engine/scene/app.h"
#include "engine/ui/text.h"

class NotifyTween : public Node {
  PARTS(Text, text)

 public:
  Task<> StartAnimate(std::string message);
};

// Notices wait while this object exists: a fight is running.
class NoticeBreak {
 public:
  NoticeBreak();
  NoticeBreak(const NoticeBreak&) = delete;
  ~NoticeBreak() { --*_count; }

 private:
  std::shared_ptr<int> _count;
};

// Shows a notice and waits until it has disappeared.
Task<> Notify(std::string message);
