// What the screens before a match hand to the battle:
//
//   PvpBattleStart.Set(std::move(model));
//   InGameMode.Set(&BattleMode::Make<InGamePvpController>);   // against another player: the model has a room
//   Go(SceneNames::InGame);
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/core/handover.h"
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
};
inline constexpr Key<PvpBattleStartModel> PvpBattleStart{"PVP_BATTLE_START"};
