// Other players as friends, and the server's answers about them.
#pragma once
#include "game/character/card_make.h"
#include "game/player/user_response.h"

// The relation between the player and another one.
enum class FriendStatus : int {
  Applying = 1,  // the player has asked
  Pending = 2,   // the other one has asked
  Approved = 3,
  Searched = 99  // found by a search; never sent
};

struct FriendModel {
  RECORD((std::string, UserCd, "userCd"), (std::string, UserName, "userName"), (bool, IsFriend, "isFriend"),
         (std::string, LastLoginDate, "lastLoginDate"),
         (std::shared_ptr<UserCharacterModel>, FavoriteCharacter, "favoriteCharacter"), (int, Level, "level"),
         (FriendStatus, Status, "status"), (std::string, GreetDate, "greetDate"),
         (std::string, GreetReceiveDate, "greetReceiveDate"))
};

// A friend or guest who lends a fighter for a quest.
struct QuestFriendModel {
  RECORD((std::string, UserCd, "userCd"), (std::string, UserName, "userName"), (bool, IsFriend, "isFriend"),
         (std::string, LastLoginDate, "lastLoginDate"),
         (std::shared_ptr<UserCharacterModel>, FavoriteCharacter, "favoriteCharacter"))
};

// The player's medals before and after the deposit was paid out.
struct ReceiveFriendCoinResult {
  RECORD((int, BeforeFriendCoinAmount, "beforeFriendCoinAmount"), (int, AfterFriendCoinAmount, "afterFriendCoinAmount"))
};

struct GetFriendDataResponse : UserResponse {
  RECORD_OF(UserResponse, (std::vector<FriendModel>, Friends, "friends"),
            (std::vector<std::string>, NewFriendUserCds, "newFriendUserCds"),
            (std::optional<::ReceiveFriendCoinResult>, ReceiveFriendCoinResult, "receiveFriendCoinResult"),
            (std::vector<UserCacheModel>, SearchedUser, "searchedUser"))
};
struct FriendSearchResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::optional<UserCacheModel>, SearchedUserCache, "userCache"))
};
// The players whose relation to this player has changed.
struct FriendChangeResponse : UserResponse {
  RECORD_OF(UserResponse, (std::vector<FriendModel>, Friends, "friends"))
};
struct GetQuestFriendResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<QuestFriendModel>, Friends, "friends"))
};
