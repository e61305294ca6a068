// The master data of this device: kept in two files, brought up to date by MasterDataService, read through the tables
// that stand beside their rows.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "engine/base/signal.h"
#include "game/master/table.h"

// Takes newer rows of one table.
class TableStore {
 public:
  virtual ~TableStore() = default;
  // Reads newer rows, on any thread; false when they are damaged. Once accepted, they count from Publish on.
  virtual bool Read(std::string_view messagePack) = 0;
  virtual void Accept() = 0;
  virtual void Publish() = 0;
};

struct MasterTable {
  const char* Name;  // also of its file on the server
  int PlaceInSet;    // from 1, in the file that holds all tables
  TableStore& (*Store)();
  // Rows that people can read, as they are sent; nothing when the text is damaged.
  std::optional<std::string> (*FromText)(std::string_view json);
};
// The list in game/master/tables.cpp.
std::span<const std::reference_wrapper<const MasterTable>> MasterTables();

// Tables by name, each a MessagePack list of its rows.
using MasterSet = std::map<std::string, wire::RawValue>;
using MasterVersions = std::map<std::string, int>;

class MasterData : public Manager {
 public:
  MasterData();

  // Rows and what is derived from them have changed.
  Signal<> TablesRebuilt;

  // The overall version that the server told last.
  int MasterVersion = 0;
  // -1: the table is missing, or what was stored of it is damaged.
  int VersionOf(const std::string& table) const;
  std::string VersionsAsJson() const;
  bool IsComplete() const;

  // Reads the stored tables. They count from the next SetMasters on.
  void LoadLocalMasters();
  // Takes over whole tables, raises the versions, stores everything and makes it count. False, and nothing changes,
  // when a table is damaged.
  bool DiffUpdate(MasterSet update, const MasterVersions& versions);
  void SetMasters();
  // The few tables that the title needs before a login.
  void SetTitleMasters(const MasterSet& masters);
  void DeleteLocalFiles();

 private:
  std::vector<bool> Read(const std::vector<std::pair<const MasterTable*, std::string_view>>& tables);
  void Save() const;

  std::filesystem::path _setFile, _versionsFile;
  MasterSet _set;
  MasterVersions _versions;
};
