// Presents, login bonuses and missions: what a player receives.
#include "server/gifts.h"

#include <algorithm>
#include <limits>

#include "engine/base/random.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/master/card_rows.h"
#include "game/rewards/item_manager.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/rewards/mission_manager.h"

namespace {

constexpr int PageSize = 100, DaysToReceive = 30;

std::string DateIn(std::chrono::seconds time) {
  return FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + time, ServerDateFormat);
}

// ---- giving

template <class T>
void TellAdded(std::optional<Diff<T>>& news, std::shared_ptr<T> added) {
  if (!news) news.emplace();
  news->Added.push_back(std::move(added));
}

void TellChanged(std::optional<Diff<UserItemModel>>& news, const Diff<UserItemModel>& change) {
  if (!news) news.emplace().Updated.emplace();
  news->Added.insert(news->Added.end(), change.Added.begin(), change.Added.end());
  if (change.Updated) news->Updated->insert(news->Updated->end(), change.Updated->begin(), change.Updated->end());
}

bool GiveItem(Visit& visit, int id, int amount, UserResponse& answer) {
  UserInfoModel& info = visit.Player.Info;
  const auto add = [&](auto& held, auto& told) {
    using Count = std::remove_cvref_t<decltype(*held)>;
    held = Count(std::min<std::int64_t>(std::int64_t(held.value_or(0)) + amount, std::numeric_limits<Count>::max()));
    told = held;
  };
  if (!answer.Info) answer.Info.emplace();
  if (id == ItemConst::MarkaId) return add(info.gold, answer.Info->gold), true;
  if (id == ItemConst::FreeGemId) return add(info.freeGem, answer.Info->freeGem), true;
  if (id == ItemConst::PaidGemId) return add(info.paidGem, answer.Info->paidGem), true;
  TellChanged(answer.Items, visit.Spend(id, -amount));
  return true;
}

bool GiveCards(Visit& visit, const ContentableCardModel& card, int count, UserResponse& answer) {
  Account& player = visit.Player;
  const CharacterCardModel* row = CharacterCardMap.Find(card.CharacterCardId);
  const int room = player.Info.LimitCount.value_or(LimitCountModel()).Character - int(player.Characters.size());
  if (!row || count > room) return false;
  const auto level = [](int given, auto skill) { return skill > 0 ? std::max(given, 1) : 0; };
  const auto* look = CharacterSeriesAppearanceMap.Find(row->CharacterAppearanceId);
  for (int i = 0; i < count; ++i) {
    auto made = std::make_shared<UserCharacterModel>();
    made->ObjectCd = "c" + RandomUuid();
    made->CharacterCardId = card.CharacterCardId;
    made->Level = std::max(card.Level, 1);
    for (const CardLevelGroupModel& step : CardLevelGroupMap.Find(look ? look->CardLevelGroupId : 0)) {
      if (step.Level == made->Level) made->Exp = step.Exp;
    }
    made->LimitBreak = card.LimitBreakSheetClear;
    made->AbilityLevel1 = level(card.Ability1Level, row->AbilityId1);
    made->AbilityLevel2 = level(card.Ability2Level, row->AbilityId2);
    made->AbilityLevel3 = level(card.Ability3Level, row->AbilityId3);
    made->SpecialAttackLevel = level(card.SpecialAttackLevel, row->SpecialAttackId);
    made->overdriveAttackLevel = level(card.OverdriveAttackLevel, row->OverdriveAttackId);
    made->RegisterDate = ServerDate();
    player.Characters.push_back(made);
    TellAdded(answer.Characters, made);
  }
  const int id = card.CharacterCardId;
  auto& library = player.Library.LibraryCharacters;
  if (std::ranges::find(library, id, &UserLibraryCharacter::CharacterCardId) == library.end()) {
    library.push_back({.CharacterCardId = id, .RegisterDate = ServerDate()});
    answer.Libraries = player.Library;
  }
  return true;
}

