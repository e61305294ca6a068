/*
 * Keeps a folder of downloaded files in step with a list on the server. The constructor loads the
 * local list, and the server's list is fetched when it is first needed and kept until a batch
 * fails. Installing by name and downloading everything both compare the two lists and hand the
 * difference to FetchAll, where two workers share one queue while a third task adds up the
 * progress. Each finished file is entered in the local list, which is written now and then and
 * once more when the batch ends. Derived classes choose which files are wanted and react to
 * arrivals.
 */
#include "game/assets/media_asset_manager.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/draw/canvas.h"
#include "engine/media/sound.h"
#include "engine/net/http.h"
#include "game/core/settings.h"

namespace {

// Reads a number. Blanks around it are ignored.
template <class Number>
bool ReadField(std::string_view text, Number& number) {
  while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
  while (!text.empty() && (text.back() == ' ' || text.back() == '\r' || text.back() == '\t')) text.remove_suffix(1);
  return ReadNumber(text, number);
}

// Record writes the list at most this often, so that many small files do not each cause a write of
// the whole list.
constexpr double SecondsBetweenLists = 1;
constexpr int MostTries = 2;  // downloads of a file that does not match its entry in the list
// 16 MiB, or 16,777,216 bytes.
constexpr std::int64_t KeptFree = 16 << 20;

// A different size means different content, even with the same version: the lists may come from different servers.
bool IsOlder(const MediaAssetContext& local, const MediaAssetContext& remote) {
  // A local file with a higher version and the same size is kept: local version 5 against 4 on the
  // server is not older.
  return local.Version < remote.Version || local.Size != remote.Size;
}

// Returns the first match or the list's end. The list's constness carries over, so Record can
// write through the result.
auto Find(auto& list, const std::string& name) { return std::ranges::find(list, name, &MediaAssetContext::Name); }

}  // namespace

// One bad line rejects the whole text, while fields after the third are ignored. Empty text is
// valid and gives an empty list, not nullopt.
std::optional<MediaList> ParseFromCsv(std::string_view text) {
  MediaList list;
  for (const std::string& line : Split(text, '\n')) {
    // A lone "\r" is what remains of a blank line that ends in "\r\n".
    if (line.empty() || line == "\r") continue;
    const std::vector<std::string> fields = Split(line, ',');
    MediaAssetContext file;
    if (fields.size() < 3 || !ReadField(fields[1], file.Version) || !ReadField(fields[2], file.Size)) return {};
    file.Name = fields[0];
    // Lookups by name stop at the first match, so a second entry of the same name would never be
    // found.
    if (Find(list, file.Name) != list.end()) return {};
    list.push_back(file);
  }
  return list;
}

std::string ToCsv(const MediaList& list) {
  std::string text;
  for (const MediaAssetContext& file : list) {
    // The line break goes in front of every line but the first, so the text does not end with one.
    text += Format(text.empty() ? "{0},{1},{2}" : "\n{0},{1},{2}", file.Name, file.Version, file.Size);
  }
  return text;
}

// Virtual calls from a base constructor do not reach the derived class, so LoadLocalVersion must
// not depend on IsWanted or Arrived.
MediaAssetManager::MediaAssetManager(Kind kind) : _kind(kind), _folder(App::Current().Options().Data) {
  LoadLocalVersion();
}

// The same relative path serves the disk and the URL. With folders, "VOX_12_3" of the sounds
// becomes "Sound/Voice/VOX_12_3.acb". A name without "_" is its own folder, because find then
// returns npos and substr takes all of it.
std::string MediaAssetManager::GetPath(const std::string& name) const {
  std::string folder = _kind.HasFolders ? "/" + name.substr(0, name.find('_')) : "";
  if (folder == "/VOX") folder = "/Voice";
  return _kind.BaseDir + folder + "/" + name + _kind.Extension;
}

std::filesystem::path MediaAssetManager::GetInstalledPath(const std::string& name) const {
  return _folder / GetPath(name);
}

bool MediaAssetManager::IsInstalled(const std::string& name) const { return Find(_local, name) != _local.end(); }

// Keeps only the entries whose files are complete on the disk. The others are downloaded again.
void MediaAssetManager::LoadLocalVersion() {
  if (_folder.empty()) return;
  const auto text = ReadFile(_folder / _kind.BaseDir / _kind.CsvFileName);
  // A missing or damaged list counts as empty, so its files are downloaded again.
  _local = text ? ParseFromCsv(*text).value_or(MediaList()) : MediaList();
  std::erase_if(_local, [&](const MediaAssetContext& file) {
    std::error_code error;
    // Compares only the size, not the content. The error is read after the call has set it,
    // because || evaluates its left side first.
    return std::int64_t(std::filesystem::file_size(GetInstalledPath(file.Name), error)) != file.Size || error;
  });
}

