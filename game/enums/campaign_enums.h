#pragma once

namespace CampaignEnums {

// What a campaign gives more of.
enum class Type : int {
  QuestMarcaUp = 1,
  QuestPlayerExpUp = 2,
  QuestCharacterExpUp = 3,
  QuestRewardItemDropNumUp = 4,
  QuestCardDropRateUp = 5,
  QuestInspireRateUp = 6,
  LeagueRewardItemDropNumUp = 7,
  TrainingExpUp = 8,
};

}  // namespace CampaignEnums