bool GiveTitle(Account& player, int id, UserResponse& answer) {
  auto& titles = player.Library.LibraryAchievements;
  if (std::ranges::find(titles, id, &UserLibraryAchievement::AchievementId) != titles.end()) return true;
  titles.push_back({.AchievementId = id, .RegisterDate = ServerDate()});
  answer.Libraries = player.Library;
  return true;
}

bool GiveCustomizeItem(Account& player, int id, UserResponse& answer) {
  const auto isIt = [&](const auto& item) { return item->CustomizeItemId == id; };
  if (std::ranges::any_of(player.CustomizeItems, isIt)) return true;
  const auto item = std::make_shared<UserCustomizeItem>();
  item->CustomizeItemId = id;
  item->RegisterDate = ServerDate();
  item->IsNew = true;
  player.CustomizeItems.push_back(item);
  TellAdded(answer.CustomizeItems, item);
  return true;
}

std::shared_ptr<UserLoginBonusModel> LoginBonusOf(Account& player, int id) {
  const auto found =
      std::ranges::find_if(player.LoginBonuses, [&](const auto& one) { return one->LoginBonusId == id; });
  if (found != player.LoginBonuses.end()) return *found;
  const auto bonus = std::make_shared<UserLoginBonusModel>();
  bonus->Id = Format("b{0}", id);
  bonus->LoginBonusId = id;
  player.LoginBonuses.push_back(bonus);
  return bonus;
}

}  // namespace

bool Give(Visit& visit, const ContentContextModel& content, UserResponse& answer) {
  Account& player = visit.Player;
  const int id = content.ContentId, amount = content.Amount;
  if (amount < 1) return false;
  switch (content.ContentType) {
    case ContentType::Card:
      return GiveCards(visit, {.CharacterCardId = id}, amount, answer);
    case ContentType::Contentable:
      return ContentableCardMap.Find(id) && GiveCards(visit, *ContentableCardMap.Find(id), amount, answer);
    case ContentType::Achievement:
      return GiveTitle(player, id, answer);
    case ContentType::Item:
      return ItemMap.Find(id) && GiveItem(visit, id, amount, answer);
    case ContentType::Customized:
      return GiveCustomizeItem(player, id, answer);
    case ContentType::LoginBonus:
      TellAdded(answer.LoginBonuses, LoginBonusOf(player, id));
      return true;
    case ContentType::CardFrame:
      if (!player.Info.LimitCount) player.Info.LimitCount.emplace();
      player.Info.LimitCount->Character += amount;
      if (!answer.Info) answer.Info.emplace();
      answer.Info->LimitCount = player.Info.LimitCount;
      return true;
    default:
      return false;
  }
}

std::int64_t Owned(const Account& player, const ContentContextModel& content) {
  const int id = content.ContentId;
  const UserInfoModel& info = player.Info;
  if (content.ContentType == ContentType::Card) {
    return std::ranges::count(player.Characters, id, &UserCharacterModel::CharacterCardId);
  }
  if (content.ContentType != ContentType::Item) return 0;
  if (id == ItemConst::MarkaId) return info.gold.value_or(0);
  if (id == ItemConst::FreeGemId) return info.TotalGem();
  if (id == ItemConst::PaidGemId) return info.PaidGem();
  const auto item = FindBy(player.Items, &UserItemModel::ItemId, id);
  return item ? item->Count : 0;
}

bool Pay(Visit& visit, const ContentContextModel& price, UserResponse& answer) {
  const int id = price.ContentId, amount = price.Amount;
  if (price.ContentType != ContentType::Item || amount < 0 || Owned(visit.Player, price) < amount) return false;
  if (amount == 0) return true;
  UserInfoModel& info = visit.Player.Info;
  if (id != ItemConst::MarkaId && id != ItemConst::FreeGemId && id != ItemConst::PaidGemId) {
    TellChanged(answer.Items, visit.Spend(id, amount));
    return true;
  }
  if (!answer.Info) answer.Info.emplace();
  if (id == ItemConst::MarkaId) {
    answer.Info->gold = info.gold = *info.gold - amount;
    return true;
  }
  const std::int64_t free = id == ItemConst::PaidGemId ? 0 : std::min<std::int64_t>(info.FreeGem(), amount);
  answer.Info->freeGem = info.freeGem = info.FreeGem() - free;
  answer.Info->paidGem = info.paidGem = info.PaidGem() - (amount - free);
  return true;
}

