// Changes the master data for one test, with rows written as JSON.
#pragma once
#include <algorithm>

#include "game/master/master_data.h"

inline bool Update(std::initializer_list<std::pair<const char*, std::string>> tables) {
  MasterSet set;
  MasterVersions versions;
  for (const auto& [name, rows] : tables) {
    const auto table = std::ranges::find_if(MasterTables(),
                                            [&](const MasterTable& one) { return one.Name == std::string_view(name); });
    set[name].MessagePack = table->get().FromText(rows).value_or("damaged");
    versions[name] = App::Get<MasterData>().VersionOf(name) + 1;
  }
  return App::Get<MasterData>().DiffUpdate(std::move(set), versions);
}
