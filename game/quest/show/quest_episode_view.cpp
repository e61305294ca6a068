#include "game/quest/show/quest_episode_view.h"

#include <algorithm>
#include <cmath>

#include "game/core/constants.h"
#include "game/core/handover.h"
#include "game/core/save_store_utils.h"
#include "game/core/upward.h"
#include "game/gui/popup_manager.h"
#include "game/gui/screen_facts.h"
#include "game/master/battle_rows.h"
#include "game/player/credit_controller.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_looks.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_screens.h"
#include "game/quest/show/adventure_view.h"
#include "game/quest/show/episode_detail_popup.h"
#include "game/quest/show/quest_ways.h"
#include "game/rewards/show/campaign_popups.h"

using QuestEnums::AdvType;

namespace {

constexpr float MostSwing = 2, SwingBack = 5;
constexpr float Wave = 508;  // the length of the rope's pattern: two plaques

const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }

// The story's first episode with a scene of this type, or null.
const QuestEpModel* Telling(int storyId, AdvType type) {
  const auto episodes = EpisodesOf(storyId);
  const auto found =
      std::ranges::find_if(episodes, [&](const auto* episode) { return QuestAdvMap.Find(episode->QuestEpId, type); });
  return found == episodes.end() ? nullptr : *found;
}

// After the first win the player may have fought again, or left the game, instead of coming here.
bool IsEndingMissed(int episodeId) {
  return App::Get<QuestManager>().GetUserQuestEpisode(episodeId).ClearCount == 1 && !IsPlayedEpilogue(episodeId);
}

}  // namespace

void EpisodeListItem::Created() {
  App::Get<CreditController>().Changed.Listen(this, [this] { ShowCredit(); });
}

void EpisodeListItem::UpdateItem(const QuestEpModel& episode, bool isNew, int place) {
  const UserQuestEpisode* record = RecordOf(Records(), episode.QuestEpId);
  const auto waves = QuestBattleMap.Find(episode.QuestBattleId);
  const bool isStory = IsStoryOnly(episode);
  plaque.Set("at", place & 1 ? "7 42" : "7 30");  // the rope is lower at every second plaque
  plaque.Back(isNew ? "quest/plaque/new" : "quest/plaque");
  episodeTitle.Set(Markup("EPISODE <size=180%>{0}</size>", episode.EpNum));
  face.Load(isStory ? StoryPicture(StoryOf(episode.QuestEpId)) : Format("bust/{0}", HostOf(episode)));
  mark.Load(MarkOf(StatusOf(record), isNew));
  waveAndEnemyParent.Show(!isStory);
  wavesCount.Set(Format("WAVE {0}", waves.size()));
  int level = 0;
  for (const QuestBattleModel& wave : waves) level = std::max(level, EnemyMap.OrFirst(wave.EnemyId).EnemyLevel);
  enemyLevel.Set(Markup("<size=62%>Lv.</size>{0}", level));
  adv.Show(isStory);
  const QuestMissionModel& missions = QuestMissionMap.OrFirst(episode.QuestMissionId);
  const int ids[] = {missions.MissionId1, missions.MissionId2, missions.MissionId3};
  for (std::size_t i = 0; i < missionStars.size(); ++i) {
    missionStars[i].Show(!isStory);
    const bool isCleared = App::Get<QuestManager>().IsMissionCleared(episode.QuestEpId, ids[i]);
    missionStars[i].Load(isCleared ? "ui/star/on" : "ui/star/off");
  }
  _ownCredits = episode.CreditCount;
  ShowCredit();
  detailButton.Show(!isStory);
  selectButton.SetText(isStory ? "読む" : "挑戦");
  selectButton.Style(isNew ? "primary" : "secondary");
  selectButton.Set("size", "208 64");
  selectButton.Set("font", "28");
}

void EpisodeListItem::ShowCredit() {
  lamp.Load(App::Get<CreditController>().CreditsToStart(_ownCredits) > 0 ? "ui/lamp/ready" : "ui/lamp/spent");
  requireCredit.Set(CreditLabel(_ownCredits));
}

Task<> QuestEpisodeView::Initialize() {
  outlineButton.OnClick([this] { return TellOutline(); });
  campaignButton.OnClick([] { return Open<OpenCampaignPopup>(); });
  UpdateView();
  co_return;
}

Task<bool> QuestEpisodeView::ReInitialize() {
  UpdateView();
  co_return true;
}

void QuestEpisodeView::Shown() {
  UpdateView();
  if (!_arriving.Running()) _arriving = Arrive();
}

