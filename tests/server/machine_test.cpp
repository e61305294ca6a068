// Problems of the machine: a full disk, files that other programs use, dates that go back. No account is lost.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/fsuid.h>
#include <unistd.h>

#include "server/editions.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/full_disk.h"

namespace {

constexpr Kind<std::string> Notes{"note"};

// Another program is writing to the world's file.
struct HeldByAnother {
  explicit HeldByAnother(const std::filesystem::path& folder) {
    sqlite3_open((folder / "world.db").c_str(), &File);
    EXPECT_EQ(sqlite3_exec(File, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr), SQLITE_OK);
  }
  ~HeldByAnother() { sqlite3_close(File); }
  sqlite3* File = nullptr;
};

// The folder belongs to another user and cannot be read.
struct AnothersFolder {
  explicit AnothersFolder(std::filesystem::path folder) : Folder(std::move(folder)) {
    std::filesystem::permissions(Folder, std::filesystem::perms::none);
    if (geteuid() == 0) setfsuid(65534);  // root could read it anyway
  }
  ~AnothersFolder() {
    setfsuid(geteuid());
    std::filesystem::permissions(Folder, std::filesystem::perms::owner_all);
  }
  const std::filesystem::path Folder;
};

TEST(Machine, AWorldThatCannotBeUsedNowIsLeftAlone) {
  const Folder folder;
  World running(folder.Path);
  for (int i = 0; i < 200; ++i) running.Add(Notes, std::to_string(i), std::string(500, 'x'));
  ASSERT_TRUE(running.Store());
  const auto secrets = std::filesystem::status(folder.Path / "world.db-wal").permissions();
  EXPECT_EQ(secrets & (std::filesystem::perms::group_all | std::filesystem::perms::others_all),
            std::filesystem::perms::none);

  // The server was killed, so the last calls are in a second file.
  const auto after = [&](const char* what, auto trouble) {
    const Folder copy;
    for (const char* part : {"world.db", "world.db-wal"}) std::filesystem::copy(folder.Path / part, copy.Path / part);
    {
      const auto lasts = trouble(copy.Path);
      EXPECT_THROW(World{copy.Path}, std::runtime_error) << what;
    }
    EXPECT_EQ(World(copy.Path).Keys(Notes).size(), 200u) << what;
    EXPECT_FALSE(std::filesystem::exists(copy.Path / "world.db.damaged")) << what;
  };
  after("full disk", [](const auto&) { return std::make_unique<FullDisk>(); });
  after("held by another program", [](const auto& path) { return std::make_unique<HeldByAnother>(path); });
  after("another user's", [](const auto& path) { return std::make_unique<AnothersFolder>(path); });
}

TEST(Machine, AWorldHeldByAnotherProgramTakesNoPartOfAChange) {
  const Folder folder;
  World world(folder.Path);
  for (const char* key : {"a", "b"}) world.Add(Notes, key, std::string("old"));
  ASSERT_TRUE(world.Store());
  const auto change = [&](const std::string& text) {
    for (const char* key : {"a", "b"}) *world.Edit(Notes, key) = text;
    world.HasChanged();  // writes, as a call does that keeps its answer
    return world.Store();
  };
  {
    const HeldByAnother other(folder.Path);
    EXPECT_FALSE(change("refused"));
    EXPECT_EQ(*world.Read(Notes, "a"), "old");
  }
  EXPECT_TRUE(change("new"));
  EXPECT_EQ(*World(folder.Path).Read(Notes, "b"), "new");
}

// Each of the server's own files may be missing or damaged.
TEST(Machine, DamagedSettingsCutNobodyOff) {
  const Folder data, world;
  for (const char* lost : {"", "environment.json", "environment.key"}) {
    if (*lost) {
      const auto file = world.Path / lost;
      std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
    }
    Client client(data.Path, world.Path);
    client.ToHome();
    EXPECT_EQ(client.CountAccounts(), 1u) << lost;
    EXPECT_EQ(ReadSettings(world.Path), client.Server->Settings());
  }
}

// Older worlds have their secrets only in the settings file.
TEST(Machine, AnOlderWorldTakesItsSecretsFromTheSettings) {
  const Folder world;
  auto settings = LocalSettings(80);
  StoreSettings(settings, world.Path);
  EXPECT_EQ(GameServer(LocalSettings(80), world.Path).Settings().AppConsumerSecret, settings.AppConsumerSecret);

  const Folder damaged;
  ASSERT_TRUE(WriteFile(damaged.Path / "environment.json", "{"));
  EXPECT_THROW(GameServer(LocalSettings(80), damaged.Path), SettingsError);
  EXPECT_EQ(ReadFile(damaged.Path / "environment.json"), "{") << "perhaps somebody has a copy of its other half";
}

TEST(Machine, EditionsFollowTheContent) {
  const Folder folder;
  int number = 0;
  const auto rises = [&](const char* rows) {
    World world(folder.Path);
    const int before = std::exchange(number, EditionOfTable(world, "m_item", rows));
    EXPECT_TRUE(world.Store());
    return number > before;
  };
  EXPECT_TRUE(rises("old"));
  EXPECT_FALSE(rises("old"));
  EXPECT_TRUE(rises("new"));
  EXPECT_TRUE(rises("old")) << "taken back";
  World world(folder.Path);
  EXPECT_EQ(EditionAbove(world, "m_item", number), number);
  EXPECT_EQ(EditionAbove(world, "m_item", number + 7), number + 8) << "a client comes from another world";
  EXPECT_EQ(EditionAbove(world, "m_item", 2147483647), number + 8) << "nothing could ever be newer";
}

}  // namespace
