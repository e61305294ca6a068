#pragma once

#include "game/net/base_data_model.h"

template <class T>
struct Diff;
struct ConfigModel;
struct UserCharacterModel;
struct UserCustomizeItem;
struct UserDeckModel;
struct UserExchangeModel;
struct UserInfoModel;
struct UserItemModel;
struct UserLibraryModel;
struct UserLoginBonusModel;
struct UserQuestEpisode;

// The members that most answers have in common: changes of the player's data. Answers with further members derive from
// it.
struct UserResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (HeapOptional<std::vector<UserExchangeModel>>, Exchanges, "exchanges"),
            (HeapOptional<UserLibraryModel>, Libraries, "libraries"), (HeapOptional<ConfigModel>, Config, "config"),
            (HeapOptional<UserInfoModel>, Info, "user"),
            (HeapOptional<Diff<UserCharacterModel>>, Characters, "characters"),
            (HeapOptional<Diff<UserItemModel>>, Items, "items"),
            (HeapOptional<Diff<UserQuestEpisode>>, Quests, "quests"),
            (std::vector<std::shared_ptr<UserDeckModel>>, Decks, "decks"),  // all of them, or none
            (HeapOptional<Diff<UserCustomizeItem>>, CustomizeItems, "customizeItems"),
            (HeapOptional<Diff<UserLoginBonusModel>>, LoginBonuses, "loginBonus"))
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
