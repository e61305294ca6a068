#include "game/net/base_data_model.h"

#include "game/net/user_notices.h"

template const wire::Fields& wire::FieldsOf<BaseDataModel>();
