// The rules about which quests are open at a time, and for which players.
#include <gtest/gtest.h>

#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/quest/quest_rules.h"
#include "tests/master/update.h"

using QuestEnums::ClearStatus;
using TimeEnums::DOW;
using TimeEnums::Term;

namespace {

struct QuestRules : testing::Test {
  // Two series of the main story, with two stories and one; an event with two; a free quest.
  QuestRules() {
    Update({{"m_quest_series", R"([{"quest_series_id": 1001, "quest_category": 1},
                                   {"quest_series_id": 1002, "quest_category": 1},
                                   {"quest_series_id": 4001, "quest_category": 4},
                                   {"quest_series_id": 20001, "quest_category": 2, "clear_limit": 3,
                                    "clear_limit_duration": 3, "dow": 1}])"},
            {"m_quest_schedule", R"([{"id": 1, "quest_id": 1001}, {"id": 2, "quest_id": 1002},
                                     {"id": 3, "quest_id": 4001, "close_at": "20260101000000"},
                                     {"id": 4, "quest_id": 4001, "release_at": "20260110000000"},
                                     {"id": 5, "quest_id": 20001}])"},
            {"m_quest_story", R"([{"quest_story_id": 101, "quest_series_id": 1001, "story_num": 1},
                                  {"quest_story_id": 102, "quest_series_id": 1001, "story_num": 2},
                                  {"quest_story_id": 111, "quest_series_id": 1002, "story_num": 1,
                                   "player_level_for_story": 5},
                                  {"quest_story_id": 401, "quest_series_id": 4001, "story_num": 1},
                                  {"quest_story_id": 402, "quest_series_id": 4001, "story_num": 2},
                                  {"quest_story_id": 211, "quest_series_id": 20001, "story_num": 1},
                                  {"quest_story_id": 212, "quest_series_id": 20001, "story_num": 2}])"},
            {"m_quest_ep", R"([{"quest_ep_id": 1, "quest_story_id": 101, "ep_num": 1},
                               {"quest_ep_id": 2, "quest_story_id": 101, "ep_num": 2},
                               {"quest_ep_id": 3, "quest_story_id": 102, "ep_num": 1},
                               {"quest_ep_id": 4, "quest_story_id": 111, "ep_num": 1},
                               {"quest_ep_id": 41, "quest_story_id": 401, "ep_num": 1},
                               {"quest_ep_id": 42, "quest_story_id": 402, "ep_num": 1},
                               {"quest_ep_id": 21, "quest_story_id": 211, "ep_num": 1},
                               {"quest_ep_id": 22, "quest_story_id": 212, "ep_num": 1}])"}});
    At("20260111120000");  // a Sunday
  }
  void At(const char* now) { App::Get<ServerTimer>().SetServerTime(now); }
  // The records after winning these episodes in order.
  QuestRecords After(std::initializer_list<int> won, const char* date = "20260111100000") {
    QuestRecords records;
    const auto open = [&] {
      for (const QuestEpModel& episode : QuestEpisodeMap) {
        if (!RecordOf(records, episode.QuestEpId) && IsInView(records, episode))
          records.push_back(std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode.QuestEpId}));
      }
    };
    open();
    for (const int id : won) {
      const auto record = FindBy(records, &UserQuestEpisode::QuestEpId, id);
      ++record->PlayCount, ++record->ClearCount;
      record->UpdateDate = date;
      open();
    }
    return records;
  }
  App Game{{.Draws = false, .ByHand = true}};
  App::Scope Scope{Game};
};

TEST_F(QuestRules, LimitsBeginAnewWithEachTerm) {
  const struct {
    Term Term;
    const char *Won, *Now;
    bool Counts;
  } cases[] = {{Term::Hour, "20260109100000", "20260109105959", true},
               {Term::Hour, "20260109105959", "20260109110000", false},
               {Term::Hour, "20260109100000", "20260110100000", false},
               {Term::HalfDay, "20260109103000", "20260109115959", true},
               {Term::HalfDay, "20260109103000", "20260109120000", false},
               {Term::HalfDay, "20260109130000", "20260109235959", true},
               {Term::HalfDay, "20260109130000", "20260110000000", false},
               {Term::Day, "20260109000000", "20260109235959", true},
               {Term::Day, "20260109235959", "20260110000000", false},
               {Term::Week, "20260104000000", "20260110235959", true},   // from Sunday to Saturday
               {Term::Week, "20260110235959", "20260111000000", false},  // Sunday
               {Term::Expired, "20250109100000", "20260110000000", true}};
  for (const auto& [term, won, now, counts] : cases) {
    At(now);
    const QuestSeriesModel series{.ClearLimit = 3, .ClearLimitDuration = term};
    EXPECT_EQ(ClearsInTerm({.ClearCount = 2, .UpdateDate = won}, series), counts ? 2 : 0) << won << " at " << now;
  }
}

