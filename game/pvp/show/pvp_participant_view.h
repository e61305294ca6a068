// The panel of one side of a match: name, grade, wins and losses, and team.
#pragma once
#include "game/icons/character_icon.h"
#include "game/icons/league_grade_icon.h"
#include "game/pvp/pvp_participants.h"

class PvpParticipantView : public Node {
  PARTS(LeagueGradeIcon, grade)
  PARTS(Image, duel)  // in place of the grade where there is no league
  PARTS(Text, achievementName, userName, guildName, level, ranking, record)
  PARTS(Many<CharacterIcon>, characters)

 public:
  void SetParticipant(const PvpParticipants& participant);
};

// The name of a card, in the corner above its doll.
class FavoriteView : public Node {
  PARTS(Image, rarity, attribute)
  PARTS(Text, nickName, characterName)

 public:
  void SetCharacter(const UserCharacterModel& card);
};
class RightFavoriteView : public FavoriteView {};  // the same, mirrored
