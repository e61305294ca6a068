#include "game/collection/library_collection_manager.h"

#include <algorithm>

#include "game/master/player_rows.h"
#include "game/net/api_client.h"
#include "game/player/user_response.h"

// Each full set of tag skills shortens it once more.
int CreditDecreaseRate(const UserLibraryModel& library) {
  const auto count =
      std::ranges::count(library.LibraryBonuses, LibraryEnums::Type::TagSkill, &UserLibraryBonus::LibraryType);
  const auto row = std::ranges::find(LibraryMasters, LibraryEnums::Type::TagSkill, &LibraryModel::LibraryType);
  return row == LibraryMasters.end() ? 0 : int(count) * row->Value;
}

void LibraryCollectionManager::SumUp() {
  _secret = {};
  for (const UserLibrarySecretCard& card : Library.LibrarySecretCards) {
    const SecretCardModel* row = SecretCardMap.Find(card.SecretCardId);
    if (row)
      _secret = _secret + SecretBonus{std::max(row->HpPlus, 0), std::max(row->AtkPlus, 0), std::max(row->DefPlus, 0)};
  }
}

Task<> LibraryCollectionManager::LoadUserData() {
  Library = co_await SendNeeded(Call<UserLibraryModel>{"library", "getUserData"});
}

void LibraryCollectionManager::Merge(const UserResponse& news) {
  if (news.Libraries) Library = *news.Libraries;
}

void LibraryCollectionManager::Reset() {
  Library = {};
  _secret = {};
}
