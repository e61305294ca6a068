// What the program remembers on this device: the player's preferences, and the save store of the game. Both hold the
// only proof of the account, so each change is on disk, whole, before the call returns.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Names and texts in one file. Without a folder nothing is kept beyond the run.
class Store {
 public:
  Store() = default;                 // keeps nothing beyond the run
  explicit Store(std::string file);  // throws when the file is there and cannot be read

  std::optional<std::string> Find(const std::string& key) const;
  std::string GetText(const std::string& key, std::string otherwise = "") const;
  int GetInt(const std::string& key, int otherwise = 0) const;
  float GetFloat(const std::string& key, float otherwise = 0) const;
  std::vector<std::string> GetList(const std::string& key) const;
  bool Has(const std::string& key) const { return _values.contains(key); }

  bool SetText(const std::string& key, std::string value);  // false when it could not be written
  bool SetInt(const std::string& key, int value) { return SetText(key, std::to_string(value)); }
  bool SetFloat(const std::string& key, float value);
  bool SetList(const std::string& key, const std::vector<std::string>& values);
  bool Delete(const std::string& key);
  bool DeleteAll(std::string_view start);  // whose names begin so
  bool Clear();
  // All that the function changes reaches the disk at once: after a crash either everything is there or nothing.
  bool Together(const std::function<void()>& changes);
  // True when all of it is on the disk, perhaps only now: what the disk has refused is tried again.
  bool Save();
  // Whether the disk would take the credentials of one more account.
  bool HasRoom() const;

 private:
  std::filesystem::path _path;
  std::map<std::string, std::string> _values;
  bool _saved = true;
  int _together = 0;  // changes under way that are saved at once
};

struct Preferences : Store {
  Preferences() : Store("preferences") {}
};
struct SaveStore : Store {
  SaveStore() : Store("save") {}
};
