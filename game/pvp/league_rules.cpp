#include "game/pvp/league_rules.h"

#include "engine/base/format.h"
#include "game/core/server_timer.h"
#include "game/master/consts.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_rules.h"

using MiscEnums::LeagueType;

namespace {

// The last episode of a story opens the A league; null: no episode is needed.
const QuestEpModel* MustClearEpisode() {
  const auto episodes = EpisodesOf(ConstOr("league_a_function_release_quest", 0));
  return episodes.empty() ? nullptr : episodes.back();
}

// A rank of the A league opens the S league.
const LeagueRankModel* ReleaseRank() { return GetLeagueRankBy(ConstOr("league_s_function_release_league_rank", 0)); }

}  // namespace

bool IsReleased(LeagueType league, const QuestRecords& quests, const LeagueRecords& leagues) {
  if (league == LeagueType::ALeague) {
    const QuestEpModel* episode = MustClearEpisode();
    return !episode || IsCleared(quests, episode->QuestEpId);
  }
  const LeagueRankModel* rank = ReleaseRank();
  return rank && HasReached(leagues, *rank);
}

bool IsReleased(LeagueType league) {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return IsReleased(league, App::Get<QuestManager>().Records(), info ? info->Leagues : std::nullopt);
}

std::string GetLeagueOpenConditionText(LeagueType league) {
  if (league == LeagueType::SLeague) {
    const LeagueRankModel* rank = ReleaseRank();
    return Format("Aリーグ\nランク{0}以上到達で\n解放されます", rank ? rank->RankName : "");
  }
  const QuestEpModel* episode = MustClearEpisode();
  if (!episode) return "";
  return Format("メインストーリー\n{0}話EP{1}クリア後に\n解放されます",
                QuestStoryMap.OrFirst(episode->QuestStoryId).StoryNum, episode->EpNum);
}

// ---- seasons

namespace {

constexpr std::chrono::local_days FirstMonday{std::chrono::days(4)};  // of the calendar

std::chrono::hours HourOf(const char* key) { return std::chrono::hours(ConstOr(key, 0)); }
DateTime Now() { return App::Get<ServerTimer>().GetServerTimeNow(); }

// Today counts only if asked for.
std::chrono::local_days NextMonday(bool includeToday) {
  constexpr int Monday = 1;
  const int away = (Monday - WeekdayOf(Now()) + 7) % 7;
  return DayOf(Now()) + std::chrono::days(away == 0 && !includeToday ? 7 : away);
}

std::string Told(DateTime date) { return FormatDate(date, "yyyy/MM/dd HH:mm"); }

}  // namespace

DateTime GetCloseDateTime() {
  const DateTime next = NextMonday(true) + HourOf("league_close_time");
  return Now() < next ? next : NextMonday(false) + HourOf("league_close_time");
}
std::string GetCloseTimeString() { return Told(GetCloseDateTime()); }
std::string GetOpenTime() { return Told(NextMonday(true) + HourOf("league_release_time")); }

bool IsCounting() {
  const DateTime monday = NextMonday(true);
  return monday + HourOf("league_close_time") <= Now() && Now() < monday + HourOf("league_release_time");
}

int SeasonAt(DateTime date) {
  return int(std::chrono::floor<std::chrono::weeks>(date - FirstMonday - HourOf("league_close_time")).count());
}

DateTime EndOfSeason(int season) {
  return FirstMonday + std::chrono::weeks(season + 1) + HourOf("league_close_time") - std::chrono::seconds(1);
}

LeagueOpenStatus GetLeagueOpenStatus(LeagueType league) {
  if (!IsReleased(league)) return LeagueOpenStatus::NotRelease;
  return IsCounting() ? LeagueOpenStatus::Result : LeagueOpenStatus::Opened;
}

// ---- texts

int GetMyLeagueExchangeShopId() {
  return IsReleased(LeagueType::ALeague) ? 2 : IsReleased(LeagueType::SLeague) ? 3 : -1;
}

std::string GetLeagueRankText(const std::string& name, int hierarchy) {
  std::string text = name + "  ";
  for (int star = 1; star <= 4; ++star) text += hierarchy >= star ? "★" : "☆";
  return text;
}

std::string GetToNextRankText(LeagueType league, int score) {
  return IsHighestRank(league, score) ? "最高位" : Format("あと{0}", GetScoreToNextRank(league, score));
}

int LastPlaceTold(LeagueType league) {
  return ConstOr(league == LeagueType::ALeague ? "league_a_ranking_display" : "league_s_ranking_display", 0);
}

std::string GetRankingText(int ranking, LeagueType league) {
  return ranking > LastPlaceTold(league) ? "圏外" : std::to_string(ranking);
}
