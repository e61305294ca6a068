// The texts for dates, counts and ranks. The set is complete: no screen shows some of them at present.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "game/enums/time_enums.h"

std::string ConvertToDisplayDateTime(std::string_view date);  // 2024/01/31 10:00; empty for an empty date
std::string ConvertToDayAndTime(std::string_view date);       // 01/31 10:00
std::string DefineDateToString(std::string_view date);        // how long ago: 119分前, 2時間前, 3日前; "-" when unknown
int DefineGivenDayUntil(std::string_view closeAt);            // whole days; -1 for an empty date
int DefineGivenHourUntil(std::string_view closeAt);           // the hours beyond the whole days

// Whether an entry of the master data is live. Its first and its last instant do not count.
bool IsWithinDuration(std::string_view releaseAt, std::string_view closeAt);
template <class Row>
bool IsLive(const Row& row) {
  return IsWithinDuration(row.ReleaseAt, row.CloseAt);
}
bool CheckDowCorrect(TimeEnums::DOW day);  // whether it is such a day today
bool PassedDays(std::string_view date, int days);
bool IsTargetTimeWithinSameDay(std::string_view date, std::string_view format);  // 24 hours have not passed since

// Breaks the text into lines of at most so many letters, where a reader would pause.
std::string InLines(std::string_view text, int letters);
std::string SentenceByLine(std::string words);
std::string Shorten(std::string_view text, int letters);             // 長い旅のはじ…
std::string ConvertCountToStringLimitDigits(int value, int digits);  // 999+
std::string ToCurrencyString(std::int64_t value);                    // 1,234,567
std::string ToItemDisplayString(std::int64_t value);                 // x9999, x1万
std::string ToCountDisplayString(int value);                         // x3
std::string ToLargeDisplayString(std::int64_t value);                // 9999万, 1億
std::string ToLevelString(int value);
std::string ToRankingString(int value);  // 第3位
