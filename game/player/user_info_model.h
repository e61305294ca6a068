#pragma once

#include "game/enums/shop_enums.h"
#include "game/player/friend_status_model.h"
#include "game/player/maintenance_utils.h"
#include "game/player/pvp_records.h"
#include "game/player/user_credit.h"
#include "game/player/user_customize_model.h"
#include "game/player/user_training_model.h"

// How many cards, decks and friends the player may have.
struct LimitCountModel {
  RECORD((int, Character, "character"), (int, Deck, "deck"), (int, Friend, "friend"))
};

// The age bracket that the player declared for purchases.
struct PurchaseLimit {
  RECORD((ShopEnums::PurchaseAgeLimitType, LimitType, "limitType"), (std::string, LastModifyDate, "lastModifyDate"))
};

// The accounts elsewhere that are linked to this one: above 0 while they are.
struct UserIntegration {
  RECORD((int, GameCenterToken, "gameCenterToken"), (int, GpgsToken, "googlePlayGameServiceToken"),
         (int, SiwaToken, "signWithAppleToken"))
};

// A feature that can be closed by itself; 1 while it is.
struct PartialMaintenanceModel {
  RECORD((PartialMaintenanceType, FeatureType, "featureType"), (int, IsOn, "isOn"))
};

// The player. An answer contains only the members that have changed; Merge copies them into the held record. For
// members in lower case, the functions of the same names return a default when the member is absent.
struct UserInfoModel {
  RECORD((std::optional<std::string>, userId, "userCd"), (std::optional<std::string>, displayId, "displayId"),
         (std::optional<std::string>, userName, "userName"), (std::optional<int>, exp, "exp"),
         (std::optional<int>, level, "level"), (std::optional<int>, gold, "gold"),
         (std::optional<std::int64_t>, freeGem, "freeGem"), (std::optional<std::int64_t>, paidGem, "paidGem"),
         (std::optional<UserCredit>, UserCreditSet, "creditSet"),
         (std::optional<std::string>, favoriteCharacterCd, "favoriteCharacterCd"),
         (std::optional<int>, achievementId, "achievementId"),
         (std::optional<::PurchaseLimit>, PurchaseLimit, "purchaseLimit"),
         (std::optional<std::string>, tutorialCompleteDate, "tutorialCompleteDate"),
         (std::optional<int>, GuildId, "guildId"),
         (std::optional<std::string>, guildSupportRequestDate, "guildSupportRequestDate"),
         (std::optional<LimitCountModel>, LimitCount, "limitCount"),
         (std::optional<UserIntegration>, Integration, "integration"),
         (std::optional<std::vector<UserLeagueModel>>, Leagues, "league"),
         (std::optional<std::string>, message, "message"), (std::optional<FriendStatusModel>, Friend, "friend"),
         (std::optional<int>, cmCount, "cmCount"),  // advertisements left today
         (std::optional<TrainingSkipModel>, Training, "training"),
         (std::optional<UserCustomizeModel>, Customize, "customize"),
         (int, TutorialStep, "tutorialStep"),  // Merge leaves this and the next three alone: they are not optional
         (int, FunctionTutorialStep, "functionTutorialStep"),  // one bit for each function
         (std::vector<UserBattleShip>, BattleShips, "battleShips"), (int, BattleShipDeckId, "battleShipDeckId"),
         (std::optional<std::vector<PartialMaintenanceModel>>, PartialMaintenances, "partialMaintenance"))

  std::string UserId() const { return userId.value_or(""); }
  std::string DisplayId() const { return displayId.value_or(""); }
  std::string UserName() const { return userName.value_or(""); }
  std::string FavoriteCharacterCd() const { return favoriteCharacterCd.value_or(""); }
  std::string TutorialCompleteDate() const { return tutorialCompleteDate.value_or(""); }
  std::string GuildSupportRequestDate() const { return guildSupportRequestDate.value_or(""); }
  std::string Message() const { return message.value_or(""); }
  int Level() const { return level.value_or(1); }
  int Exp() const { return exp.value_or(0); }
  int Gold() const { return gold.value_or(1); }
  std::int64_t FreeGem() const { return freeGem.value_or(0); }
  std::int64_t PaidGem() const { return paidGem.value_or(0); }
  std::int64_t TotalGem() const { return FreeGem() + PaidGem(); }
  int AchievementId() const { return achievementId.value_or(1); }
  int CmCount() const { return cmCount.value_or(0); }
};
extern template const wire::Fields& wire::FieldsOf<UserInfoModel>();  // made once, in user_response.cpp
