// The session as a whole: the way into it, and the way out.
#pragma once
#include "engine/base/task.h"
#include "engine/scene/app.h"

class ApplicationManager : public Manager {
 public:
  // The newest master data, then what each feature knows of the player. False when master data could not be had.
  Task<bool> GetMasterData();
  // Ends every screen, popup and task, forgets the account, and opens the title.
  void ReturnToTitle();

 private:
  Task<> Return();
  Task<> FollowDays();
  Task<> BeginDay();
  Only _days, _beginning;
  bool _returning = false;
};
