// Persistent values on this device: the player's preferences, and the save store of the game. Both hold the only
// credentials of the account, so each change is completely on disk before the call returns.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Named values in one file. A missing or damaged file is replaced by its copy. Without a data folder
// the values are lost when the program ends.
class Store {
 public:
  Store() = default;                 // never writes a file
  explicit Store(std::string file);  // throws when the file exists but cannot be read

  std::optional<std::string> Find(const std::string& key) const;
  std::string GetText(const std::string& key, std::string otherwise = "") const;
  int GetInt(const std::string& key, int otherwise = 0) const;
  float GetFloat(const std::string& key, float otherwise = 0) const;
  std::vector<std::string> GetList(const std::string& key) const;
  bool Has(const std::string& key) const { return _values.contains(key); }

  bool SetText(const std::string& key, std::string value);  // false when writing failed
  bool SetInt(const std::string& key, int value) { return SetText(key, std::to_string(value)); }
  bool SetFloat(const std::string& key, float value);
  bool SetList(const std::string& key, const std::vector<std::string>& values);
  bool Delete(const std::string& key);
  bool DeleteAll(std::string_view start);  // all whose names begin with `start`
  bool Clear();
  // Writes all changes that the function makes at once: after a crash either all of them are there or none.
  bool Together(const std::function<void()>& changes);
  // Writes what is not on disk yet, also after an earlier write has failed. True when everything is on disk.
  bool Save();
  // Whether the disk has room for the credentials of one more account.
  bool HasRoom() const;

 private:
  std::filesystem::path _path;
  std::map<std::string, std::string> _values;
  bool _saved = true;
  int _together = 0;  // number of running Together calls; above 0 nothing is written
};

struct Preferences : Store {
  Preferences() : Store("preferences") {}
};
struct SaveStore : Store {
  SaveStore() : Store("save") {}
};
