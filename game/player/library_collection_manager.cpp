#include "game/player/library_collection_manager.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/gui/notify_tween.h"
#include "game/master/master_data.h"
#include "game/master/player_rows.h"
#include "game/net/api_client.h"
#include "game/net/user_notices.h"
#include "game/player/user_response.h"

using LibraryEnums::Type;

namespace {

constexpr Call<UserLibraryModel> GetUserData{"library", "getUserData"};
constexpr Call<UserResponse> Read{"library", "read"}, UpdateAchievement{"library", "updateAchievement"};

template <class Entry, class Id>
void Mark(std::vector<Entry>& entries, Id Entry::* id, const std::vector<int>& unread) {
  const std::set<int> news(unread.begin(), unread.end());
  for (Entry& entry : entries) entry.IsNew = int(entry.*id) > 0 && news.contains(int(entry.*id));
}

bool HasUnread(const UserLibraryModel& library) {
  return std::ranges::any_of(
      std::initializer_list{Type::Card, Type::SecretCard, Type::Achievement, Type::TagSkill, Type::Bonus},
      [&](Type type) { return !UnreadIds(library, type).empty(); });
}

}  // namespace

// Sums up again when the tables change: the collection may arrive before them.
LibraryCollectionManager::LibraryCollectionManager() {
  App::Get<MasterData>().TablesRebuilt.Listen(this, [this] { SumUp(); });
}

void LibraryCollectionManager::SumUp() { *_secret = SecretBonusOf(Library.LibrarySecretCards); }

void LibraryCollectionManager::TakeOver(UserLibraryModel library) {
  const auto known = std::exchange(Library, std::move(library)).LibraryAchievements;
  for (const UserLibraryAchievement& title : Library.LibraryAchievements) {
    const int id = title.AchievementId;
    if (!known.empty() && !FindBy(known, &UserLibraryAchievement::AchievementId, id)) _newTitles.push_back(id);
  }
  Mark(Library.LibraryCharacters, &UserLibraryCharacter::CharacterCardId, UnreadIds(Library, Type::Card));
  Mark(Library.LibrarySecretCards, &UserLibrarySecretCard::SecretCardId, UnreadIds(Library, Type::SecretCard));
  Mark(Library.LibraryTagSkills, &UserLibraryTagSkill::TagSkillId, UnreadIds(Library, Type::TagSkill));
  Mark(Library.LibraryAchievements, &UserLibraryAchievement::AchievementId, UnreadIds(Library, Type::Achievement));
  Mark(Library.LibraryBonuses, &UserLibraryBonus::LibraryType, UnreadIds(Library, Type::Bonus));
  SumUp();
  ShouldBadge = HasUnread(Library);
}

Task<> LibraryCollectionManager::LoadUserData(Caller by) { TakeOver(co_await SendNeeded(GetUserData.From(by))); }

Task<bool> LibraryCollectionManager::LoadUserDataOnDemand() {
  auto answer = co_await Send(GetUserData);
  if (answer) TakeOver(std::move(*answer.Data));
  co_return bool(answer);
}

Task<bool> LibraryCollectionManager::ReadUnread(Type type) {
  if (!co_await Send(Read, {{"libraryType", int(type)}})) co_return false;
  if (Library.UserNotice && Library.UserNotice->LibraryNotices) {
    auto* notice = FindBy(*Library.UserNotice->LibraryNotices, &LibraryNoticeModel::LibraryType, type);
    if (notice) notice->GenericIds.clear();
  }
  ShouldBadge = HasUnread(Library);
  co_return true;
}

Task<bool> LibraryCollectionManager::UpdateAchievementId(int achievementId) {
  co_return bool(co_await Send(UpdateAchievement, {{"achievementId", achievementId}}));
}

void LibraryCollectionManager::OnBattleEnd(const std::vector<int>& addedTagSkillIds, int secretCardId,
                                           int questEpisodeId) {
  const std::string now = App::Get<ServerTimer>().ToString();
  if (secretCardId > 0 && questEpisodeId > 0) {
    Library.LibrarySecretCards.push_back(
        {.SecretCardId = secretCardId, .RegisterDate = now, .QuestEpId = questEpisodeId, .IsNew = true});
    SumUp();
  }
  for (const int id : addedTagSkillIds) {
    if (id > 0) Library.LibraryTagSkills.push_back({.TagSkillId = id, .RegisterDate = now, .IsNew = true});
  }
}

Task<> LibraryCollectionManager::TellNewTitles() {
  for (const int id : std::exchange(_newTitles, {}))
    co_await Notify(Format("称号「{0}」で呼ばれるようになりました", AchievementMap.OrFirst(id).AchievementName));
}

void LibraryCollectionManager::Merge(const UserResponse& news) {
  if (news.Libraries) TakeOver(*news.Libraries);
}

void LibraryCollectionManager::Reset() {
  Library = {};
  *_secret = {};
  _newTitles.clear();
  ShouldBadge = false;
}
