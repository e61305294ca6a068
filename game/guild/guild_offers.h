// Members who want help with a fight, and the way there.
#pragma once
#include "game/core/handover.h"
#include "game/gui/popup_manager.h"

// Set by whoever comes back from such a fight: the list opens again.
inline constexpr Key<bool> FromGuildSupport{"INGAME_TO_GUILD_OFFER"};

Task<> OpenGuildOffers();
