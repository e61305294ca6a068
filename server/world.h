// The server's storage: one file with records by kind and key, such as players, guilds and messages. A call reads and
// changes records here. Store() then saves all changes or none. The next version must still read what this one has
// stored: members may be added, but one that gets another key or type is empty in all older records.
#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/record.h"

template <class T>
struct Kind {
  const char* Name;
};

class World {
 public:
  // Without a folder everything stays in memory.
  explicit World(const std::filesystem::path& folder = {});
  World(const World&) = delete;
  ~World();

  // For reading. Null when it does not exist.
  template <class T>
  std::shared_ptr<const T> Read(Kind<T> kind, const std::string& key) {
    return Find(kind, key, false);
  }
  // For changing. Null when it does not exist.
  template <class T>
  std::shared_ptr<T> Edit(Kind<T> kind, const std::string& key) {
    return Find(kind, key, true);
  }
  template <class T>
  std::shared_ptr<T> Add(Kind<T> kind, const std::string& key, T record = {}) {
    auto made = std::make_shared<T>(std::move(record));
    Make(kind.Name, key, {made, {}, &wire::CodecOf<T>});
    return made;
  }
  // For changing. Creates the record if needed.
  template <class T>
  std::shared_ptr<T> EditOrAdd(Kind<T> kind, const std::string& key) {
    const auto known = Edit(kind, key);
    return known ? known : Add(kind, key);
  }
  template <class T>
  void Remove(Kind<T> kind, const std::string& key) {
    Drop(kind.Name, key);
  }

  // The keys in order, without damaged records. `last` limits them to the last ones: `Keys(Messages, "guild7/",
  // "guild7/0099", 50)`.
  template <class T>
  std::vector<std::string> Keys(Kind<T> kind, const std::string& start = {}, const std::string& before = {},
                                int last = -1) {
    auto keys = Keys(kind.Name, start, before, last);
    std::erase_if(keys, [&](const std::string& key) { return !Read(kind, key); });
    return keys;
  }
  template <class T>
  std::vector<std::shared_ptr<const T>> All(Kind<T> kind, const std::string& start = {}) {
    std::vector<std::shared_ptr<const T>> all;
    for (const std::string& key : Keys(kind.Name, start, {}, -1)) {
      if (auto one = Read(kind, key)) all.push_back(std::move(one));
    }
    return all;
  }
  int NextNumber(const std::string& of);  // 1, 2, 3 …, each once

  bool HasChanged();  // since the last Store
  bool Store();       // false when the disk refuses; then all changes are undone
  void Forget();      // undoes all changes since the last Store

 private:
  struct Entry {
    std::shared_ptr<void> Record;
    std::string Stored;  // the bytes in the file
    const wire::Codec* Type;
    std::string Next = {};  // written in the open transaction
    bool IsEdited = false, IsNew = false;
  };
  struct Inside;

  template <class T>
  std::shared_ptr<T> Find(Kind<T> kind, const std::string& key, bool edits) {
    Entry* entry = Held(kind.Name, key, edits);
    if (!entry) {
      std::string stored = Stored(kind.Name, key);
      if (stored.empty()) return nullptr;
      auto record = std::make_shared<T>();
      if (!wire::ReadMessagePack(stored, wire::CodecOf<T>, record.get(), true)) return nullptr;
      stored = ToMessagePack(*record);  // with all members, so that Forget can undo their changes
      entry = Hold(kind.Name, key, {std::move(record), std::move(stored), &wire::CodecOf<T>}, edits);
    }
    return std::static_pointer_cast<T>(entry->Record);
  }
  Entry* Held(const char* kind, const std::string& key, bool edits);
  Entry* Hold(const char* kind, const std::string& key, Entry entry, bool edits);
  void Make(const char* kind, const std::string& key, Entry entry);
  void Drop(const char* kind, const std::string& key);
  std::string Stored(const char* kind, const std::string& key);
  std::vector<std::string> Keys(const char* kind, const std::string& start, const std::string& before, int last);

  std::unique_ptr<Inside> _inside;
  std::unordered_map<std::string, Entry> _held;  // by kind and key; all users of a record share one object
  std::vector<std::string> _edited;              // keys in _held
};