Task<bool> MediaAssetManager::LoadRemoteVersion() {
  // Any entry means that the list is loaded. FetchAll empties it to force a new download.
  if (!_remote.empty()) co_return true;
  const std::string url = Format("{0}/{1}/{2}", Settings().GetAssetBundleBaseUrl(), _kind.BaseDir, _kind.CsvFileName);
  // The leading :: selects the global function, since the member Fetch would hide it.
  const HttpReply reply = co_await ::Fetch({.Url = url});
  const auto list = reply.Ok() ? ParseFromCsv(reply.Body) : std::nullopt;
  if (!list) {
    Log::Error("{0} could not be read: {1}", url, reply.Ok() ? "it is damaged" : reply.Error);
    co_return false;
  }
  _remote = *list;
  // Refuses names that lead out of the folder.
  std::erase_if(_remote, [&](const MediaAssetContext& file) { return !PathInside(_folder, GetPath(file.Name)); });
  co_return true;
}

MediaList MediaAssetManager::GetNeedInstallList(const std::string& without) const {
  MediaList needed;
  if (_folder.empty()) return needed;  // without a folder, no file can be kept
  for (const MediaAssetContext& file : _remote) {
    if (!IsWanted(file.Name)) continue;
    const auto local = Find(_local, file.Name);
    // Missing and outdated files are treated alike: both are downloaded whole.
    const bool isNeeded = local == _local.end() || IsOlder(*local, file);
    // The test for an empty text is needed because find("") succeeds at position 0 in any name and
    // would exclude every file.
    const bool isWanted = without.empty() || file.Name.find(without) == file.Name.npos;
    const auto strange = _strange.find(file.Name);
    // After two such failures a file is left out until ClearInstalledFiles resets the counts or
    // the program restarts.
    const bool isHopeless = strange != _strange.end() && strange->second >= MostTries;
    if (isNeeded && isWanted && !isHopeless) needed.push_back(file);
  }
  return needed;
}

// Replaces an existing entry instead of adding a second one, because ParseFromCsv refuses a list
// with duplicate names. The entry may stay unsaved for a while; the end of FetchAll writes it.
void MediaAssetManager::Record(const MediaAssetContext& file) {
  const auto known = Find(_local, file.Name);
  if (known == _local.end())
    _local.push_back(file);
  else
    *known = file;
  if (App::Current().Now() - _savedAt >= SecondsBetweenLists) SaveList();
}

void MediaAssetManager::SaveList() {
  _savedAt = App::Current().Now();
  if (!_folder.empty()) WriteFile(_folder / _kind.BaseDir / _kind.CsvFileName, ToCsv(_local));
}

void MediaAssetManager::Discard(const std::string& name) {
  Log::Error("{0} is damaged and will be fetched again.", name);
  // Only the entry goes, and the file itself stays on the disk. The list is written at once, so
  // that the next start does not count the file as installed.
  if (std::erase_if(_local, [&](const MediaAssetContext& file) { return file.Name == name; }) > 0) SaveList();
}

Task<bool> MediaAssetManager::Fetch(MediaAssetContext file, std::shared_ptr<HttpProgress> progress) {
  if (_folder.empty()) co_return false;
  // Takes the name out of _running on every way out, also when the coroutine is destroyed halfway.
  // Otherwise others that wait for this file would wait forever.
  struct Mark {
    std::set<std::string>& Running;
    std::string Name;
    ~Mark() { Running.erase(Name); }
  };
  // A second request for a file waits for the running transfer instead of writing to the same
  // path. Its own progress object receives nothing.
  if (_running.contains(file.Name)) {
    co_await Until([this, name = file.Name] { return !_running.contains(name); });
    co_return IsInstalled(file.Name);
  }
  const Mark mark{_running, *_running.insert(file.Name).first};
  const std::string url = Format("{0}/{1}", Settings().GetAssetBundleBaseUrl(), GetPath(file.Name));
  const std::filesystem::path path = GetInstalledPath(file.Name);
  Log::Info("start web install: {0}, {1}", url, path.string());
  std::error_code error;
  std::filesystem::create_directories(path.parent_path(), error);
  if (MissingRoom(file.Size) > 0) {
    Log::Error("the disk has no room for {0}", file.Name);
    _isDiskFull = true;
    co_return false;
  }
  const HttpReply reply =
      co_await ::Fetch({.Url = url, .TotalSeconds = 0, .File = path, .Progress = progress, .Size = file.Size});
  // Only ever sets the flag, so a later success does not hide a full disk. DownloadAll resets it.
  _isDiskFull |= reply.IsDiskFull;
  if (!reply.Ok()) {
    // Counts only failures that speak against the list or the server. A broken connection is not
    // counted, so it can be retried without limit.
    if (reply.HasOtherSize || reply.Status == 404) ++_strange[file.Name];
    Log::Error("{0} did not arrive: {1}", url, reply.Error.empty() ? std::to_string(reply.Status) : reply.Error);
    co_return false;
  }
  // Recorded first, so that Arrived already finds the file installed.
  Record(file);
  Arrived(file.Name);
  co_return true;
}

