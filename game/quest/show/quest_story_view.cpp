#include "game/quest/show/quest_story_view.h"

#include <algorithm>
#include <cmath>

#include "game/assets/sound_manager.h"
#include "game/core/constants.h"
#include "game/core/handover.h"
#include "game/core/upward.h"
#include "game/gui/screen_facts.h"
#include "game/quest/quest_looks.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_screens.h"
#include "game/rewards/show/campaign_popups.h"

namespace {

constexpr float PageWidth = 298, CardWidth = 412, GlideSeconds = 0.3f;
constexpr float SmallerAside = 0.22f, DarkerAside = 0.5f;

// The main series that are in view. `count` is set to the number of all main series.
std::vector<const QuestSeriesModel*> MainSeries(int& count) {
  std::vector<const QuestSeriesModel*> all;
  count = 0;
  const QuestRecords& records = App::Get<QuestManager>().Records();
  for (const QuestSeriesModel& series : QuestSeriesMap) {
    if (series.QuestCategory != QuestEnums::Category::MainStory) continue;
    ++count;
    const bool isInView = std::ranges::any_of(
        records, [&](const auto& record) { return SeriesOf(record->QuestEpId).QuestSeriesId == series.QuestSeriesId; });
    if (isInView && IsOnSchedule(series)) all.push_back(&series);
  }
  std::ranges::sort(all, {}, &QuestSeriesModel::QuestSeriesId);
  return all;
}

}  // namespace

void SeriesListItem::UpdateItem(const QuestSeriesModel& series, const MarkedText& below) {
  theatre.Load("theatre/" + LandscapeOf(series));
  const auto people = CastOf(series);
  for (std::size_t i = 0; i < cast.size(); ++i) {
    constexpr std::string_view poses[] = {"point", "raise", "stand"};
    // The leading character is in the middle, in front of the others.
    const bool leads = i + 1 == cast.size();
    const std::size_t at = leads ? people.size() - 1 : i;
    const bool isThere = leads ? !people.empty() : i + 1 < people.size();
    cast[i].Show(isThere);
    if (isThere) cast[i].Load(Format("figure/{0}/{1}", people[at], poses[i % std::size(poses)]));
  }
  title.Set(series.QuestSeriesName);
  count.Set(below);
  _series = &series;
  ShowCampaign();
}

void SeriesListItem::ShowCampaign() { campaign.Show(!CampaignsOf(*_series).empty()); }

void SeriesListItem::Stand(float distance) {
  const float aside = std::min(std::abs(distance), 1.0f);
  Motion.Scale = {1 - SmallerAside * aside, 1 - SmallerAside * aside};
  dim.Motion.Alpha = DarkerAside * aside;
}

Task<> SeriesListItem::Hop() {
  co_await Tween(0.36f, Ease::Linear, [this](float t) {
    for (Image& one : cast) one.Motion.Offset.Y = -22 * std::sin(t * 3.1416f);
  });
}

void SeriesListView::SetSeries(const std::vector<const QuestSeriesModel*>& series, int all) {
  for (SeriesListItem* item : std::exchange(_items, {})) item->Destroy();
  _front = -1;
  for (const QuestSeriesModel* one : series) {
    _items.push_back(&Content().Add<SeriesListItem>());
    _items.back()->UpdateItem(*one, Markup("{0}<size=62%>/{1}</size>", _items.size(), all));
  }
  Relayout();
}

void SeriesListView::ShowCampaigns() {
  for (SeriesListItem* item : _items) item->ShowCampaign();
}

void SeriesListView::ArrangeChildren() {
  Content().Rules.Children = Flow::Stack;
  for (std::size_t i = 0; i < _items.size(); ++i) {
    BoxRules& rules = _items[i]->Rules;
    rules.AlignX = rules.AlignY = Side::Start;
    rules.AtX = {Length::Units, (Box().W - CardWidth) / 2 + float(i) * PageWidth};
  }
  const float length = Box().W + std::max(0.0f, float(_items.size()) - 1) * PageWidth;
  Put(Content(), {0, 0, length, Box().H});
  SetLength(length);
  if (const int first = std::exchange(_first, -1); first >= 0) MoveTo(float(first) * PageWidth);
}

