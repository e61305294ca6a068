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

UserResponse AskForHelp(CallContext& context) {
  World& world = context.World;
  const auto guild = GuildOf(world, context.Player);
  const auto card = context.Card(context.Text("fortifyCharacterCd"));
  const int sheet = context.Int("limit_break_sheet"), number = context.Int("enemy_panel_num");
  const LimitBreakModel* panel = card ? card->GetLimitBreak(sheet, number) : nullptr;
  if (!guild || !panel || panel->GuildClear != 1 || context.Text("targetUserCd") != context.Player.UserId ||
      !MayCall(context.Player))
    return context.Refuse(Status::NotMatchCondition);
  if (!card->IsTargetPanelPlayable(sheet)) return context.Refuse(Status::LimitBreakPanelNotFinished);
  if (card->IsTargetEnemyFinishedForLimitBreak(sheet, number))
    return context.Refuse(Status::LimitBreakPanelClearedAlready);
  if (panel->LevelControl > 0 && !IsCleared(context.Player.Quests, panel->LevelControl))
    return context.Refuse(Status::QuestControlNotPassed);
  CallForHelp(world, *guild, context.Player.UserId, *card, *panel, Now());
  context.Player.Info.guildSupportRequestDate = FormatDate(Now(), GuildCallDateFormat);
  return {};
}

Relief* Named(CallContext& context, Guild& guild) {
  return FindRelief(context.World, guild,
                    {.UserCd = context.Text("guildPlayerCd"),
                     .CharacterCd = context.Text("fortifyCharacterCd"),
                     .Sheet = context.Int("limit_break_sheet"),
                     .Panel = context.Int("enemy_panel_num")});
}

UserResponse Start(CallContext& context) {
  World& world = context.World;
  const auto guild = GuildOf(world, context.Player);
  const Relief* relief = guild ? Named(context, *guild) : nullptr;
  if (!relief || IsOver(world, *guild, *relief) || relief->UserCd == context.Player.UserId)
    return context.Refuse(Status::LimitBreakPanelClearedAlready);
  const LimitBreakModel* panel = PanelOf(world, *relief);
  const QuestEpModel* episode = panel ? QuestEpisodeMap.Find(panel->QuestEpId) : nullptr;
  if (!episode || episode->QuestEpId != context.Int("quest_ep_id"))
    return context.Refuse(Status::LimitBreakPanelNotExisted);
  UserResponse answer = BeginBattle(context, *episode, panel->QuestDifficulty);
  context.Player.Panel = {relief->CharacterCd, relief->Sheet, relief->Panel, relief->UserCd};
  return answer;
}

// The helper gets the reward even if another member has won in the meantime.
BattleResultModel End(CallContext& context) {
  World& world = context.World;
  Account& player = context.Player;
  const auto battle = TakeBattle(context);
  if (!battle || battle->Panel.OwnerCd.empty()) return context.Refuse(Status::NotMatchCondition);
  BattleResultModel answer;
  if (battle->IsWon) {
    const PlayedPanel& played = battle->Panel;
    CountMissions(player, "battle/won");
    CountMissions(player, "guild/helped");
    Grow(context, *battle->Episode, answer);
    answer.AddGuildPoint = AddGuildPoints(world, player, PointsOfHelp);
    const auto guild = GuildOf(world, player);
    Relief* relief =
        guild ? FindRelief(world, *guild, {played.OwnerCd, played.CharacterCd, played.Sheet, played.Number}) : nullptr;
    if (relief) NoteHelp(world, *guild, *relief, player, player.BattleItems);
  }
  TellNews(context, battle->IsWon, answer);
  return answer;
}

}  // namespace

void AddReliefEndpoints(Endpoints& endpoints) {
  endpoints["guild/relief/offer"] = Answers<AskForHelp>();
  endpoints["battle/guildSupportBattleStart"] = Answers<Start>();
  endpoints["battle/guildSupportBattleEnd"] = Answers<End>();
}
