// The player's collection: new entries, and bonuses for complete sets.
#include <algorithm>

#include "game/core/collections.h"
#include "game/master/player_rows.h"
#include "game/net/user_notices.h"
#include "server/endpoints.h"
#include "server/library.h"
#include "server/titles.h"

using LibraryEnums::Type;

namespace {

UserNoticesModel& NoticeIn(UserLibraryModel& library) {
  UserNoticesModel& notices = OrNew(library.UserNotice);
  OrNew(notices.LibraryNotices), OrNew(notices.LibraryBonusNotices);
  return notices;
}

void NoteUnread(UserLibraryModel& library, Type type, int id) {
  auto& notices = *NoticeIn(library).LibraryNotices;
  auto* notice = FindBy(notices, &LibraryNoticeModel::LibraryType, type);
  if (!notice) notice = &notices.emplace_back(LibraryNoticeModel{.LibraryType = type});
  if (std::ranges::count(notice->GenericIds, id) == 0) notice->GenericIds.push_back(id);
}

int CountOf(const UserLibraryModel& library, Type type) {
  switch (type) {
    case Type::Card:
      return int(library.LibraryCharacters.size());
    case Type::SecretCard:
      return int(library.LibrarySecretCards.size());
    case Type::Achievement:
      return int(library.LibraryAchievements.size());
    case Type::TagSkill:
      return int(library.LibraryTagSkills.size());
    default:
      return 0;
  }
}

void RaiseBonus(UserLibraryModel& library, Type type) {
  const LibraryModel* row = FindBy(LibraryMasters, &LibraryModel::LibraryType, type);
  const int steps = row && row->CompCount > 0 ? CountOf(library, type) / row->CompCount : 0;
  auto* bonus = FindBy(library.LibraryBonuses, &UserLibraryBonus::LibraryType, type);
  if (steps <= (bonus ? bonus->BonusCount : 0)) return;
  if (!bonus) bonus = &library.LibraryBonuses.emplace_back(UserLibraryBonus{.LibraryType = type});
  bonus->BonusCount = steps;
  bonus->UpdateDate = ServerDate();
  auto& risen = *NoticeIn(library).LibraryBonusNotices;
  std::erase_if(risen, [=](const auto& one) { return one.LibraryType == type; });
  risen.push_back({.LibraryType = type, .BonusCount = steps});
  NoteUnread(library, Type::Bonus, int(type));
}

UserLibraryModel GetUserData(CallContext& context) {
  AwardTitles(context.World, context.Player);
  return LibraryOf(context.Player);
}

UserResponse Read(CallContext& context) {
  const Type type = Type(context.Int("libraryType"));
  UserNoticesModel& notice = NoticeIn(context.Player.Library);
  std::erase_if(*notice.LibraryNotices, [=](const auto& one) { return one.LibraryType == type; });
  if (type == Type::Bonus) notice.LibraryBonusNotices->clear();
  return {};
}

UserResponse UpdateAchievement(CallContext& context) {
  const int id = context.Int("achievementId");
  if (!FindBy(context.Player.Library.LibraryAchievements, &UserLibraryAchievement::AchievementId, id))
    return context.Refuse(Status::NotFoundUserData);
  context.Player.Info.achievementId = id;
  return {};
}

}  // namespace

void NoteNew(Account& player, Type type, int id) {
  NoteUnread(player.Library, type, id);
  RaiseBonus(player.Library, type);
}

UserLibraryModel LibraryOf(const Account& player) {
  UserLibraryModel library = player.Library;
  library.LibraryItems.clear();
  for (const auto& item : player.Items) {
    if (item->Count > 0) library.LibraryItems.push_back({.ItemId = item->ItemId, .Count = item->Count});
  }
  std::ranges::sort(library.LibraryItems, {}, &UserLibraryItem::ItemId);
  return library;
}

void AddLibraryEndpoints(Endpoints& endpoints) {
  endpoints["library/getUserData"] = Answers<GetUserData>();
  endpoints["library/read"] = Answers<Read>();
  endpoints["library/updateAchievement"] = Answers<UpdateAchievement>();
}
