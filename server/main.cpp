#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>
#include <iostream>
#include <semaphore>

#include "engine/base/files.h"
#include "server/local.h"

namespace {

constexpr const char* Help = R"(Usage: hoshikage-server --world DIR [options]
The server keeps its players in DIR, and writes there the settings with which the game finds it.
  --port NUMBER            default 8470
  --parent ID              ends with this process, which has started it
  --step NUMBER            the tutorial step at which new players begin
  --level NUMBER           the level at which they do
  --maintenance FROM-TO    closed from and to these dates, yyyyMMddHHmmss; each may be missing
  --mishap CALL:WHAT       what goes wrong, as in user/login:code=5000,times=2
                           (code, http, body, delay, lost, cut, times; the call * is all of them)
)";

std::binary_semaphore Over(0);

int Serve(int count, char** arguments) {
  std::filesystem::path world;
  int port = 8470, parent = 0, step = 0, level = 1;
  std::optional<MaintenanceModel> maintenance;
  std::map<std::string, Mishap> mishaps;
  for (int i = 1; i < count; i += 2) {
    const std::string name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (name == "--help") return std::cout << Help, 0;
    const std::size_t half = std::min(value.find(name == "--maintenance" ? '-' : ':'), value.size());
    const std::string first = value.substr(0, half), second = value.substr(std::min(half + 1, value.size()));
    if (name == "--world")
      world = value;
    else if (name == "--port")
      port = std::stoi(value);
    else if (name == "--parent")
      parent = std::stoi(value);
    else if (name == "--step")
      step = std::stoi(value);
    else if (name == "--level")
      level = std::stoi(value);
    else if (name == "--maintenance")
      maintenance = MaintenanceModel{.FromDate = first, .ToDate = second};
    else if (name == "--mishap")
      mishaps[first] = Mishap::From(second);
    else
      throw std::invalid_argument("unknown option " + name + "; --help lists them");
  }
  if (world.empty()) throw std::invalid_argument("--world is missing; --help tells more");
  std::filesystem::create_directories(world);
  const FolderClaim claim(world);
  if (!claim.Granted()) throw std::runtime_error("The game runs already: its server works in " + world.string() + ".");
  GameServer server(SettingsIn(world, port), ContentFolder(), world);
  server.Mishaps = mishaps;
  server.Maintenance = maintenance;
  server.TutorialStep = step;
  server.Level = level;
  HttpServer door(port, [&](const ServerRequest& request) { return server.Answer(request); });
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { Over.release(); });
  if (parent != 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != parent) return 0;  // it has ended already
  }
  std::cout << "ready" << std::endl;
  Over.acquire();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    return Serve(count, arguments);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
