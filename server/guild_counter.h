// Shared by all guild calls: they check the player's membership and role.
#pragma once
#include <limits>
#include <set>

#include "game/core/collections.h"
#include "server/reliefs.h"
#include "server/residents.h"

// The player's guild. Null, and the call is refused, when the role does not allow this.
inline std::shared_ptr<Guild> Allowed(CallContext& context, int GuildMemberRoleModel::* authority) {
  auto guild = GuildOf(context.World, context.Player);
  if (guild && guild->Find(context.Player.UserId)->Has(authority)) return guild;
  context.Status = Status::NotMatchCondition;
  return nullptr;
}

// The public records of all players in the lists.
template <class... Lists>
UserCaches RecordsOf(World& world, const Lists&... lists) {
  std::set<std::string> codes;
  (std::ranges::transform(lists, std::inserter(codes, codes.end()), [](const auto& one) { return one.UserCd; }), ...);
  UserCaches records;
  for (const std::string& code : codes) {
    if (const auto account = world.Read(Accounts, code)) records.push_back(PublicRecordOf(*account));
  }
  return records;
}

// Fills an answer with everything a member sees.
template <class Answer>
void Show(World& world, const Guild& guild, Answer& answer) {
  constexpr int MessagesOfTop = 50;
  answer.Guild = FactsOf(world, guild);
  answer.Members = guild.Members;
  answer.ChatMessages = SaidBefore(world, guild.Facts.Id, std::numeric_limits<int>::max(), MessagesOfTop);
  answer.UserCaches = RecordsOf(world, guild.Members, answer.ChatMessages);
}

// An answer with the changed guild.
template <class Answer>
Answer Changed(World& world, const Guild& guild) {
  Answer answer;
  answer.Succeed = true;
  answer.Guild = FactsOf(world, guild);
  answer.Members = guild.Members;
  return answer;
}

// When residents act during a guild call. ToGuild: always. Elsewhere: only if the player is in a guild. Decided: not
// now, since they could join just while the player decides something else.
enum class Comes { ToGuild, Decided, Elsewhere };
template <auto Function, Comes Where>
auto Attend(CallContext& context) {
  World& world = context.World;
  if (Where == Comes::ToGuild || (Where == Comes::Elsewhere && GuildOf(world, context.Player))) StirGuilds(world);
  auto answer = Function(context);
  if constexpr (requires { answer.GuildOffers; }) {
    if (const auto guild = GuildOf(world, context.Player))
      answer.GuildOffers = OffersFor(world, *guild, context.Player.UserId);
  }
  return answer;
}
template <auto Function, Comes Where = Comes::ToGuild>
constexpr Endpoint AtCounter() {
  return Answers<Attend<Function, Where>>();
}
