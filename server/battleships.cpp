#include "server/battleships.h"

#include <algorithm>

#include "game/art/pen.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/master/pvp_rows.h"
#include "server/gifts.h"
#include "server/residents.h"
#include "server/titles.h"

namespace {

constexpr int PointsOfWin = 100, PointsOfStreak = 10, MostPoints = 150;
constexpr int BestResident = 4800, Salt = 7000;  // more than the best resident has at the end

// How much of the event's battle time has passed, from 0 to 1.
double ShareOver(int battleShipId) {
  const auto& timer = App::Get<ServerTimer>();
  Span all{0}, over{0};
  for (const BattleShipMatchingModel& term : BattleShipMatchingMap.Find(battleShipId)) {
    const DateTime from = timer.Parse(term.ReleaseAt), to = timer.Parse(term.CloseAt);
    all += to - from;
    over += std::clamp(Now() - from, Span(0), to - from);
  }
  return all.count() > 0 ? double(over.count()) / double(all.count()) : 0;
}

// The residents' scores grow with the time that has passed. Many hardly take part, and the strong win more.
int ScoreOf(const Account& resident, int battleShipId, double over) {
  const double diligence = Share(NumberOf(resident.UserId), Salt + battleShipId);
  const double strength = double(StrengthOf(resident)) / HighestLevel;
  return int(diligence * strength * over * BestResident) / PointsOfStreak * PointsOfStreak;
}

bool IsOver(int battleShipId) {
  const BattleShipModel* event = FindBy(BattleShipMasters, &BattleShipModel::BattleShipId, battleShipId);
  return !event || App::Get<ServerTimer>().GetElapsedTime(event->CloseAt) > 0;
}

void GiveForPoints(CallContext& context, const UserBattleShip& record, int before, PvpGetBattleResultResponse& answer) {
  for (const auto& row : BattleShipAchievementRewardMap.OrFirst(record.BattleShipId)) {
    const ContentContextModel reward = ContentOf(row);
    if (row.BattlePoint > before && row.BattlePoint <= record.Score && Give(context, reward, answer))
      answer.Rewards.push_back(reward);
  }
}

}  // namespace

Standings ShipStandings(World& world, int battleShipId) {
  Standings standings;
  const double over = ShareOver(battleShipId);
  for (auto& account : world.All(Accounts)) {
    const UserBattleShip* record = FindBy(account->Info.BattleShips, &UserBattleShip::BattleShipId, battleShipId);
    const int score = IsResident(*account) ? ScoreOf(*account, battleShipId, over) : record ? record->Score : 0;
    if (score > 0 || record) standings.push_back({account, score});
  }
  Sort(standings);
  return standings;
}

void CountShipMatch(CallContext& context, const PlayedMatch& match, const std::vector<std::string>& winners,
                    PvpGetBattleResultResponse& answer) {
  Account& player = context.Player;
  auto& records = player.Info.BattleShips;
  UserBattleShip* record = FindBy(records, &UserBattleShip::BattleShipId, match.BattleShipId);
  if (!record) record = &records.emplace_back(UserBattleShip{.BattleShipId = match.BattleShipId});
  const auto won = std::ranges::count(winners, player.UserId);
  const int before = record->Score;
  if (won > 1) {
    record->Score += std::min(PointsOfWin + PointsOfStreak * record->ConsecutiveWinCount, MostPoints);
    ++record->WinCount;
    ++record->ConsecutiveWinCount;
    record->PerfectWinCount += won == std::ssize(winners);
    for (const BattleShipWinRewardModel& row : BattleShipWinRewardMap.OrFirst(match.BattleShipId)) {
      if (Give(context, ContentOf(row), answer)) answer.Rewards.push_back(ContentOf(row));
    }
    GiveForPoints(context, *record, before, answer);
  } else if (!winners.empty()) {
    ++record->LoseCount;
    record->ConsecutiveWinCount = 0;
  }
  record->MaxConsecutiveWinCount = std::max(record->MaxConsecutiveWinCount, record->ConsecutiveWinCount);
  record->LastPlayDate = match.Since;
  answer.BattleShip = *record;
}

bool HasShipToSettle(const Account& player, const LeagueBook& book) {
  return std::ranges::any_of(player.Info.BattleShips, [&](const UserBattleShip& record) {
    return std::ranges::count(book.Ships, record.BattleShipId) == 0 && IsOver(record.BattleShipId);
  });
}

void SettleShips(World& world, Account& player, LeagueBook& book) {
  for (const UserBattleShip& record : player.Info.BattleShips) {
    const int id = record.BattleShipId;
    if (std::ranges::count(book.Ships, id) > 0 || !IsOver(id)) continue;
    book.Ships.push_back(id);
    const int place = PlaceIn(ShipStandings(world, id), player.UserId);
    book.ShipPlaces.push_back(place);
    if (place == 1) NoteShipLed(world, player);
    for (const BattleShipRankingRewardModel& row : BattleShipRankingRewardMap.OrFirst(id)) {
      if (place >= row.RankingFrom && place <= row.RankingTo)
        SendPresent(player, ContentOf(row), Format("バトルシップ 総合{0}位", place));
    }
  }
}
