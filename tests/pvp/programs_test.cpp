// Two games and a server as separate programs: menu, room, choice of fighters, fight, and back.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <csignal>
#include <fstream>
#include <thread>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "tests/folder.h"

namespace {

class Program {
 public:
  Program(std::vector<std::string> command, std::filesystem::path log) : _log(std::move(log)) {
    command[0] = std::filesystem::read_symlink("/proc/self/exe").parent_path() / command[0];
    std::vector<char*> arguments;
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int output : {1, 2})
      posix_spawn_file_actions_addopen(&files, output, _log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    const int error = posix_spawn(&_id, arguments[0], &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    EXPECT_EQ(error, 0) << command[0];
  }
  ~Program() {
    if (_id > 0) kill(_id, SIGTERM), waitpid(_id, nullptr, 0);
  }
  // Returns the first line of output that `wanted` accepts.
  std::string Says(const std::function<bool(const std::string&)>& wanted) {
    for (int i = 0; i < 600; ++i) {
      for (const std::string& line : Split(ReadFile(_log).value_or(""), '\n')) {
        if (wanted(line)) return line;
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    return "";
  }
  bool Succeeds() {
    int status = -1;
    waitpid(std::exchange(_id, 0), &status, 0);
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
  }
  std::string LastLines() const {
    const std::string all = ReadFile(_log).value_or("");
    return all.substr(all.size() - std::min<std::size_t>(all.size(), 600));
  }

 private:
  std::filesystem::path _log;
  pid_t _id = 0;
};

std::string Script(const std::string& enters) {
  std::string script = "open Exhibition\npatience 400\nwait roomBattleButton\nsleep 1\ntry tap closeButton\n" + enters;
  for (const int place : {0, 1, 2}) script += Format("tap PvpFormationView.characters[{0}].selectButton\n", place);
  script += "tap readyButton\nwait InGamePvpUI\nsleep 4\n";
  for (int i = 0; i < 150; ++i) script += "try tap rightArea\nsleep 0.2\n";
  return script + "patience 700\nwait roomBattleButton\n";
}

TEST(TwoPrograms, MeetInARoomAndFight) {
  const Folder folder;
  const std::filesystem::path& home = folder.Path;
  const auto play = [&](const std::string& name, const std::string& script) {
    std::ofstream(home / (name + ".txt")) << script;
    return std::make_unique<Program>(
        std::vector<std::string>{"hoshikage", "--headless", "--settings", home / "world", "--data", home / name,
                                 "--script", home / (name + ".txt")},
        home / (name + ".log"));
  };
  const int port = 20000 + getpid() % 10000;  // other tests may run at the same time
  // With this name the server listens on all addresses, and must answer from the one that the client used.
  Program server({"hoshikage-server", "--world", home / "world", "--port", std::to_string(port), "--name", "127.0.0.2"},
                 home / "server.log");
  ASSERT_EQ(server.Says([](const std::string& line) { return line == "ready"; }), "ready") << server.LastLines();
  const auto first = play("first", Script("tap roomBattleButton\nsleep 0.6\ntap getRoomIdButton\nsleep 2\n"
                                          "read RoomIdPopup.roomId\ntap connectButton\ntap receiveButton\n"));
  const std::string room = first->Says([](const std::string& line) {
    return line.size() == 6 && std::ranges::all_of(line, [](char letter) { return letter >= '0' && letter <= '9'; });
  });
  ASSERT_NE(room, "") << first->LastLines();
  const auto second =
      play("second", Script("tap roomBattleButton\nsleep 0.6\ntype roomIdInput " + room + "\ntap getRoomIdButton\n"));
  EXPECT_TRUE(second->Succeeds()) << second->LastLines();
  EXPECT_TRUE(first->Succeeds()) << first->LastLines();
}

}  // namespace
