// What the server answers about quests.
#pragma once
#include "game/net/base_data_model.h"
#include "game/player/contents.h"
#include "game/quest/guild_offer_model.h"

struct QuestRankingSet {
  RECORD((int, CharacterCardId, "character_card_id"), (int, Ranking, "ranking"))
};
// The cards with which a story is beaten most often, the first place first.
struct QuestRankingModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<QuestRankingSet>, QuestRankingSets, "questRanking"))
};

// A card whose limit can still be broken.
struct LimitBreakQuestContext {
  RECORD((std::string, CharacterObjectId, "characterId"))
};
struct QuestLimitBreakQuestsResponse : GuildOfferListResponse {
  RECORD_OF(GuildOfferListResponse,
            (std::vector<LimitBreakQuestContext>, ChallengeCapableQuests, "challengeCapableQuests"))
};

// What a story of the challenge road gives whoever reaches its end.
struct AchievementRewardModel {
  RECORD((std::string, StoryName, "story_name"), (std::vector<ContentContextModel>, Achievements, "achievements"),
         (int, isReceived, "is_received"), (int, isNextReward, "is_next_reward"))

  bool IsReceived() const { return isReceived == 1; }
  bool IsNextReward() const { return isNextReward == 1; }
};
struct UserAchievementRewardModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<AchievementRewardModel>, AchievementRewardModels, "achievementRewards"))
};
