#include "game/quest/show/side_quests_view.h"

#include <algorithm>

#include "game/collection/show/exchange_shop_popup.h"
#include "game/core/calendar.h"
#include "game/core/display_texts.h"
#include "game/core/enum_texts.h"
#include "game/core/handover.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/master/picture_addresses.h"
#include "game/master/shop_rows.h"
#include "game/player/contents.h"
#include "game/player/show/information_popup.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_looks.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_screens.h"
#include "game/quest/show/quest_ways.h"
#include "game/quest/show/ranking_popups.h"
#include "game/rewards/show/campaign_popups.h"

using QuestEnums::Category;
using QuestEnums::QuestPattern;

namespace {

const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }

std::string CategoryName(Category category) {
  constexpr const char* names[] = {
      "", "メインストーリー", "フリークエスト", "降臨", "メダルクエスト", "KALTOR突破クエスト", "挑戦クエスト"};
  const int at = int(category);
  return at > 0 && at < int(std::size(names)) ? names[at] : "";
}

// The weekday of a free quest, or the period of an event.
std::string TermOf(const QuestSeriesModel& series) {
  if (series.QuestCategory == Category::FreeQuest) return std::string(ToWeekDayString(series.Dow));
  const QuestScheduleModel* period = RunningPeriod(series.QuestSeriesId);
  if (!period) return "";
  if (period->CloseAt.empty()) return "開催期間:随時開催中";
  return Format("開催期間:{0}~{1}", ConvertToDayAndTime(period->ReleaseAt), ConvertToDayAndTime(period->CloseAt));
}

int LevelFor(const QuestSeriesModel& series) {
  int level = 0;
  for (const QuestStoryModel& story : QuestStoryGroupedMap.Find(series.QuestSeriesId))
    level = level == 0 ? story.PlayerLevelForStory : std::min(level, story.PlayerLevelForStory);
  return level;
}

bool HasLevelFor(const QuestSeriesModel& series) {
  return App::Get<UserManager>().GetUser().Level() >= LevelFor(series);
}

bool IsOpen(int seriesId) {
  const QuestSeriesModel* series = QuestSeriesMap.Find(seriesId);
  return series && IsOnSchedule(*series) && HasLevelFor(*series) && !IsClearLimitReached(Records(), *series);
}

std::vector<const QuestSeriesModel*> SeriesOf(const std::vector<QuestPattern>& patterns) {
  std::vector<const QuestSeriesModel*> all;
  for (const QuestSeriesModel& series : QuestSeriesMap) {
    const bool isListed = std::ranges::count(patterns, DefineQuestPatternFrom(series.QuestSeriesId)) > 0;
    if (isListed && IsOnSchedule(series)) all.push_back(&series);
  }
  std::ranges::sort(all, {}, &QuestSeriesModel::QuestSeriesId);
  return all;
}

}  // namespace

void SideSeriesItem::UpdateItem(const QuestSeriesModel& series) {
  const bool isUsedUp = IsClearLimitReached(Records(), series), hasLevel = HasLevelFor(series);
  const auto people = CastOf(series);
  picture.Load(Format("vista/{0}/{1}", LandscapeOf(series), people.empty() ? 0 : people.back()));
  type.Set(series.QuestCategory == Category::FreeQuest ? TermOf(series) : CategoryName(series.QuestCategory));
  seriesTitle.Set(series.QuestSeriesName);
  term.Show(hasLevel && !isUsedUp && series.QuestCategory != Category::FreeQuest);
  term.Set(TermOf(series));
  challengeCount.Show(series.ClearLimit > 0);
  challengeCount.Set(Format("クリア回数 {0}/{1}", ClearsInTerm(Records(), series), series.ClearLimit));
  clearExceed.Show(isUsedUp);
  release.Show(!hasLevel);
  release.Set(Format("プレイヤーレベル{0}で解放", LevelFor(series)));
  lock.Show(!hasLevel);
  const auto stories = QuestStoryGroupedMap.Find(series.QuestSeriesId);
  noContinue.Show(hasLevel && !isUsedUp &&
                  std::ranges::any_of(stories, [](const QuestStoryModel& story) { return story.IsContinue == 0; }));
  campaign.Show(!CampaignsOf(series).empty());
  button.Enable(hasLevel && !isUsedUp);
}

std::vector<QuestPattern> MiscQuestsView::Patterns() const { return {QuestPattern::Free}; }
std::vector<QuestPattern> EventQuestView::Patterns() const {
  return {QuestPattern::Event, QuestPattern::Descendent, QuestPattern::Challenge};
}

Task<> SideQuestsView::Initialize() {
  campaignButton.OnClick([] { return Open<OpenCampaignPopup>(); });
  recommendButton.OnClick([this] { return ShowRanking(); });
  reachButton.OnClick([] { return ShowReachRewards(); });
  exchangeButton.OnClick([this] { return Exchange(); });
  detailButton.OnClick(
      [this] { return Open<InformationPopup>("イベント", QuestSeriesMap.OrFirst(SeriesId()).Webview); });
  App::Get<QuestManager>().OnQuestUpdated.Listen(this, [this] { LookAgain(); });
  _hour = App::Get<Calendar>().Hour();
  co_await App::Get<QuestManager>().GetUserDataOnDemand();
}

