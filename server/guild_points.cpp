#include "server/guild_points.h"

#include <algorithm>

#include "game/art/pen.h"
#include "game/core/server_timer.h"
#include "server/gifts.h"
#include "server/residents.h"

namespace {

constexpr int DaysOfWeek = 7, MostDaysAway = 2 * DaysOfWeek, MostADay = 15;

int DaysSinceMonday(int day) { return (day + 3) % DaysOfWeek; }

void Earn(Guild& guild, GuildMemberModel& member, int points) {
  member.Score += points;
  guild.Facts.Score += points;
}

Contents PrizesFor(int score) {
  Contents prizes;
  for (const GuildAchievementRewardModel& row : GuildAchievementRewardMap.All()) {
    if (row.GuildPoint <= score) prizes.push_back(ContentOf(row));
  }
  return prizes;
}

bool TookPart(const GuildMemberModel& member, const GuildWeek& week) {
  return week.Score > 0 && member.JoinDate < week.EndDate;
}

// Sends the weekly prizes. A later ResultDate means that an older server has already paid them.
void SendPrizes(World& world, Guild& guild) {
  GuildWeek& week = guild.LastWeek;
  if (std::exchange(week.IsPaid, true)) return;
  const Contents prizes = PrizesFor(week.Score);
  for (const GuildMemberModel& member : guild.Members) {
    const bool isDue = TookPart(member, week) && member.ResultDate < week.EndDate;
    const auto player = isDue ? world.Edit(Accounts, member.UserCd) : nullptr;
    if (!player || IsResident(*player)) continue;
    for (const ContentContextModel& prize : prizes) SendPresent(*player, prize, "同盟ランキング報酬");
  }
}

void EndWeek(World& world, Guild& guild, int monday) {
  // If the server's clock was ahead, this week has ended already. Points since then count for the next one.
  if (guild.LastWeek.EndDate > FormatDate(DateTime(std::chrono::days(monday - DaysOfWeek)), ServerDateFormat)) return;
  const auto top = std::ranges::max_element(guild.Members, {}, &GuildMemberModel::Score);
  guild.LastWeek = {.Score = guild.Facts.Score,
                    .TopUserCd = top == guild.Members.end() ? "" : top->UserCd,
                    .TopUserScore = top == guild.Members.end() ? 0 : top->Score,
                    .EndDate = FormatDate(DateTime(std::chrono::days(monday)), ServerDateFormat)};
  guild.Facts.Score = 0;
  for (GuildMemberModel& member : guild.Members) member.Score = 0;
  SendPrizes(world, guild);
}

}  // namespace

int AddGuildPoints(World& world, const Account& player, int points) {
  const auto guild = GuildOf(world, player);
  if (!guild) return 0;
  LiveOn(world, *guild);
  Earn(*guild, *guild->Find(player.UserId), points);
  return points;
}

void LiveOn(World& world, Guild& guild) {
  const int today = DayNumber(Now());
  SendPrizes(world, guild);
  if (guild.ScoredUntil == today) return;
  const bool isNew = guild.ScoredUntil == 0;
  const int first = isNew ? today - DaysSinceMonday(today) : std::max(guild.ScoredUntil, today - MostDaysAway) + 1;
  for (int day = first; day <= today; ++day) {
    if (DaysSinceMonday(day) == 0 && !isNew) EndWeek(world, guild, day);
    for (GuildMemberModel& member : guild.Members) {
      const auto one = world.Read(Accounts, member.UserCd);
      const bool wasIn = member.JoinDate < FormatDate(DateTime(std::chrono::days(day + 1)), ServerDateFormat);
      if (one && IsResident(*one) && wasIn) Earn(guild, member, Pick(NumberOf(member.UserCd), day, MostADay));
    }
  }
  guild.ScoredUntil = today;
}

void TurnWeeks(World& world) {
  const int today = DayNumber(Now());
  for (const std::string& guild : world.Keys(Guilds)) {
    const auto known = world.Read(Guilds, guild);
    if (known->ScoredUntil != today || !known->LastWeek.IsPaid) LiveOn(world, *world.Edit(Guilds, guild));
  }
}

GuildGetRankingResultResponse RankingResult(CallContext& context) {
  World& world = context.World;
  GuildGetRankingResultResponse answer;
  const auto guild = GuildOf(world, context.Player);
  if (!guild) return answer;
  const GuildWeek& week = guild->LastWeek;
  GuildMemberModel& member = *guild->Find(context.Player.UserId);
  if (!TookPart(member, week) || member.ResultDate >= week.EndDate) return answer;
  member.ResultDate = week.EndDate;
  GuildRankingResultResponse& result = answer.Result.emplace();
  result.Score = week.Score;
  result.TopUserScore = week.TopUserScore;
  if (const auto top = world.Read(Accounts, week.TopUserCd)) result.TopUser = PublicRecordOf(*top);
  result.Prizes = PrizesFor(week.Score);
  answer.UserNotice = NoticesOf(context.Player);
  return answer;
}
