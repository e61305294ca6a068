#include "server/leagues.h"

#include <algorithm>

#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/master/queries.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/pvp_participants.h"
#include "game/rewards/campaigns.h"
#include "server/battleships.h"
#include "server/circles.h"
#include "server/credits.h"
#include "server/gifts.h"
#include "server/guild_points.h"
#include "server/library.h"
#include "server/online/matches.h"
#include "server/residents.h"
#include "server/titles.h"

using MiscEnums::LeagueType;

namespace {

constexpr int PointsOfWin = 12, CreditsOfMatch = 1;
constexpr std::size_t Told = 100, Near = 7;  // places told; who is near enough to be met
constexpr int MatchSeconds = 20 * 60;        // then a match was surely left

const char* NameOf(LeagueType league) { return league == LeagueType::SLeague ? "Sリーグ" : "Aリーグ"; }

LeagueType LeagueOf(const SeasonResult& result) { return result.Record.LeagueType; }
int SeasonOf(const UserLeagueModel& record) { return SeasonAt(App::Get<ServerTimer>().Parse(record.LastPlayDate)); }

void GiveRewards(World& world, Account& player, const UserLeagueModel& record, int season) {
  const LeagueType league = record.LeagueType;
  const LeagueRankModel& rank = GetLeagueRankBy(league, record.Score);
  for (const LeagueSeasonRewardModel& reward : LeagueSeasonRewardMap.Find(rank.LeagueRankId))
    SendPresent(player, ContentOf(reward), Format("蒼穹闘技祭{0} {1}に到達", NameOf(league), rank.RankName));
  const int place = PlaceIn(StandingsAt(world, league, season), player.UserId);
  for (const LeagueRankingRewardModel& reward : LeagueRankingRewardMap.Find(league)) {
    if (place >= reward.RankingFrom && place <= reward.RankingTo)
      SendPresent(player, ContentOf(reward), Format("蒼穹闘技祭{0} 総合{1}位", NameOf(league), place));
  }
}

// Only players who fought in a season are affected by its end. The checks keep a season from ending twice after the
// server's clock was ahead.
void Settle(World& world, Account& player, LeagueBook& book, int now) {
  const int settled = std::exchange(book.Season, now);
  for (UserLeagueModel& record : *player.Info.Leagues) {
    const int season = SeasonOf(record);
    const SeasonResult* last = FindBy(book.Results, LeagueOf, record.LeagueType);
    if (season >= now || season < settled || (last && last->Season == season)) continue;
    std::erase_if(book.Results, [&](const SeasonResult& one) { return LeagueOf(one) == record.LeagueType; });
    book.Results.push_back({.Season = season, .Record = record});
    GiveRewards(world, player, record, season);
    record.PrevScore = record.Score;
    record.Score = std::max(record.Score - GetLeagueRankBy(record.LeagueType, record.Score).NextSeasonDecreasePoint, 0);
  }
}

}  // namespace

std::string GuildNameOf(World& world, const Account& account) {
  const auto guild = world.Read(Guilds, KeyOf(GuildIdOf(account)));
  return guild ? guild->Facts.Name : "";
}

namespace {

PvpRankingUser Line(World& world, const Standing& standing, int place) {
  const Account& who = *standing.Who;
  PvpRankingUser line{.Rank = place,
                      .UserCd = who.UserId,
                      .Score = standing.Score,
                      .DisplayId = who.Info.DisplayId(),
                      .UserName = who.Info.UserName(),
                      .Level = who.Info.Level(),
                      .FavoriteCharacterCd = who.Info.FavoriteCharacterCd(),
                      .League = who.Info.Leagues.value_or(std::vector<UserLeagueModel>()),
                      .AchievementId = who.Info.AchievementId(),
                      .GuildName = GuildNameOf(world, who)};
  if (const auto card = FindBy(who.Characters, &UserCharacterModel::ObjectCd, line.FavoriteCharacterCd))
    line.Characters = {card};
  return line;
}

template <class Test>
std::vector<PvpRankingUser> Lines(World& world, const Standings& standings, Test counts) {
  std::vector<PvpRankingUser> lines;
  for (const Standing& one : standings) {
    if (lines.size() == Told) break;
    if (counts(*one.Who)) lines.push_back(Line(world, one, int(lines.size()) + 1));
  }
  return lines;
}

}  // namespace

LeagueBook& LeagueBookOf(World& world, const std::string& player) { return *world.EditOrAdd(LeagueBooks, player); }

