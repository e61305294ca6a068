#include "game/pvp/online/matching_socket.h"

#include "game/core/settings.h"
#include "game/master/pvp_rows.h"
#include "game/net/login.h"
#include "game/player/user_manager.h"
#include "game/pvp/pvp_manager.h"

namespace {

constexpr float SecondsToAnswer = 60;  // the server answers after five seconds at most

struct LeagueWish {
  RECORD((MiscEnums::LeagueType, League, "leagueType"), (std::string, UserCd, "userCd"),
         (int, LeagueRankId, "leagueRankId"))
};
struct BattleShipWish {
  RECORD((std::string, UserCd, "userCd"), (int, BattleShipId, "battleShipId"))
};

SocketEvent Wish(MiscEnums::LeagueType league, int battleShipId) {
  const std::string userCd = App::Get<UserManager>().GetUser().UserId();
  if (battleShipId > 0) return {"matchingAsyncBattleShip", {ToJson(BattleShipWish{userCd, battleShipId})}};
  return {"matchingAsync",
          {ToJson(LeagueWish{league, userCd, App::Get<PvpManager>().GetCurrentLeagueRank(league).LeagueRankId})}};
}

}  // namespace

SocketClient::Headers SignedFor(const std::string& address) {
  const std::string signature =
      App::Get<AuthManager>().Sign("GET", address + "/socket.io/", {{"EIO", "4"}, {"transport", "websocket"}});
  return {{"Authorization", signature}};
}

Task<MatchingAnswer> StartMatching(MiscEnums::LeagueType league, int battleShipId) {
  const std::string address =
      battleShipId > 0 ? Settings().GetBattleShipMatchingServerUrl() : Settings().GetMatchingServerUrl();
  SocketClient socket(address, SignedFor(address));
  std::optional<MatchingAnswer> answer;
  socket.OnConnected = [&] { socket.Send(Wish(league, battleShipId)); };
  socket.OnDisconnected = [&] { answer.emplace(); };
  socket.OnError = [&](const std::string&) { answer.emplace(); };
  socket.RegisterEvent("matched", [&](const SocketEvent& event) {
    const auto host = event.Text(0), room = event.Text(1);
    if (host && room) answer = {.Is = MatchingAnswer::Matched, .Room = {.RoomId = *room, .ServerHost = *host}};
  });
  socket.RegisterEvent("timeout", [&](const SocketEvent& event) {
    const auto transaction = event.Text(1);
    if (event.Bytes && transaction)
      answer = {.Is = MatchingAnswer::Timeout, .Iv = *event.Bytes, .Transaction = *transaction};
  });
  socket.Connect();
  const double since = App::Current().Now();
  co_await Until([&] { return answer || App::Current().Now() - since > SecondsToAnswer; });
  co_return answer.value_or(MatchingAnswer());
}
