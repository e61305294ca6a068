#include "game/pvp/pvp_manager.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/net/api_client.h"
#include "game/net/user_notices.h"
#include "game/player/league_ranks.h"
#include "game/player/notice_manager.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/pvp_errors.h"

using MiscEnums::LeagueType;

namespace {

constexpr double RankingSeconds = 300;

constexpr Call<PvpGetCurrentRankingsResponse> CurrentRankings{"pvp", "league/currentRankings", PvpErrors};
constexpr Call<PvpTopResponse> Top{"pvp", "league/top", PvpErrors}, BattleShipTop{"pvp", "battleShip/top", PvpErrors};
constexpr Call<PvpPreviousSeasonResponse> PreviousSeason{"pvp", "league/previousSeason", PvpErrors};
constexpr Call<PvpGetBattleResultResponse> BattleEnd{"pvp", "league/battleEnd", PvpErrors, 0, Caller::MustArrive},
    GetBattleResult{"pvp", "league/getBattleResult", PvpErrors, 0, Caller::MustArrive},
    BattleShipBattleEnd{"pvp", "battleShip/battleEnd", PvpErrors, 0, Caller::MustArrive},
    GetBattleShipResult{"pvp", "battleShip/getBattleResult", PvpErrors, 0, Caller::MustArrive};
constexpr Call<PvpGetBattleResultResponse> ResumeBattleEnd{"pvp", "league/resumeBattleEnd", PvpErrors, Quiet};
constexpr Call<UserResponse> SetBattleShipDeck{"pvp", "battleShip/setDeck", PvpErrors};
constexpr Call<BattleShipRankResponse> GetBattleShipRank{"pvp", "battleShip/getRank", {}, 0, Caller::Game};
constexpr Call<BattleShipSyncResponse> SyncBattleShip{"pvp", "battleShip/sync", PvpErrors, Quiet};

constexpr const char* Resident = "npc";

struct Selection {
  RECORD((std::string, UserCd, "userCd"), (std::vector<std::string>, CharacterCds, "characterCds"))
};
Selection SelectionOf(std::string userCd, const std::vector<std::shared_ptr<UserCharacterModel>>& cards) {
  Selection selection{std::move(userCd)};
  for (const auto& card : cards) selection.CharacterCds.push_back(card->ObjectCd);
  return selection;
}

UserInfoModel& Info() {
  auto& info = App::Get<UserManager>().GetUser().Info;
  return info ? *info : info.emplace();
}

template <class T>
std::optional<T> DataOf(const Answer<T>& answer) {
  return answer ? answer.Data : std::nullopt;
}

}  // namespace

const UserLeagueModel* PvpManager::GetUserLeagueBy(LeagueType league) const {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return info ? FindRecord(info->Leagues, league) : nullptr;
}

const LeagueRankModel& PvpManager::GetCurrentLeagueRank(LeagueType league) const {
  const UserLeagueModel* record = GetUserLeagueBy(league);
  return GetLeagueRankBy(league, record ? record->Score : 0);
}

Task<std::optional<PvpGetCurrentRankingsResponse>> PvpManager::GetCurrentRanking() {
  const double now = App::Current().Now();
  const bool hasPlayed = Info().Leagues && !Info().Leagues->empty();
  if (!hasPlayed || (_rankings && now - _rankingsFrom < RankingSeconds)) co_return _rankings;
  const auto answer = co_await Send(CurrentRankings);
  if (!answer) co_return std::nullopt;
  _rankings = *answer;
  _rankingsFrom = now;
  co_return _rankings;
}

// The end of a season changes the player's records. The answer has them in the player's own line of the ranking.
Task<std::optional<PvpTopResponse>> PvpManager::GetTop(LeagueType league, Caller by) {
  auto top = DataOf(co_await Send(Top.From(by), {{"leagueType", int(league)}}));
  const PvpRankingUser* own = top ? FindBy(top->FriendRanking, &PvpRankingUser::UserCd, Info().UserId()) : nullptr;
  if (own) Info().Leagues = own->League;
  if (top) App::Get<NoticeManager>().Take(*top->UserNotice);  // and has sent presents
  co_return top;
}

Task<std::optional<PvpPreviousSeasonResponse>> PvpManager::GetPreviousSeason(LeagueType league) {
  co_return DataOf(co_await Send(PreviousSeason, {{"leagueType", int(league)}}));
}

