#include "engine/base/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <cstring>
#include <stdexcept>
#include <vector>

#include "engine/base/log.h"

std::function<void()> BeforeFileStep;

namespace {

void Step() {
  if (BeforeFileStep) BeforeFileStep();
}

bool WriteAll(int file, std::string_view content) {
  while (!content.empty()) {
    Step();
    const ssize_t written = write(file, content.data(), std::min(content.size(), std::size_t(1) << 20));
    if (written < 0) return false;
    content.remove_prefix(std::size_t(written));
  }
  return true;
}

bool SyncFolder(const std::filesystem::path& folder) {
  const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY);
  if (handle < 0) return false;
  const bool synced = fsync(handle) == 0;
  close(handle);
  return synced;
}

}  // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return std::nullopt;
  std::string content;
  struct stat facts{};
  if (fstat(file, &facts) == 0 && S_ISREG(facts.st_mode)) content.reserve(std::size_t(facts.st_size));
  std::vector<char> piece(std::size_t(1) << 16);
  ssize_t got = 0;
  while ((got = read(file, piece.data(), piece.size())) > 0) content.append(piece.data(), std::size_t(got));
  close(file);
  return got == 0 ? std::optional(std::move(content)) : std::nullopt;
}

bool WriteFile(const std::filesystem::path& path, std::string_view content, Readers readers) {
  static std::atomic<int> number = 0;
  std::error_code error;
  const std::filesystem::path folder = path.parent_path().empty() ? "." : path.parent_path();
  std::filesystem::create_directories(folder, error);
  const std::filesystem::path beside =
      path.string() + "." + std::to_string(getpid()) + "-" + std::to_string(number++) + HalfWritten;
  Step();
  const int file =
      open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, readers == Readers::OnlyMe ? 0600 : 0644);
  bool good = file >= 0 && WriteAll(file, content);
  Step();
  good = good && fsync(file) == 0;
  if (file >= 0) good = close(file) == 0 && good;
  Step();
  good = good && rename(beside.c_str(), path.c_str()) == 0;
  Step();
  if (good) return SyncFolder(folder);
  Log::Error("{0} cannot be written: {1}", path.filename().string(), std::string(strerror(errno)));
  unlink(beside.c_str());
  return false;
}

std::filesystem::path NameAside(const std::filesystem::path& file) {
  const std::string name = file.string() + ".damaged";
  std::string free = name;
  for (int i = 2; std::filesystem::exists(free); ++i) free = name + std::to_string(i);
  return free;
}

std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name) {
  if (name.empty() || name.front() == '/' || name.find('\\') != name.npos || name.find('\0') != name.npos)
    return std::nullopt;
  const std::filesystem::path path(name);
  for (const auto& part : path) {
    if (part == "." || part == ".." || part.empty()) return std::nullopt;
  }
  return folder / path;
}

static std::filesystem::path BesideOrAbove(const char* name) {
  std::error_code error;
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
  for (; !folder.empty(); folder = folder.parent_path()) {
    if (std::filesystem::is_directory(folder / name, error)) return folder / name;
    if (folder == folder.parent_path()) break;
  }
  return name;
}

std::filesystem::path DataFolder(std::string_view program) {
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data && *data == '/') return std::filesystem::path(data) / program;
  const char* home = std::getenv("HOME");
  return home && *home == '/' ? std::filesystem::path(home) / ".local/share" / program : std::filesystem::path();
}

// Removes the unfinished files of a program that was killed.
static void ClearHalfFiles(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> halves;
  std::error_code error;
  const auto closedOnes = std::filesystem::directory_options::skip_permission_denied;
  std::filesystem::recursive_directory_iterator entry(folder, closedOnes, error);
  for (; entry != end(entry); entry.increment(error)) {  // an unreadable folder must not keep the program from starting
    if (entry->path().extension() == HalfWritten) halves.push_back(entry->path());
  }
  for (const auto& half : halves) std::filesystem::remove(half, error);
}

FolderClaim::FolderClaim(const std::filesystem::path& folder) {
  if (folder.empty()) return;
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  _lock = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (_lock < 0) {
    const std::string why = error ? error.message() : strerror(errno);
    throw std::runtime_error("Nothing can be stored in " + folder.string() + ": " + why);
  }
  _granted = flock(_lock, LOCK_EX | LOCK_NB) == 0;
  if (_granted) ClearHalfFiles(folder);
}

FolderClaim::~FolderClaim() {
  if (_lock >= 0) close(_lock);
}

std::filesystem::path ContentFolder() { return BesideOrAbove("content"); }
std::filesystem::path MediaFolder() { return BesideOrAbove("media"); }
