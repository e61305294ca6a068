// The master data on this device. They are stored in two files, updated by MasterDataService, and read through the
// table constants beside the row types.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "engine/base/signal.h"
#include "game/master/table.h"

// Receives newer rows of one table.
class TableStore {
 public:
  virtual ~TableStore() = default;
  // Decodes newer rows, on any thread. False when they are damaged. After Accept, Publish puts them into use.
  virtual bool Read(std::string_view messagePack) = 0;
  virtual void Accept() = 0;
  virtual void Publish() = 0;
};

struct MasterTable {
  const char* Name;  // also the name of its file on the server
  int PlaceInSet;    // position in the file with all tables; no other table has it
  TableStore& (*Store)();
  // Converts readable rows (JSON) into the form that is sent. Nothing when the text is damaged.
  std::optional<std::string> (*FromText)(std::string_view json);
};
// All tables, in the order in which versions are listed. Defined in tables.cpp.
std::span<const std::reference_wrapper<const MasterTable>> MasterTables();

// Tables by name, each as a MessagePack list of its rows.
using MasterSet = std::map<std::string, wire::RawValue>;
using MasterVersions = std::map<std::string, int>;

class MasterData : public Manager {
 public:
  MasterData();

  // Raised when rows, and everything derived from them, have changed.
  Signal<> TablesRebuilt;

  // The overall version, as last received from the server.
  int MasterVersion = 0;
  // -1: the table is missing, or its stored copy is damaged.
  int VersionOf(const std::string& table) const;
  std::string VersionsAsJson() const;
  bool IsComplete() const;

  // Reads the stored tables. SetMasters puts them into use.
  void LoadLocalMasters();
  // Takes complete tables and their versions, stores them and puts them into use. False when a table is damaged; then
  // nothing changes.
  bool DiffUpdate(MasterSet update, const MasterVersions& versions);
  void SetMasters();
  // Takes the few tables that the title needs before the login.
  void SetTitleMasters(const MasterSet& masters);
  void DeleteLocalFiles();

 private:
  std::vector<bool> Read(const std::vector<std::pair<const MasterTable*, std::string_view>>& tables);
  void Save() const;

  std::filesystem::path _setFile, _versionsFile;
  MasterSet _set;
  MasterVersions _versions;
};
