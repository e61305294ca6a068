// What a quest battle has brought, and the screen that shows it.
#pragma once
#include "game/battle/data/battle_start_model.h"
#include "game/battle/fight/battle.h"
#include "game/core/screen.h"
#include "game/player/contents.h"
#include "game/player/user_item_model.h"
#include "game/player/user_response.h"

// A card that took part, and how it grew.
struct BattleResultCharacterModel {
  std::shared_ptr<UserCharacterModel> Character;
  int BeforeExp = 0, BeforeLevel = 0;
  QuestEnums::PlayerStatus Owner = QuestEnums::PlayerStatus::Me;
  bool IsInspired = false;  // its overdrive has risen
};

struct BattleResultModel : UserResponse {
  RECORD_OF(UserResponse, (std::vector<ContentContextModel>, AchievementRewards, "achievementRewards"),  // challenges
            (std::vector<ContentContextModel>, ClearRewards, "clearRewards"),
            (std::vector<UserItemModel>, MissionClearRewards, "missionRewards"),
            (int, SecretCharacterCardId, "secretCharacterCardId"),  // above 0: it was found
            (int, AddGold, "addGold"), (int, AddUserExp, "addUserExp"), (int, AddUserLevel, "addUserLevel"),
            (std::vector<std::string>, InspiredCharacterCds, "inspiredCharacterCds"),
            (std::vector<int>, AddedTagIds, "addedTagIds"), (int, AddGuildPoint, "addGuildPoint"))
  // Not sent:
  BattleStartModel Start;                  // what was fought
  std::vector<int> ClearedMissions;        // in this battle
  std::vector<int> BeforeClearedMissions;  // of the episode, before this battle
  std::vector<BattleResultCharacterModel> ResultCharacters;
};

namespace SceneNames {
inline constexpr Screen<BattleResultModel> InGameResult{"InGameResult"};
}
