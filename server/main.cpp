#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>
#include <iostream>
#include <semaphore>

#include "engine/base/files.h"
#include "server/local.h"
#include "server/online/online_server.h"
#include "server/online/udp_relay.h"

namespace {

constexpr const char* Help = R"(Usage: hoshikage-server --world DIR [options]
The server keeps its players in DIR, and writes there the settings with which the game finds it.
  --port NUMBER            default 8470
  --name NAME              under which other machines of the home find this one: its address there, or "localhost" when
                           they need not
  --parent ID              ends with this process, which has started it
  --step NUMBER            the tutorial step at which new players begin
  --level NUMBER           the level at which they do
  --maintenance FROM-TO    closed from and to these dates, yyyyMMddHHmmss; each may be missing
  --mishap CALL:WHAT       what goes wrong, as in user/login:code=5000,times=2
                           (code, http, body, delay, lost, cut, times; the call * is all of them)
  --line WHAT              how poor the line between two players is, as in loss=10,delay=40,jitter=80,doubled=5
                           (of a hundred; milliseconds)
)";

std::binary_semaphore Over(0);

int Serve(int count, char** arguments) {
  std::filesystem::path world;
  std::string name = "localhost";
  int port = 8470, parent = 0, step = 0, level = 1;
  std::optional<MaintenanceModel> maintenance;
  std::map<std::string, Mishap> mishaps;
  BadLine line;
  for (int i = 1; i < count; i += 2) {
    const std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (option == "--help") return std::cout << Help, 0;
    const std::size_t half = std::min(value.find(option == "--maintenance" ? '-' : ':'), value.size());
    const std::string first = value.substr(0, half), second = value.substr(std::min(half + 1, value.size()));
    if (option == "--world")
      world = value;
    else if (option == "--port")
      port = std::stoi(value);
    else if (option == "--name")
      name = value;
    else if (option == "--parent")
      parent = std::stoi(value);
    else if (option == "--step")
      step = std::stoi(value);
    else if (option == "--level")
      level = std::stoi(value);
    else if (option == "--maintenance")
      maintenance = MaintenanceModel{.FromDate = first, .ToDate = second};
    else if (option == "--mishap")
      mishaps[first] = Mishap::From(second);
    else if (option == "--line")
      line = BadLine::From(value);
    else
      throw std::invalid_argument("unknown option " + option + "; --help lists them");
  }
  if (world.empty()) throw std::invalid_argument("--world is missing; --help tells more");
  std::filesystem::create_directories(world);
  const FolderClaim claim(world);
  if (!claim.Granted()) throw std::runtime_error("The game runs already: its server works in " + world.string() + ".");
  GameServer server(LocalSettings(port, name), world);
  server.Mishaps = mishaps;
  server.Maintenance = maintenance;
  server.TutorialStep = step;
  server.Level = level;
  const bool isOpen = name != "localhost";
  OnlineServer online(server);
  online.Relay.Line = line;
  const UdpRelay relay(port, online.Relay, isOpen);
  online.Rooms.UdpPort = relay.Port();
  HttpServer door(port, [&](const ServerRequest& request) { return server.Answer(request); }, &online, isOpen);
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