Task<bool> MediaAssetManager::Install(std::string name) {
  co_await InstallAll({name});
  const auto local = Find(_local, name), remote = Find(_remote, name);
  // The lists decide, not the download. Without the server's list an installed file of any version
  // will do; with it, the file must be up to date.
  co_return local != _local.end() && (_remote.empty() || (remote != _remote.end() && !IsOlder(*local, *remote)));
}

Task<> MediaAssetManager::InstallAll(std::vector<std::string> names) {
  if (!co_await LoadRemoteVersion()) co_return;
  MediaList needed = GetNeedInstallList("");
  // The needed files come from the server's list, so names that it lacks drop out here.
  std::erase_if(needed, [&](const MediaAssetContext& file) { return !std::ranges::count(names, file.Name); });
  if (needed.empty()) co_return;
  struct Showing {
    MediaAssetManager& Files;
    std::shared_ptr<Value<float>> Progress = std::make_shared<Value<float>>();
    ~Showing() {
      // A later InstallAll may have put its own progress here. Clearing only the own one keeps
      // that display alive.
      if (Files._single == Progress) Files._single = nullptr;
    }
  } const showing{*this};
  _single = showing.Progress;
  co_await FetchAll(std::move(needed), showing.Progress);
}

Task<std::optional<std::int64_t>> MediaAssetManager::GetTotalDownloadSize(std::string without) {
  if (!co_await LoadRemoteVersion()) co_return std::nullopt;
  std::int64_t total = 0;
  for (const MediaAssetContext& file : GetNeedInstallList(without)) total += file.Size;
  co_return total;
}

// Shared by both workers and Report. Transfers keeps the entries of finished files, because their
// bytes still count towards the progress.
struct MediaAssetManager::Batch {
  std::deque<MediaAssetContext> Waiting;
  std::vector<std::shared_ptr<HttpProgress>> Transfers;
  std::int64_t Total = 0;
  bool Failed = false;
};

// When one worker fails, the other finishes its current file but takes no new one.
Task<> MediaAssetManager::Work(std::shared_ptr<Batch> batch) {
  while (!batch->Waiting.empty() && !batch->Failed) {
    const MediaAssetContext file = batch->Waiting.front();
    // Removed before the first wait, so that the other worker cannot take the same file.
    batch->Waiting.pop_front();
    batch->Transfers.push_back(std::make_shared<HttpProgress>());
    if (co_await Fetch(file, batch->Transfers.back())) continue;
    // One file that the server cannot deliver does not fail the download: the game works without it.
    const auto strange = _strange.find(file.Name);
    // A file with no count failed for another reason, such as the network or the disk, and stops
    // the batch. A count of 1 stops it too, so that a fresh list gets a chance; from 2 on the
    // batch goes on without the file.
    batch->Failed |= strange == _strange.end() || strange->second < MostTries;
  }
}

// The loop has no end of its own: FetchAll runs it beside the workers until they are done. 30 of
// 120 bytes give 0.25. A total of 0 is raised to 1 to avoid dividing by zero, and the result is
// capped at 1.
Task<> MediaAssetManager::Report(std::shared_ptr<Batch> batch, std::shared_ptr<Value<float>> progress) {
  for (;; co_await Frames(1)) {
    std::int64_t got = 0;
    for (const auto& transfer : batch->Transfers) got += transfer->Got;
    *progress = std::min(float(got) / float(std::max<std::int64_t>(batch->Total, 1)), 1.0f);
  }
}

