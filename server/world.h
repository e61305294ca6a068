// What the server remembers: its players, in the records that it sends.
#pragma once
#include "game/player/user_response.h"
#include "game/rewards/present_manager.h"

// How far the player has come with a mission. Daily and weekly ones begin anew.
struct MissionProgress {
  RECORD((int, MissionId, "id"), (int, Count, "count"), (bool, IsReceived, "received"), (std::string, Date, "date"))
};

struct Account {
  RECORD((std::string, UserId, "userId"), (std::string, RequestToken, "requestToken"),
         (std::string, RequestSecret, "requestSecret"), (std::string, AccessToken, "accessToken"),
         (std::string, AccessSecret, "accessSecret"), (std::string, UserToken, "userToken"),
         (std::int64_t, Expires, "expires"), (UserInfoModel, Info, "user"), (ConfigModel, Config, "config"),
         (std::vector<std::shared_ptr<UserCharacterModel>>, Characters, "characters"),
         (std::vector<std::shared_ptr<UserItemModel>>, Items, "items"),
         (std::vector<std::shared_ptr<UserDeckModel>>, Decks, "decks"),
         (std::vector<std::shared_ptr<UserLoginBonusModel>>, LoginBonuses, "loginBonus"),
         (std::vector<std::shared_ptr<UserCustomizeItem>>, CustomizeItems, "customizeItems"),
         (std::vector<std::shared_ptr<UserQuestEpisode>>, Quests, "quests"), (UserLibraryModel, Library, "library"),
         (::Presents, Presents, "presents"),  // the received ones too, the oldest first
         (std::vector<MissionProgress>, Missions, "missions"), (int, Episode, "episode"),
         (std::vector<std::string>, Fighters, "fighters"))  // of the battle that is going on
};

struct World {
  RECORD((std::vector<std::shared_ptr<Account>>, Accounts, "accounts"), (int, LastNumber, "lastNumber"))
};
