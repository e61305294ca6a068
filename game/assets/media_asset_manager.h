// Sounds, movies and pictures that are fetched from the server, and the lists of what is there and what is here. A file
// counts as installed only while it is whole.
#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/signal.h"
#include "engine/scene/app.h"

struct MediaAssetContext {
  std::string Name;  // without folder and extension
  int Version = 0;
  std::int64_t Size = 0;
};
using MediaList = std::vector<MediaAssetContext>;  // in the order of its file
// A line each: name,version,size. Nothing when a line is damaged or stands twice.
std::optional<MediaList> ParseFromCsv(std::string_view text);
std::string ToCsv(const MediaList& list);

class MediaAssetManager : public Manager {
 public:
  struct Kind {
    const char *BaseDir, *CsvFileName, *Extension;
    bool HasFolders;  // named after what stands before the first "_"
  };
  explicit MediaAssetManager(Kind kind);

  // How far the single files are that are being fetched, from 0 to 1; nothing when none are.
  std::optional<float> DownloadProgress() const { return _single ? std::optional(_single->Get()) : std::nullopt; }

  bool IsInstalled(const std::string& name) const;
  std::filesystem::path GetInstalledPath(const std::string& name) const;

  // True when the newest version of the file is here, now or after a download.
  Task<bool> Install(std::string name);
  Task<> InstallAll(std::vector<std::string> names);  // those that the server has
  // Bytes that a full install would fetch, but for files whose names hold a word; nothing when the server's list cannot
  // be had.
  Task<std::optional<std::int64_t>> GetTotalDownloadSize(std::string without = "");
  // Two files at once. False when one failed: those that arrived stay. `progress` goes from 0 to 1.
  Task<bool> DownloadAll(std::shared_ptr<Value<float>> progress, std::string without = "");
  void ClearInstalledFiles();
  // The file is damaged: it counts as missing, and is fetched again when it is next wanted.
  void Discard(const std::string& name);
  bool IsDiskFull() const { return _isDiskFull; }  // as the last download found it

 private:
  struct Batch;
  std::string GetPath(const std::string& name) const;
  virtual bool IsWanted(const std::string& /*name*/) const { return true; }
  virtual void Arrived(const std::string& /*name*/) {}
  MediaList GetNeedInstallList(const std::string& without) const;
  Task<bool> LoadRemoteVersion();
  void LoadLocalVersion();
  Task<bool> Fetch(MediaAssetContext file, std::shared_ptr<struct HttpProgress> progress);
  Task<bool> FetchAll(MediaList files, std::shared_ptr<Value<float>> progress);
  Task<> Work(std::shared_ptr<Batch> batch);
  Task<> Report(std::shared_ptr<Batch> batch, std::shared_ptr<Value<float>> progress);
  void Record(const MediaAssetContext& file);
  void SaveList();

  const Kind _kind;
  std::filesystem::path _folder;
  MediaList _remote, _local;
  std::set<std::string> _running;
  std::shared_ptr<Value<float>> _single;  // progress of the last ones that were asked for singly
  std::map<std::string, int> _strange;    // how often a file came otherwise than listed, or not at all
  double _savedAt = 0;
  bool _isDiskFull = false;
};

class SoundAssetManager : public MediaAssetManager {
 public:
  SoundAssetManager() : MediaAssetManager({"Sound", "sound.csv", ".acb", true}) {}
  bool WithVoices = true;  // the player's choice; those that are here stay

 private:
  bool IsWanted(const std::string& name) const override {
    return WithVoices || !(name.starts_with("Voice") || name.starts_with("VOX"));
  }
  void Arrived(const std::string& name) override;
};
class MovieAssetManager : public MediaAssetManager {
 public:
  MovieAssetManager() : MediaAssetManager({"Movies", "movie.csv", ".usm", false}) {}
};

// Pictures that take the place of drawn ones. Their names begin with the set that they belong to: what everybody needs
// is "Preload", the rest "Remote".
class AssetManager : public MediaAssetManager {
 public:
  AssetManager() : MediaAssetManager({"Assets", "asset.csv", ".png", true}) {}
  // The installed file of an address like "ui/window"; empty when there is none.
  std::filesystem::path FileOf(std::string_view address);

 private:
  std::set<std::string> _whole;  // those that were looked into in this run
};

// How much more room the disk needs before so much can be downloaded; 0 when it has enough.
std::int64_t MissingRoom(std::int64_t bytes);

// "12.3 MB"
std::string SizeSuffix(std::int64_t bytes, int decimals = 1);