bool IsFighting(const LeagueBook& book) {
  return !book.Match.RoomId.empty() && App::Get<ServerTimer>().GetElapsedTime(book.Match.Since) < MatchSeconds;
}

// A match counts for the season in which it began, so players in a match are settled later.
void TurnSeasons(World& world) {
  const int now = SeasonAt(Now());
  for (const std::string& id : world.Keys(LeagueBooks)) {
    const auto book = world.Read(LeagueBooks, id);
    const auto player = world.Read(Accounts, id);
    if (!player || IsFighting(*book)) continue;
    if (book->Season != now && player->Info.Leagues)
      Settle(world, *world.Edit(Accounts, id), LeagueBookOf(world, id), now);
    if (HasShipToSettle(*player, *book)) SettleShips(world, *world.Edit(Accounts, id), LeagueBookOf(world, id));
  }
}

// ---- rankings

void Sort(Standings& standings) {
  std::ranges::sort(standings, {}, [](const Standing& one) { return std::pair(-one.Score, one.Who->UserId); });
}

Standings StandingsOf(World& world, LeagueType league) {
  Standings standings;
  for (auto& account : world.All(Accounts)) {
    const UserLeagueModel* record = FindRecord(account->Info.Leagues, league);
    if (record) standings.push_back({account, record->Score});
  }
  Sort(standings);
  return standings;
}

Standings StandingsAt(World& world, LeagueType league, int season) {
  Standings standings;
  for (Standing& one : StandingsOf(world, league)) {
    if (IsResident(*one.Who)) {
      standings.push_back({one.Who, LeagueScoreAt(*one.Who, league, EndOfSeason(season))});
      continue;
    }
    const LeagueBook& book = LeagueBookOf(world, one.Who->UserId);
    const SeasonResult* result = FindBy(book.Results, LeagueOf, league);
    const UserLeagueModel* record = FindRecord(one.Who->Info.Leagues, league);
    if (result && result->Season == season)
      standings.push_back({one.Who, result->Record.Score});
    else if (book.Season <= season && SeasonOf(*record) == season)
      standings.push_back(one);
  }
  Sort(standings);
  return standings;
}

int PlaceIn(const Standings& standings, const std::string& player) {
  const auto found = std::ranges::find(standings, player, [](const Standing& one) { return one.Who->UserId; });
  return found == standings.end() ? 0 : int(found - standings.begin()) + 1;
}

void TellRankings(CallContext& context, const Standings& standings, PvpTopResponse& answer) {
  const Account& player = context.Player;
  const Circle& circle = CircleOf(context.World, player.UserId);
  answer.TopRanking = Lines(context.World, standings, [](const Account&) { return true; });
  answer.RankingInGuild = Lines(context.World, standings, [&](const Account& one) {
    return GuildIdOf(player) > 0 && GuildIdOf(one) == GuildIdOf(player);
  });
  answer.FriendRanking = Lines(context.World, standings, [&](const Account& one) {
    const Tie* tie = FindBy(circle.Ties, &Tie::UserCd, one.UserId);
    return one.UserId == player.UserId || (tie && tie->Status == FriendStatus::Approved);
  });
}

namespace {

// The level of the opponents' teams at a score. It begins at the weakest residents, against whom the first cards win
// about half of the matches. The first points count twice, because new players' teams grow fastest. In the S league the
// player fights by hand, so it begins lower than the A league ends.
float LevelAt(LeagueType league, int score) {
  return league == LeagueType::SLeague ? 75 + float(score) * 0.05f : 5.5f + float(score + std::min(score, 40)) * 0.17f;
}

// LeagueType::None (the battleship) uses the easier of the player's leagues, since beginners fight there, too.
float LevelOfRivals(const Account& player, LeagueType league) {
  const auto levelIn = [&](LeagueType one) {
    const UserLeagueModel* record = FindRecord(player.Info.Leagues, one);
    return LevelAt(one, record ? record->Score : 0);
  };
  return league == LeagueType::None ? std::min(levelIn(LeagueType::ALeague), levelIn(LeagueType::SLeague))
                                    : levelIn(league);
}

// Rises with the score, so that it settles where two of three matches are won.
int PointsOfLoss(int score) { return 5 + score / 40; }

}  // namespace

