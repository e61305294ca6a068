// Counts what may have changed in what the player has and is. Whoever shows it looks again (gui/record_view.h).
#pragma once
#include "engine/scene/app.h"

struct RecordChanges {
  int Count = 0;
};

inline void RecordChanged() { ++App::Get<RecordChanges>().Count; }
