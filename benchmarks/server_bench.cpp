#include <benchmark/benchmark.h>

#include "engine/base/format.h"
#include "engine/device/random.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/net/signature.h"
#include "tests/flow/client.h"
#include "tests/folder.h"

namespace {

constexpr int Players = 200, Messages = 100000;
constexpr Kind<std::string> Notes{"note"};

// A server with many players. Each has a new player's data, and there are guilds of 20 with messages.
struct Place {
  Folder Kept;
};
struct BusyServer : Place, Client {
  BusyServer() : Client({}, Kept.Path) {
    ToHome();
    App::Scope scope(Game);
    auto& world = Server->World;
    const std::string newcomer = ToMessagePack(Account(0));
    for (int i = 0; i < Players; ++i) {
      auto account = *FromMessagePack<::Account>(newcomer);
      account.UserId = std::to_string(200000 + i);
      account.AccessToken = "token" + account.UserId;
      world.Add(Accounts, account.UserId, account);
    }
    for (int i = 0; i < Messages; ++i)
      world.Add(Notes, Format("guild{0:000}/{1:000000}", i % 10, i), std::string(120, 'a'));
    world.Store();
  }
  int Ask(int player, const std::string& call, const Params& form) {
    const ::Account& account = *Server->World.Read(Accounts, std::to_string(200000 + player));
    const SigningKeys keys{Settings().AppConsumerKey(), Settings().AppConsumerSecret(), account.AccessToken,
                           account.AccessSecret, account.UserId};
    const std::string path = "/api/" + call, url = "http://localhost:80" + path;
    const std::string once = std::to_string(RandomInt(1, 2000000000));
    ServerRequest request{.Method = "POST", .Path = path, .Url = url};
    request.Headers = {{"authorization",
                        SignRequest(keys, "POST", url, form, once, App::Get<ServerTimer>().GetServerTimeNowUnixTime())},
                       {"x-orbel-request-id", RandomUuid()}};
    for (const auto& [key, value] : form) request.Form[key] = value;
    return Server->Answer(request).Status;
  }
};

// A call that is stored on the disk before it is answered, including the client's signature but not HTTP. At most 5 ms.
void ServerCall(benchmark::State& state) {
  BusyServer server;
  App::Scope scope(server.Game);
  int player = 0;
  for (auto _ : state) {
    player = (player + 1) % Players;
    if (server.Ask(player, "character/changeProtect", {{"characterCd", "c2"}}) != 200) state.SkipWithError("refused");
  }
}
void ServerLastMessages(benchmark::State& state) {
  BusyServer server;
  App::Scope scope(server.Game);
  for (auto _ : state) {
    for (const std::string& key : server.Server->World.Keys(Notes, "guild007/", "", 50))
      benchmark::DoNotOptimize(server.Server->World.Read(Notes, key));
  }
}
BENCHMARK(ServerCall)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(ServerLastMessages)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
