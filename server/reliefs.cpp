#include "server/reliefs.h"

#include <algorithm>

#include "game/art/pen.h"
#include "game/card/limit_break_rules.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "server/battles.h"
#include "server/guild_talk.h"
#include "server/residents.h"

using namespace std::chrono_literals;

namespace {

constexpr std::chrono::minutes HelpAfter[] = {3min, 25min,
                                              90min};  // after the call: the first, second and third resident
constexpr std::ptrdiff_t MostCalls = 3;                // open calls of residents at a time
constexpr std::chrono::hours BetweenCalls = 5h;
constexpr int CallersInTurn = 3;

using Card = std::shared_ptr<UserCharacterModel>;

// The card of the caller.
Card CardOf(const Account* owner, const std::string& code) {
  return owner ? FindBy(owner->Characters, &UserCharacterModel::ObjectCd, code) : nullptr;
}

// The caller has left the guild or no longer has the card.
bool IsLost(World& world, const Guild& guild, const Relief& relief) {
  return !FindBy(guild.Members, &GuildMemberModel::UserCd, relief.UserCd) ||
         !CardOf(world.Read(Accounts, relief.UserCd).get(), relief.CharacterCd);
}

bool IsForgotten(World& world, const Guild& guild, const Relief& relief) {
  return IsLost(world, guild, relief) ||
         App::Get<ServerTimer>().GetElapsedTime(relief.Date) >= GuildChatModel::ReliefSeconds;
}

bool HasWon(World& world, const Relief& relief) {
  return IsWon(*CardOf(world.Read(Accounts, relief.UserCd).get(), relief.CharacterCd), relief.Sheet, relief.Panel);
}

// An opponent of the current sheet that guild members can fight.
const LimitBreakModel* OpenPanel(const UserCharacterModel& card) {
  for (int panel = 1; panel <= 9 && !card.IsLimitBreakMaxedOut(); ++panel) {
    const LimitBreakModel* row = card.GetLimitBreak(card.LimitBreak + 1, panel);
    if (row && row->GuildClear == 1 && !card.IsTargetEnemyFinishedForLimitBreak(card.LimitBreak + 1, panel)) return row;
  }
  return nullptr;
}

// The first resident who is awake in this time, willing to help, and has not helped yet.
std::shared_ptr<const Account> HelperFor(World& world, const Guild& guild, const Relief& relief, DateTime from,
                                         DateTime until) {
  auto willing = ResidentsIn(world, guild);
  std::erase_if(willing, [&](const auto& one) {
    return std::ranges::count(relief.Helpers, one->UserId) > 0 ||
           Whim(*one, relief.Sheet * 9 + relief.Panel) >= HabitOf(*one).Helps;
  });
  const int seed = NumberOf(relief.UserCd) + relief.Panel;
  for (DateTime at = from; at <= until && !willing.empty(); at += 10min) {
    const auto awake = AwakeAt(willing, at);
    if (!awake.empty()) return awake[std::size_t(Pick(seed, int(relief.Helpers.size()), int(awake.size())))];
  }
  return nullptr;
}

// Residents help at the planned times, even if no call reaches the server until later.
void HelpPlayers(World& world, Guild& guild) {
  for (Relief& relief : guild.Reliefs) {
    const auto caller = world.Read(Accounts, relief.UserCd);
    if (!caller || IsResident(*caller) || IsLost(world, guild, relief)) continue;
    const DateTime called = App::Get<ServerTimer>().Parse(relief.Date);
    const DateTime until = std::min(Now(), called + std::chrono::seconds(GuildChatModel::ReliefSeconds));
    while (relief.Helpers.size() < std::size(HelpAfter) && !HasWon(world, relief)) {
      const auto helper = HelperFor(world, guild, relief, called + HelpAfter[relief.Helpers.size()], until);
      if (!helper) break;
      NoteHelp(world, guild, relief, *helper);
    }
  }
}

// The residents whose level is nearest to the weakest player's take turns, or the same one would call every day.
void LetResidentsCall(World& world, Guild& guild) {
  const DateTime now = Now();
  const DateTime last = ParseDate(guild.LastCall, ServerDateFormat).value_or(now - BetweenCalls);
  const auto open =
      std::ranges::count_if(guild.Reliefs, [&](const Relief& relief) { return !IsOver(world, guild, relief); });
  if (now - last < BetweenCalls || open >= MostCalls) return;
  int level = HighestLevel;  // of the weakest player, so that all can help
  for (const GuildMemberModel& member : guild.Members) {
    const auto one = world.Read(Accounts, member.UserCd);
    if (one && !IsResident(*one)) level = std::min(level, one->Info.Level());
  }
  auto callers = ResidentsIn(world, guild);  // also those who sleep: often nobody of that level is awake
  std::erase_if(callers, [](const auto& one) {
    return std::ranges::all_of(one->Characters, &UserCharacterModel::IsLimitBreakMaxedOut);
  });
  std::ranges::stable_sort(callers, {}, [&](const auto& one) { return std::abs(one->Info.Level() - level); });
  if (const int near = std::min(int(callers.size()), CallersInTurn); near > 0)
    std::rotate(callers.begin(), callers.begin() + DayNumber(now) % near, callers.begin() + near);
  for (const auto& caller : callers) {
    if (FindBy(guild.Reliefs, &Relief::UserCd, caller->UserId)) continue;  // has called within the last day
    for (const Card& card : caller->Characters) {
      const LimitBreakModel* panel = OpenPanel(*card);
      if (!panel) continue;
      guild.LastCall = ServerDate();
      return CallForHelp(world, guild, caller->UserId, *card, *panel, now);
    }
    // The players have helped with every opponent. The next time this resident begins again.
    for (const Card& card : world.Edit(Accounts, caller->UserId)->Characters) card->LimitBreakPanels.clear();
  }
}

}  // namespace