std::shared_ptr<PresentModel> SendPresent(Account& player, const ContentContextModel& content, std::string message) {
  auto present = std::make_shared<PresentModel>();
  present->Id = RandomUuid();
  present->UserCd = player.UserId;
  present->ContentType = content.ContentType;
  present->ContentId = content.ContentId;
  present->ContentAmount = content.Amount;
  present->PresentDate = ServerDate();
  present->ReceivableDate = DateIn(std::chrono::days(DaysToReceive));
  present->Message = std::move(message);
  player.Presents.push_back(present);
  return present;
}

void WelcomeGifts(Account& player, const Account& newcomer) {
  for (const auto& gift : newcomer.Presents) SendPresent(player, ContentOf(*gift), gift->Message);
}

// ---- presents

namespace {

bool IsWaiting(const PresentModel& present) {
  return !present.IsReceived() && IsWithinDuration("", present.ReceivableDate);
}

// So many after those that the client holds.
Presents PageOf(const Presents& presents, int held) {
  const auto from = std::min(std::size_t(std::max(held, 0)), presents.size());
  const auto to = std::min(from + PageSize, presents.size());
  return {presents.begin() + std::ptrdiff_t(from), presents.begin() + std::ptrdiff_t(to)};
}

PresentListResponse ListPresents(Visit& visit) {
  const auto filter = ListFilter(visit.Int("filter"));
  Presents waiting;
  std::ranges::copy_if(visit.Player.Presents, std::back_inserter(waiting), [&](const auto& present) {
    const bool fits = filter == ListFilter::All || (filter == ListFilter::OnlyCard) == IsCard(present->ContentType);
    return fits && IsWaiting(*present);
  });
  if (visit.Int("order") != int(ListOrder::Asc)) std::ranges::reverse(waiting);
  PresentListResponse answer;
  answer.Presents = PageOf(waiting, visit.Int("lastCount"));
  answer.UserNotice = NoticesOf(visit.Player);
  return answer;
}

PresentHistoryResponse PresentsReceived(Visit& visit) {
  Presents received;
  std::ranges::copy_if(visit.Player.Presents, std::back_inserter(received), &PresentModel::IsReceived,
                       [](const auto& present) -> const PresentModel& { return *present; });
  std::ranges::stable_sort(received, std::greater(), [](const auto& present) { return present->ReceivedDate; });
  PresentHistoryResponse answer;
  answer.Presents = PageOf(received, visit.Int("lastCount"));
  return answer;
}

// One id that is not due refuses them all. What the player has no room for stays in the box.
PresentReceiveResponse ReceivePresents(Visit& visit) {
  Presents wanted;
  for (const std::string& id : Split(visit.Text("presentIds"), ',')) {
    const auto found = std::ranges::find_if(visit.Player.Presents, [&](const auto& one) { return one->Id == id; });
    const bool isDue =
        found != visit.Player.Presents.end() && IsWaiting(**found) && std::ranges::find(wanted, *found) == wanted.end();
    if (!isDue) return visit.Refuse<PresentReceiveResponse>(Status::NotRightPresentIds);
    wanted.push_back(*found);
  }
  PresentReceiveResponse answer;
  answer.Succeed = true;
  for (const auto& present : wanted) {
    const bool isGiven = Give(visit, ContentOf(*present), answer);
    if (isGiven) present->ReceivedDate = ServerDate();
    (isGiven ? answer.ReceivedPresentIds : answer.NotReceivePresentIds).push_back(present->Id);
  }
  answer.UserNotice = NoticesOf(visit.Player);
  return answer;
}

// ---- login bonuses

// The first login of a day gives that day's reward.
void Stamp(Account& player, UserLoginBonusModel& bonus, const LoginBonusModel& row) {
  const auto& timer = App::Get<ServerTimer>();
  const bool isToday = !bonus.LastReceivedDate.empty() && timer.IsToday(timer.Parse(bonus.LastReceivedDate));
  const int days = MaxDayOf(row.LoginBonusId);
  if (isToday || days == 0 || (row.IsRepeat != 1 && bonus.TotalReceivedDay >= days)) return;
  ++bonus.TotalReceivedDay;
  bonus.DisplayedSheetAtToday = false;
  bonus.LastReceivedDate = ServerDate();
  const int day = SheetDayOf(row.LoginBonusId, bonus.TotalReceivedDay);
  for (const ContentContextModel& content : LoginBonusContents(row.LoginBonusId, day)) {
    bonus.UserPresentId = SendPresent(player, content, Format("{0} {1}日目", row.LoginBonusName, day))->Id;
  }
}

UserResponse ListLoginBonuses(Visit& visit) {
  Account& player = visit.Player;
  for (const LoginBonusModel& row : LoginBonusMap) {
    const bool isOwned = std::ranges::any_of(
        player.LoginBonuses, [&](const auto& bonus) { return bonus->LoginBonusId == row.LoginBonusId; });
    const bool isFree = row.LoginBonusType != LoginBonusModel::BonusTypes::Premium;
    if (IsLive(row) && (isOwned || isFree)) Stamp(player, *LoginBonusOf(player, row.LoginBonusId), row);
  }
  UserResponse answer;
  answer.LoginBonuses = Diff<UserLoginBonusModel>{.Updated = player.LoginBonuses};
  answer.UserNotice = NoticesOf(player);
  return answer;
}

BaseDataModel SheetDisplayed(Visit& visit) {
  for (const auto& bonus : visit.Player.LoginBonuses) {
    if (bonus->Id != visit.Text("userLoginBonusId")) continue;
    bonus->DisplayedSheetAtToday = true;
    return {};
  }
  return visit.Refuse<BaseDataModel>(Status::LoginBonusNotFoundUserBonus);
}

// ---- missions

struct CountedCall {
  std::string_view Call;
  int MissionId;
};
constexpr CountedCall Counted[] = {{"battle/won", 1},
                                   {"battle/won", 101},
                                   {"user/login", 4},
                                   {"present/receive", 5},
                                   {"character/skillFortifyByCharacter", 3},
                                   {"character/skillFortifyByItem", 3}};

MissionProgress& ProgressOf(Account& player, const MissionModel& mission) {
  auto found = std::ranges::find(player.Missions, mission.MissionId, &MissionProgress::MissionId);
  if (found == player.Missions.end()) {
    player.Missions.push_back({.MissionId = mission.MissionId, .Date = ServerDate()});
    return player.Missions.back();
  }
  const auto& timer = App::Get<ServerTimer>();
  const MissionGroupModel* group = MissionGroupMap.Find(mission.MissionGroupId);
  const auto category = group ? group->MissionCategory : MissionEnums::Category::Normal;
  const DateTime since = timer.Parse(found->Date);
  const bool isOver = (category == MissionEnums::Category::Daily && !timer.IsToday(since)) ||
                      (category == MissionEnums::Category::Weekly && !timer.IsSameWeek(since));
  if (isOver) *found = {.MissionId = mission.MissionId, .Date = ServerDate()};
  return *found;
}

UserMissionElement ElementOf(Account& player, const MissionModel& mission) {
  const MissionProgress& progress = ProgressOf(player, mission);
  UserMissionElement element{.MissionId = mission.MissionId};
  element.Count = std::min(progress.Count, element.CompleteCount());
  element.ButtonType = progress.IsReceived                        ? MissionEnums::MissionButtonType::Received
                       : element.Count >= element.CompleteCount() ? MissionEnums::MissionButtonType::Receive
                                                                  : MissionEnums::MissionButtonType::Challenge;
  return element;
}

std::vector<UserMissionGroup> MissionsOf(Account& player) {
  std::vector<UserMissionGroup> groups;
  for (const MissionGroupModel& row : MissionGroupMap) {
    if (!IsLive(row)) continue;
    UserMissionGroup& group = groups.emplace_back(UserMissionGroup{.MissionGroupId = row.MissionGroupId});
    group.isReleased = row.MissionCategory != MissionEnums::Category::Premium;
    for (const MissionModel& mission : MissionMap) {
      if (mission.MissionGroupId == row.MissionGroupId) group.Elements.push_back(ElementOf(player, mission));
    }
    // What can be received stands first, what is done last.
    std::ranges::stable_sort(group.Elements, {}, [](const UserMissionElement& one) {
      using enum MissionEnums::MissionButtonType;
      return one.ButtonType == Receive ? 0 : one.ButtonType == Challenge ? 1 : 2;
    });
    group.Achieved = int(std::ranges::count_if(group.Elements, [](const UserMissionElement& one) {
      return one.ButtonType != MissionEnums::MissionButtonType::Challenge;
    }));
  }
  return groups;
}

UserMissionModel ListMissions(Visit& visit) {
  UserMissionModel answer;
  answer.UserMissionGroups = MissionsOf(visit.Player);
  answer.UserNotice = NoticesOf(visit.Player);
  return answer;
}

// Gold and gems are paid at once, the rest goes into the present box.
UserMissionModel ReceiveMissions(Visit& visit) {
  UserMissionModel now;
  now.UserMissionGroups = MissionsOf(visit.Player);
  const std::vector<int> due = now.FilterReceivableMissionIds();
  std::vector<const MissionModel*> wanted;
  for (const std::string& text : Split(visit.Text("missionIds"), ',')) {
    const MissionModel* mission = MissionMap.Find(std::atoi(text.c_str()));
    const bool isDue = mission && std::ranges::find(due, mission->MissionId) != due.end() &&
                       std::ranges::find(wanted, mission) == wanted.end();
    if (!isDue) return visit.Refuse<UserMissionModel>(Status::MissionUpdatedAlready);
    wanted.push_back(mission);
  }
  UserMissionModel answer;
  for (const MissionModel* mission : wanted) {
    ProgressOf(visit.Player, *mission).IsReceived = true;
    const ContentContextModel reward = ContentOf(*mission);
    if (IsPaidAtOnce(reward))
      Give(visit, reward, answer);
    else
      answer.Presents.push_back(
          SendPresent(visit.Player, reward, "ミッション「" + MissionDescriptionToString(*mission) + "」の報酬"));
  }
  answer.UserNotice = NoticesOf(visit.Player);
  return answer;
}

}  // namespace

