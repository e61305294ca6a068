#include "server/local.h"

#include "engine/base/crypto.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "server/door.h"

static EnvironmentSettings LocalSettings(int port) {
  const auto secret = [] { return ToHex(RandomBytes(16)); };
  return {.ProtocolHttp = "http://",
          .ServerName = "localhost",
          .PortHttp = port,
          .ApiBaseName = "api/",
          .AppConsumerKey = secret(),
          .AppConsumerSecret = secret(),
          .AbProtocol = "http://",
          .AbServerName = "localhost",
          .AbPort = port,
          .AbBaseName = "assets",
          .MasterDataProtocol = "http://",
          .MasterDataServerName = "localhost",
          .MasterDataPort = port,
          .MasterDataBaseName = "master/",
          .WebViewProtocol = "http://",
          .WebViewServerName = "localhost",
          .WebViewPort = port,
          .WebViewBaseName = "web/",
          .Log = true,
          .GoogleStoreUrl = Format("http://localhost:{0}/web/store/index.html", port),
          .TutorialCompleteEvent = "h8fq2n",
          .PurchaseEvent = "z5jw1x",
          .StoreSecret = secret()};
}

EnvironmentSettings SettingsIn(const std::filesystem::path& world, int port) {
  return world.empty() ? LocalSettings(port) : StoreSettings(LocalSettings(port), world);
}

GameServer& ServeWithin(const std::filesystem::path& world) {
  const EnvironmentSettings settings = SettingsIn(world, 80);
  auto server = std::make_shared<GameServer>(settings, ContentFolder(), world);
  if (App::Current().Options().ByHand) server->Seed(7);  // a scripted player meets the same luck each time
  App::Current().Provide(server);
  App::Get<UserBuildSettingConst>().Apply(settings);
  App::Get<HttpDoor>().Ask =
      DoorTo([server = server.get()](const ServerRequest& request) { return server->Answer(request); });
  return *server;
}
