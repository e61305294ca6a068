// Brings the master data up to date with the server.
#pragma once
#include <deque>
#include <string>

#include "engine/base/task.h"
#include "game/master/master_data.h"

class MasterDataService : public Manager {
 public:
  // Fetches the tables that are newer on the server. Success; what the call ended with; or NotFoundMasterData, when a
  // table could not be had: then everything stays as it was.
  Task<int> GetMasterData();
  // Before a login: sets the clock and the title's tables. False when the server did not answer.
  Task<bool> GetTitleMasterData();

 private:
  struct Update;
  Task<> FetchTables(std::shared_ptr<Update> update);
  Task<> Failure(std::shared_ptr<Update> update);

  std::shared_ptr<Update> _failed;  // the next try begins with what this one has brought
};
