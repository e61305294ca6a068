// For tests with random hands: they always play the same lives, and others where --gtest_random_seed asks for them.
#pragma once
#include <gtest/gtest.h>

inline unsigned Seed() {
  return GTEST_FLAG_GET(random_seed) == 0 ? 1 : unsigned(testing::UnitTest::GetInstance()->random_seed());
}
