#pragma once

#include "game/player/user_response.h"

// The items that pay for it.
struct ItemSet {
  RECORD((int, ItemId, "item_id"), (int, Count, "count"))
};

// How raising the skills of a card went. Flags are 1 when they hold.
struct UserSkillFortifyModel : UserResponse {
  RECORD_OF(UserResponse, (int, AlreadyMaxedBefore, "alreadyMaxedBefore"), (int, IsSucceeded, "isSucceeded"),
            (int, IncreasedLevel, "increasedLevel"), (int, IsLimitBreakPanelUpdated, "isLimitBreakPanelUpdated"),
            (int, IsSkillBonusReleased, "isSkillBonusReleased"))
};
