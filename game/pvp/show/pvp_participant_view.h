// One side of a match on its sheet of paper: name, grade, what it has won, and its team.
#pragma once
#include "game/icons/character_icon.h"
#include "game/icons/league_grade_icon.h"
#include "game/pvp/pvp_participants.h"

class PvpParticipantView : public Node {
  PARTS(LeagueGradeIcon, grade)
  PARTS(Image, duel)  // in its place where no league is
  PARTS(Text, achievementName, userName, guildName, level, ranking, record)
  PARTS(Many<CharacterIcon>, characters)

 public:
  void SetParticipant(const PvpParticipants& participant);
};

// Whom it shows, in the corner above the doll.
class FavoriteView : public Node {
  PARTS(Image, rarity, attribute)
  PARTS(Text, nickName, characterName)

 public:
  void SetCharacter(const UserCharacterModel& card);
};
class RightFavoriteView : public FavoriteView {};  // the same, mirrored
