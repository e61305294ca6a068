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
using Held = std::optional<std::vector<std::shared_ptr<T>>>;  // absent until it was loaded once

// Brings the held list up to date. Entries are the same when their keys are.
template <class T, class Key>
void Merge(Held<T>& held, const Diff<T>& news, Key key) {
  if (!held) {
    held = news.Updated;
    return;
  }
  const auto find = [&](auto& list, const T& wanted) {
    return std::ranges::find_if(
        list, [&](const auto& entry) { return entry && std::invoke(key, *entry) == std::invoke(key, wanted); });
  };
  if (news.Updated) {  // possibly thousands
    std::unordered_map<std::decay_t<std::invoke_result_t<Key, const T&>>, std::shared_ptr<T>> updated;
    for (const auto& entry : *news.Updated) {
      if (entry) updated.try_emplace(std::invoke(key, *entry), entry);
    }
    for (auto& entry : *held) {
      const auto found = updated.find(std::invoke(key, *entry));
      if (found != updated.end()) entry = found->second;
    }
  }
  for (const auto& entry : news.Added) {
    if (entry) held->push_back(entry);
  }
  for (const auto& entry : news.Deleted) {
    const auto found = entry ? find(*held, *entry) : held->end();
    if (found != held->end()) held->erase(found);
  }
}
