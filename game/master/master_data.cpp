#include "game/master/master_data.h"

#include <algorithm>
#include <atomic>
#include <cassert>
#include <thread>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "game/core/collections.h"

MasterData::MasterData() {
  const std::filesystem::path folder = App::Current().Options().Data;
  if (folder.empty()) return;
  _setFile = folder / "Masterdata/masterdata.bytes";
  _versionsFile = folder / "Masterdata/versions.bytes";
}

int MasterData::VersionOf(const std::string& table) const { return GetOrDefault(_versions, table, -1); }

std::string MasterData::VersionsAsJson() const {
  std::string json;
  for (const MasterTable& table : MasterTables()) {
    json += (json.empty() ? "{\"" : ",\"") + std::string(table.Name) + "\":" + std::to_string(VersionOf(table.Name));
  }
  return json + "}";
}

bool MasterData::IsComplete() const {
  return std::ranges::all_of(MasterTables(), [&](const MasterTable& table) { return VersionOf(table.Name) >= 0; });
}

// Reads several tables at the same time, as some of them are large.
std::vector<bool> MasterData::Read(const std::vector<std::pair<const MasterTable*, std::string_view>>& tables) {
  std::vector<TableStore*> stores;
  for (const auto& [table, rows] : tables) stores.push_back(&table->Store());
  std::vector<std::size_t> order(tables.size());
  for (std::size_t i = 0; i < order.size(); ++i) order[i] = i;
  std::ranges::sort(order, std::greater(), [&](std::size_t i) { return tables[i].second.size(); });
  std::vector<char> good(tables.size());
  std::atomic<std::size_t> next = 0;
  {
    std::vector<std::jthread> workers;
    const std::size_t threads =
        std::min<std::size_t>({tables.size(), 8, std::max(1u, std::thread::hardware_concurrency())});
    for (std::size_t i = 0; i < threads; ++i) {
      workers.emplace_back([&] {
        for (std::size_t at; (at = next++) < order.size();) {
          const std::size_t table = order[at];
          good[table] = stores[table]->Read(tables[table].second);
        }
      });
    }
  }
  return {good.begin(), good.end()};
}

void MasterData::LoadLocalMasters() {
  MasterSet stored;
  MasterVersions versions;
  if (!_setFile.empty()) {
    if (const auto bytes = ReadFile(_setFile)) stored = FromMessagePack<MasterSet>(*bytes).value_or(MasterSet());
    if (const auto bytes = ReadFile(_versionsFile)) {
      versions = FromMessagePack<MasterVersions>(*bytes).value_or(MasterVersions());
    }
    Log::Info("load master data from storage: {0}", _setFile.string());
  }
  std::vector<std::pair<const MasterTable*, std::string_view>> news;
  _versions.clear();
  for (const MasterTable& table : MasterTables()) {
    const auto found = stored.find(table.Name);
    const auto version = versions.find(table.Name);
    if (found == stored.end() || found->second.MessagePack == "\xC0" || version == versions.end()) continue;
    _versions[table.Name] = version->second;
    const auto known = _set.find(table.Name);
    if (known == _set.end() || known->second != found->second) news.emplace_back(&table, found->second.MessagePack);
  }
  const std::vector<bool> good = Read(news);
  for (std::size_t i = 0; i < news.size(); ++i) {
    const MasterTable& table = *news[i].first;
    if (good[i]) {
      table.Store().Accept();
    } else {
      _versions.erase(table.Name);
      stored.erase(table.Name);
    }
  }
  _set = std::move(stored);
}

bool MasterData::DiffUpdate(MasterSet update, const MasterVersions& versions) {
  std::vector<std::pair<const MasterTable*, std::string_view>> news;
  for (const MasterTable& table : MasterTables()) {
    const auto found = update.find(table.Name);
    if (found != update.end()) news.emplace_back(&table, found->second.MessagePack);
  }
  const std::vector<bool> good = Read(news);
  if (std::ranges::find(good, false) != good.end()) return false;
  for (const auto& [table, rows] : news) {
    table->Store().Accept();
    _versions[table->Name] = std::max(VersionOf(table->Name), GetOrDefault(versions, table->Name));
    _set[table->Name] = std::move(update[table->Name]);
  }
  if (!news.empty()) Save();
  SetMasters();
  return true;
}

void MasterData::SetMasters() {
  for (const MasterTable& table : MasterTables()) table.Store().Publish();
  TablesRebuilt.Raise();
}

void MasterData::SetTitleMasters(const MasterSet& masters) {
  for (const MasterTable& table : MasterTables()) {
    const auto found = masters.find(table.Name);
    if (found == masters.end() || found->second.MessagePack == "\xC0") continue;
    TableStore& store = table.Store();
    if (!store.Read(found->second.MessagePack)) continue;
    store.Accept();
    store.Publish();
  }
}

void MasterData::DeleteLocalFiles() {
  std::error_code error;
  std::filesystem::remove(_versionsFile, error);
  std::filesystem::remove(_setFile, error);
}

// Writes the tables before their versions. Versions without tables would make the next update skip these tables.
void MasterData::Save() const {
  if (_setFile.empty()) return;
  wire::MessagePackWriter versions;
  versions.Map(MasterTables().size());
  for (const MasterTable& table : MasterTables()) {
    versions.Text(table.Name);
    versions.Int(VersionOf(table.Name));
  }
  // The file has the form of the server's version reply, so it needs the reply's other members, too.
  const wire::RawValue none, zero{std::string(1, '\0')};
  std::map<int, std::pair<const char*, const wire::RawValue*>> members = {
      {12, {"systemDate", &none}}, {74, {"overall", &zero}}, {76, {"key", &none}}, {77, {"iv", &none}}};
  const wire::RawValue own{versions.Bytes};
  members[75] = {"versions", &own};
  for (const MasterTable& table : MasterTables()) {
    const auto found = _set.find(table.Name);
    const auto member = std::pair(table.Name, found == _set.end() ? &none : &found->second);
    const bool isFree = members.emplace(table.PlaceInSet, member).second;
    assert(isFree && "two tables have the same PlaceInSet");
  }
  wire::MessagePackWriter set;
  set.Map(members.size());
  for (const auto& [place, member] : members) {
    set.Text(member.first);
    wire::Write(set, *member.second);
  }
  if (!WriteFile(_setFile, set.Bytes) || !WriteFile(_versionsFile, versions.Bytes)) {
    Log::Error("The master data could not be stored in {0}", _setFile.parent_path().string());
  }
}
