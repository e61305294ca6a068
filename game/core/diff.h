#pragma once

#include "engine/base/record.h"

// What an answer changes in a list that the player holds. The first load fills Updated, which is then the whole list.
template <class T>
struct Diff {
  RECORD((std::vector<std::shared_ptr<T>>, Added, "add"),
         (std::optional<std::vector<std::shared_ptr<T>>>, Updated, "upd"),
         (std::vector<std::shared_ptr<T>>, Deleted, "del"))
};
