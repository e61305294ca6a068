// The details of an episode: its opponents, missions, conditions and rewards.
#pragma once
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/gui/fighter_view.h"
#include "game/gui/popup_manager.h"
#include "game/icons/contentable_icon.h"
#include "game/icons/masked_character_icon.h"
#include "game/master/quest_rows.h"

// The conditions and costs of an episode.
class EpisodeQuestInfo : public Node {
  PARTS(Text, memberCount, supportCount, credit, bonus, limitedText, bannedText)
  PARTS(Node, bonusField, limitedIcons, bannedIcons)
  PARTS(Many<MaskedCharacterIcon>, limited, banned)

 public:
  void SetConditions(const QuestEpModel& episode);
};

class EpisodeDetailMissionView : public Node {
  PARTS(Image, star, stamp)
  PARTS(Text, text)

 public:
  void SetMission(std::string mission, bool isCleared);
};

// An opponent of the episode.
class EpisodeEnemyView : public Node {
  PARTS(Image, label, attribute)
  PARTS(FighterView, doll)
  PARTS(Text, wave, level)

 public:
  void SetEnemy(const QuestBattleModel& wave, int number, bool isLast);
};

class ClearRewardCell : public Node {
 public:
  PARTS(ContentableIcon, icon)
  PARTS(Text, name)
  PARTS(Node, first)
  PARTS(Image, received)
};

class EpisodeDetailPopup : public PopupWindowBase {
  PARTS(Text, title, episode, missionRewardName, advice, noBattle)
  PARTS(Image, stage, missionRewardReceived)
  PARTS(Many<EpisodeEnemyView>, enemies)
  PARTS(Many<EpisodeDetailMissionView>, missions)
  PARTS(ContentableIcon, missionReward)
  PARTS(Node, missionArea, ruleArea)  // ruleArea replaces missionArea in quests without missions
  PARTS(Many<Text>, ruleTexts)
  PARTS(Tabs, tabs)
  PARTS(EpisodeQuestInfo, conditions)
  PARTS(List, clearRewards)

 public:
  void Fill(int episodeId);

 protected:
  void Created() override;

 private:
  void ShowRewards(const QuestEpModel& episode);
};

// Tells that the chosen cards may not take part, and which ones may.
class EpisodeWarningPopup : public PopupWindowBase {
  PARTS(Text, title, description)
  PARTS(EpisodeQuestInfo, conditions)

 public:
  void Fill(int episodeId);
};

// Asks before a scene is repeated.
class ProloguePlayPopup : public PopupWindowBase {
  PARTS(Text, title, message)
  PARTS(OrbelButton, decisionButton)

 public:
  using Answer = bool;
  void Fill(std::string story) { message.Set(std::move(story)); }

 protected:
  void Created() override;
};
