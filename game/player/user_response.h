#pragma once

#include "game/collection/user_exchange_model.h"
#include "game/collection/user_library_model.h"
#include "game/core/diff.h"
#include "game/player/config_model.h"
#include "game/player/user_info_model.h"

struct UserCharacterModel;
struct UserDeckModel;
struct UserItemModel;
struct UserLoginBonusModel;
struct UserQuestEpisode;

// What most answers tell about the player, and what they change: the common user block. Answers with more to say derive
// from it.
struct UserResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::optional<std::vector<UserExchangeModel>>, Exchanges, "exchanges"),
            (std::optional<UserLibraryModel>, Libraries, "libraries"), (std::optional<ConfigModel>, Config, "config"),
            (std::optional<UserInfoModel>, Info, "user"),
            (std::optional<Diff<UserCharacterModel>>, Characters, "characters"),
            (std::optional<Diff<UserItemModel>>, Items, "items"),
            (std::optional<Diff<UserQuestEpisode>>, Quests, "quests"),
            (std::vector<std::shared_ptr<UserDeckModel>>, Decks, "decks"),  // all of them, or none
            (std::optional<Diff<UserCustomizeItem>>, CustomizeItems, "customizeItems"),
            (std::optional<Diff<UserLoginBonusModel>>, LoginBonuses, "loginBonus"))
};

// Made once, in user_response.cpp: it needs the tables of all records above.
extern template const wire::Fields& wire::FieldsOf<UserResponse>();

struct UserUpdateNameResponse : UserResponse {
  RECORD_OF(UserResponse, (std::string, UserName, "userName"))
};

struct UserUpdateMessageResponse : UserResponse {
  RECORD_OF(UserResponse, (std::string, Message, "message"))
};

struct UserUpdateTutorialStepResponse : UserResponse {
  RECORD_OF(UserResponse, (int, TutorialStep, "tutorialStep"))
};

struct UserUpdateFunctionTutorialFlagsResponse : UserResponse {
  RECORD_OF(UserResponse, (int, FunctionTutorialFlags, "functionTutorialFlags"))
};
