// One side of a match: the player, the cards that may fight, and the team with its links.
//
// Before a match the player's own side is made from the player's record. During it both sides come from the match's
// room or, against a resident, from the game server. `Setup` then finds the cards that may fight, and gives all cards
// the bonus of their owner's collection, never that of this player.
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
         (std::vector<std::string>, SelectCharacterCds, "selectCharacterCds"),  // a resident's fighters
         (int, AchievementId, "achievementId"), (std::string, GuildName, "guildName"),
         (Cards, Characters, "characters"),  // linked ones too
         (std::vector<UserDeckSlotModel>, Slots, "deckSlots"),
         (std::vector<UserLibrarySecretCard>, SecretCards, "secretCards"),
         (std::optional<UserLeagueModel>, League, "league"), (int, Rank, "rank"))  // below 1: none

  int Id = 0;  // in its room, 1 or 2
  std::string AchievementName;
  TargetGroupContext Limits;  // the cards that the league's event asks for

  // The player's own side: for a league, for the battleship, and for an exhibition match with its cards.
  static PvpParticipants CreateFrom(const UserModel& user, MiscEnums::LeagueType league);
  static PvpParticipants CreateFrom(const UserModel& user, int rank);
  static PvpParticipants CreateFrom(const UserModel& user, Cards organizable);

  void Setup();
  void Limit(MiscEnums::LeagueType league);  // to the cards that the league's event allows
  Lineup Team() const;                       // with this side's own cards
  // The cards with these codes, in this order. An unknown code gives null.
  Cards Chosen(const std::vector<std::string>& characterCds) const;
};

// The sides as the room sends them. A message that lacks a required member gives no sides.
std::string ToRoomJson(const std::vector<PvpParticipants>& sides);
std::vector<PvpParticipants> ParticipantsFromRoom(std::string_view json);

// The fixed cards of the exhibition matches: the player's or the computer's.
PvpParticipants::Cards ExhibitionCards(bool isPlayable);
