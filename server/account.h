// Who plays here, in the records that are sent.
#pragma once
#include <algorithm>
#include <limits>

#include "game/core/diff.h"
#include "game/player/config_model.h"
#include "game/player/user_deck_model.h"
#include "game/player/user_exchange_model.h"
#include "game/player/user_info_model.h"
#include "game/player/user_library_model.h"
#include "game/player/user_quest_episode.h"
#include "game/player/user_response.h"
#include "game/rewards/present_manager.h"
#include "game/rewards/user_item_model.h"
#include "game/rewards/user_login_bonus_model.h"
#include "server/world.h"

// How far the player has come with a mission. Daily and weekly ones begin anew.
struct MissionProgress {
  RECORD((int, MissionId, "id"), (int, Count, "count"), (bool, IsReceived, "received"), (std::string, Date, "date"))
};

// The opponent of a card's sheet that is fought now.
struct PlayedPanel {
  RECORD((std::string, CharacterCd, "character"), (int, Sheet, "sheet"), (int, Number, "number"),
         (std::string, OwnerCd, "owner"))  // of the card, when it is another player's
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
         (std::vector<std::string>, Fighters, "fighters"), (std::vector<int>, BattleItems, "battleItems"),
         (bool, IsForfeited, "forfeited"),           // of the battle that is going on
         (std::string, BattleSince, "battleSince"),  // its start, in ServerDateFormat
         (std::vector<int>, BattleCampaigns, "battleCampaigns"), (std::string, Lender, "lender"),  // of a fighter in it
         (int, LentCard, "lentCard"),  // what that one is; 0: there is none
         (PlayedPanel, Panel, "panel"), (std::vector<UserTrainingModel>, Trainings, "trainings"),
         (std::vector<int>, ReadNews, "readNews"), (std::string, MoveToken, "moveToken"),
         (std::string, MoveSecret, "moveSecret"),  // for another device, until it has taken the account over
         (std::string, LastLogin, "lastLogin"),
         (std::string, Habit, "habit"))  // how a resident lives; players have none (residents.h)
};
extern template const wire::Fields& wire::FieldsOf<Account>();  // made once, in account.cpp

// Who has as much as can be counted loses nothing by getting more.
inline int Plus(int held, std::int64_t more) {
  return int(std::min<std::int64_t>(held + more, std::numeric_limits<int>::max()));
}

inline constexpr Kind<Account> Accounts{"account"};  // by the player's id

// What a player was last answered. A call that comes again, because its answer was lost, is not carried out twice.
struct LastAnswer {
  RECORD((std::string, Call, "call"), (std::string, Body, "body"),
         (std::vector<std::string>, Before, "before"))  // the calls that were answered earlier, the oldest first
};
inline constexpr Kind<LastAnswer> LastAnswers{"answer"};
