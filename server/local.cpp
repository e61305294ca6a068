#include "server/local.h"

#include <arpa/inet.h>

#include "engine/base/crypto.h"
#include "engine/base/format.h"
#include "engine/device/random.h"
#include "server/in_process_transport.h"
#include "server/online/online_server.h"
#include "server/online/udp_relay.h"

EnvironmentSettings LocalSettings(int port, const std::string& name) {
  const auto secret = [] { return ToHex(RandomBytes(16)); };
  return {.ProtocolHttp = "http://",
          .ServerName = name,
          .PortHttp = port,
          .ApiBaseName = "api/",
          .AppConsumerKey = secret(),
          .AppConsumerSecret = secret(),
          .MatchingServerProtocol = "http://",
          .MatchingServerName = name,
          .MatchingServerPort = port,
          .BattleShipMatchingServerName = name,
          .BattleShipServerPort = port,
          .AbProtocol = "http://",
          .AbServerName = name,
          .AbPort = port,
          .AbBaseName = "assets",
          .MasterDataProtocol = "http://",
          .MasterDataServerName = name,
          .MasterDataPort = port,
          .MasterDataBaseName = "master/",
          .WebViewProtocol = "http://",
          .WebViewServerName = name,
          .WebViewPort = port,
          .WebViewBaseName = "web/",
          .Log = true,
          .GoogleStoreUrl = Format("http://{0}:{1}/web/store/index.html", name, port),
          .TutorialCompleteEvent = "h8fq2n",
          .PurchaseEvent = "z5jw1x",
          .StoreSecret = secret()};
}

std::string ListenAddress(const std::string& name) {
  in_addr address;
  if (name == "localhost") return "127.0.0.1";
  return inet_pton(AF_INET, name.c_str(), &address) == 1 ? name : "0.0.0.0";
}

namespace {

// The sockets' server. It runs on the client's clock.
struct OnlineWithin : Manager {
  explicit OnlineWithin(GameServer& server) : Server(server) {
    Every(0.1f, [this] {
      const double now = App::Current().Now();
      Server.Pass(float(now - std::exchange(_lastPass, now)));
    });
  }
  OnlineServer Server;

 private:
  double _lastPass = App::Current().Now();
};

void ServeSockets(GameServer& server) {
  const auto online = std::make_shared<OnlineWithin>(server);
  App::Current().Provide(online);
  App::Get<InProcessSockets>().Open = TransportTo(online->Server);
  App::Get<InProcessDatagrams>().Open = LinesTo(online->Server.Relay);
}

}  // namespace

GameServer& StartInProcessServer(const std::filesystem::path& world) {
  auto server = std::make_shared<GameServer>(LocalSettings(80), world);
  if (App::Current().Options().ByHand) {  // scripts always play the same
    server->Seed(7);
    App::Get<Random>().Seed(7);
    if (world.empty()) server->SetDate(DateOfScripts);
  }
  App::Current().Provide(server);
  App::Get<UserBuildSettingConst>().Apply(server->Settings());
  App::Get<InProcessHttp>().Ask =
      TransportTo([server = server.get()](const ServerRequest& request) { return server->Answer(request); });
  ServeSockets(*server);
  return *server;
}
