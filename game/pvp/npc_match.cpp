#include "game/pvp/npc_match.h"

#include "game/net/api_client.h"
#include "game/pvp/pvp_errors.h"

namespace {

constexpr Call<PvpLeagueBattleStartResponse> LeagueStart{"pvp", "league/battleStart", PvpErrors};
constexpr Call<PvpLeagueBattleStartResponse> BattleShipStart{"pvp", "battleShip/battleStart", PvpErrors};

}  // namespace

Task<std::optional<PvpLeagueBattleStartResponse>> RequestNPCBattleStart(bool isLeague, std::string iv,
                                                                        std::string transaction) {
  std::vector<int> bytes;
  for (const unsigned char byte : iv) bytes.push_back(byte);
  auto answer = co_await Send(isLeague ? LeagueStart : BattleShipStart, {{"iv", ToJson(bytes)}, {"data", transaction}});
  if (!answer) co_return std::nullopt;
  co_return std::move(*answer.Data);
}
