// One side of a match: the player, the cards that may fight, and the team.
//
// Before a match the player's own side comes from the player's record. Later the room sends both sides, or the game
// server that of a resident. `Setup` connects their cards to the links and the collection that came with them, never to
// what this player owns.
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
         (Cards, OrganizableCharacters, "organizableCharacters"),               // that may be chosen to fight
         (std::vector<std::string>, SelectCharacterCds, "selectCharacterCds"),  // a resident's choice
         (int, AchievementId, "achievementId"), (std::string, GuildName, "guildName"),
         (Cards, Characters, "characters"),  // with the linked ones
         (std::vector<UserDeckSlotModel>, Slots, "deckSlots"),
         (std::vector<UserLibrarySecretCard>, SecretCards, "secretCards"),
         (std::optional<UserLeagueModel>, League, "league"), (int, Rank, "rank"))  // below 1: none

  int Id = 0;  // in its room, 1 or 2
  std::string AchievementName;
  TargetGroupContext Limits;  // of the league's current event

  // The player's own side for a league, for the battleship event, and with the cards of exhibition matches.
  static PvpParticipants CreateFrom(const UserModel& user, MiscEnums::LeagueType league);
  static PvpParticipants CreateFrom(const UserModel& user, int rank);
  static PvpParticipants CreateFrom(const UserModel& user, Cards organizable);

  void Setup();
  Lineup Team() const;  // of this side's cards
  // The cards with these codes, in this order. Null for an unknown code.
  Cards Chosen(const std::vector<std::string>& characterCds) const;
};

// Reads and writes the sides as the room sends them. A message that lacks required members gives none.
std::string ToRoomJson(const std::vector<PvpParticipants>& sides);
std::vector<PvpParticipants> ParticipantsFromRoom(std::string_view json);

// The cards of exhibition matches: the player's, the same for all players, and the computer's.
PvpParticipants::Cards ExhibitionCards(bool isPlayable);
