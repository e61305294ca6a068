#include "server/allowance.h"

#include <gtest/gtest.h>

namespace {

TEST(Allowance, ComesBackWithTimeToEachSender) {
  Allowance allowance(3, std::chrono::seconds(10));
  const auto taken = [&](const char* sender, std::int64_t now) {
    int count = 0;
    while (allowance.Take(sender, now)) ++count;
    return count;
  };
  EXPECT_EQ(taken("a", 1000), 3);
  EXPECT_EQ(taken("b", 1000), 3) << "another one is not affected";
  EXPECT_EQ(taken("a", 1019), 1);
  EXPECT_EQ(taken("a", 100000), 3);
  EXPECT_EQ(taken("a", 500), 0) << "the clock was set back";
  EXPECT_EQ(taken("a", 510), 1);
}

}  // namespace