bool IsOver(World& world, const Guild& guild, const Relief& relief) {
  return IsForgotten(world, guild, relief) || HasWon(world, relief);
}

const LimitBreakModel* PanelOf(World& world, const Relief& relief) {
  const Card card = CardOf(world.Read(Accounts, relief.UserCd).get(), relief.CharacterCd);
  return card ? card->GetLimitBreak(relief.Sheet, relief.Panel) : nullptr;
}

std::vector<GuildOfferModel> OffersFor(World& world, const Guild& guild, const std::string& reader) {
  std::vector<GuildOfferModel> offers;
  for (const Relief& relief : guild.Reliefs) {
    const bool hasHelped = std::ranges::count(relief.Helpers, reader) > 0;
    if (relief.UserCd == reader || (hasHelped ? IsForgotten : IsOver)(world, guild, relief)) continue;
    const auto caller = world.Read(Accounts, relief.UserCd);
    const Card card = CardOf(caller.get(), relief.CharacterCd);
    const LimitBreakModel* row = card->GetLimitBreak(relief.Sheet, relief.Panel);
    if (!row) continue;
    offers.push_back({.TargetUserCharacterId = relief.CharacterCd,
                      .LimitBreakId = row->LimitBreakId,
                      .LimitBreakSheet = relief.Sheet,
                      .EnemyPanelNum = relief.Panel,
                      .TargetPlayerCd = relief.UserCd,
                      .PlayerName = caller->Info.UserName(),
                      .HaveYouPlayed = int(hasHelped),
                      .UserCharacterModel = card});
  }
  return offers;
}

Relief* FindRelief(World& world, Guild& guild, const Relief& named) {
  for (Relief& relief : guild.Reliefs) {
    const bool isIt = relief.UserCd == named.UserCd && relief.CharacterCd == named.CharacterCd &&
                      relief.Sheet == named.Sheet && relief.Panel == named.Panel;
    if (isIt && !IsForgotten(world, guild, relief)) return &relief;
  }
  return nullptr;
}

void CallForHelp(World& world, Guild& guild, const std::string& user, const UserCharacterModel& card,
                 const LimitBreakModel& panel, DateTime at) {
  std::erase_if(guild.Reliefs, [&](const Relief& relief) {
    return relief.UserCd == user || IsForgotten(world, guild, relief);  // each player has one call at a time
  });
  const ReliefReference reference{card.CharacterCardId, panel.LimitBreakSheet, panel.EnemyPanelNum, card.ObjectCd};
  guild.Reliefs.push_back({.UserCd = user,
                           .CharacterCd = card.ObjectCd,
                           .Sheet = panel.LimitBreakSheet,
                           .Panel = panel.EnemyPanelNum,
                           .Date = FormatDate(at, ServerDateFormat)});
  Say(world, guild,
      {.UserCd = user,
       .Type = GUILD_CHAT_TYPE::PLAYER_OFFER_RELIEF,
       .Value = reference.ToText(),
       .PostDate = FormatDate(at, GuildChatModel::DateFormat)});
}

void NoteHelp(World& world, Guild& guild, Relief& relief, const Account& helper, const std::vector<int>& items) {
  const auto caller = world.Edit(Accounts, relief.UserCd);
  const Card card = CardOf(caller.get(), relief.CharacterCd);
  if (!card) return;
  if (std::ranges::count(relief.Helpers, helper.UserId) == 0) relief.Helpers.push_back(helper.UserId);
  TellOfHelp(world, guild, *caller, helper);
  if (IsWon(*card, relief.Sheet, relief.Panel)) return;  // another helper has already won
  CountPanel(*card, relief.Sheet, relief.Panel, true, items);
  if (!card->IsTargetEnemyFinishedForLimitBreak(relief.Sheet, relief.Panel)) return;
  Say(world, guild, GUILD_CHAT_TYPE::SYSTEM_NOTICE_FREE_WORD, "",
      Format("{0}の救援に{1}人が応えました。お茶は{0}持ちです。", caller->Info.UserName(), relief.Helpers.size()));
}

void StirReliefs(World& world, Guild& guild) {
  HelpPlayers(world, guild);
  std::erase_if(guild.Reliefs, [&](const Relief& relief) { return IsForgotten(world, guild, relief); });
  LetResidentsCall(world, guild);
}
