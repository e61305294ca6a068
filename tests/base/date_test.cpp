#include "engine/base/date.h"

#include <gtest/gtest.h>

TEST(Date, IsReadExactlyAndShownInJapanese) {
  const auto date = ParseDate("20240229235905", "yyyyMMddHHmmss");
  ASSERT_TRUE(date);
  EXPECT_EQ(FormatDate(*date, "yyyy/MM/dd（ddd）HH:mm"), "2024/02/29（木）23:59");
  EXPECT_EQ(FormatDate(*date + std::chrono::seconds(55), "yyyy年MM月dd日 HH:mm:ss 〜 "), "2024年03月01日 00:00:00 〜 ");
  EXPECT_EQ(ParseDate("2024年02月29日", "yyyy年MM月dd日"), DayOf(*date));
  for (const char* text : {"", "2024022923590", "202402292359051", "20230229000000", "20241301000000", "20240101240000",
                           "2024010100 000", "2024-1-1000000", "2024010100000x"}) {
    EXPECT_FALSE(ParseDate(text, "yyyyMMddHHmmss")) << text;
  }
}
