// The cards in a quest battle, as they are sent to the server.
#pragma once
#include <optional>
#include <string>

#include "engine/base/record.h"
#include "game/enums/quest_enums.h"

// The card belongs to another player.
struct Reinforcement {
  RECORD((std::string, PlayerCd, "playerCd"), (QuestEnums::PlayerStatus, PlayerStatus, "isFriend"))
};
struct Participant {
  RECORD((std::string, CharacterCd, "characterCd"), (int, Order, "order"),
         (std::optional<::Reinforcement>, Reinforcement, "reinforcement"))
};
