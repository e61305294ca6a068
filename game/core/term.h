// Limits that begin anew with each hour, half day, day, week or month.
#pragma once
#include <string_view>

#include "game/enums/time_enums.h"

// Whether something of that date still counts. What has no such term counts for good.
bool IsInTerm(TimeEnums::Term term, std::string_view date);
