// Popups for the cards that win a story most often, and for the reach rewards of the challenge.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/icons/contentable_icon.h"
#include "game/icons/masked_character_icon.h"
#include "game/quest/quest_responses.h"

class ClearRankingCell : public Node {
 public:
  PARTS(MaskedCharacterIcon, icon)
  PARTS(Text, rank, owned)
};

class QuestClearRankingPopup : public PopupWindowBase {
  PARTS(Text, title, warning)
  PARTS(List, cards)

 public:
  void Fill(QuestRankingModel ranking);
};

class AchievementRewardElementItem : public Node {
  PARTS(Text, storyName)
  PARTS(Many<ContentableIcon>, rewards)
  PARTS(Node, next)
  PARTS(Image, received)

 public:
  void UpdateItem(const AchievementRewardModel& reward);
};

class AchievementRewardPopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(List, list)

 public:
  void Fill(std::vector<AchievementRewardModel> rewards);

 protected:
  void Created() override { Options.KeepsDisplay = true; }
};

Task<> ShowReachRewards();  // loads them from the server
