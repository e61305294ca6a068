// Files that are whole or not there.
#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Nothing when it is not there or cannot be read to its end.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// What ends so is not finished. The next start in its folder clears it away, and nothing else: a player may have named
// a folder that holds other files.
inline constexpr const char* HalfWritten = ".half-written";

enum class Readers { Everybody, OnlyMe };
// Writes beside the file, syncs and renames: afterwards it holds the old content or the new. False when it cannot.
bool WriteFile(const std::filesystem::path& path, std::string_view content, Readers readers = Readers::Everybody);

// A free name beside a damaged file, "world.db.damaged". Only what was read and makes no sense may get it: a file that
// cannot be read is whole as far as anybody knows.
std::filesystem::path NameAside(const std::filesystem::path& file);

// The path of a name that came from outside, below the folder; nothing when it would lead elsewhere.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

// What comes with the program: the folder "content" beside or above it.
std::filesystem::path ContentFolder();
// Sounds and movies, which the build makes: the folder "media" beside or above it.
std::filesystem::path MediaFolder();
// What a program of this name keeps for the person who runs it. Empty for somebody without a home.
std::filesystem::path DataFolder(std::string_view program);

// Makes this program the only one that works in the folder, until it ends, however that happens. Two would overwrite
// what the other has stored. Without a folder there is nothing to claim; throws when it takes no files.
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

// Called before each step of WriteFile, so that a test can end the program there.
extern std::function<void()> BeforeFileStep;
