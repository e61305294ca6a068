#pragma once

namespace TimeEnums {

enum class DOW : int {
  SUNDAY = 1,
  MONDAY = 2,
  TUESDAY = 3,
  WEDNESDAY = 4,
  THURSDAY = 5,
  FRIDAY = 6,
  SATURDAY = 7,
  ALL = 8,
  WEEKDAY = 9,
  WEEKEND = 10,
};

// The period after which a limit starts again from zero.
enum class Term : int { Hour = 1, HalfDay = 2, Day = 3, Week = 4, Month = 5, Expired = 6 };

}  // namespace TimeEnums
