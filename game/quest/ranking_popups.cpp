#include "game/quest/ranking_popups.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/master/card_rows.h"
#include "game/player/user_manager.h"

void QuestClearRankingPopup::Fill(QuestRankingModel ranking) {
  warning.Show(ranking.QuestRankingSets.empty());
  cards.List::Show(ranking.QuestRankingSets, [](ClearRankingCell& cell, const QuestRankingSet& place) {
    const auto& held = App::Get<UserManager>().GetUser().Characters;
    const auto own = held ? FindBy(*held, &UserCharacterModel::CharacterCardId, place.CharacterCardId) : nullptr;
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
