#pragma once

#include "game/deck/user_deck_model.h"
#include "game/master/tutorial_enums.h"
#include "game/player/user_response.h"
#include "game/rewards/user_item_model.h"

// What the client holds of the signed-in player. Cards and items are absent until they were loaded once.
struct UserModel {
  std::optional<UserInfoModel> Info;
  Held<UserCharacterModel> Characters;
  Held<UserItemModel> Items;
  std::vector<std::shared_ptr<UserDeckModel>> Decks;  // by DeckId

  std::shared_ptr<UserCharacterModel> GetCharacter(std::string_view objectCd) const;  // or null
  std::shared_ptr<UserDeckModel> GetLeagueDeck(MiscEnums::LeagueType league) const;
  std::shared_ptr<UserDeckModel> GetBattleShipDeck() const;
  bool IsFinishedTutorial() const { return Info && Info->TutorialStep == TutorialConst::FinishStep; }
  bool IsFinishedFunctionTutorial(TutorialConst::Flags flags) const {
    return Info && (Info->FunctionTutorialStep & int(flags)) == int(flags);
  }
};
