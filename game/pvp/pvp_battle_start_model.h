// Describes a match. The screens before it pass it to the battle:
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
  int BattleShipId = 0;  // 0: not a match of the battleship event
  MiscEnums::LeagueType LeagueType = {};
  MiscEnums::PvpBattleType PvpBattleType = {};
  MiscEnums::PvpMode PvpMode = {};
  std::string RoomId;
  PvpParticipants Player, Opponent;
  PvpParticipants::Cards PlayerCharacters, OpponentCharacters;  // the chosen fighters, in order
  int EnemyAILevelId = -1;
  std::string Background;        // empty: the default one
  std::optional<int> DeckId;     // the player's team
  std::shared_ptr<::Room> Room;  // online only
  ::Campaigns Campaigns;         // those that ran when it began
};
inline constexpr Key<PvpBattleStartModel> PvpBattleStart{"PVP_BATTLE_START"};
