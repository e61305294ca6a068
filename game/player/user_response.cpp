#include "game/player/user_response.h"

#include "game/card/user_character_model.h"
#include "game/core/diff.h"
#include "game/player/config_model.h"
#include "game/player/user_deck_model.h"
#include "game/player/user_exchange_model.h"
#include "game/player/user_info_model.h"
#include "game/player/user_item_model.h"
#include "game/player/user_library_model.h"
#include "game/player/user_login_bonus_model.h"
#include "game/player/user_quest_episode.h"

template const wire::Fields& wire::FieldsOf<UserInfoModel>();
template const wire::Fields& wire::FieldsOf<UserResponse>();
