#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/base/files.h"
#include "engine/net/http.h"
#include "engine/ui/player.h"
#include "game/art/game_pictures.h"
#include "game/flow/script.h"
#include "game/guild/guild_manager.h"
#include "game/master/master_data.h"
#include "server/guilds.h"
#include "server/local.h"

namespace {

// CPU time of this thread. Worker threads draw pictures at the same time.
double Spent() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// Scrolls back through a chat of ten thousand messages while others write. The counters are the CPU time of the slowest
// frame in ms, without drawing and without the server: `paging`, `news` and `opening` should stay below 10.
void ReadLongChat(benchmark::State& state) {
  constexpr int Messages = 10000;
  GamePictures source;
  App app({.Source = &source, .Content = ContentFolder(), .ByHand = true});
  App::Scope scope(app);
  GameServer& server = StartInProcessServer();
  server.Level = 10;
  double answering = 0;  // the server's share of a frame
  App::Get<InProcessHttp>().Ask = [ask = App::Get<InProcessHttp>().Ask, &answering](const HttpRequest& request) {
    const double before = Spent();
    auto answer = ask(request);
    answering += Spent() - before;
    return answer;
  };
  App::Get<MasterData>().LoadLocalMasters();
  OpenByName("Mypage");
  Player by(app);
  by.Sleep(3);
  auto& guilds = App::Get<GuildManager>();
  guilds.Run(guilds.RequestCreate("夜ふかし", false, 3));
  by.Sleep(1);
  const std::string key = KeyOf(guilds.MyGuild()->Id);
  const auto write = [&](int count) {
    const auto guild = server.World.Edit(Guilds, key);
    for (int i = 0; i < count; ++i)
      Say(server.World, *guild, GUILD_CHAT_TYPE::PLAYER_POST_MESSAGE, "000001",
          "今夜も千個の灯りを数えています。となりの町まで聞こえたら、手をふってください");
    server.World.Store();
  };
  const auto slowest = [&](float seconds) {
    double most = 0;
    for (int frame = 0; frame < int(seconds * 60); ++frame) {
      answering = 0;
      const double before = Spent();
      app.Step(1 / 60.0f);
      most = std::max(most, Spent() - before - answering);
    }
    return most;
  };
  write(Messages);
  OpenByName("Guild");
  state.counters["short"] = slowest(3);
  double paging = 0, news = 0;
  for (auto _ : state) {
    while (guilds.Chats().begin()->first > 1) {
      guilds.Run(guilds.GetOlderChatMessage());
      paging = std::max(paging, slowest(0.1f));
    }
    for (int i = 0; i < 10; ++i) {
      write(1);
      guilds.Run(guilds.GetNewerChatMessage());
      news = std::max(news, slowest(0.2f));
    }
    OpenByName("Mypage");
    by.WaitGone("chats").Sleep(1);
    OpenByName("Guild");
    state.counters["opening"] = slowest(3);
  }
  state.SetLabel(std::to_string(guilds.Chats().size()));
  state.counters["paging"] = paging;
  state.counters["news"] = news;
}
BENCHMARK(ReadLongChat)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
