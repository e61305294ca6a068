#include "game/rewards/mission_manager.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/master/quest_rows.h"
#include "game/master/rarity.h"
#include "game/net/api_client.h"
#include "game/player/league_ranks.h"
#include "game/quest/quest_rules.h"

using enum MissionEnums::MissionButtonType;

namespace {

constexpr ErrorRow MissionErrors[] = {
    {Status::MissionUpdatedAlready, "ミッション更新", "ミッションが更新されました。"},
};

constexpr Call<UserMissionModel> MissionLoad{"mission", "getUserData", MissionErrors};
constexpr Call<UserMissionModel> MissionReceive{"mission", "receive", MissionErrors, Quiet};

std::string RankName(int rankId) {
  const LeagueRankModel* rank = GetLeagueRankBy(rankId);
  return rank ? rank->RankName : "";
}

const QuestStoryModel& StoryOf(const MissionModel& mission) { return QuestStoryMap.OrFirst(mission.MissionCondition); }

struct Placeholder {
  std::string_view Mark;
  std::string (*Value)(const MissionModel&);
};
constexpr Placeholder Placeholders[] = {
    {"{count}", [](const MissionModel& mission) { return std::to_string(mission.MissionCount); }},
    {"{story_num}", [](const MissionModel& mission) { return std::to_string(StoryOf(mission).StoryNum); }},
    {"{story_name}", [](const MissionModel& mission) { return StoryOf(mission).StoryName; }},
    {"{quest_series_name}",
     [](const MissionModel& mission) {
       return QuestSeriesMap.OrFirst(StoryOf(mission).QuestSeriesId).QuestSeriesName;
     }},
    {"{rarity}",
     [](const MissionModel& mission) {
       return std::string(FactsOf(CharacterEnums::Rarity(mission.MissionCondition)).Name);
     }},
    {"{rank_name}", [](const MissionModel& mission) { return RankName(mission.MissionCondition); }}};

}  // namespace

std::string MissionDescriptionToString(const MissionModel& mission) {
  std::string text = mission.MissionDescription;
  for (const Placeholder& one : Placeholders) {
    if (text.contains(one.Mark)) text = Replace(text, one.Mark, one.Value(mission));
  }
  return text;
}

std::vector<const MissionGroupModel*> GetLiberatedMissionModels(int questStoryId) {
  std::vector<const MissionGroupModel*> groups;
  for (const MissionModel& mission : MissionMap) {
    if (mission.TriggerQuestStoryId == questStoryId) groups.push_back(&MissionGroupMap.OrFirst(mission.MissionGroupId));
  }
  return Distinct(groups, &MissionGroupModel::MissionGroupId);
}

const QuestSeriesModel& EventOf(const MissionModel& mission) {
  return QuestSeriesMap.OrFirst(StoryOf(mission).QuestSeriesId);
}

MissionTerm TermOf(const MissionGroupModel& group) {
  if (group.MissionCategory != MissionEnums::Category::Event || !group.ReleaseAt.empty())
    return {group.ReleaseAt, group.CloseAt};
  const auto first = std::ranges::find(MissionMap, group.MissionGroupId, &MissionModel::MissionGroupId);
  const QuestScheduleModel* period =
      first == std::ranges::end(MissionMap) ? nullptr : RunningPeriod(EventOf(*first).QuestSeriesId);
  return period ? MissionTerm{period->ReleaseAt, period->CloseAt} : MissionTerm();
}

std::optional<DateTime> DeadlineOf(const MissionModel& mission) {
  const MissionGroupModel* group =
      mission.MissionTimeLimit > 0 ? MissionGroupMap.Find(mission.MissionGroupId) : nullptr;
  const std::string begin = group ? TermOf(*group).ReleaseAt : "";
  if (begin.empty()) return {};
  return App::Get<ServerTimer>().Parse(begin) + std::chrono::hours(mission.MissionTimeLimit);
}

// ---- UserMissionElement

const MissionModel* UserMissionElement::Master() const {
  const MissionModel* mission = MissionMap.Find(MissionId);
  return mission ? mission : LeagueMissionMap.Find(MissionId);
}

int UserMissionElement::CompleteCount() const {
  const MissionModel* mission = Master();
  return mission && mission->MissionCount != -1 ? mission->MissionCount : 1;
}

std::string UserMissionElement::Warning() const {
  if (ButtonType == Receive && !RewardReceivableDate.empty()) {
    return "受取期間:" + ConvertToDisplayDateTime(RewardReceivableDate);
  }
  const MissionModel* mission = Master();
  const auto deadline = mission && ButtonType != Received ? DeadlineOf(*mission) : std::nullopt;
  if (!deadline) return "";
  const Span left = *deadline - App::Get<ServerTimer>().GetServerTimeNow();
  return left < Span(0)
             ? ""
             : Format("ミッション終了まであと{0}時間", std::chrono::duration_cast<std::chrono::hours>(left).count());
}

// ---- UserMissionModel

const UserMissionGroup* UserMissionModel::Group(int missionGroupId) const {
  return FindBy(UserMissionGroups, &UserMissionGroup::MissionGroupId, missionGroupId);
}

std::vector<int> UserMissionModel::FilterReceivableMissionIds() const {
  std::vector<int> ids;
  for (const UserMissionGroup& group : UserMissionGroups) {
    for (const UserMissionElement& mission : group.Elements) {
      if (mission.ButtonType == Receive) ids.push_back(mission.MissionId);
    }
  }
  return ids;
}

void UserMissionModel::OnReceivedToMutateModels(const std::vector<int>& missionIds) {
  for (UserMissionGroup& group : UserMissionGroups) {
    bool changed = false;
    for (UserMissionElement& mission : group.Elements) {
      if (std::ranges::find(missionIds, mission.MissionId) == missionIds.end()) continue;
      mission.ButtonType = Received;
      changed = true;
    }
    if (!changed) continue;
    std::ranges::stable_sort(group.Elements, {}, [](const UserMissionElement& mission) {
      return std::pair(mission.ButtonType >= Received, mission.MissionId);
    });
  }
}

// The game starts without them after a failure.
Task<> MissionManager::LoadUserData(Caller by) {
  const auto answer = co_await Send(MissionLoad.With(Quiet).From(by));
  if (answer) _missions = *answer;
}

Task<bool> MissionManager::LoadUserDataOnDemand() {
  const auto answer = co_await Send(MissionLoad);
  if (answer) _missions = *answer;
  co_return bool(answer);
}

Task<MissionManager::Receipt> MissionManager::ReceiveMissionReward(std::vector<int> missionIds) {
  const auto answer = co_await Send(MissionReceive, {{"missionIds", Join(missionIds, ",")}});
  if (answer.Status == Status::MissionUpdatedAlready) co_return Receipt::Outdated;
  if (!answer) {
    co_await ShowError(answer.Status, MissionErrors);
    co_return Receipt::Failed;
  }
  _missions.OnReceivedToMutateModels(missionIds);
  _missions.Presents = answer->Presents;
  co_return Receipt::Done;
}
