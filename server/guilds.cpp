#include "server/guilds.h"

#include <algorithm>
#include <set>

#include "game/art/pen.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/master/consts.h"
#include "server/guild_points.h"
#include "server/guild_talk.h"
#include "server/reliefs.h"
#include "server/residents.h"

namespace {

constexpr int AskersADay = 2, MostAskers = 5;
constexpr int SeatsForPlayers = 5;  // places that residents leave free

// Salts for Pick, so that a guild's properties are independent of each other.
enum Salt { Policy = 1, Approval, Founded, Asker = 100 };

// Creates the residents' guilds at the start, and again if one is lost. The first resident of each is the leader, the
// second the deputy.
void FoundVillageGuilds(World& world) {
  const auto& village = ResidentsFile().Guilds;
  std::set<int> lost;
  for (int id = 1; id <= int(village.size()); ++id) {
    if (!world.Read(Guilds, KeyOf(id))) lost.insert(id);
  }
  if (lost.empty()) return;
  std::vector<Guild> guilds(village.size());
  for (std::size_t i = 0; i < village.size(); ++i) {
    const int id = int(i) + 1;
    const auto founded = Now() - std::chrono::days(30 + Pick(id, Founded, 300));
    guilds[i].Facts = {.Id = id,
                       .Name = village[i].Name,
                       .IsAutoApproval = Pick(id, Approval, 2) == 0,
                       .GuildPolicyId = Pick(id, Policy, int(GuildPolicyTitles(0).size())),
                       .InternalMassage = village[i].Message,
                       .CreateDate = FormatDate(founded, ServerDateFormat)};
  }
  for (const auto& one : world.All(Accounts)) {
    const int id = GuildIdOf(*one);
    if (!IsResident(*one) || !lost.contains(id)) continue;
    Guild& guild = guilds[std::size_t(id - 1)];
    const int role = guild.Members.empty()       ? GuildMemberModel::LEADER_ROLE_ID
                     : guild.Members.size() == 1 ? GuildMemberModel::SUB_LEADER_ROLE_ID
                                                 : GuildMemberModel::INITIALIZE_ROLE_ID;
    if (guild.Members.empty()) guild.Facts.LeaderUserCd = one->UserId;
    guild.Members.push_back(
        {.GuildId = id, .UserCd = one->UserId, .GuildMemberRoleId = role, .JoinDate = guild.Facts.CreateDate});
  }
  for (Guild& guild : guilds) {
    if (guild.Members.empty()) continue;
    const auto made = world.Add(Guilds, KeyOf(guild.Facts.Id), guild);
    const auto founded = ParseDate(guild.Facts.CreateDate, ServerDateFormat).value_or(Now());
    Say(world, *made,
        {.UserCd = guild.Facts.LeaderUserCd,
         .Type = GUILD_CHAT_TYPE::SYSTEM_NOTICE_CREATE_GUILD,
         .PostDate = FormatDate(founded, GuildChatModel::DateFormat)});
  }
}

bool HasHadTime(const std::string& since, const Account& resident) {
  return App::Get<ServerTimer>().GetElapsedTime(since) >= HabitOf(resident).Answer;
}

void AnswerInvitations(World& world, Guild& guild) {
  for (const GuildDraftInviteModel& invite : GuildDraftInvites(guild.Invites)) {
    const auto resident = world.Edit(Accounts, invite.UserCd);
    if (!resident || !IsResident(*resident) || !HasHadTime(invite.UpdateDate, *resident)) continue;
    std::erase(guild.Invites, invite);
    const bool agrees = Whim(*resident, guild.Facts.Id) < HabitOf(*resident).Accepts;
    if (agrees && !IsFull(guild) && GuildIdOf(*resident) == 0) Enter(world, guild, *resident);
  }
}

// Answers requests in guilds that a resident leads.
void AnswerRequests(World& world, Guild& guild) {
  const auto leader = world.Read(Accounts, guild.Facts.LeaderUserCd);
  if (!leader || !IsResident(*leader)) return;
  for (const UserGuildDraftRequestModel& request : GuildDraftRequests(guild.Requests)) {
    if (!HasHadTime(request.UpdateDate, *leader)) continue;
    std::erase(guild.Requests, request);
    const auto player = world.Edit(Accounts, request.UserCd);
    const bool agrees = Whim(*leader, NumberOf(request.UserCd)) < HabitOf(*leader).Accepts;
    if (player && agrees && !IsFull(guild) && WhyNotJoin(world, *player) == 0) Enter(world, guild, *player);
  }
}

// Each day some residents want to join a guild that a player leads.
void AskToJoin(World& world, Guild& guild) {
  const int today = DayNumber(Now());
  const auto leader = world.Read(Accounts, guild.Facts.LeaderUserCd);
  if (guild.Day == today || !leader || IsResident(*leader)) return;
  guild.Day = today;
  auto free = world.All(Accounts);
  std::erase_if(free, [&](const auto& one) {
    return !IsResident(*one) || GuildIdOf(*one) != 0 ||
           FindBy(guild.Requests, &UserGuildDraftRequestModel::UserCd, one->UserId);
  });
  for (int i = 0; i < AskersADay && !free.empty(); ++i) {
    if (guild.Requests.size() >= MostAskers || guild.Members.size() >= GuildMemberLimit - SeatsForPlayers) return;
    const auto asker = free.begin() + Pick(guild.Facts.Id, Asker + today * AskersADay + i, int(free.size()));
    if (guild.Facts.IsAutoApproval)
      Enter(world, guild, *world.Edit(Accounts, (*asker)->UserId));
    else
      guild.Requests.push_back({.UserCd = (*asker)->UserId, .GuildId = guild.Facts.Id, .UpdateDate = ServerDate()});
    free.erase(asker);
  }
}

bool HasPlayers(World& world, const Guild& guild) {
  return std::ranges::any_of(guild.Members, [&](const GuildMemberModel& member) {
    const auto one = world.Read(Accounts, member.UserCd);
    return one && !IsResident(*one);
  });
}

}  // namespace

