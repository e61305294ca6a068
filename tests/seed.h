// Random tests use the same seed in each run, unless --gtest_random_seed gives another one.
#pragma once
#include <gtest/gtest.h>

#include "engine/base/date.h"
#include "game/core/server_timer.h"

inline unsigned Seed() {
  return GTEST_FLAG_GET(random_seed) == 0 ? 1 : unsigned(testing::UnitTest::GetInstance()->random_seed());
}

// The date on which a random test starts. It depends only on the seed.
inline std::string FirstDay() {
  using namespace std::chrono;
  return FormatDate(DateTime(local_days(2026y / April / 1)) + 19h + days(Seed() % 365), ServerDateFormat);
}
