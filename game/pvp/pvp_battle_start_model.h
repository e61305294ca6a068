// A match against another player or the computer, as the battle screen is given it.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/enums/misc_enums.h"
#include "game/pvp/pvp_participants.h"
#include "game/rewards/campaigns.h"

class Room;

struct PvpBattleStartModel {
  std::string UserCd;
  int BattleShipId = 0;  // above 0 in a battleship's matches only
  MiscEnums::LeagueType LeagueType = {};
  MiscEnums::PvpBattleType PvpBattleType = {};
  MiscEnums::PvpMode PvpMode = {};
  std::string RoomId;
  PvpParticipants Player, Opponent;
  PvpParticipants::Cards PlayerCharacters, OpponentCharacters;  // the fighters, in order
  int EnemyAILevelId = -1;
  std::string Background;        // empty: the battle chooses it
  std::optional<int> DeckId;     // that the player fights with
  std::shared_ptr<::Room> Room;  // online only
  ::Campaigns Campaigns;         // that ran when it began

  // The league whose event strengthens the cards: that of the match, else the S league. Friends fight without one.
  MiscEnums::LeagueType EventLeague() const {
    const bool isAmongFriends = PvpBattleType == MiscEnums::PvpBattleType::Online && BattleShipId == 0;
    return LeagueType != MiscEnums::LeagueType::None || isAmongFriends ? LeagueType : MiscEnums::LeagueType::SLeague;
  }
};