GuildMemberModel* Guild::Find(const std::string& userCd) { return FindBy(Members, &GuildMemberModel::UserCd, userCd); }

std::string KeyOf(int guildId) { return Format("{0:D7}", guildId); }
std::string KeyOf(int guildId, int sequence) { return Format("{0:D7}/{1:D7}", guildId, sequence); }

std::shared_ptr<Guild> GuildOf(World& world, const Account& player) {
  const auto guild = world.Edit(Guilds, KeyOf(GuildIdOf(player)));
  return guild && guild->Find(player.UserId) ? guild : nullptr;
}

GuildModel FactsOf(World& world, const Guild& guild) {
  GuildModel seen = guild.Facts;
  seen.MemberCount = int(guild.Members.size());
  const auto all = world.All(Guilds);
  seen.Rank = 1 + int(std::ranges::count_if(all, [&](const auto& one) { return one->Facts.Score > seen.Score; }));
  return seen;
}

void Say(World& world, Guild& guild, GuildChatModel message) {
  message.GuildId = guild.Facts.Id;
  message.Sequence = ++guild.LastMessage;
  world.Add(Messages, KeyOf(message.GuildId, message.Sequence), std::move(message));
}
void Say(World& world, Guild& guild, GUILD_CHAT_TYPE type, const std::string& userCd, std::string value) {
  Say(world, guild,
      {.UserCd = userCd,
       .Type = type,
       .Value = std::move(value),
       .PostDate = FormatDate(Now(), GuildChatModel::DateFormat)});
}

GuildChats SaidBefore(World& world, int guildId, int sequence, int most) {
  GuildChats said;
  const std::string before = KeyOf(guildId, std::clamp(sequence, 0, 9999999));
  for (const std::string& key : world.Keys(Messages, KeyOf(guildId) + "/", before, most))
    said.push_back(*world.Read(Messages, key));
  return said;
}