Task<bool> SideQuestsView::ReInitialize() { co_return true; }

void SideQuestsView::Shown() {
  QuestMenu.Set(1);  // also after a fight
  LookAgain();
}

void SideQuestsView::UpdateView() {
  const auto all = SeriesOf(Patterns());
  const QuestSeriesModel* chosen = QuestSeriesMap.Find(SeriesId());
  seriesList.Show(!chosen);
  storyList.Show(bool(chosen));
  recommendButton.Show(bool(chosen));
  reachButton.Show(chosen && chosen->QuestCategory == Category::Event_Challenge);
  medalField.Hide();
  empty.Show(all.empty());
  poster.Show(!all.empty());
  speech.Show(!all.empty());
  const bool hasCampaign = std::ranges::any_of(all, [](const auto* series) { return !CampaignsOf(*series).empty(); });
  campaignButton.Show(hasCampaign);
  detailButton.Show(chosen && !chosen->Webview.empty());
  naviChara.Hide();
  if (chosen) return ShowSeries(*chosen);
  if (!all.empty()) Present(*all.front());
  Greet(hasCampaign);
  seriesList.Show(all, [this](SideSeriesItem& item, const QuestSeriesModel* series) {
    item.UpdateItem(*series);
    item.button.OnClick([this, id = series->QuestSeriesId] { return OnClickSeries(id); });
  });
}

// The player's companion comments on these quests. Without one, the first series is presented instead.
void SideQuestsView::Greet(bool hasCampaign) {
  naviChara.LoadNaviChara();
  if (!naviChara.IsShown()) return;
  poster.Hide();
  speech.Hide();
  naviChara.SetCurrentVoiceScene(VoiceScene(hasCampaign));
  naviChara.PlayVoice(VoiceScene(hasCampaign));
}

// Shows the series on the left, with its host and the host's words.
void SideQuestsView::Present(const QuestSeriesModel& series) {
  landscape.Load(SceneAddress(series));
  poster.UpdateItem(series, Markup("<size=56%>{0}</size>", TermOf(series)));
  words.Set(series.HostWords);
  speech.Show(!series.HostWords.empty());
}

void SideQuestsView::ShowSeries(const QuestSeriesModel& series) {
  Present(series);
  const ExchangeShopModel* shop = ExchangeShopMap.Find(series.ExchangeId);
  medalField.Show(shop && series.QuestCategory == Category::Event_Medal);
  if (shop) medalIcon.Load(ContentPicture(ContentType::Item, shop->MedalId));
  ShowRecord();
  storyList.SetStories(series.QuestSeriesId, [this](int storyId) { Run(OnClickToFormation(storyId)); });
}

// Updates the lists after the hour has changed: quests close, and limits are reset.
void SideQuestsView::LookAgain() {
  if (!IsOpen(SeriesId())) SeriesId() = 0;
  UpdateView();
}

void SideQuestsView::ShowRecord() {
  const int hour = App::Get<Calendar>().Hour();
  if (std::exchange(_hour, hour) != hour) LookAgain();
  const QuestSeriesModel* series = QuestSeriesMap.Find(SeriesId());
  const ExchangeShopModel* shop = series ? ExchangeShopMap.Find(series->ExchangeId) : nullptr;
  if (shop) medals.Set(ToCurrencyString(Owned(shop->MedalId)));
}

Task<> SideQuestsView::OnClickSeries(int seriesId) {
  const auto stories = QuestStoryGroupedMap.Find(seriesId);
  if (stories.begin() == stories.end() || !co_await AssertQuestValidation((*stories.begin()).QuestStoryId)) co_return;
  SeriesId() = seriesId;
  UpdateView();
}

Task<> SideQuestsView::OnClickToFormation(int storyId) {
  if (!co_await AssertQuestValidation(storyId)) co_return;
  const auto episodes = PlayableEpisodes(Records(), storyId);
  if (!episodes.empty()) GoToFormation(episodes.front()->QuestEpId);
}

Task<> SideQuestsView::Exchange() {
  const QuestSeriesModel* series = QuestSeriesMap.Find(SeriesId());
  co_await OpenExchangeShop(series ? series->ExchangeId : -1);
}

Task<> SideQuestsView::ShowRanking() {
  const auto stories = StoriesInView(SeriesId());
  if (stories.empty()) co_return;
  const auto ranking = co_await Busy(App::Get<QuestManager>().FetchQuestRanking(stories.front()->QuestStoryId));
  if (ranking) co_await Open<QuestClearRankingPopup>(*ranking);
}

bool SideQuestsView::BackScene() {
  if (SeriesId() == 0) return false;
  SeriesId() = 0;
  UpdateView();
  return true;
}

extern constexpr ScreenFacts EventQuestScreen{.Name = SceneNames::EventQuest,
                                              .Make = &MakeScreen<EventQuestView>,
                                              .Title = "イベント",
                                              .Menus = KeepsQuestMenu,
                                              .KeepsBackground = true};

extern constexpr ScreenFacts MiscQuestsScreen{.Name = SceneNames::MiscQuests,
                                              .Make = &MakeScreen<MiscQuestsView>,
                                              .Title = "フリークエスト",
                                              .Menus = KeepsQuestMenu,
                                              .KeepsBackground = true};
