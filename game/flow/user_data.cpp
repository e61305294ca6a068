#include "game/flow/user_data.h"

#include "game/battle/data/battle_manager.h"
#include "game/character/character_manager.h"
#include "game/character/training_manager.h"
#include "game/collection/exchange_manager.h"
#include "game/core/calendar.h"
#include "game/core/handover.h"
#include "game/core/local_notifications.h"
#include "game/deck/deck_manager.h"
#include "game/flow/broken_line.h"
#include "game/flow/scene_manager.h"
#include "game/gui/ui_effect_manager.h"
#include "game/guild/guild_manager.h"
#include "game/net/api_client.h"
#include "game/net/login.h"
#include "game/net/master_data_service.h"
#include "game/player/banner_manager.h"
#include "game/player/credit_controller.h"
#include "game/player/customize_manager.h"
#include "game/player/item_manager.h"
#include "game/player/library_collection_manager.h"
#include "game/player/notice_manager.h"
#include "game/player/outbox.h"
#include "game/player/user_manager.h"
#include "game/pvp/pvp_manager.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/rewards/mission_manager.h"
#include "game/shop/shop_manager.h"
#include "game/social/friend_manager.h"
#include "game/title/title_manager.h"
#include "game/tutorial/show/tutorial_view_manager.h"

namespace {

template <class... Managers>
std::vector<Manager*> All() {
  return {&App::Get<Managers>()...};
}

std::vector<FeatureManager*> Features() {
  std::vector<FeatureManager*> features;
  for (Manager* manager : PlayersManagers()) {
    if (auto* feature = dynamic_cast<FeatureManager*>(manager)) features.push_back(feature);
  }
  return features;
}

}  // namespace

std::vector<Manager*> PlayersManagers() {
  return All<
      // clang-format off
      LibraryCollectionManager,
      CharacterManager,
      LoginBonusManager,
      ItemManager,
      DeckManager,
      QuestManager,
      ExchangeManager,
      ShopManager,
      MissionManager,
      TrainingManager,
      PvpManager,
      CustomizeManager,
      FriendManager,
      GuildManager,
      BannerManager,
      NoticeManager,
      UserManager,
      CreditController,
      BattleManager,
      TutorialViewManager,  // starts the tutorial, which needs what the managers above have loaded
      UIEffectManager,
      TitleManager,
      Calendar,
      MasterDataService,
      DataManager,
      LocalNotificationManager,
      Outbox,
      ApiClient,
      AuthManager,
      BrokenLine,
      GameSceneManager
      // clang-format on
      >();
}

Task<> LoadUserData(Caller by) {
  for (FeatureManager* feature : Features()) co_await feature->LoadUserData(by);
}

void EndUserTasks() {
  for (Manager* manager : PlayersManagers()) manager->EndTasks();
}

void ForgetUserData() {
  for (Manager* manager : PlayersManagers()) manager->Reset();
}

void UpdateUserData(const UserResponse& response) {
  for (FeatureManager* feature : Features()) feature->Merge(response);
}