GuildChats SaidAfter(World& world, const Guild& guild, int sequence, int most) {
  GuildChats said;
  const int last = guild.LastMessage;
  for (int next = std::clamp(sequence, 0, last) + 1; next <= last && int(said.size()) < most; ++next) {
    if (const auto message = world.Read(Messages, KeyOf(guild.Facts.Id, next))) said.push_back(*message);
  }
  return said;
}

void Enter(World& world, Guild& guild, Account& player) {
  if (!IsResident(player)) Talk(world, guild);  // so that the new member finds messages to read
  player.Info.GuildId = guild.Facts.Id;
  guild.Members.push_back({.GuildId = guild.Facts.Id, .UserCd = player.UserId, .JoinDate = ServerDate()});
  // Deletes the player's other invitations and requests.
  for (const std::string& key : world.Keys(Guilds)) {
    const auto other = world.Read(Guilds, key);
    const auto concerns = [&](const auto& draft) { return draft.UserCd == player.UserId; };
    if (std::ranges::none_of(other->Invites, concerns) && std::ranges::none_of(other->Requests, concerns)) continue;
    const auto changed = world.Edit(Guilds, key);
    std::erase_if(changed->Invites, concerns);
    std::erase_if(changed->Requests, concerns);
  }
  if (!IsResident(player))
    world.Add(GuildPasts, player.UserId, GuildPast{.Notice = GuildTopNoticeModel{.GuildId = guild.Facts.Id}});
  Say(world, guild, GUILD_CHAT_TYPE::SYSTEM_NOTICE_MEMBER_JOIN, player.UserId);
  Greet(world, guild, player);
}

void Exit(World& world, Guild& guild, const std::string& userCd) {
  std::erase_if(guild.Members, [&](const GuildMemberModel& member) { return member.UserCd == userCd; });
  if (const auto player = world.Edit(Accounts, userCd)) player->Info.GuildId = 0;
  Say(world, guild, GUILD_CHAT_TYPE::SYSTEM_NOTICE_MEMBER_LEAVE, userCd);
}

void Dissolve(World& world, Guild& guild) {
  for (const GuildMemberModel& member : guild.Members) {
    const auto player = world.Edit(Accounts, member.UserCd);
    if (!player) continue;
    player->Info.GuildId = 0;
    if (!IsResident(*player))
      world.Add(GuildPasts, member.UserCd,
                GuildPast{.Notice = GuildTopNoticeModel{.Type = GuildTopNoticeModel::NoticeType::DissolveGuild,
                                                        .GuildId = guild.Facts.Id,
                                                        .Value = guild.Facts.Name}});
  }
  const std::string key = KeyOf(guild.Facts.Id);
  for (const std::string& message : world.Keys(Messages, key + "/")) world.Remove(Messages, message);
  world.Remove(Guilds, key);
}

int WhyNotJoin(World& world, const Account& player) {
  if (GuildIdOf(player) != 0) return Status::NotMatchCondition;
  // Residents of every level are in guilds.
  if (!IsResident(player) && player.Info.Level() < ConstOr("guild_open_level", 0)) return Status::NotReadyToRelease;
  const auto past = world.Read(GuildPasts, player.UserId);
  return past && past->PenaltyEnd > ServerDate() ? Status::OverLimitedDuration : 0;
}

void StirGuilds(World& world) {
  FoundVillageGuilds(world);
  for (const std::string& key : world.Keys(Guilds)) {
    const auto guild = world.Edit(Guilds, key);
    const bool isRead = HasPlayers(world, *guild);
    if (isRead) Talk(world, *guild);  // first the conversations that are due, so that new events come after them
    AnswerInvitations(world, *guild);
    AnswerRequests(world, *guild);
    AskToJoin(world, *guild);
    LiveOn(world, *guild);
    if (isRead) StirReliefs(world, *guild);
  }
}
