// One side of a match: who it is, whom it could send into the fight, and how its team stands.
//
// Before a match the player's own side comes from the player's record. Once two have met, the room tells of both; of a
// resident the game server does. Their cards are then complete in themselves: `Setup` ties them to their own links and
// collection, never to what this player owns.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/card/target_groups.h"
#include "game/deck/lineup.h"
#include "game/player/pvp_records.h"
#include "game/player/user_library_model.h"

struct UserModel;

struct PvpParticipants {
  using Card = std::shared_ptr<UserCharacterModel>;
  using Cards = std::vector<Card>;
  RECORD((std::string, UserCd, "userCd"), (std::string, UserName, "userName"), (int, Level, "level"),
         (Card, FavoriteCharacter, "favoriteCharacter"),
         (Cards, OrganizableCharacters, "organizableCharacters"),               // who may be chosen to fight
         (std::vector<std::string>, SelectCharacterCds, "selectCharacterCds"),  // whom a resident has chosen
         (int, AchievementId, "achievementId"), (std::string, GuildName, "guildName"),
         (Cards, Characters, "characters"),  // linked ones too
         (std::vector<UserDeckSlotModel>, Slots, "deckSlots"),
         (std::vector<UserLibrarySecretCard>, SecretCards, "secretCards"),
         (std::optional<UserLeagueModel>, League, "league"), (int, Rank, "rank"))  // below 1: none

  int Id = 0;  // in its room, 1 or 2
  std::string AchievementName;
  TargetGroupContext Limits;  // whom the present event of the league asks for

  // The player's own side: for a league, for a battleship, and with cards that everybody may use.
  static PvpParticipants CreateFrom(const UserModel& user, MiscEnums::LeagueType league);
  static PvpParticipants CreateFrom(const UserModel& user, int rank);
  static PvpParticipants CreateFrom(const UserModel& user, Cards organizable);

  void Setup();
  Lineup Team() const;  // of the cards that this side holds
  // Those with these codes, in this order. A code without a card gives none.
  Cards Chosen(const std::vector<std::string>& characterCds) const;
};

// As the room sends a side. A message without what every side must have tells nothing.
std::string ToRoomJson(const std::vector<PvpParticipants>& sides);
std::vector<PvpParticipants> ParticipantsFromRoom(std::string_view json);

// The cards of the exhibition matches, the same for everybody: the player's and the computer's.
PvpParticipants::Cards ExhibitionCards(bool isPlayable);
