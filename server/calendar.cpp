#include "server/calendar.h"

#include "engine/base/log.h"
#include "game/character/training_manager.h"
#include "game/core/collections.h"
#include "game/pvp/league_rules.h"
#include "server/circles.h"
#include "server/credits.h"
#include "server/gifts.h"
#include "server/guild_points.h"
#include "server/leagues.h"
#include "server/residents.h"

namespace {

constexpr int AdsADay = 5;  // advertisements a day that restore a credit

// The time of the last check, to notice a clock that was set back.
constexpr Kind<std::string> Clocks{"clock"};
constexpr const char* Last = "last";

void SetBack(Account& player) {
  player.BattleSince.clear();  // how long the fight takes can no longer be told
  LimitCredits(player);
  for (UserTrainingModel& training : player.Trainings) {
    const TrainingModel* place = FindBy(TrainingMasters, &TrainingModel::TrainingAreaId, training.TrainingAreaId);
    if (place) Limit(training.CompleteDate, std::chrono::minutes(place->WaitingTime));
  }
  const std::string today = FormatDate(Now(), "yyyyMMdd");
  for (const auto& bonus : player.LoginBonuses) {  // a stamp from a later day does not count as today's
    if (!bonus->LastReceivedDate.starts_with(today)) Limit(bonus->LastReceivedDate, -std::chrono::hours(24));
  }
  if (player.Info.Leagues) {
    for (UserLeagueModel& record : *player.Info.Leagues) Limit(record.LastPlayDate);
  }
  if (player.Info.guildSupportRequestDate) Limit(*player.Info.guildSupportRequestDate, {}, GuildCallDateFormat);
}

void SetBack(Circle& circle) {
  circle.Day = std::min(circle.Day, DayNumber(Now()));
  for (Tie& tie : circle.Ties) Limit(tie.Since);
}

void SetBack(LeagueBook& book) {
  book.Season = std::min(book.Season, SeasonAt(Now()));
  std::erase_if(book.Results, [&](const SeasonResult& one) { return one.Season > book.Season; });
  Limit(book.Match.Since, -std::chrono::seconds(10));  // its fights are long enough ago for a result
}

void SetBack(Guild& guild) {
  const int today = DayNumber(Now());
  guild.Day = std::min(guild.Day, today);
  guild.ScoredUntil = std::min(guild.ScoredUntil, today);
  for (std::string* date : {&guild.TalkedUntil, &guild.LastCall, &guild.LastWeek.EndDate}) Limit(*date);
  for (Relief& relief : guild.Reliefs) Limit(relief.Date);
  for (GuildDraftInviteModel& invite : guild.Invites) Limit(invite.UpdateDate);
  for (UserGuildDraftRequestModel& request : guild.Requests) Limit(request.UpdateDate);
  for (GuildChatModel& message : guild.Coming) Limit(message.PostDate, {}, GuildChatModel::DateFormat);
  for (GuildMemberModel& member : guild.Members) {
    Limit(member.JoinDate);
    Limit(member.ResultDate);
  }
}

template <class T>
void SetBack(World& world, Kind<T> kind) {
  for (const std::string& key : world.Keys(kind)) SetBack(*world.Edit(kind, key));
}

}  // namespace

void SetBack(World& world) {
  Log::Info("The clock was ahead.");
  SetBack(world, Accounts);
  SetBack(world, Circles);
  SetBack(world, LeagueBooks);
  SetBack(world, Guilds);
  for (const std::string& player : world.Keys(GuildPasts))
    Limit(world.Edit(GuildPasts, player)->PenaltyEnd, GuildPenalty);
}

void FollowTime(World& world) {
  WakeResidents(world);
  const std::string now = FormatDate(Now(), "yyyyMMddHHmm");
  const auto last = world.Read(Clocks, Last);
  if (last && *last == now) return;
  if (last && *last > now) SetBack(world);
  TurnSeasons(world);
  TurnWeeks(world);
  world.Add(Clocks, Last, now);
}

void BeginDay(Account& player) {
  if (!player.Info.userId) return;  // a new account without data
  const auto last = ParseDate(player.LastLogin, ServerDateFormat);
  if (last && App::Get<ServerTimer>().IsToday(*last)) return;
  player.LastLogin = ServerDate();
  player.Info.cmCount = AdsADay;
  CountMissions(player, "day/begun");
}
