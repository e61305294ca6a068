#include "game/net/base_data_model.h"

template const wire::Fields& wire::FieldsOf<BaseDataModel>();
