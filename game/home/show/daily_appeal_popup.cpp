#include "game/home/show/daily_appeal_popup.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/core/preference.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/gui/popup_samples.h"
#include "game/master/queries.h"
#include "game/player/sample_data.h"
#include "game/quest/quest_rules.h"

namespace {

constexpr int SecondsOfDay = 86400;

Preference<std::string> Watched(const PopupAppealModel& appeal) {
  return Preference<std::string>(Format("PopupAppealWatchDatetime_key_{0}", appeal.Id));
}

// Posters are shown once a day, those for an event only while it runs.
bool IsDue(const PopupAppealModel& appeal) {
  const QuestSeriesModel* series = QuestSeriesMap.Find(appeal.TransitionId);
  const bool isForEvent = appeal.Transition == TransitionEnums::TransitionTo::EventQuest;
  if (isForEvent && series && !IsOnSchedule(*series)) return false;
  const std::string last = Watched(appeal).Get();
  const int past = last.empty() ? SecondsOfDay : App::Get<ServerTimer>().GetElapsedTime(last);
  return past < 0 || past >= SecondsOfDay;  // below 0 after the server's clock was set back
}

}  // namespace

std::vector<const PopupAppealModel*> GetNeedDailySortedAppeals() {
  auto appeals = LiveRows(PopupAppealMasters);
  std::erase_if(appeals, [](const auto* appeal) { return !IsDue(*appeal); });
  std::ranges::sort(appeals, std::greater(), &PopupAppealModel::Id);
  return appeals;
}

Task<> ShowDailyAppealsIfNeeded() {
  auto appeals = GetNeedDailySortedAppeals();
  if (!appeals.empty()) co_await Open<DailyAppealPopup>(std::move(appeals));
}

void DailyAppealPopup::Created() {
  Options.AnimatesOpening = Options.AnimatesClosing = Options.TapCloses = false;
  transitionButton.OnClick([this] { Follow(); });
  nextStepButton.OnClick([this] { StepNext(); });
}

void DailyAppealPopup::Fill(std::vector<const PopupAppealModel*> appeals) {
  _appeals.assign(appeals.begin(), appeals.end());
  transitionButton.Face().Load(_appeals.front()->Asset);
}

// A tap at the moment when it appears was meant for home. Other windows take none either while they open.
Task<> DailyAppealPopup::Appear() {
  const InputBlock block;
  co_await ShowWhole(*this);
  co_await Seconds(0.3f);
}

void DailyAppealPopup::StepNext() {
  Watched(*_appeals.front()).Set(App::Get<ServerTimer>().ToString());
  if (_appeals.size() == 1) return Close();
  _appeals.pop_front();
  transitionButton.Face().Load(_appeals.front()->Asset);
}

// Follows the poster's link. The remaining posters are shown another time.
void DailyAppealPopup::Follow() {
  const PopupAppealModel& appeal = *_appeals.front();
  if (int(appeal.Transition) < 1 || appeal.TransitionId < 1) return StepNext();
  Watched(appeal).Set(App::Get<ServerTimer>().ToString());
  TransitTo(appeal.Transition, appeal.TransitionId);
}

extern constexpr PopupSamples DailyAppealSamples = {
    {"DailyAppealPopup",
     [](PopupManager& by) { by.Run(by.Open<DailyAppealPopup>(std::vector{FirstOf(PopupAppealMasters)})); }, true}};
