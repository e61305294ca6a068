#include "game/quest/show/ranking_popups.h"

#include <algorithm>

#include "game/character/filter_sort_logic.h"
#include "game/core/collections.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/master/card_rows.h"
#include "game/quest/quest_manager.h"

void QuestClearRankingPopup::Fill(QuestRankingModel ranking) {
  warning.Show(ranking.QuestRankingSets.empty());
  cards.List::Show(ranking.QuestRankingSets, [](ClearRankingCell& cell, const QuestRankingSet& place) {
    const auto own = FindBy(PlayersCards(), &UserCharacterModel::CharacterCardId, place.CharacterCardId);
    const CharacterCardModel* row = CharacterCardMap.Find(place.CharacterCardId);
    if (own)
      cell.icon.SetCharacter(own);
    else if (row)
      cell.icon.SetCharacter(*row);
    cell.owned.Show(bool(own));
    cell.rank.Set(Format("{0}位", place.Ranking));
  });
}

void AchievementRewardElementItem::UpdateItem(const AchievementRewardModel& reward) {
  storyName.Set(reward.StoryName);
  for (std::size_t i = 0; i < rewards.size(); ++i) {
    rewards[i].Show(i < reward.Achievements.size());
    if (i < reward.Achievements.size()) rewards[i].Fill(reward.Achievements[i], true);
  }
  next.Show(reward.IsNextReward());
  received.Show(reward.IsReceived());
  Back(reward.IsNextReward() ? "ui/row/ready" : "ui/row");
}

void AchievementRewardPopup::Fill(std::vector<AchievementRewardModel> rewards) {
  list.List::Show(std::move(rewards), [](AchievementRewardElementItem& row, const AchievementRewardModel& reward) {
    row.UpdateItem(reward);
  });
}

Task<> ShowReachRewards() {
  const auto answer = co_await Busy(App::Get<QuestManager>().FetchAchievementRewards());
  if (answer) co_await Open<AchievementRewardPopup>(answer->AchievementRewardModels);
}

extern constexpr PopupSamples RankingSamples = {
    {"QuestClearRankingPopup",
     [](PopupManager& by) {
       by.Run(by.Open<QuestClearRankingPopup>(
           QuestRankingModel{.QuestRankingSets = {{10111, 1}, {10313, 2}, {10514, 3}, {11114, 4}, {10423, 5}}}));
     },
     true},
    {"AchievementRewardPopup",
     [](PopupManager& by) {
       by.Run(by.Open<AchievementRewardPopup>(std::vector<AchievementRewardModel>{
           {"十段め まだ笑える", {{ContentType::Item, 8001, 50}}, 1, 0},
           {"三十段め ひざが笑う", {{ContentType::Item, 8001, 100}}, 0, 1},
           {"六十段め 灯りも笑う", {{ContentType::Item, 8001, 200}, {ContentType::Item, 6005, 1}}, 0, 0}}));
     },
     true}};
