#include "engine/base/format.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

TEST(Format, KnowsTheFormatsOfTheGame) {
  EXPECT_EQ(Format("{0} {1} {0}", 3, "枚"), "3 枚 3");
  EXPECT_EQ(Format("{0:#,0} {1:D4} {2:00}", 1234567, 42, 7), "1,234,567 0042 07");
  EXPECT_EQ(Format("{0:#,0} {1:n1} {2:F2} {3:F}", -1000, 12345.65, 1.005, 3), "-1,000 12,345.7 1.01 3.00");
  EXPECT_EQ(Format("{0:0} {1:0} {2:0}", 2.5, -2.5, 0.4), "3 -3 0");
  EXPECT_EQ(Format("{0:F1} {1:F1}", 99.95, -0.04), "100.0 0.0");
  EXPECT_EQ(Format("{0} {1:F2} {2:n1}", 0.1f, 1.005f, -1234.25f), "0.1 1.01 -1,234.3");
  EXPECT_EQ(Format("{0, 12:D12}", 123), "000000000123");
  EXPECT_EQ(Format("{{{0}}} {1} {x", 1), "{1}  {x");
  EXPECT_EQ(Markup("<b>{0}</b>{1}", "<A&B>", Markup("<i>{0}</i>", 1)).Text, "<b>&lt;A&amp;B&gt;</b><i>1</i>");
}

TEST(Format, TextsAreCutJoinedAndCounted) {
  EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_TRUE(Split("", ',').empty());
  EXPECT_EQ(Join(std::vector{3, -1, 2}, ", "), "3, -1, 2");
  EXPECT_EQ(Join(std::vector<std::string>{"", "b"}, ","), ",b");
  EXPECT_EQ(TextLength("a火😀"), 4);
  EXPECT_EQ(LettersOf("a火😀"), (std::vector<std::string_view>{"a", "火", "😀"}));
  int number = 7;
  for (const char* text : {"", "12 ", "x", "1.5", "99999999999"}) EXPECT_FALSE(ReadNumber(text, number)) << text;
  EXPECT_EQ(number, 7);
  EXPECT_TRUE(ReadNumber("-12", number));
  EXPECT_EQ(number, -12);
}

TEST(Format, NumbersTurnWholeWithoutSurprises) {
  EXPECT_EQ(ToInt(-2.9), -2);
  EXPECT_EQ(ToInt(1e20), std::numeric_limits<int>::max());
  EXPECT_EQ(ToInt(std::nan("")), 0);
}
