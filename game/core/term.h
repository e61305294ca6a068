// The terms of limits, which start again with each hour, half day, day, week or month.
#pragma once
#include <string_view>

#include "game/enums/time_enums.h"

// Whether the date lies in the current term. Without a term it always does.
bool IsInTerm(TimeEnums::Term term, std::string_view date);
