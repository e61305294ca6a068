#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/base/record.h"

// What an answer changes in a list that the player holds. The first load fills Updated, which is then the whole list.
template <class T>
struct Diff {
  RECORD((std::vector<std::shared_ptr<T>>, Added, "add"),
         (std::optional<std::vector<std::shared_ptr<T>>>, Updated, "upd"),
         (std::vector<std::shared_ptr<T>>, Deleted, "del"))
};

template <class T>
using LoadedList = std::optional<std::vector<std::shared_ptr<T>>>;  // absent until it was loaded once

// Brings the held list up to date. Entries with equal keys are the same. Changes are written into the held entry, so
// all pointers to it stay valid. Copy the old values first if you need them.
template <class T, class Key>
void Merge(LoadedList<T>& held, const Diff<T>& news, Key key) {
  if (!held) {
    held = news.Updated;
    return;
  }
  // A map, because both lists may have thousands of entries.
  std::unordered_map<std::decay_t<std::invoke_result_t<Key, const T&>>, const T*> changed;
  if (news.Updated) {
    for (const auto& entry : *news.Updated) changed.try_emplace(std::invoke(key, *entry), entry.get());
    for (const auto& entry : *held) {
      const auto found = changed.find(std::invoke(key, *entry));
      if (found != changed.end()) CopySent(*entry, *found->second);
    }
  }
  held->insert(held->end(), news.Added.begin(), news.Added.end());
  if (news.Deleted.empty()) return;
  changed.clear();
  for (const auto& entry : news.Deleted) changed.try_emplace(std::invoke(key, *entry), entry.get());
  std::erase_if(*held, [&](const auto& entry) { return changed.contains(std::invoke(key, *entry)); });
}