// All stories of a series share its limit. 0 means no limit.
TEST_F(QuestRules, ASeriesIsClosedAfterItsLastWin) {
  QuestSeriesModel series = QuestSeriesMap.OrFirst(20001);
  EXPECT_FALSE(IsClearLimitReached(After({21, 22}), series));
  EXPECT_TRUE(IsClearLimitReached(After({21, 22, 21}), series));
  EXPECT_FALSE(IsClearLimitReached(After({21, 22, 21}, "20260110235959"), series));
  series.ClearLimit = 0;
  EXPECT_FALSE(IsClearLimitReached(After({21, 22, 21}), series));
}

TEST_F(QuestRules, SeriesFollowTheCalendar) {
  const struct {
    const char* Now;
    int Dow;
    bool IsOpen;
  } days[] = {{"20260111000000", int(DOW::SUNDAY), true},
              {"20260111235959", int(DOW::SUNDAY), true},
              {"20260112000000", int(DOW::SUNDAY), false},
              {"20260111120000", int(DOW::WEEKDAY), false},
              {"20260112000000", int(DOW::WEEKDAY), true},
              {"20260110000000", int(DOW::WEEKEND), true},
              {"20260109235959", int(DOW::WEEKEND), false},
              {"20260113120000", int(DOW::ALL), true},
              {"20260113120000", 0, true}};
  for (const auto& [now, dow, isOpen] : days) {
    At(now);
    EXPECT_EQ(IsOnSchedule({.QuestSeriesId = 20001, .Dow = DOW(dow)}), isOpen) << now << " " << dow;
  }
  const std::pair<const char*, bool> dates[] = {
      {"20251231235959", true}, {"20260101000001", false}, {"20260109235959", false}, {"20260110000001", true}};
  for (const auto& [now, isOpen] : dates) {
    At(now);
    EXPECT_EQ(IsOnSchedule(QuestSeriesMap.OrFirst(4001)), isOpen) << now;
  }
  EXPECT_FALSE(IsOnSchedule({.QuestSeriesId = 7})) << "it has no dates at all";
}

// Screens and server use the same function.
TEST_F(QuestRules, EpisodesOpenOneAfterAnother) {
  using enum QuestRefusal;
  const struct {
    std::initializer_list<int> Won;
    int Episode, Level;
    QuestRefusal Refusal;
  } cases[] = {{{}, 1, 1, None},          {{}, 2, 1, Closed},
               {{1}, 1, 1, None},         {{1}, 2, 1, None},
               {{1}, 3, 1, Closed},       {{1, 2}, 3, 1, None},
               {{1, 2, 3}, 4, 4, Closed}, {{1, 2, 3}, 4, 5, None},
               {{}, 41, 1, None},         {{}, 42, 1, Closed},
               {{41}, 42, 1, None},       {{}, 22, 1, None},
               {{21, 21}, 22, 1, None},   {{21, 21, 22}, 21, 1, LimitReached}};
  for (const auto& one : cases) {
    EXPECT_EQ(RefusalOf(After(one.Won), QuestEpisodeMap.OrFirst(one.Episode), one.Level), one.Refusal)
        << one.Episode << " after " << one.Won.size() << " wins, level " << one.Level;
  }
  At("20260112000000");
  EXPECT_EQ(RefusalOf(After({}), QuestEpisodeMap.OrFirst(21), 1), Over);
  EXPECT_EQ(LatestMainStory(After({1, 2})), 102);
  EXPECT_EQ(LatestMainStory(After({1, 2, 3})), 111);
  EXPECT_EQ(NextStory(*QuestStoryMap.Find(102))->QuestStoryId, 111);
  EXPECT_EQ(NextStory(*QuestStoryMap.Find(111)), nullptr);
}

TEST_F(QuestRules, AStoryIsCompleteWithAllItsMedals) {
  const struct {
    int Won, Medals;
    ClearStatus Status;
  } cases[] = {{0, 0, ClearStatus::New},
               {1, 3, ClearStatus::InProgress},
               {2, 5, ClearStatus::Cleared},
               {2, 6, ClearStatus::Completed}};
  for (const auto& [won, medals, status] : cases) {
    QuestRecords records = won == 0 ? After({}) : won == 1 ? After({1}) : After({1, 2});
    for (int i = 0; i < medals; ++i)
      FindBy(records, &UserQuestEpisode::QuestEpId, 1 + i / 3)->ClearedMissions.push_back({i});
    EXPECT_EQ(StatusOf(records, 101), status) << won << " won, " << medals;
  }
}

}  // namespace
