// For tests with random hands: they always play the same lives, and others where --gtest_random_seed asks for them.
#pragma once
#include <gtest/gtest.h>

#include "engine/base/date.h"
#include "game/core/server_timer.h"

inline unsigned Seed() {
  return GTEST_FLAG_GET(random_seed) == 0 ? 1 : unsigned(testing::UnitTest::GetInstance()->random_seed());
}

// Whatever day it is today, a life begins on its own.
inline std::string FirstDay() {
  using namespace std::chrono;
  return FormatDate(DateTime(local_days(2026y / April / 1)) + 19h + days(Seed() % 365), ServerDateFormat);
}
