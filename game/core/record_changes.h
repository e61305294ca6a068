// Counts the changes of the player's record. Screens that show it update when the count has changed
// (gui/record_view.h).
#pragma once
#include "engine/scene/app.h"

struct RecordChanges {
  int Count = 0;
};

inline void RecordChanged() { ++App::Get<RecordChanges>().Count; }
