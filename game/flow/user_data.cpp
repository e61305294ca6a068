#include "game/flow/user_data.h"

#include "game/battle/data/battle_manager.h"
#include "game/character/character_manager.h"
#include "game/collection/exchange_manager.h"
#include "game/collection/library_collection_manager.h"
#include "game/core/handover.h"
#include "game/core/local_notifications.h"
#include "game/core/upward.h"
#include "game/home/banner_manager.h"
#include "game/net/api_client.h"
#include "game/net/login.h"
#include "game/net/master_data_service.h"
#include "game/player/credit_controller.h"
#include "game/player/notice_manager.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/social/customize_manager.h"
#include "game/title/title_manager.h"

namespace {

struct FirstLoad {
  const char* Category;
  const char* Function;
  bool IsNeeded;  // nobody can play without it
};
constexpr FirstLoad Loads[] = {
    {"character", "getUserData", true}, {"guild", "top", true},
    {"loginBonus", "list", false},      {"item", "getUserData", true},
    {"deck", "getUserData", true},      {"quest", "getUserData", true},
    {"exchange", "getUserData", true},  {"mission", "getUserData", false},
    {"training", "getUserData", false}, {"customize", "getUserData", true},
};

// In the order in which they forget.
template <class... Managers>
struct ManagerList {
  static void EndTasks() { (App::Get<Managers>().EndTasks(), ...); }
  static void Reset() { (App::Get<Managers>().Reset(), ...); }
};
using UserManagers =
    ManagerList<UserManager, CreditController, LibraryCollectionManager, CharacterManager, LoginBonusManager,
                QuestManager, BattleManager, ExchangeManager, CustomizeManager, BannerManager, NoticeManager,
                TitleManager, MasterDataService, DataManager, LocalNotificationManager, ApiClient, AuthManager>;

Task<> Needed(int status) {
  co_await ShowError(status);
  ReturnToTitle();
  co_await Never();
}

}  // namespace

Task<> LoadUserData() {
  // Cards read the collection, so it comes first.
  const auto library = co_await Send(Call<UserLibraryModel>{"library", "getUserData", {}, Quiet});
  if (!library) co_await Needed(library.Status);
  App::Get<LibraryCollectionManager>().Library = *library;
  for (const FirstLoad& load : Loads) {
    const auto answer = co_await Send(Call<UserResponse>{load.Category, load.Function, {}, Quiet});
    if (!answer && load.IsNeeded) co_await Needed(answer.Status);
  }
  co_await App::Get<BannerManager>().LoadUserData();
}

void EndUserTasks() { UserManagers::EndTasks(); }
void ForgetUserData() { UserManagers::Reset(); }

void UpdateUserData(const UserResponse& response) {
  if (response.Libraries) App::Get<LibraryCollectionManager>().Library = *response.Libraries;
  if (response.Exchanges) App::Get<ExchangeManager>().Exchanges = *response.Exchanges;
  if (response.Quests) Merge(App::Get<QuestManager>().QuestEpisodes, *response.Quests, &UserQuestEpisode::QuestEpId);
  if (response.CustomizeItems) {
    Merge(App::Get<CustomizeManager>().CustomizeItems, *response.CustomizeItems, &UserCustomizeItem::CustomizeItemId);
  }
  if (response.LoginBonuses) App::Get<LoginBonusManager>().Merge(*response.LoginBonuses);
  if (response.UserNotice) App::Get<NoticeManager>().Update(*response.UserNotice);
  App::Get<UserManager>().Merge(response);
}
