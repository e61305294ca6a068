#include <sys/prctl.h>
#include <unistd.h>

#include <algorithm>
#include <boost/system/system_error.hpp>
#include <csignal>
#include <iostream>
#include <semaphore>
#include <thread>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "server/local.h"
#include "server/online/online_server.h"
#include "server/online/udp_relay.h"

namespace {

constexpr const char* Help = R"(Usage: hoshikage-server --world DIR [options]
The server keeps its players in DIR, and writes there the settings with which the game finds it.
  --port NUMBER            default 8470
  --name ADDRESS           this machine's address in the home's network, for players at other machines there. The server
                           listens only at this address; with a host's name at all of them. Nothing that is sent is
                           encrypted. Default localhost, for this machine alone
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

struct Wishes {
  std::filesystem::path World;
  std::string Name = "localhost";
  int Port = 8470, Parent = 0, Step = 0, Level = 1;
  std::optional<MaintenanceModel> Maintenance;
  std::map<std::string, Mishap> Mishaps;
  LinkFaults Line;
};

Wishes Read(int count, char** arguments) {
  Wishes wishes;
  for (int i = 1; i < count; i += 2) {
    const std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    const std::size_t half = std::min(value.find(option == "--maintenance" ? '-' : ':'), value.size());
    const auto number = [&] {
      int read = 0;
      if (!ReadNumber(value, read)) throw std::invalid_argument(option + " needs a number");
      return read;
    };
    const std::string first = value.substr(0, half), second = value.substr(std::min(half + 1, value.size()));
    if (option == "--world")
      wishes.World = value;
    else if (option == "--port")
      wishes.Port = number();
    else if (option == "--name")
      wishes.Name = value;
    else if (option == "--parent")
      wishes.Parent = number();
    else if (option == "--step")
      wishes.Step = number();
    else if (option == "--level")
      wishes.Level = number();
    else if (option == "--maintenance")
      wishes.Maintenance = MaintenanceModel{.FromDate = first, .ToDate = second};
    else if (option == "--mishap")
      wishes.Mishaps[first] = Mishap::From(second);
    else if (option == "--line")
      wishes.Line = LinkFaults::From(value);
    else
      throw std::invalid_argument("unknown option " + option + "; --help lists them");
  }
  if (wishes.World.empty()) throw std::invalid_argument("--world is missing; --help tells more");
  if (wishes.Port < 1 || wishes.Port > 65535) throw std::invalid_argument("--port needs a number from 1 to 65535");
  if (wishes.Name.contains(':'))
    throw std::invalid_argument("--name needs an address like 192.168.1.20, not " + wishes.Name);
  return wishes;
}

void Serve(const Wishes& wishes) {
  std::filesystem::create_directories(wishes.World);
  const FolderClaim claim(wishes.World);
  if (!claim.Granted())
    throw std::runtime_error("The game runs already: its server works in " + wishes.World.string() + ".");
  GameServer server(LocalSettings(wishes.Port, wishes.Name), wishes.World);
  server.Mishaps = wishes.Mishaps;
  server.Maintenance = wishes.Maintenance;
  server.TutorialStep = wishes.Step;
  server.Level = wishes.Level;
  const std::string address = ListenAddress(wishes.Name);
  OnlineServer online(server);
  online.Relay.Line = wishes.Line;
  const UdpRelay relay(wishes.Port, online.Relay, address);
  online.Rooms.UdpPort = relay.Port();
  HttpServer door(wishes.Port, [&](const ServerRequest& request) { return server.Answer(request); }, &online, address);
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { Over.release(); });
  if (wishes.Parent != 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != wishes.Parent) return;  // the parent process ended before prctl
  }
  std::cout << "ready" << std::endl;
  Over.acquire();
  // ./play ends this server right after its own player's game. A match which that player has left is still decided.
  online.Rooms.Patience = 0.2f;
  std::this_thread::sleep_for(std::chrono::milliseconds(500));
}

}  // namespace

int main(int count, char** arguments) {
  if (std::find(arguments, arguments + count, std::string_view("--help")) != arguments + count) {
    std::cout << Help;
    return 0;
  }
  try {
    const Wishes wishes = Read(count, arguments);
    try {
      Serve(wishes);
    } catch (const boost::system::system_error& error) {
      if (error.code() == boost::system::errc::address_not_available)
        throw std::runtime_error("This machine has no address " + wishes.Name + " in any network.");
      if (error.code() != boost::system::errc::address_in_use) throw;
      throw std::runtime_error("Another program uses port " + std::to_string(wishes.Port) +
                               ", where the game's server listens. The game can start when that one has ended.");
    }
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