// Copies the old records first, since the answer updates them.
Task<std::optional<PvpGetBattleResultResponse>> PvpManager::GetResult(PvpBattleStartModel match,
                                                                      std::vector<std::string> winners) {
  const bool isShip = match.BattleShipId > 0, isOnline = match.PvpBattleType == MiscEnums::PvpBattleType::Online;
  const UserLeagueModel* league = GetUserLeagueBy(match.LeagueType);
  const std::optional<UserLeagueModel> before = league ? std::optional(*league) : std::nullopt;
  const UserBattleShip* ship = FindBy(Info().BattleShips, &UserBattleShip::BattleShipId, match.BattleShipId);
  const UserBattleShip shipBefore = ship ? *ship : UserBattleShip{.BattleShipId = match.BattleShipId};
  Params params;
  if (isShip && !isOnline) params.emplace_back("battleShipId", match.BattleShipId);
  params.emplace_back("roomId", match.RoomId);
  if (!isOnline) {
    if (!isShip) params.emplace_back("leagueType", int(match.LeagueType));
    params.emplace_back("battleResults", ToJson(winners));
    params.emplace_back("selectCharacters",
                        ToJson(std::vector<Selection>{SelectionOf(match.UserCd, match.PlayerCharacters),
                                                      SelectionOf(Resident, match.OpponentCharacters)}));
  }
  const auto call =
      isShip ? (isOnline ? GetBattleShipResult : BattleShipBattleEnd) : (isOnline ? GetBattleResult : BattleEnd);
  auto result = DataOf(co_await Send(call, std::move(params)));
  if (!result) co_return std::nullopt;
  result->PrevLeague = before;
  result->PrevBattleShip = shipBefore;
  result->Fighters = match.PlayerCharacters;
  result->Campaigns = match.Campaigns;
  result->IsWin = std::ranges::count(result->BattleResults, match.UserCd) > 1;
  UpdateRecords(*result);
  co_return result;
}

// A league's result has only some members of the record. The others stay.
void PvpManager::UpdateRecords(const PvpGetBattleResultResponse& result) {
  UserInfoModel& info = Info();
  if (result.League) {
    _rankings.reset();  // the player has another place now
    if (!info.Leagues) info.Leagues.emplace();
    UserLeagueModel* held = FindBy(*info.Leagues, &UserLeagueModel::LeagueType, result.League->LeagueType);
    if (!held) held = &info.Leagues->emplace_back(UserLeagueModel{.LeagueType = result.League->LeagueType});
    held->LastPlayDate = result.League->LastPlayDate;
    held->Score = result.League->Score;
    held->PrevScore = result.League->PrevScore;
    held->WinCount = result.League->WinCount;
    held->LoseCount = result.League->LoseCount;
    held->ConsecutiveWinCount = result.League->ConsecutiveWinCount;
  }
  if (result.BattleShip) {
    std::erase_if(info.BattleShips,
                  [&](const UserBattleShip& one) { return one.BattleShipId == result.BattleShip->BattleShipId; });
    info.BattleShips.push_back(*result.BattleShip);
  }
}

Task<std::optional<PvpGetBattleResultResponse>> PvpManager::RequestResumeEndBattle() {
  auto result = DataOf(co_await Send(ResumeBattleEnd));
  // A match that was void has no winners, but a record.
  if (!result || (result->BattleResults.empty() && !result->League && !result->BattleShip)) co_return std::nullopt;
  result->IsWin = std::ranges::count(result->BattleResults, Info().UserId()) > 1;
  UpdateRecords(*result);
  // A match that was counted earlier is only in the player's record, of which Merge leaves the battleships out.
  if (result->Info && !result->Info->BattleShips.empty()) Info().BattleShips = result->Info->BattleShips;
  co_return result;
}

Task<std::optional<PvpTopResponse>> PvpManager::RequestBattleShipTop(int battleShipId, Caller by) {
  co_return DataOf(co_await Send(BattleShipTop.From(by), {{"battleShipId", battleShipId}}));
}

Task<int> PvpManager::RequestBattleShipRank(int battleShipId) {
  const auto answer = co_await Send(GetBattleShipRank, {{"battleShipId", battleShipId}});
  co_return answer ? answer->Rank.value_or(-1) : -1;
}

Task<bool> PvpManager::RequestSetBattleShipDeck(int deckId) {
  const auto answer = co_await Send(SetBattleShipDeck, {{"deckId", deckId}});
  if (answer) Info().BattleShipDeckId = deckId;
  co_return bool(answer);
}

Task<int> PvpManager::RequestSyncBattleShip() {
  const int over = LastBattleShipOver();
  if (over == _syncedShip) co_return -1;
  const auto answer = co_await Send(SyncBattleShip);
  if (answer) _syncedShip = over;
  if (answer) App::Get<NoticeManager>().Take(*answer->UserNotice);  // its end has sent presents
  co_return answer && !answer->EndNotices.empty() ? answer->EndNotices.front().Rank.value_or(-1) : -1;
}
