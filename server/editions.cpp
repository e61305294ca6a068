#include "server/editions.h"

#include <sys/stat.h>

#include <algorithm>
#include <ctime>

#include "engine/base/crypto.h"
#include "engine/base/files.h"
#include "engine/base/format.h"

namespace {

constexpr int Most =
    2'000'000'000;  // the highest version number that is accepted from clients, so that the next number always fits

struct Edition {
  RECORD((int, Number, "number"), (std::string, Hash, "hash"),
         (std::string, Stamp, "stamp"))  // the file's size and change time when it was last read
};
constexpr Kind<Edition> Editions{"edition"};

int Today() { return int(std::min<std::int64_t>(std::time(nullptr), Most)); }

int EditionOf(World& world, const std::string& name, std::string_view content, int least) {
  const auto edition = world.EditOrAdd(Editions, name);
  const std::string hash = ToHex(HmacSha256(name, content));
  if (edition->Hash != hash) edition->Number = std::max(edition->Number + 1, least);
  edition->Hash = hash;
  return edition->Number;
}

}  // namespace

int EditionOfTable(World& world, const std::string& name, std::string_view rows) {
  return EditionOf(world, name, rows, Today());
}

int EditionAbove(World& world, const std::string& name, int held) {
  const int ours = world.Read(Editions, name)->Number;
  return held > ours && held < Most ? world.Edit(Editions, name)->Number = held + 1 : ours;
}

int EditionOfFile(World& world, const std::filesystem::path& file) {
  struct stat facts{};
  stat(file.c_str(), &facts);
  // ctime, not mtime: copying a file can keep its mtime.
  const std::string stamp = Format("{0} {1}.{2}", facts.st_size, facts.st_ctim.tv_sec, facts.st_ctim.tv_nsec);
  const std::string name = file.filename().string();
  const auto known = world.Read(Editions, name);
  const auto content = known && known->Stamp == stamp ? std::nullopt : ReadFile(file);
  if (!content) return known ? known->Number : 1;
  const int number = EditionOf(world, name, *content, 1);
  world.Edit(Editions, name)->Stamp = stamp;
  return number;
}
