#include "game/player/user_response.h"

template const wire::Fields& wire::FieldsOf<UserResponse>();
