#include "game/quest/show/story_list.h"

#include <algorithm>

#include "game/player/user_manager.h"
#include "game/quest/quest_looks.h"
#include "game/quest/quest_manager.h"

namespace {

constexpr const char* DifficultyColors[] = {"#2f9a6a", "#2c7fd0", "#c4452f", "#8a3ab0", "#a01c4c", "#2a2450"};

// When the limit of wins is reset.
std::string_view ResetNote(TimeEnums::Term term) {
  constexpr const char* notes[] = {"", "毎時0分リセット", "0、12時リセット", "0時リセット", "日曜0時リセット"};
  return int(term) > 0 && int(term) < int(std::size(notes)) ? notes[int(term)] : "";
}

int PlayerLevel() { return App::Get<UserManager>().GetUser().Level(); }

bool IsNew(const QuestStoryModel* story) {
  const QuestRecords& records = App::Get<QuestManager>().Records();
  return IsStoryOpen(records, *story, PlayerLevel()) &&
         StatusOf(records, story->QuestStoryId) == QuestEnums::ClearStatus::New;
}

}  // namespace

void StoryListItem::UpdateItem(const QuestStoryModel& story, bool isNext) {
  const QuestRecords& records = App::Get<QuestManager>().Records();
  const QuestSeriesModel& series = QuestSeriesMap.OrFirst(story.QuestSeriesId);
  const bool isOpen = IsStoryOpen(records, story, PlayerLevel()), isUsedUp = IsClearLimitReached(records, series);
  const auto status = StatusOf(records, story.QuestStoryId);
  picture.Load(StoryPicture(story));
  number.Set(Markup("{0}<size=52%>話</size>", story.StoryNum));
  storySubTitle.Set(StoryLabel(story));
  storyTitle.Set(story.StoryName);
  storyTitle.Set("color", isOpen ? "#2a2450" : "#7a6d86");
  mark.Load(isOpen ? MarkOf(status, IsNew(&story)) : "");
  difficulty.Set(DifficultyText(story.QuestDifficulty));
  difficulty.Set("color", DifficultyColors[std::clamp(int(story.QuestDifficulty), 1, 6) - 1]);
  episodeCount.Set(Format("全{0}エピソード", EpisodesOf(story.QuestStoryId).size()));
  noContinue.Show(story.IsContinue == 0);
  clearCount.Show(series.ClearLimit > 0);
  clearCount.Set(Markup("あと{0}回 <size=80%>{1}</size>",
                        std::max(0, series.ClearLimit - ClearsInTerm(records, series)),
                        ResetNote(series.ClearLimitDuration)));
  // A locked story shows its condition instead of the facts.
  const QuestStoryModel* before = StoryBefore(story);
  lock.Show(!isOpen);
  facts.Show(isOpen && !isUsedUp);
  unlockCondition.Show(!isOpen || isUsedUp);
  unlockCondition.Set(isUsedUp && isOpen ? Format("クリア回数制限されてます {0}", ResetNote(series.ClearLimitDuration))
                      : PlayerLevel() < story.PlayerLevelForStory
                          ? Format("プレイヤーレベル{0}で解放", story.PlayerLevelForStory)
                      : before ? Format("{0}クリアで開放", before->StoryName)
                               : "");
  selectButton.Style(isNext && !isUsedUp ? "primary" : "secondary");
  selectButton.Set("size", "132 56");
  selectButton.Enable(isOpen && !isUsedUp);
  Back(isNext && !isUsedUp ? "quest/story/new" : "quest/story");
}

std::vector<const QuestStoryModel*> StoriesInView(int seriesId) {
  std::vector<const QuestStoryModel*> stories;
  for (const QuestStoryModel& story : QuestStoryGroupedMap.Find(seriesId)) {
    if (!PlayableEpisodes(App::Get<QuestManager>().Records(), story.QuestStoryId).empty()) stories.push_back(&story);
  }
  std::ranges::stable_sort(stories, std::greater(), &QuestStoryModel::StoryNum);
  return stories;
}

void StoryListView::SetStories(int seriesId, std::function<void(int)> onSelect) {
  const auto stories = StoriesInView(seriesId);
  // Highlights the lowest of the new stories.
  const auto next = std::ranges::find_if(stories.rbegin(), stories.rend(), &IsNew);
  const QuestStoryModel* first = next == stories.rend() ? nullptr : *next;
  List::Show(stories, [first, onSelect = std::move(onSelect)](StoryListItem& row, const QuestStoryModel* story) {
    row.UpdateItem(*story, story == first);
    row.selectButton.OnClick([onSelect, id = story->QuestStoryId] { onSelect(id); });
  });
}
