#include "game/pvp/league_rules.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/master/consts.h"
#include "game/master/pvp_rows.h"
#include "game/master/queries.h"
#include "game/master/quest_rows.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"

using MiscEnums::LeagueType;

namespace {

// The last episode of a story opens the A league; null: it is open to everybody.
const QuestEpModel* MustClearEpisode() {
  const int story = ConstOr("league_a_function_release_quest", 0);
  const QuestEpModel* last = nullptr;
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    if (story > 0 && episode.QuestStoryId == story && (!last || episode.EpNum > last->EpNum)) last = &episode;
  }
  return last;
}

// A rank of the A league opens the S league.
const LeagueRankModel* ReleaseRank() {
  const int wanted = ConstOr("league_s_function_release_league_rank", 0);
  for (const LeagueRankModel& rank : LeagueRankMap.Find(LeagueType::ALeague)) {
    if (rank.LeagueRankId == wanted) return &rank;
  }
  return nullptr;
}

}  // namespace

bool IsReleased(LeagueType league) {
  if (league == LeagueType::ALeague) {
    const QuestEpModel* episode = MustClearEpisode();
    return !episode || App::Get<QuestManager>().GetUserQuestEpisode(episode->QuestEpId).ClearCount > 0;
  }
  const auto& info = App::Get<UserManager>().GetUser().Info;
  const LeagueRankModel* rank = ReleaseRank();
  return rank && info && info->Leagues && std::ranges::any_of(*info->Leagues, [&](const UserLeagueModel& record) {
           return record.LeagueType == LeagueType::ALeague && record.TotalMaxScore >= TotalScoreOf(*rank);
         });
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
