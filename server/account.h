// An account: everything the server stores about a player. It uses the records that are also sent.
#pragma once
#include <algorithm>
#include <limits>

#include "game/card/user_character_model.h"
#include "game/core/diff.h"
#include "game/player/config_model.h"
#include "game/player/user_deck_model.h"
#include "game/player/user_exchange_model.h"
#include "game/player/user_info_model.h"
#include "game/player/user_item_model.h"
#include "game/player/user_library_model.h"
#include "game/player/user_login_bonus_model.h"
#include "game/player/user_quest_episode.h"
#include "game/player/user_response.h"
#include "game/rewards/present_models.h"
#include "server/world.h"

// A player's progress in a mission. Date tells for which day or week it counts.
struct MissionProgress {
  RECORD((int, MissionId, "id"), (int, Count, "count"), (bool, IsReceived, "received"), (std::string, Date, "date"))
};

// The opponent of a limit break that is being fought.
struct PlayedPanel {
  RECORD((std::string, CharacterCd, "character"), (int, Sheet, "sheet"), (int, Number, "number"),
         (std::string, OwnerCd, "owner"))  // the owner of the card, if it is another player's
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
         (::Presents, Presents, "presents"),  // also the received ones, the oldest first
         (std::vector<MissionProgress>, Missions, "missions"), (int, Episode, "episode"),
         (std::vector<std::string>, Fighters, "fighters"), (std::vector<int>, BattleItems, "battleItems"),
         (bool, IsForfeited, "forfeited"),           // the current battle is lost
         (std::string, BattleSince, "battleSince"),  // its start, in ServerDateFormat
         (std::vector<int>, BattleCampaigns, "battleCampaigns"),
         (std::string, Lender, "lender"),  // the owner of the borrowed fighter
         (int, LentCard, "lentCard"),      // its card; 0: none
         (PlayedPanel, Panel, "panel"), (std::vector<UserTrainingModel>, Trainings, "trainings"),
         (std::vector<int>, ReadNews, "readNews"), (std::string, MoveToken, "moveToken"),
         (std::string, MoveSecret, "moveSecret"),  // the token of an account transfer, until it ends
         (std::string, LastLogin, "lastLogin"),
         (std::string, Habit, "habit"))  // a resident's daily routine (residents.h); empty for players
};
extern template const wire::Fields& wire::FieldsOf<Account>();  // instantiated in account.cpp

// Adds without an overflow.
inline int Plus(int held, std::int64_t more) {
  return int(std::min<std::int64_t>(held + more, std::numeric_limits<int>::max()));
}

// Returns the member's value, or a new one. An answer only has the members that were set.
template <class Optional>
auto& OrNew(Optional& member) {
  return member ? *member : member.emplace();
}

inline constexpr Kind<Account> Accounts{"account"};  // by the player's id

// The last answer to a player. A repeated call gets it again and is not carried out twice.
struct LastAnswer {
  RECORD((std::string, Call, "call"), (std::string, Body, "body"),
         (std::vector<std::string>, Before, "before"))  // ids of earlier calls, the oldest first
};
inline constexpr Kind<LastAnswer> LastAnswers{"answer"};
