// A quest battle: what the server is asked for, and what the battle screen is given.
#pragma once
#include <memory>
#include <vector>

#include "game/battle/data/battle_participant.h"
#include "game/card/user_character_model.h"
#include "game/deck/quest_formation.h"
#include "game/player/user_item_model.h"
#include "game/rewards/campaigns.h"

struct BattleStartModel {
  int EpisodeId = 0, DeckId = 0;
  std::vector<std::shared_ptr<UserCharacterModel>> Characters = {};  // in the order in which they fight
  // One of them may be another player's.
  std::shared_ptr<UserCharacterModel> LentCharacter = {};
  ::Reinforcement Lender = {};
  std::vector<std::shared_ptr<UserItemModel>> UsedItems = {};
  std::optional<LimitBreakContext> LimitBreak = {};  // the card that the battle is for
  ::Campaigns Campaigns = {};                        // those that were active at its start

  bool IsUseFriend() const { return LentCharacter && Lender.PlayerStatus == QuestEnums::PlayerStatus::Friend; }
  std::vector<int> ItemIds() const {
    std::vector<int> ids;
    for (const auto& item : UsedItems) ids.push_back(item->ItemId);
    return ids;
  }
};
