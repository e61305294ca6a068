#include "engine/base/files.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/crypto.h"
#include "engine/device/store.h"
#include "engine/scene/app.h"
#include "tests/folder.h"

namespace {

// Ends the program before each step of writing in turn.
TEST(StoreSafety, KilledAtAnyStepItHoldsTheOldOrTheNewState) {
  Folder folder;
  const auto read = [&] {
    App app({.Data = folder.Path, .Draws = false});
    App::Scope scope(app);
    return App::Get<SaveStore>().GetText("account") + App::Get<SaveStore>().GetText("secret");
  };
  const auto write = [&](const char* value) {
    App app({.Data = folder.Path, .Draws = false});
    App::Scope scope(app);
    auto& store = App::Get<SaveStore>();
    return store.Together([&] {
      store.SetText("account", value);
      store.SetText("secret", value);
    });
  };
  ASSERT_TRUE(write("old"));
  bool finished = false;
  int killed = 0;
  for (int step = 1; !finished; ++step) {
    const pid_t child = fork();
    if (child == 0) {
      BeforeFileStep = [step]() mutable {
        if (--step == 0) _exit(1);
      };
      _exit(write("new") ? 0 : 2);
    }
    int status = 0;
    waitpid(child, &status, 0);
    finished = WEXITSTATUS(status) == 0;
    killed += !finished;
    const std::string state = read();
    EXPECT_TRUE(state == "oldold" || state == "newnew") << state;
    if (finished) EXPECT_EQ(state, "newnew");
  }
  EXPECT_GE(killed, 4);
}

TEST(StoreSafety, WhatWasDeletedDoesNotComeBack) {
  Folder folder;
  for (const char* held : {"none", "here", "none"}) {
    App app({.Data = folder.Path, .Draws = false});
    App::Scope scope(app);
    auto& store = App::Get<SaveStore>();
    EXPECT_EQ(store.GetText("a", "none"), held);
    store.GetText("a", "none") == "none" ? store.SetText("a", "here") : store.Delete("a");
  }
}

TEST(StoreSafety, ADamagedFileIsSetAside) {
  Folder folder;
  WriteFile(folder.Path / "save", "no store at all");
  App app({.Data = folder.Path, .Draws = false});
  App::Scope scope(app);
  EXPECT_EQ(App::Get<SaveStore>().GetText("account", "none"), "none");
  EXPECT_TRUE(App::Get<SaveStore>().SetInt("a", -7));
  EXPECT_EQ(App::Get<SaveStore>().GetInt("a"), -7);
  EXPECT_EQ(ReadFile(folder.Path / "save.damaged"), "no store at all");
}

// Otherwise the only credentials of the account would be lost.
TEST(StoreSafety, ADamagedFileIsReplacedByItsCopy) {
  const Folder folder;
  const auto file = folder.Path / "save";
  const auto start = [&](const char* next) {
    App app({.Data = folder.Path, .Draws = false});
    App::Scope scope(app);
    const std::string held = App::Get<SaveStore>().GetText("account");
    EXPECT_TRUE(App::Get<SaveStore>().SetText("account", next));
    return held;
  };
  start("first");
  std::filesystem::resize_file(file, 0);  // on the first day
  EXPECT_EQ(start("second"), "first");
  std::filesystem::remove(file);
  EXPECT_EQ(start("third"), "second");
  EXPECT_EQ(start("third"), "third");  // changes nothing
  std::filesystem::resize_file(file, 0);
  EXPECT_EQ(start("fourth"), "third");
}

// The file may be intact: its permissions may have changed, or the disk may fail.
TEST(StoreSafety, AFileThatCannotBeReadIsLeftAlone) {
  const Folder folder;
  std::filesystem::create_directory(folder.Path / "save");  // reading a folder fails for every user, also for root
  App app({.Data = folder.Path, .Draws = false});
  App::Scope scope(app);
  EXPECT_THROW(App::Get<SaveStore>(), std::runtime_error);
  EXPECT_TRUE(std::filesystem::exists(folder.Path / "save"));
  EXPECT_FALSE(std::filesystem::exists(folder.Path / "save.damaged"));
}

TEST(Files, AFolderServesOneProgramAtATime) {
  Folder folder;
  {
    const FolderClaim first(folder.Path), second(folder.Path);
    EXPECT_TRUE(first.Granted());
    EXPECT_FALSE(second.Granted());
  }
  EXPECT_TRUE(FolderClaim(folder.Path).Granted());
}

// "report.pdf.part" may be a download of the player's browser.
TEST(Files, AStartClearsAwayOnlyWhatThisProgramLeftHalfWritten) {
  const Folder folder;
  const auto ours = folder.Path / "server/world", theirs = folder.Path / "server/report.pdf.part";
  ASSERT_TRUE(WriteFile(theirs, "theirs"));
  if (fork() == 0) {
    BeforeFileStep = [&, step = 0]() mutable {
      if (++step == 3) _exit(0);
    };
    WriteFile(ours, "half");
  }
  wait(nullptr);
  const auto files = [&] { return std::distance(std::filesystem::directory_iterator(ours.parent_path()), {}); };
  EXPECT_EQ(files(), 2);
  const FolderClaim claim(folder.Path);
  EXPECT_EQ(files(), 1);
  EXPECT_EQ(ReadFile(theirs), "theirs");
}

TEST(Files, NamesFromOutsideStayInTheirFolder) {
  EXPECT_EQ(PathInside("/data", "Sound/SE.acb"), "/data/Sound/SE.acb");
  for (const char* name : {"", "/etc/passwd", "../x", "a/../../x", "a/./b", "a\\b"}) {
    EXPECT_FALSE(PathInside("/data", name)) << name;
  }
}

// Expected values from the openssl command.
TEST(Crypto, KnownAnswers) {
  EXPECT_EQ(ToBase64(HmacSha1("key", "The quick brown fox")), "Ivngd6POvQkkgVT4XZpWx5lB/ZY=");
  EXPECT_EQ(ToHex(HmacSha256("key", "The quick brown fox")),
            "203d1e5cedd2d18f8c5a3beff0bd9c1ebcb97097dfcb288c46b00c9227fde2c0");
  const std::string key(32, 'k'), iv(16, 'i');
  EXPECT_EQ(ToBase64(AesEncrypt("attack at dawn", key, iv)), "2Av+BqZRAcaQ2HvAsQDV1w==");
  EXPECT_EQ(AesDecrypt(AesEncrypt("attack at dawn", key, iv), key, iv), "attack at dawn");
  EXPECT_EQ(AesDecrypt(AesEncrypt("short", key, iv, Padding::Zeros), key, iv, Padding::Zeros),
            "short" + std::string(11, '\0'));
  EXPECT_FALSE(AesDecrypt("not a whole block", key, iv));
  EXPECT_EQ(FromBase64("YWI="), "ab");
  EXPECT_EQ(FromBase64("YWJj\r\nZA==\n"), "abcd");
  for (const char* text : {"YW*=", "YW=j", "====", "YWJ", "YWJj-"}) EXPECT_FALSE(FromBase64(text)) << text;
  EXPECT_EQ(PercentEncode("a b(~)é"), "a%20b%28~%29%C3%A9");
  EXPECT_EQ(PercentDecode("a%20b+%C3%A9%"), "a b é%");
}

}  // namespace