Task<bool> MediaAssetManager::FetchAll(MediaList files, std::shared_ptr<Value<float>> progress) {
  // Writes the list on every way out, because Record may have skipped the latest files.
  struct Saving {
    MediaAssetManager& Files;
    ~Saving() { Files.SaveList(); }
  } saving{*this};
  auto batch = std::make_shared<Batch>();
  batch->Waiting.assign(files.begin(), files.end());
  for (const MediaAssetContext& file : files) batch->Total += file.Size;
  co_await First(All(Work(batch), Work(batch)), Report(batch, progress));
  if (batch->Failed)
    _remote.clear();  // the list may be wrong, so the next try downloads it again
  else
    *progress = 1;
  co_return !batch->Failed;
}

Task<bool> MediaAssetManager::DownloadAll(std::shared_ptr<Value<float>> progress, std::string without) {
  _isDiskFull = false;
  if (!co_await LoadRemoteVersion()) co_return false;
  const MediaList needed = GetNeedInstallList(without);
  // With nothing to download, this succeeds without touching the progress.
  co_return needed.empty() || co_await FetchAll(needed, progress);
}

// Deletes only downloaded files: the player may have chosen a folder that has a "Movies" folder of its own.
void MediaAssetManager::ClearInstalledFiles() {
  const auto remove = [&](const std::filesystem::path& path) {
    std::error_code whatever;  // ignored: folders that contain other files stay
    // Removing a folder works only when it is empty, so files must go before their folders.
    if (!_folder.empty()) std::filesystem::remove(path, whatever);
  };
  remove(_folder / _kind.BaseDir / _kind.CsvFileName);
  // The server's list is included because discarded files are no longer in the local one but may
  // still lie on the disk.
  for (const MediaList* list : {&_local, &_remote}) {
    for (const MediaAssetContext& file : *list) {
      remove(GetInstalledPath(file.Name));
      remove(GetInstalledPath(file.Name).parent_path());
    }
  }
  remove(_folder / _kind.BaseDir);
  _local.clear();
  _strange.clear();
}

// An older version of the sheet may be loaded already.
void SoundAssetManager::Arrived(const std::string& name) { App::Get<SoundDevice>().RemoveSheet(name); }

// "ui/window" becomes "ui=window" and is looked up as "Preload_ui=window", then as
// "Remote_ui=window". The first readable one wins.
std::filesystem::path AssetManager::FileOf(std::string_view address) {
  std::string name(address);
  std::ranges::replace(name, '/', '=');
  for (const char* set : {"Preload_", "Remote_"}) {
    const std::string file = set + name;
    if (!IsInstalled(file)) continue;
    // Decoding a picture to test it is slow, so it is done once for each file and remembered in
    // _whole.
    if (_whole.contains(file) || Canvas::ReadPng(GetInstalledPath(file).string())) {
      _whole.insert(file);
      return GetInstalledPath(file);
    }
    Discard(file);
  }
  return {};
}

// Space that downloads leave free for files that must be saved: the account, and the server's world when it is on the
// same disk.
std::int64_t MissingRoom(std::int64_t bytes) {
  std::error_code error;
  const std::filesystem::space_info disk = std::filesystem::space(App::Current().Options().Data, error);
  const bool isKnown = !error && disk.capacity > 0;
  // With 40 MB free, a download of 50 MB lacks 50 - (40 - 16) = 26 MB. The free space is made
  // signed because the difference may be negative. An unknown disk counts as having room, so the
  // download is tried.
  return isKnown ? std::max<std::int64_t>(bytes - (std::int64_t(disk.available) - KeptFree), 0) : 0;
}

std::string SizeSuffix(std::int64_t bytes, int decimals) {
  constexpr const char* Units[] = {"bytes", "KB", "MB", "GB", "TB", "PB"};
  double size = double(bytes);
  std::size_t unit = 0;
  // The rounded value decides on the unit: with one decimal, 999.96 KB would read "1000.0 KB", so
  // it moves on to "1.0 MB". Units change at 1000 although they are 1024 apart, which keeps at
  // most three digits before the point, up to the last unit.
  const double places = std::pow(10, decimals);
  while (std::nearbyint(size * places) / places >= 1000 && unit + 1 < std::size(Units)) size /= 1024, ++unit;
  // The inner call builds the pattern for the outer one: doubled braces become single, giving
  // "{0:F1} MB".
  return Format(Format("{{0:F{0}}} {1}", decimals, Units[unit]), size);
}