// Plays the scene that is due, and moves on to the next story after the first win of this one.
Task<> QuestEpisodeView::Arrive() {
  const int wonId = std::exchange(Given(SceneNames::QuestEpisode).Won, 0);
  const QuestEpModel* opening = Telling(StoryId(), AdvType::Prologue);
  if (opening && App::Get<QuestManager>().GetUserQuestEpisode(opening->QuestEpId).PlayCount == 0 &&
      !IsPlayedPrologue(opening->QuestEpId)) {
    SavePlayedPrologue(opening->QuestEpId);
    co_return co_await PlayAdv(opening->QuestEpId, AdvType::Prologue);
  }
  const QuestEpModel* ending = Telling(StoryId(), AdvType::Epilogue);
  if (ending && (ending->QuestEpId == wonId || IsEndingMissed(ending->QuestEpId))) {
    co_await PlayAdv(ending->QuestEpId, AdvType::Epilogue);  // after each win, since it may have been skipped before
    SavePlayedEpilogue(ending->QuestEpId);
  }
  if (wonId == 0) co_return;
  const bool isFirstWin = App::Get<QuestManager>().GetUserQuestEpisode(wonId).ClearCount == 1;
  const int latest = LatestMainStory(Records());
  const bool mayEnter = App::Get<UserManager>().GetUser().Level() >= QuestStoryMap.OrFirst(latest).PlayerLevelForStory;
  if (!isFirstWin || !mayEnter || latest == StoryId()) co_return;
  Given(SceneNames::QuestEpisode).Story = latest;
  UpdateView();
  co_await Arrive();  // the next story may have a prologue
}

void QuestEpisodeView::ShowRecord() {
  campaignButton.Show(!CampaignsOf(QuestSeriesMap.OrFirst(QuestStoryMap.OrFirst(StoryId()).QuestSeriesId)).empty());
}

void QuestEpisodeView::UpdateView() {
  int& given = Given(SceneNames::QuestEpisode).Story;
  if (given == 0) given = LatestMainStory(Records());
  const QuestStoryModel& story = QuestStoryMap.OrFirst(StoryId());
  const QuestSeriesModel& series = QuestSeriesMap.OrFirst(story.QuestSeriesId);
  MainSeriesSeen.Set(series.QuestSeriesId);
  landscape.Load(SceneAddress(series));
  mainTitle.Set(StoryLabel(story));
  subTitle.Set(story.StoryName);
  outlineButton.Enable(Telling(StoryId(), AdvType::Prologue) || Telling(StoryId(), AdvType::BeforeInGame));
  ShowRecord();
  const auto episodes = PlayableEpisodes(Records(), StoryId());
  episodeList.Show(episodes, [episodes](EpisodeListItem& item, const QuestEpModel* episode) {
    const int id = episode->QuestEpId;
    const int place = int(std::ranges::find(episodes, episode) - episodes.begin());
    item.UpdateItem(*episode, !IsCleared(Records(), id), place);
    item.detailButton.OnClick([id] { return Open<EpisodeDetailPopup>(id); });
    item.selectButton.OnClick([id] { GoToFormation(id); });
  });
}

// Repeats the first scene of the story.
Task<> QuestEpisodeView::TellOutline() {
  const AdvType type = Telling(StoryId(), AdvType::Prologue) ? AdvType::Prologue : AdvType::BeforeInGame;
  const QuestEpModel* episode = Telling(StoryId(), type);
  const QuestStoryModel& story = QuestStoryMap.OrFirst(StoryId());
  const std::string& series = QuestSeriesMap.OrFirst(story.QuestSeriesId).QuestSeriesName;
  if (episode && co_await Open<ProloguePlayPopup>(Format("{0} {1}話\n{2}", series, story.StoryNum, story.StoryName)))
    co_await PlayAdv(episode->QuestEpId, type);
}

bool QuestEpisodeView::BackScene() {
  if (IsOpen(SceneNames::QuestStory)) return false;
  ReturnTo(SceneNames::QuestStory);
  return true;
}

// Swings the plaques with the speed of the list, and moves the landscape slowly along.
void QuestEpisodeView::Frame(float seconds) {
  const float moved = episodeList.Offset() - std::exchange(_offset, episodeList.Offset());
  const float wanted = seconds > 0 ? std::clamp(moved / seconds / 500, -MostSwing, MostSwing) : 0;
  _swing += (wanted - _swing) * std::min(1.0f, seconds * SwingBack);
  for (std::size_t i = 0; i < episodeList.Count(); ++i) {
    if (Node* item = episodeList.CellAt(i)) static_cast<EpisodeListItem*>(item)->Swing(_swing);
  }
  rope.Motion.Offset.X = -std::fmod(_offset, Wave);  // its pattern repeats
  landscape.Motion.Offset.X = -std::clamp(_offset / 3, 0.0f, 120.0f);
}

extern constexpr ScreenFacts QuestEpisodeScreen{.Name = SceneNames::QuestEpisode,
                                                .Make = &MakeScreen<QuestEpisodeView>,
                                                .Title = "エピソード選択",
                                                .Menus = KeepsQuestMenu,
                                                .Music = BGM_QUEST_EPISODE,
                                                .KeepsBackground = true};
