// Sounds, movies and pictures that are downloaded from the server, with the lists of available and installed files. A
// file counts as installed only when it is complete.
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
using MediaList = std::vector<MediaAssetContext>;  // in the order of the file
// One line for each file: name,version,size. Nothing when a line is damaged or a name occurs twice.
std::optional<MediaList> ParseFromCsv(std::string_view text);
std::string ToCsv(const MediaList& list);

class MediaAssetManager : public Manager {
 public:
  struct Kind {
    const char *BaseDir, *CsvFileName, *Extension;
    bool HasFolders;  // files lie in folders named after the part before the first "_"
  };
  explicit MediaAssetManager(Kind kind);

  // Progress of the single files that are being downloaded, from 0 to 1. Nothing when there are none.
  std::optional<float> DownloadProgress() const { return _single ? std::optional(_single->Get()) : std::nullopt; }

  bool IsInstalled(const std::string& name) const;
  std::filesystem::path GetInstalledPath(const std::string& name) const;

  // Downloads the file unless its newest version is installed. True when it is installed afterwards.
  Task<bool> Install(std::string name);
  Task<> InstallAll(std::vector<std::string> names);  // ignores names that the server does not have
  // The bytes that DownloadAll would download, without files whose names contain `without`. Nothing when the server's
  // list is not available.
  Task<std::optional<std::int64_t>> GetTotalDownloadSize(std::string without = "");
  // Downloads everything, two files at a time. False when a file failed; finished files are kept. `progress` goes from
  // 0 to 1.
  Task<bool> DownloadAll(std::shared_ptr<Value<float>> progress, std::string without = "");
  void ClearInstalledFiles();
  // Marks a file as damaged: it counts as missing, and is downloaded again when it is needed.
  void Discard(const std::string& name);
  bool IsDiskFull() const { return _isDiskFull; }  // the last download failed because the disk was full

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
  std::shared_ptr<Value<float>> _single;  // progress of Install and InstallAll
  std::map<std::string, int> _strange;    // how often a file failed or did not match its entry
  double _savedAt = 0;
  bool _isDiskFull = false;
};

class SoundAssetManager : public MediaAssetManager {
 public:
  SoundAssetManager() : MediaAssetManager({"Sound", "sound.csv", ".acb", true}) {}
  bool WithVoices = true;  // the player's choice; installed voices are kept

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

// Downloaded pictures that replace drawn ones. Their names begin with their set: "Preload" for those that everybody
// needs, "Remote" for the others.
class AssetManager : public MediaAssetManager {
 public:
  AssetManager() : MediaAssetManager({"Assets", "asset.csv", ".png", true}) {}
  // The installed file of an address like "ui/window"; empty when there is none.
  std::filesystem::path FileOf(std::string_view address);

 private:
  std::set<std::string> _whole;  // files that were checked since the program started
};

// The bytes that the disk lacks to download this much; 0 when it has enough room.
std::int64_t MissingRoom(std::int64_t bytes);

// "12.3 MB"
std::string SizeSuffix(std::int64_t bytes, int decimals = 1);
