// What is worked out from the tables and kept until one of them changes.
#pragma once
#include <optional>

#include "engine/scene/app.h"

int TablesEdition();  // rises with each table that is published

// The current App's only T. A new one is made after the tables have changed.
template <class T>
T& FromTables() {
  struct Kept {
    std::optional<T> Value;
    int Edition = 0;
  };
  Kept& kept = App::Get<Kept>();
  const int edition = TablesEdition();
  if (!kept.Value || kept.Edition != edition) kept.Value.emplace(), kept.Edition = edition;
  return *kept.Value;
}
