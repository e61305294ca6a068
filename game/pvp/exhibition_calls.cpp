#include "game/pvp/exhibition_calls.h"

#include "game/net/api_client.h"
#include "game/player/user_manager.h"
#include "game/player/user_response.h"
#include "game/pvp/pvp_errors.h"

namespace {

// After a wrong number the player can type another one.
constexpr auto RoomErrors = [] {
  auto errors = std::to_array(PvpErrors);
  for (ErrorRow& row : errors) {
    if (row.Status == Status::PVP_NOT_FOUND_ROOM) row = {row.Status, "", "ルームが見つかりません"};
  }
  return errors;
}();

constexpr Call<PvpMatchingResponse> Get{"pvp", "exhibition/getRoom", RoomErrors};
constexpr Call<UserResponse> Delete{"pvp", "deleteRoom", {}, Quiet};
constexpr Call<UserResponse> Watched{"pvp", "league/cmWatched", PvpErrors};
constexpr Call<UserResponse> End{"pvp", "league/endExhibition", PvpErrors};

}  // namespace

Task<std::optional<PvpMatchingResponse>> GetRoom(std::string displayRoomId, std::string madeRoomId) {
  const Param own{"userCds", App::Get<UserManager>().GetUser().UserId()}, typed{"displayRoomId", displayRoomId};
  Params params = {displayRoomId.empty() ? own : typed};
  if (!madeRoomId.empty()) params.emplace_back("roomId", madeRoomId);
  auto answer = co_await Send(Get, std::move(params));
  if (!answer) co_return std::nullopt;
  if (answer.Data->DisplayRoomId.empty()) answer.Data->DisplayRoomId = displayRoomId;
  co_return std::move(*answer.Data);
}

Task<> DeleteRoom(std::string roomId) { co_await Send(Delete, {{"roomId", roomId}}); }

Task<bool> CmWatched() { co_return bool(co_await Send(Watched)); }

Task<bool> EndExhibitionBattle(std::vector<std::string> results, int playerCharacterCount, std::string playerCd) {
  Params params = {{"battleResults", ToJson(results)}, {"charactersCount", playerCharacterCount}};
  if (!playerCd.empty()) params.emplace_back("playerCd", playerCd);
  co_return bool(co_await Send(End, std::move(params)));
}
