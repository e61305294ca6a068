// What is said in the player's guild.
#pragma once
#include "engine/scene/parts.h"

class GuildChatView : public Node {};
