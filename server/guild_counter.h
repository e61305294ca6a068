// What all calls at the guilds' counter have in common. Whoever asks for something must belong to the guild and hold
// the role for it.
#pragma once
#include <limits>
#include <set>

#include "game/core/collections.h"
#include "server/reliefs.h"
#include "server/residents.h"

// The player's guild, when the role allows it; else the call is refused.
inline std::shared_ptr<Guild> Allowed(Visit& visit, int GuildMemberRoleModel::* authority) {
  auto guild = GuildOf(visit.Server.World, visit.Player);
  if (guild && guild->Find(visit.Player.UserId)->Has(authority)) return guild;
  visit.Status = Status::NotMatchCondition;
  return nullptr;
}

// Of everybody whom the lists name.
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

// Everything that a member finds.
template <class Answer>
void Show(World& world, const Guild& guild, Answer& answer) {
  constexpr int MessagesOfTop = 50;
  answer.Guild = FactsOf(world, guild);
  answer.Members = guild.Members;
  answer.ChatMessages = SaidBefore(world, guild.Facts.Id, std::numeric_limits<int>::max(), MessagesOfTop);
  answer.UserCaches = RecordsOf(world, guild.Members, answer.ChatMessages);
}

// The guild as a change has left it.
template <class Answer>
Answer Changed(World& world, const Guild& guild) {
  Answer answer;
  answer.Succeed = true;
  answer.Guild = FactsOf(world, guild);
  answer.Members = guild.Members;
  return answer;
}

// Whoever comes to the counter finds the residents' answers, and who wants help. Elsewhere only members do: whoever
// waits to be let in hears of it from the guild. And nobody is let in just when the player, or the guild, decides
// otherwise.
enum class Comes { ToGuild, Decided, Elsewhere };
template <auto Function, Comes Where>
auto Attend(Visit& visit) {
  World& world = visit.Server.World;
  if (Where == Comes::ToGuild || (Where == Comes::Elsewhere && GuildOf(world, visit.Player))) StirGuilds(world);
  auto answer = Function(visit);
  if constexpr (requires { answer.GuildOffers; }) {
    if (const auto guild = GuildOf(world, visit.Player))
      answer.GuildOffers = OffersFor(world, *guild, visit.Player.UserId);
  }
  return answer;
}
template <auto Function, Comes Where = Comes::ToGuild>
constexpr Endpoint AtCounter() {
  return Answers<Attend<Function, Where>>();
}
