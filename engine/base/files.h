// Reads and writes whole files: a crash never leaves half a file behind.
#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Nothing when the file is missing or cannot be read to its end.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// The ending of a file that is still being written. The next start removes such files from the data folder, and no
// others: the player may have chosen a folder with files of their own.
inline constexpr const char* HalfWritten = ".half-written";

enum class Readers { Everybody, OnlyMe };
// Writes a second file, syncs it and renames it, so that after a crash the file holds either the old content or the
// new. False when it cannot be written.
bool WriteFile(const std::filesystem::path& path, std::string_view content, Readers readers = Readers::Everybody);

// A free name beside a damaged file: "world.db.damaged". Use it only for a file that was read and makes no sense. A
// file that cannot be read may be intact.
std::filesystem::path NameAside(const std::filesystem::path& file);

// Joins the folder and a name from outside. Nothing when the path would leave the folder.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

// The folder "content" beside the program or above it: layouts, tables and texts.
std::filesystem::path ContentFolder();
// The folder "media" beside the program or above it: sounds and movies, which the build makes.
std::filesystem::path MediaFolder();
// Where a program keeps this user's data. Empty when the user has no home folder.
std::filesystem::path DataFolder(std::string_view program);

// Locks the data folder, so that two running programs never overwrite each other's files. The system frees the lock
// even after a crash. An empty path needs no lock. Throws when the folder is not writable.
class FolderClaim {
 public:
  explicit FolderClaim(const std::filesystem::path& folder);
  FolderClaim(const FolderClaim&) = delete;
  ~FolderClaim();
  bool Granted() const { return _granted; }

 private:
  int _lock = -1;
  bool _granted = true;
};

// Called before each step of WriteFile: a test can simulate a crash there.
extern std::function<void()> BeforeFileStep;
