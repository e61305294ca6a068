// Missions: the player's progress and the rewards.
#include <algorithm>

#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/master/queries.h"
#include "game/master/shop_rows.h"
#include "game/pvp/league_rules.h"
#include "game/quest/quest_rules.h"
#include "game/rewards/mission_manager.h"
#include "server/endpoints.h"
#include "server/gifts.h"

namespace {

constexpr int EventWon = 16;     // the condition is a story of the event
constexpr int OthersOfTab = 25;  // counts the completed missions of its tab

// Mission types that count calls.
struct CountedCall {
  std::string_view Call;
  int MissionType;
};
constexpr CountedCall Counted[] = {{"battle/won", 1},
                                   {"character/training/start", 2},
                                   {"character/skillFortifyByCharacter", 3},
                                   {"character/skillFortifyByItem", 3},
                                   {"day/begun", 4},
                                   {"kaltor/won", 5},
                                   {"league/won", 6},
                                   {"deck/update", 7},
                                   {"league/fought", 11},
                                   {"leagueA/won", 12},
                                   {"leagueS/won", 13},
                                   {"character/limitBreakComplete", 15},
                                   {"event/won", EventWon},
                                   {"guild/chat/post", 21},
                                   {"guild/helped", 22},
                                   {"guild/relief/offer", 23}};

// ---- mission types that look at the player's record
int CardsOfLevel(const Account& player, int level) {
  return int(std::ranges::count_if(player.Characters, [=](const auto& card) { return card->Level >= level; }));
}
int KindsOfCards(const Account& player, int) { return int(player.Library.LibraryCharacters.size()); }
int StoryWon(const Account& player, int storyId) {
  return StatusOf(player.Quests, storyId) >= QuestEnums::ClearStatus::Cleared;
}
int RankReached(const Account& player, int leagueRankId) {
  const LeagueRankModel* wanted = GetLeagueRankBy(leagueRankId);
  return wanted && HasReached(player.Info.Leagues, *wanted);
}
int LevelReached(const Account& player, int level) { return player.Info.Level() >= level; }
struct Goal {
  int MissionType;
  int (*Reached)(const Account& player, int condition);
};
constexpr Goal Goals[] = {{8, CardsOfLevel}, {9, KindsOfCards}, {10, StoryWon}, {14, RankReached}, {20, LevelReached}};

MissionProgress& ProgressOf(Account& player, const MissionModel& mission) {
  MissionProgress* found = FindBy(player.Missions, &MissionProgress::MissionId, mission.MissionId);
  return found ? *found : player.Missions.emplace_back(MissionProgress{mission.MissionId, 0, false, ServerDate()});
}

bool IsDone(const UserMissionElement& mission) {
  using enum MissionEnums::MissionButtonType;
  return mission.ButtonType == Receive || mission.ButtonType == Received;
}

bool IsTooLate(const MissionModel& mission) {
  const auto deadline = DeadlineOf(mission);
  return deadline && *deadline <= Now();
}

// Some missions open only after a story.
bool IsOpen(const Account& player, const MissionModel& mission) {
  return mission.TriggerQuestStoryId <= 0 || StoryWon(player, mission.TriggerQuestStoryId);
}

// `others`: the missions before it on the same tab.
UserMissionElement ElementOf(Account& player, const MissionModel& mission,
                             const std::vector<UserMissionElement>& others) {
  const MissionProgress& progress = ProgressOf(player, mission);
  UserMissionElement element{.MissionId = mission.MissionId};
  const Goal* goal = FindBy(Goals, &Goal::MissionType, mission.MissionType);
  const int count = goal                                 ? goal->Reached(player, mission.MissionCondition)
                    : mission.MissionType == OthersOfTab ? int(std::ranges::count_if(others, IsDone))
                                                         : progress.Count;
  element.Count = std::min(count, element.CompleteCount());
  element.ButtonType = progress.IsReceived                        ? MissionEnums::MissionButtonType::Received
                       : element.Count >= element.CompleteCount() ? MissionEnums::MissionButtonType::Receive
                       : IsTooLate(mission)                       ? MissionEnums::MissionButtonType::Finished
                                                                  : MissionEnums::MissionButtonType::Challenge;
  element.RewardReceivableDate = TermOf(MissionGroupMap.OrFirst(mission.MissionGroupId)).CloseAt;
  return element;
}

bool IsInLeague(const Account& player, const MissionGroupModel& group) {
  constexpr int groupOfS = 45001;
  return IsReleased(group.MissionGroupId == groupOfS ? MiscEnums::LeagueType::SLeague : MiscEnums::LeagueType::ALeague,
                    player.Quests, player.Info.Leagues);
}

// League missions are shown when the league is open, event missions during the event.
bool IsShown(const Account& player, const MissionGroupModel& group) {
  if (!IsLive(group)) return false;
  if (group.MissionCategory == MissionEnums::Category::League) return IsInLeague(player, group);
  if (group.MissionCategory != MissionEnums::Category::Event) return true;
  const auto first = std::ranges::find(MissionMap, group.MissionGroupId, &MissionModel::MissionGroupId);
  return first != std::ranges::end(MissionMap) && IsOnSchedule(EventOf(*first));
}

// A group for sale is bought when it has any progress: that starts with the purchase.
bool IsBought(const Account& player, const MissionGroupModel& group) {
  return group.MissionCategory != MissionEnums::Category::Premium ||
         std::ranges::any_of(player.Missions, [&](const MissionProgress& progress) {
           return MissionMap.OrFirst(progress.MissionId).MissionGroupId == group.MissionGroupId;
         });
}

// The shop product that unlocks it.
int ShopOf(const MissionGroupModel& group) {
  for (const ShopModel& shop : ShopMap) {
    for (const ShopGroupModel& ware : ShopGroupMap.Find(shop.ShopGroupId)) {
      if (ware.ContentType == ContentType::Mission && ware.ContentId == group.MissionGroupId) return shop.ShopId;
    }
  }
  return 0;
}

// In the order of the table, since some missions count the ones before them.
std::vector<UserMissionElement> ElementsOf(Account& player, const MissionGroupModel& group) {
  const bool isBought = IsBought(player, group);
  std::vector<UserMissionElement> elements;
  for (const MissionModel& mission : MissionMap) {
    if (mission.MissionGroupId != group.MissionGroupId || !IsOpen(player, mission)) continue;
    elements.push_back(isBought ? ElementOf(player, mission, elements)
                                : UserMissionElement{.MissionId = mission.MissionId,
                                                     .ButtonType = MissionEnums::MissionButtonType::Unreleased});
  }
  return elements;
}

// The number of the day, week or month in which progress counts. 0 for missions without an end.
int TermOf(const MissionGroupModel& group, DateTime date) {
  using enum MissionEnums::Category;
  const std::chrono::year_month_day day(DayOf(date));
  return group.MissionCategory == Daily    ? DayNumber(date)
         : group.MissionCategory == Weekly ? WeekNumber(date)
         : group.MissionCategory == Event  ? int(day.year()) * 12 + int(unsigned(day.month()))
                                           : 0;
}

std::shared_ptr<PresentModel> SendReward(Account& player, const MissionModel& mission) {
  return SendPresent(player, ContentOf(mission), "ミッション報酬：" + MissionDescriptionToString(mission));
}

// When a term is over, sends unclaimed rewards to the present box and resets the progress.
void EndMissions(Account& player) {
  for (const MissionGroupModel& group : MissionGroupMap) {
    const auto isOfGroup = [&](const MissionProgress& progress) {
      return MissionMap.OrFirst(progress.MissionId).MissionGroupId == group.MissionGroupId;
    };
    const auto progress = std::ranges::find_if(player.Missions, isOfGroup);
    if (progress == player.Missions.end()) continue;
    const DateTime since = App::Get<ServerTimer>().Parse(progress->Date);
    const bool isEvent = group.MissionCategory == MissionEnums::Category::Event;
    if (TermOf(group, since) == TermOf(group, Now()) && (!isEvent || IsShown(player, group))) continue;
    for (const UserMissionElement& element : ElementsOf(player, group)) {
      if (element.ButtonType == MissionEnums::MissionButtonType::Receive) SendReward(player, *element.Master());
    }
    std::erase_if(player.Missions, isOfGroup);
  }
}

std::vector<UserMissionGroup> MissionsOf(Account& player) {
  EndMissions(player);
  std::vector<UserMissionGroup> groups;
  for (const MissionGroupModel& row : MissionGroupMap) {
    if (!IsShown(player, row)) continue;
    auto elements = ElementsOf(player, row);
    if (elements.empty()) continue;
    UserMissionGroup& group = groups.emplace_back(UserMissionGroup{.MissionGroupId = row.MissionGroupId});
    group.Elements = std::move(elements);
    group.isReleased = IsBought(player, row);
    if (!group.IsReleased()) group.ShopId = ShopOf(row);
    // Claimable missions come first, finished ones last.
    std::ranges::stable_sort(group.Elements, {}, [](const UserMissionElement& one) {
      using enum MissionEnums::MissionButtonType;
      return one.ButtonType == Receive ? 0 : one.ButtonType == Challenge ? 1 : 2;
    });
    group.Achieved = int(std::ranges::count_if(group.Elements, IsDone));
  }
  return groups;
}

UserMissionModel ListMissions(CallContext& context) {
  UserMissionModel answer;
  answer.UserMissionGroups = MissionsOf(context.Player);
  answer.UserNotice = NoticesOf(context.Player);
  return answer;
}

// Gold and gems are added at once. Other rewards go into the present box.
UserMissionModel ReceiveMissions(CallContext& context) {
  UserMissionModel now;
  now.UserMissionGroups = MissionsOf(context.Player);
  const std::vector<int> due = now.FilterReceivableMissionIds();
  std::vector<const MissionModel*> wanted;
  for (const int id : context.Ints("missionIds").value_or(std::vector<int>())) {
    const MissionModel* mission = MissionMap.Find(id);
    const bool isDue = mission && std::ranges::find(due, mission->MissionId) != due.end() &&
                       std::ranges::find(wanted, mission) == wanted.end();
    if (!isDue) return context.Refuse(Status::MissionUpdatedAlready);
    wanted.push_back(mission);
  }
  UserMissionModel answer;
  for (const MissionModel* mission : wanted) {
    ProgressOf(context.Player, *mission).IsReceived = true;
    const ContentContextModel reward = ContentOf(*mission);
    if (IsPaidAtOnce(reward))
      Give(context, reward, answer);
    else
      answer.Presents.push_back(SendReward(context.Player, *mission));
  }
  answer.UserNotice = NoticesOf(context.Player);
  return answer;
}

int CountPresents(const Account& player) {
  return int(std::ranges::count_if(player.Presents, [](const auto& present) { return IsWaiting(*present); }));
}

}  // namespace