int SeriesListView::PageAt(float offset) const {
  return std::clamp(int(std::lround(offset / PageWidth)), 0, std::max(0, int(_items.size()) - 1));
}

// A flick moves one page at most.
float SeriesListView::SnapTo(float offset) {
  const int page = int(std::lround(offset / PageWidth));
  return float(_grabbed ? std::clamp(page, *_grabbed - 1, *_grabbed + 1) : page) * PageWidth;
}

void SeriesListView::DragBegan(const Touch& touch) {
  _grabbed = Current();
  ScrollView::DragBegan(touch);
}

void SeriesListView::DragEnded(const Touch& touch) {
  ScrollView::DragEnded(touch);
  _grabbed.reset();
}

void SeriesListView::SetTargetBy(int index, float seconds) {
  if (seconds > 0) return MoveTo(float(index) * PageWidth, seconds);
  _settled = _first = index;
  Relayout();
}

void SeriesListView::Frame(float seconds) {
  ScrollView::Frame(seconds);
  for (std::size_t i = 0; i < _items.size(); ++i) _items[i]->Stand(float(i) - Offset() / PageWidth);
  if (_items.empty()) return;
  const int current = Current();
  if (std::exchange(_front, current) != current) _items[std::size_t(current)]->ToFront();
  if (IsMoving() || current == _settled) return;
  _settled = current;
  _items[std::size_t(current)]->Run(_items[std::size_t(current)]->Hop());
  Settled.Raise(current);
}

Task<> QuestStoryView::Initialize() {
  leftArrow.OnClick([this] { Step(-1); });
  rightArrow.OnClick([this] { Step(1); });
  campaignButton.OnClick([] { return Open<OpenCampaignPopup>(); });
  seriesListView.Settled.Listen(this, [this](int index) { OnSelectSeries(index); });
  UpdateView();
  co_return;
}

Task<bool> QuestStoryView::ReInitialize() {
  UpdateView();
  co_return true;
}

// The player may have won an episode since.
void QuestStoryView::Shown() { UpdateView(); }

void QuestStoryView::ShowRecord() {
  campaignButton.Show(HasCampaign(QuestEnums::Category::MainStory));
  seriesListView.ShowCampaigns();
}

void QuestStoryView::UpdateView() {
  int all = 0;
  _series = MainSeries(all);
  seriesListView.SetSeries(_series, all);
  if (_series.empty()) return;
  if (const int id = std::exchange(Given(SceneNames::QuestStory).Series, 0)) MainSeriesSeen.Set(id);
  const auto wanted = std::ranges::find(_series, MainSeriesSeen.Peek().value_or(0), &QuestSeriesModel::QuestSeriesId);
  _current = wanted == _series.end() ? int(_series.size()) - 1 : int(wanted - _series.begin());
  seriesListView.SetTargetBy(_current);
  OnSelectSeries(_current);
}

void QuestStoryView::Step(int way) {
  const int from = seriesListView.PageAt(seriesListView.Goal());
  const int next = std::clamp(from + way, 0, int(_series.size()) - 1);
  if (next != from) seriesListView.SetTargetBy(next, GlideSeconds);
}

void QuestStoryView::OnSelectSeries(int index) {
  if (index != _current) App::Get<SoundManager>().PlaySe(SeType::VIDEO);
  _current = index;
  const int id = _series[std::size_t(index)]->QuestSeriesId;
  MainSeriesSeen.Set(id);
  leftArrow.Show(index > 0);
  rightArrow.Show(index + 1 < int(_series.size()));
  dots.ShowPage(index, int(_series.size()));
  storyListView.SetStories(id, [](int storyId) { Go(SceneNames::QuestEpisode({.Story = storyId})); });
}

extern constexpr ScreenFacts QuestStoryScreen{.Name = SceneNames::QuestStory,
                                              .Make = &MakeScreen<QuestStoryView>,
                                              .Title = "話選択",
                                              .Menus = KeepsQuestMenu,
                                              .Music = BGM_QUEST_EPISODE,
                                              .KeepsBackground = true};
