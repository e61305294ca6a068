// Updates the master data from the server.
#pragma once
#include <deque>
#include <string>

#include "engine/base/task.h"
#include "game/master/master_data.h"

class MasterDataService : public Manager {
 public:
  // Downloads the tables that have changed. Returns Success, the status of the failed call, or NotFoundMasterData when
  // a table could not be loaded. Then all tables stay as they are.
  Task<int> GetMasterData();
  // Loads the tables for the title screen and sets the clock, before the login. False when the server does not answer.
  Task<bool> GetTitleMasterData();

 private:
  struct Update;
  Task<> FetchTables(std::shared_ptr<Update> update);
  Task<> Failure(std::shared_ptr<Update> update);

  std::shared_ptr<Update> _failed;  // keeps what a failed update has downloaded, for the next try
};
