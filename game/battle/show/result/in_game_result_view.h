// The result of a won quest: missions, experience and rewards.
#pragma once
#include "engine/ui/gauge.h"
#include "game/battle/data/battle_result_model.h"
#include "game/battle/show/result/level_run.h"
#include "game/battle/show/result/quest_mission_element.h"
#include "game/gui/fighter_view.h"
#include "game/gui/notify_tween.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"
#include "game/icons/character_icon.h"
#include "game/icons/item_icon.h"
#include "game/rewards/campaigns.h"

class ResultCharacterView : public Node {
  PARTS(CharacterIcon, icon)
  PARTS(Image, levelUp)
  PARTS(Gauge, gauge)
  PARTS(Text, level, exp, campaign, lender)

 public:
  void Fill(const BattleResultCharacterModel& result, const Campaigns& campaigns);
  Task<> Play();
  bool Learns() const { return _after > _before; }

 private:
  void ShowExp(int exp);
  void Grow(int exp);
  std::vector<LevelSpan> _spans;
  int _before = 0, _after = 0, _level = 0, _last = 0, _highest = 0;
  bool _isInspired = false;
};

class ResultItem : public Node {
  PARTS(ItemIcon, icon)
  PARTS(Text, campaign)
  PARTS(Node, mission)

 public:
  void Fill(const ContentContextModel& content, bool isMissionReward = false);
  // Shows the bonus of campaigns and of fighters that bring more.
  void Tell(const Campaigns& campaigns, const ContentContextModel& content, const CardRows& fighters = {});
  Task<> Appear();
};

// The sheet of the card that the fight was for, with a lamp for each beaten opponent.
class LimitBreakResult : public Node {
  PARTS(CharacterIcon, card)
  PARTS(Text, name, sheet, wins, rest)
  PARTS(Many<Image>, lamps)

 public:
  void Fill(const LimitBreakContext& panel, int newWins);  // after the fight
  Task<> Play();

 private:
  int _lit = 0;
  bool _isNew = false;  // the last of them was lit by this win
};

class InGameResultView : public BaseSceneView {
  PARTS(FighterView, winner)
  PARTS(Node, title, levelUp, campaign, guildPointResult)
  PARTS(LimitBreakResult, limitBreak)
  PARTS(Text, word, rank, addExp, restExp, money, noRewards, campaigns, guildPoint)
  PARTS(Gauge, expGauge)
  PARTS(Node, missions, fighters)
  PARTS(Many<ResultCharacterView>, resultCharacters)
  PARTS(Many<QuestMissionElement>, questMissionElements)
  PARTS(Many<ResultItem>, items)
  PARTS(OrbelButton, retryButton, nextButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  void ConfirmScene() override { BackScene(); }

 protected:
  void FirstShown() override;

 private:
  const BattleResultModel& Result() const { return Given(SceneNames::InGameResult); }
  const BattleStartModel& Fought() const { return Result().Start; }
  void FillMissions();
  void FillRewards();
  void ShowExp(int exp);
  Task<> Next();
  void Leave();
  void TellUnlocked();
  Task<> Retry();
  Task<> Play();
  Task<> TellAll();
  Task<> ShowInTurn();
  void ShowRest();
  Task<> PlayMissions();
  Task<> PlayExp();
  Task<> CelebrateLevel();
  void PlayFighters();
  Task<> PlayRewards();

  int _levelsGained = -1;         // below 0: the notices have been shown
  std::vector<LevelSpan> _spans;  // of the player
  int _before = 0, _after = 0, _rank = 0;
  std::vector<std::size_t> _earned;  // places of the missions that this battle has fulfilled first, until they shine
  std::size_t _items = 0, _itemsShown = 0;
  bool _hasCard = false;  // among them
  bool _haveFightersPlayed = false;
  std::optional<NoticeBreak> _noNotices;  // the next fight begins
  TaskSlot _showing, _telling;            // the animation of the result; the same with the windows that follow
  TaskSlot _celebration;                  // continues when a tap ends that animation
};