void CountMissions(Account& player, const std::string& call) {
  for (const CountedCall& counted : Counted) {
    const MissionModel* mission = counted.Call == call ? MissionMap.Find(counted.MissionId) : nullptr;
    if (mission) ++ProgressOf(player, *mission).Count;
  }
}

UserNoticesModel NoticesOf(Account& player) {
  UserNoticesModel notices;
  notices.PresentCount =
      int(std::ranges::count_if(player.Presents, [](const auto& present) { return IsWaiting(*present); }));
  notices.MissionNotices.emplace();
  for (const UserMissionGroup& group : MissionsOf(player)) {
    UserMissionModel one;
    one.UserMissionGroups = {group};
    if (const auto ids = one.FilterReceivableMissionIds(); group.IsReleased() && !ids.empty())
      notices.MissionNotices->push_back({.MissionGroupId = group.MissionGroupId, .MissionIds = ids});
  }
  return notices;
}

void AddGiftEndpoints(Endpoints& endpoints) {
  endpoints["present/list"] = Answers<ListPresents>();
  endpoints["present/receive"] = Answers<ReceivePresents>();
  endpoints["present/history"] = Answers<PresentsReceived>();
  endpoints["loginBonus/list"] = Answers<ListLoginBonuses>();
  endpoints["loginBonus/sheet/displayed"] = Answers<SheetDisplayed>();
  endpoints["mission/getUserData"] = Answers<ListMissions>();
  endpoints["mission/receive"] = Answers<ReceiveMissions>();
}
