// Starts and ends the player's session.
#pragma once
#include "engine/base/task.h"
#include "engine/scene/app.h"

class ApplicationManager : public Manager {
 public:
  // Loads the newest master data, then the player's data for each feature. False when the master data could not be
  // loaded.
  Task<bool> GetMasterData();
  // Ends every screen, popup and task, forgets the account, and opens the title.
  void ReturnToTitle();
  // False during a fight, and once one is paid for: the title would end it.
  bool MayInterrupt() const;

 private:
  Task<> Return();
  Task<> FollowDays();
  Task<> BeginDay();
  TaskSlot _days, _beginning;
  bool _returning = false;
};
