// The answers of the quest calls.
#pragma once
#include "game/net/base_data_model.h"
#include "game/player/contents.h"
#include "game/quest/guild_offer_model.h"

struct QuestRankingSet {
  RECORD((int, CharacterCardId, "character_card_id"), (int, Ranking, "ranking"))
};
// The cards that win a story most often, in the order of their rank.
struct QuestRankingModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<QuestRankingSet>, QuestRankingSets, "questRanking"))
};

// A card with panels left on its limit-break sheets.
struct LimitBreakQuestContext {
  RECORD((std::string, CharacterObjectId, "characterId"))
};
struct QuestLimitBreakQuestsResponse : GuildOfferListResponse {
  RECORD_OF(GuildOfferListResponse,
            (std::vector<LimitBreakQuestContext>, ChallengeCapableQuests, "challengeCapableQuests"))
};

// The reward for the end of a challenge story.
struct AchievementRewardModel {
  RECORD((std::string, StoryName, "story_name"), (std::vector<ContentContextModel>, Achievements, "achievements"),
         (int, isReceived, "is_received"), (int, isNextReward, "is_next_reward"))

  bool IsReceived() const { return isReceived == 1; }
  bool IsNextReward() const { return isNextReward == 1; }
};
struct UserAchievementRewardModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<AchievementRewardModel>, AchievementRewardModels, "achievementRewards"))
};
