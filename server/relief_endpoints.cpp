// Calls for help: a player asks the guild for help with an opponent, and another member fights it.
#include "game/quest/quest_rules.h"
#include "server/battles.h"
#include "server/gifts.h"
#include "server/guild_points.h"
#include "server/reliefs.h"

namespace {

constexpr std::chrono::hours BetweenCalls{24};

bool MayCall(const Account& player) {
  const auto last = ParseDate(player.Info.GuildSupportRequestDate(), GuildCallDateFormat);
  return !last || Now() - *last >= BetweenCalls;
}

UserResponse AskForHelp(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = GuildOf(world, visit.Player);
  const auto card = visit.Card(visit.Text("fortifyCharacterCd"));
  const int sheet = visit.Int("limit_break_sheet"), number = visit.Int("enemy_panel_num");
  const LimitBreakModel* panel = card ? card->GetLimitBreak(sheet, number) : nullptr;
  if (!guild || !panel || panel->GuildClear != 1 || visit.Text("targetUserCd") != visit.Player.UserId ||
      !MayCall(visit.Player))
    return visit.Refuse(Status::NotMatchCondition);
  if (!card->IsTargetPanelPlayable(sheet)) return visit.Refuse(Status::LimitBreakPanelNotFinished);
  if (card->IsTargetEnemyFinishedForLimitBreak(sheet, number))
    return visit.Refuse(Status::LimitBreakPanelClearedAlready);
  if (panel->LevelControl > 0 && !IsCleared(visit.Player.Quests, panel->LevelControl))
    return visit.Refuse(Status::QuestControlNotPassed);
  CallForHelp(world, *guild, visit.Player.UserId, *card, *panel, Now());
  UserResponse answer;
  answer.Info.emplace().guildSupportRequestDate = visit.Player.Info.guildSupportRequestDate =
      FormatDate(Now(), GuildCallDateFormat);
  return answer;
}

Relief* Named(Visit& visit, Guild& guild) {
  return FindRelief(visit.Server.World, guild,
                    {.UserCd = visit.Text("guildPlayerCd"),
                     .CharacterCd = visit.Text("fortifyCharacterCd"),
                     .Sheet = visit.Int("limit_break_sheet"),
                     .Panel = visit.Int("enemy_panel_num")});
}

UserResponse Start(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = GuildOf(world, visit.Player);
  const Relief* relief = guild ? Named(visit, *guild) : nullptr;
  if (!relief || IsOver(world, *guild, *relief) || relief->UserCd == visit.Player.UserId)
    return visit.Refuse(Status::LimitBreakPanelClearedAlready);
  const LimitBreakModel* panel = PanelOf(world, *relief);
  const QuestEpModel* episode = panel ? QuestEpisodeMap.Find(panel->QuestEpId) : nullptr;
  if (!episode || episode->QuestEpId != visit.Int("quest_ep_id"))
    return visit.Refuse(Status::LimitBreakPanelNotExisted);
  UserResponse answer = BeginBattle(visit, *episode, panel->QuestDifficulty);
  visit.Player.Panel = {relief->CharacterCd, relief->Sheet, relief->Panel, relief->UserCd};
  return answer;
}

// The helper gets the reward even if somebody else has won in the meantime.
BattleResultModel End(Visit& visit) {
  World& world = visit.Server.World;
  Account& player = visit.Player;
  const auto battle = TakeBattle(visit);
  if (!battle || battle->Panel.OwnerCd.empty()) return visit.Refuse<BattleResultModel>(Status::NotMatchCondition);
  BattleResultModel answer;
  if (battle->IsWon) {
    const PlayedPanel& played = battle->Panel;
    CountMissions(player, "battle/won");
    CountMissions(player, "guild/helped");
    Grow(visit, *battle->Episode, answer);
    answer.AddGuildPoint = AddGuildPoints(world, player, PointsOfHelp);
    const auto guild = GuildOf(world, player);
    Relief* relief =
        guild ? FindRelief(world, *guild, {played.OwnerCd, played.CharacterCd, played.Sheet, played.Number}) : nullptr;
    if (relief) NoteHelp(world, *guild, *relief, player, player.BattleItems);
  }
  TellNews(visit, battle->IsWon, answer);
  return answer;
}

}  // namespace

void AddReliefEndpoints(Endpoints& endpoints) {
  endpoints["guild/relief/offer"] = Answers<AskForHelp>();
  endpoints["battle/guildSupportBattleStart"] = Answers<Start>();
  endpoints["battle/guildSupportBattleEnd"] = Answers<End>();
}
