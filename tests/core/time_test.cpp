#include <gtest/gtest.h>

#include <functional>

#include "engine/base/log.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"

namespace {

class ServerTime : public testing::Test {
 protected:
  App app{{.Draws = false, .ByHand = true}};
  App::Scope scope{app};
  ServerTimer& timer = App::Get<ServerTimer>();
};

TEST_F(ServerTime, GoesOnFromTheLastAnswer) {
  timer.SetServerTime("20240131235959");
  for (int i = 0; i < 75; ++i) app.Step(1 / 30.0f);
  EXPECT_EQ(timer.ToString("yyyy/MM/dd HH:mm:ss"), "2024/02/01 00:00:01");
  EXPECT_EQ(timer.GetServerTimeNowUnixTime(), 1706713202);  // 15:00 in Greenwich, to the nearest second
}

TEST_F(ServerTime, HasTextsForWhatIsLeftAndWhatHasPassed) {
  const std::string none;
  const struct {
    const char* Now;
    std::function<std::string()> Text;
    std::string Expected;
  } cases[] = {
      {"20240110120000", [&] { return timer.GetRemainderString("20240113115959"); }, "あと2日"},
      {"20240110120000", [&] { return timer.GetRemainderString("20240110120030"); }, "あと0分"},
      {"20240110120000", [&] { return timer.GetRemainderString("20240110115959"); }, none},
      {"20240110120000", [&] { return timer.GetRemainderString("235959", false); }, "あと11時間"},
      {"20240110120000", [&] { return timer.GetNextRemainderString("20240110120030"); }, "開始まで30秒"},
      {"20240110235900", [&] { return timer.GetRestNextLineTimeString(); }, "あと1分"},
      {"20240110120000", [&] { return timer.GetTimeSpanString(*ParseDate("20240109115959", "yyyyMMddHHmmss")); },
       "1日前"},
      {"20240110120000", [] { return DefineDateToString("20240110120000"); }, "0分前"},
      {"20240110135959", [] { return DefineDateToString("20240110120000"); }, "119分前"},
      {"20240110140000", [] { return DefineDateToString("20240110120000"); }, "2時間前"},
      {"20240111125959", [] { return DefineDateToString("20240110120000"); }, "24時間前"},
      {"20240111130000", [] { return DefineDateToString("20240110120000"); }, "1日前"},
      {"20240110115959", [] { return DefineDateToString("20240110120000"); }, "-"},
      {"20240110120000", [] { return DefineDateToString(""); }, "-"},
      {"20240110120000", [] { return ConvertToDisplayDateTime("202401310905"); }, "2024/01/31 09:05"},
      {"20240110120000", [] { return ConvertToDayAndTime(""); }, none},
  };
  for (const auto& [now, text, expected] : cases) {
    timer.SetServerTime(now);
    EXPECT_EQ(text(), expected) << now;
  }
}

TEST_F(ServerTime, KnowsWhatIsOpenNow) {
  const auto date = [](const char* text) { return *ParseDate(text, "yyyyMMddHHmmss"); };
  const struct {
    const char* Now;
    std::function<bool()> Test;
    bool Expected;
  } cases[] = {
      // The ends of a period belong to it for the server's dates, but not for the master data's.
      {"20240110120000", [&] { return timer.IsValidityDateTime("20240110120000", "20240110120000"); }, true},
      {"20240110120000", [&] { return timer.IsValidityDateTime("20240110120001", ""); }, false},
      {"20240110120000", [&] { return timer.IsValidityTime("090000", "115959"); }, false},
      {"20240110120000", [] { return IsWithinDuration("20240110120000", ""); }, false},
      {"20240110120001", [] { return IsWithinDuration("20240110120000", "20240110120002"); }, true},
      {"20240110120002", [] { return IsWithinDuration("20240110120000", "20240110120002"); }, false},
      {"20240110120000", [] { return IsWithinDuration("", ""); }, true},
      // Limits that start again.
      {"20240110120000", [&] { return timer.IsOverHalfDay(date("20240110115959")); }, true},
      {"20240110235959", [&] { return timer.IsOverHalfDay(date("20240110120000")); }, false},
      {"20240110000000", [&] { return timer.IsOverHalfDay(date("20240109235959")); }, true},
      {"20240114000000", [&] { return timer.IsSameWeek(date("20240113235959")); }, false},  // a Sunday
      {"20240120235959", [&] { return timer.IsSameWeek(date("20240114000000")); }, true},
      {"20250110120000", [&] { return timer.IsSameMonth(date("20240110120000")); }, false},
      {"20240111115959", [] { return IsTargetTimeWithinSameDay("2024/01/10 12:00:00", "yyyy/MM/dd HH:mm:ss"); }, true},
      {"20240111120000", [] { return IsTargetTimeWithinSameDay("20240110120000", ServerDateFormat); }, false},
      {"20240111120000", [] { return IsTargetTimeWithinSameDay("", ServerDateFormat); }, false},
      {"20240111120000", [] { return PassedDays("20240110120000", 1); }, true},
      // The 14th is a Sunday. For the master data, WEEKDAY includes it.
      {"20240114120000", [] { return CheckDowCorrect(TimeEnums::DOW::SUNDAY); }, true},
      {"20240114120000", [] { return CheckDowCorrect(TimeEnums::DOW::WEEKEND); }, true},
      {"20240114120000", [] { return CheckDowCorrect(TimeEnums::DOW::WEEKDAY); }, true},
      {"20240115120000", [] { return CheckDowCorrect(TimeEnums::DOW::WEEKEND); }, false},
  };
  for (int row = 0; const auto& [now, test, expected] : cases) {
    timer.SetServerTime(now);
    EXPECT_EQ(test(), expected) << "row " << row;
    ++row;
  }
}

TEST_F(ServerTime, MeasuresWhatIsLeft) {
  using namespace std::chrono;
  timer.SetServerTime("20240131230000");
  EXPECT_EQ(timer.GetRestTime("20240201010000"), hours(2));
  EXPECT_EQ(timer.GetRestTime("20240131225959"), Span(0));
  EXPECT_EQ(timer.GetRestNextMonthLineTime(), hours(1));
  EXPECT_EQ(timer.GetElapsedTime("20240131230130"), -90);
  EXPECT_EQ(timer.GetRemainderSec("230130"), 90);
  EXPECT_EQ(DefineGivenDayUntil("20240203040000"), 2);
  EXPECT_EQ(DefineGivenHourUntil("20240203040000"), 5);

  Log::Capture log;
  EXPECT_EQ(timer.GetRestTime("2024-02-01"), Span(0));  // a damaged date is logged, and does not stop the game
  EXPECT_NE(log.Text().find("2024-02-01"), std::string::npos);
}

TEST(DisplayTexts, WriteSecondsAndNumbers) {
  const std::pair<std::string, const char*> cases[] = {
      {GetCountDownReaminderTime(3725), "残り：1時間02分05秒"},
      {GetCountDownReaminderTime(90000), "残り：25時間00分00秒"},
      {GetCountDownReaminderTime(65), "残り：1分05秒"},
      {GetCountDownReaminderTime(-5), "残り：0秒"},
      {GetLimitTime(59), "あと59秒"},
      {GetLimitTime(60), "あと1分"},
      {GetLimitTime(86400), "あと1日"},
      {GetRemainTime(90061), "25:01:01"},
      {GetStringDateAndTimeFromMinutes(1500), "1:00:00"},
      {ConvertCountToStringLimitDigits(99, 2), "99"},
      {ConvertCountToStringLimitDigits(100, 2), "99+"},
      {ToCurrencyString(1234567), "1,234,567"},
      {ToItemDisplayString(9999), "x9999"},
      {ToItemDisplayString(19999), "x1万"},
      {ToLargeDisplayString(99999999), "9999万"},
      {ToLargeDisplayString(123456789), "1億"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

}  // namespace