bool CountMissions(Account& player, const std::string& call, int questSeriesId) {
  const CountedCall* counted = FindBy(Counted, &CountedCall::Call, call);
  if (!counted) return false;
  EndMissions(player);
  for (const MissionModel& mission : MissionMap) {
    if (mission.MissionType != counted->MissionType) continue;
    if (counted->MissionType == EventWon && EventOf(mission).QuestSeriesId != questSeriesId) continue;
    if (IsTooLate(mission) || !IsOpen(player, mission) ||
        !IsBought(player, MissionGroupMap.OrFirst(mission.MissionGroupId)))
      continue;
    ++ProgressOf(player, mission).Count;
  }
  return true;
}

void Complete(const CallContext& context, UserResponse& answer) {
  if (context.Player.UserId.empty()) return;  // the call needs no login
  const UserInfoModel& now = context.Player.Info;
  if (now != context.Before) CopyChanges(OrNew(answer.Info), context.Before, now);
  UserNoticesModel& told = OrNew(answer.UserNotice);
  if (context.IsCounted) told.MissionNotices = NoticesOf(context.Player).MissionNotices;
  told.PresentCount = CountPresents(context.Player);
}

UserNoticesModel NoticesOf(Account& player) {
  const auto missions = MissionsOf(player);  // first, because it may send presents
  UserNoticesModel notices;
  notices.PresentCount = CountPresents(player);
  notices.MissionNotices.emplace();
  for (const UserMissionGroup& group : missions) {
    UserMissionModel one;
    one.UserMissionGroups = {group};
    if (const auto ids = one.FilterReceivableMissionIds(); group.IsReleased() && !ids.empty())
      notices.MissionNotices->push_back({.MissionGroupId = group.MissionGroupId, .MissionIds = ids});
  }
  return notices;
}

void AddMissionEndpoints(Endpoints& endpoints) {
  endpoints["mission/getUserData"] = Answers<ListMissions>();
  endpoints["mission/receive"] = Answers<ReceiveMissions>();
}