std::shared_ptr<const Account> FindRival(World& world, const Account& player, LeagueType league) {
  LeagueBook& book = LeagueBookOf(world, player.UserId);
  auto near = world.All(Accounts);
  std::erase_if(near, [&](const auto& one) { return !IsResident(*one) || one->UserId == book.LastOpponent; });
  if (near.empty()) return nullptr;
  const float level = LevelOfRivals(player, league);
  std::ranges::stable_sort(near, {}, [&](const auto& one) { return std::abs(float(StrengthOf(*one)) - level); });
  near.resize(std::min(near.size(), Near));
  const auto& rival = near[std::size_t(RandomInt(0, int(near.size()) - 1))];
  book.LastOpponent = rival->UserId;
  return rival;
}

// ---- matches

namespace {

void CountLeagueMatch(CallContext& context, const PlayedMatch& match, const std::vector<std::string>& winners,
                      PvpGetBattleResultResponse& answer) {
  const LeagueType league = match.League;
  Account& player = context.Player;
  auto& records = OrNew(player.Info.Leagues);
  UserLeagueModel* record = FindBy(records, &UserLeagueModel::LeagueType, league);
  if (!record) record = &records.emplace_back(UserLeagueModel{.LeagueType = league});
  const auto won = std::ranges::count(winners, player.UserId);
  const int before = record->Score;
  if (won > 1) {
    record->Score += PointsOfWin;
    ++record->WinCount;
    ++record->ConsecutiveWinCount;
    record->PerfectWinCount += won == std::ssize(winners);
    CountMissions(player, "league/won");
    CountMissions(player, league == LeagueType::SLeague ? "leagueS/won" : "leagueA/won");
    const Campaigns campaigns = CampaignsWith(match.Campaigns);
    for (const LeagueWinRewardModel& row : LeagueWinRewardMap.Find(GetLeagueRankBy(league, before).LeagueRankId)) {
      ContentContextModel reward = ContentOf(row);
      reward.Amount = Raise(reward.Amount, ItemRate(campaigns, row.ContentId, {}));
      if (Give(context, reward, answer)) answer.Rewards.push_back(reward);
    }
  } else if (!winners.empty()) {  // a score never falls below the name that it has reached
    record->Score = std::max(before - PointsOfLoss(before), GetScoreOfName(league, before));
    ++record->LoseCount;
    record->ConsecutiveWinCount = 0;
  }
  if (!winners.empty()) CountMissions(player, "league/fought");
  record->TotalMaxScore = std::max(record->TotalMaxScore, record->Score);
  record->MaxConsecutiveWinCount = std::max(record->MaxConsecutiveWinCount, record->ConsecutiveWinCount);
  record->LastPlayDate = match.Since;
  answer.League = *record;
}

}  // namespace

bool BeginMatch(CallContext& context, PlayedMatch match) {
  LeagueBook& book = LeagueBookOf(context.World, context.Player.UserId);
  if (!book.Match.RoomId.empty()) {
    const auto room = context.World.Read(Matches, book.Match.RoomId);
    const auto winners = room && room->IsOver ? room->Winners : std::vector<std::string>(FightersOfSide);
    book.Missed = EndMatch(context, winners).BattleResults;
  }
  if (!SpendCredits(context.Player, CreditsOfMatch)) return false;
  if (book.Season == 0) book.Season = SeasonAt(Now());
  book.Match = std::move(match);
  book.Match.Since = ServerDate();
  book.Match.Campaigns = IdsOf(CampaignsOf(book.Match.League));
  return true;
}

PvpGetBattleResultResponse EndMatch(CallContext& context, const std::vector<std::string>& winners) {
  const PlayedMatch match = std::exchange(LeagueBookOf(context.World, context.Player.UserId).Match, {});
  PvpGetBattleResultResponse answer;
  answer.BattleResults = winners;
  if (match.BattleShipId > 0)
    CountShipMatch(context, match, winners, answer);
  else
    CountLeagueMatch(context, match, winners, answer);
  if (winners.empty()) GiveBackCredits(context.Player, CreditsOfMatch);
  if (std::ranges::count(winners, context.Player.UserId) > 1)
    answer.AddGuildPoint =
        AddGuildPoints(context.World, context.Player, match.BattleShipId > 0 ? PointsOfShipWin : PointsOfLeagueWin);
  if (AwardTitles(context.World, context.Player)) answer.Libraries = LibraryOf(context.Player);
  answer.UserNotice = NoticesOf(context.Player);
  // Told in any case: a match between players has taken the credits when it began.
  OrNew(answer.Info).UserCreditSet = context.Player.Info.UserCreditSet = CreditsNow(context.Player);
  return answer;
}
