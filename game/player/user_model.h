#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/heap_optional.h"
#include "game/enums/misc_enums.h"
#include "game/enums/tutorial_enums.h"

struct UserCharacterModel;
struct UserDeckModel;
struct UserInfoModel;
struct UserItemModel;

// The client's record of the signed-in player. Cards and items are absent until they were loaded once.
struct UserModel {
  HeapOptional<UserInfoModel> Info;
  std::optional<std::vector<std::shared_ptr<UserCharacterModel>>> Characters;
  std::optional<std::vector<std::shared_ptr<UserItemModel>>> Items;
  std::vector<std::shared_ptr<UserDeckModel>> Decks;  // by DeckId

  // Members of Info. While that is absent, they return the values of a new player.
  std::string UserId() const;
  std::string UserName() const;
  std::string FavoriteCharacterCd() const;
  int Level() const;
  int Exp() const;
  int AchievementId() const;
  int TutorialStep() const;
  int CmCount() const;
  std::int64_t Gold() const;
  std::int64_t FreeGem() const;
  std::int64_t PaidGem() const;
  std::int64_t TotalGem() const;

  std::shared_ptr<UserCharacterModel> GetCharacter(std::string_view objectCd) const;  // or null
  // The members of a team in their order, without its empty places.
  std::vector<std::shared_ptr<UserCharacterModel>> MembersOf(const UserDeckModel& deck) const;
  std::shared_ptr<UserDeckModel> GetLeagueDeck(MiscEnums::LeagueType league) const;
  std::shared_ptr<UserDeckModel> GetBattleShipDeck() const;
  bool IsFinishedTutorial() const;
  bool IsFinishedFunctionTutorial(TutorialConst::Flags flags) const;
};
