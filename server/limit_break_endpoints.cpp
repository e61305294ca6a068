// Battles for a card's limit break. Each sheet has nine opponents, in a fixed or a free order.
#include <algorithm>

#include "game/card/limit_break_rules.h"
#include "game/quest/quest_responses.h"
#include "game/quest/quest_rules.h"
#include "server/battles.h"
#include "server/gifts.h"
#include "server/guild_counter.h"

namespace {

using Card = std::shared_ptr<UserCharacterModel>;

// Why this opponent cannot be fought. Success when it can.
int FaultOf(const CallContext& context, const UserCharacterModel& card, int sheet, const LimitBreakModel* panel) {
  if (!panel || panel->LimitBreakId != context.Int("limit_break_id") || panel->QuestEpId != context.Int("quest_ep_id"))
    return Status::LimitBreakPanelNotExisted;
  if (card.IsSheetCleared(sheet) || card.IsTargetEnemyFinishedForLimitBreak(sheet, panel->EnemyPanelNum))
    return Status::LimitBreakPanelClearedAlready;
  if (!card.IsTargetPanelPlayable(sheet)) return Status::LimitBreakPanelNotFinished;
  if (panel->LevelControl > 0 && !IsCleared(context.Player.Quests, panel->LevelControl))
    return Status::QuestControlNotPassed;
  return Status::Success;
}

UserResponse Start(CallContext& context) {
  const Card card = context.Card(context.Text("fortifyCharacterCd"));
  if (!card) return context.Refuse(Status::NotFoundCharacter);
  const int sheet = context.Int("limit_break_sheet");
  const LimitBreakModel* panel = card->GetLimitBreak(sheet, context.Int("enemy_panel_num"));
  if (const int fault = FaultOf(context, *card, sheet, panel); fault != Status::Success) return context.Refuse(fault);
  const QuestEpModel* episode = QuestEpisodeMap.Find(panel->QuestEpId);
  if (!episode) return context.Refuse(Status::NotFoundMasterData);
  UserResponse answer = BeginBattle(context, *episode, panel->QuestDifficulty);
  context.Player.Panel = {card->ObjectCd, sheet, panel->EnemyPanelNum};
  return answer;
}

UserLimitBreakPanel& RecordOf(UserCharacterModel& card, int sheet, int number) {
  for (UserLimitBreakPanel& panel : card.LimitBreakPanels) {
    if (panel.LimitBreakSheet == sheet && panel.EnemyPanelNum == number) return panel;
  }
  return card.LimitBreakPanels.emplace_back(UserLimitBreakPanel{sheet, number, 0, 0});
}

BattleResultModel End(CallContext& context) {
  Account& player = context.Player;
  const auto battle = TakeBattle(context);
  const Card card = battle ? context.Card(battle->Panel.CharacterCd) : nullptr;
  if (!card || !battle->Panel.OwnerCd.empty()) return context.Refuse(Status::NotMatchCondition);
  CountPanel(*card, battle->Panel.Sheet, battle->Panel.Number, battle->IsWon, player.BattleItems);
  BattleResultModel answer;
  answer.Characters.emplace().Updated.emplace();
  if (battle->IsWon) {
    CountMissions(player, "battle/won");
    CountMissions(player, "kaltor/won");
    Grow(context, *battle->Episode, answer);
    DrawRewards(context, *battle->Episode, false, answer);
  }
  auto& updated = *answer.Characters->Updated;
  if (std::ranges::count(updated, card) == 0) updated.push_back(card);
  TellNews(context, battle->IsWon, answer);
  return answer;
}

QuestLimitBreakQuestsResponse ListCards(CallContext& context) {
  QuestLimitBreakQuestsResponse answer;
  for (const Card& card : context.Player.Characters) {
    if (!card->IsLimitBreakMaxedOut() && card->GetLimitBreak(card->FindLimitBreakCapableSheet(), 1))
      answer.ChallengeCapableQuests.push_back({card->ObjectCd});
  }
  return answer;
}

}  // namespace

void CountPanel(UserCharacterModel& card, int sheet, int panel, bool won, const std::vector<int>& items) {
  UserLimitBreakPanel& record = RecordOf(card, sheet, panel);
  ++record.PlayCount;
  if (won) record.ClearCount += WinsWith(items);
}

void AddLimitBreakEndpoints(Endpoints& endpoints) {
  endpoints["battle/limitBreakBattleStart"] = Answers<Start>();
  endpoints["battle/limitBreakBattleEnd"] = Answers<End>();
  endpoints["quest/fetchLimitBreakQuests"] = AtCounter<ListCards, Comes::Elsewhere>();
}
