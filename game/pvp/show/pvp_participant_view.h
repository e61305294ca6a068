// Shows one side of a match: name, grade, results and team.
#pragma once
#include "game/icons/character_icon.h"
#include "game/icons/league_grade_icon.h"
#include "game/pvp/pvp_participants.h"

class PvpParticipantView : public Node {
  PARTS(LeagueGradeIcon, grade)
  PARTS(Image, duel)  // replaces the grade outside of the leagues
  PARTS(Text, achievementName, userName, guildName, level, ranking, record)
  PARTS(Many<CharacterIcon>, characters)

 public:
  void SetParticipant(const PvpParticipants& participant);
};

// Names the character, in the corner above the doll.
class FavoriteView : public Node {
  PARTS(Image, rarity, attribute)
  PARTS(Text, nickName, characterName)

 public:
  void SetCharacter(const UserCharacterModel& card);
};
class RightFavoriteView : public FavoriteView {};  // the same, mirrored
