// Joining a guild: searches, invitations and requests.
#include "server/guild_counter.h"

namespace {

using Role = GuildMemberRoleModel;

constexpr int MostFound = 30;

std::shared_ptr<Guild> Named(Visit& visit, const char* field) {
  return visit.Server.World.Edit(Guilds, KeyOf(visit.Int(field)));
}

// ---- from the guild's side

GuildDraftInviteSendResponse SendInvite(Visit& visit) {
  const auto guild = Allowed(visit, &Role::AuthoritySendDraftInvite);
  if (!guild) return {};
  const std::string code = visit.Text("targetUserCd");
  if (IsFull(*guild)) return visit.Refuse<GuildDraftInviteSendResponse>(Status::OverLimitCount);
  GuildDraftInviteSendResponse answer;
  answer.Succeed = visit.Server.World.Read(Accounts, code) && !guild->Find(code);
  if (answer.Succeed && !FindBy(guild->Invites, &GuildDraftInviteModel::UserCd, code))
    guild->Invites.push_back({.GuildId = guild->Facts.Id, .UserCd = code, .UpdateDate = ServerDate()});
  answer.DraftInvites = guild->Invites;
  return answer;
}

GuildDraftInviteCancelResponse CancelInvite(Visit& visit) {
  const auto guild = Allowed(visit, &Role::AuthorityCancelDraftInvite);
  if (!guild) return {};
  std::erase_if(guild->Invites, [&](const auto& invite) { return invite.UserCd == visit.Text("targetUserCd"); });
  GuildDraftInviteCancelResponse answer;
  answer.Succeed = true;
  answer.DraftInvites = guild->Invites;
  answer.UserCaches = RecordsOf(visit.Server.World, guild->Invites);
  return answer;
}

// Members see only what their role lets them decide.
GuildDraftListForGuildResponse ListForGuild(Visit& visit) {
  const auto guild = GuildOf(visit.Server.World, visit.Player);
  if (!guild) return visit.Refuse<GuildDraftListForGuildResponse>(Status::NotMatchCondition);
  const GuildMemberModel& self = *guild->Find(visit.Player.UserId);
  GuildDraftListForGuildResponse answer;
  if (self.Has(&Role::AuthoritySendDraftInvite) || self.Has(&Role::AuthorityCancelDraftInvite))
    answer.DraftInvites = guild->Invites;
  if (self.Has(&Role::AuthorityApprovalDraftRequest) || self.Has(&Role::AuthorityRejectDraftRequest))
    answer.DraftRequests = guild->Requests;
  answer.UserCaches = RecordsOf(visit.Server.World, answer.DraftInvites, answer.DraftRequests);
  return answer;
}

// Fails when the player has withdrawn the request or joined another guild.
GuildDraftRequestApprovalResponse ApproveRequest(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = Allowed(visit, &Role::AuthorityApprovalDraftRequest);
  if (!guild) return {};
  const std::string code = visit.Text("targetUserCd");
  if (IsFull(*guild)) return visit.Refuse<GuildDraftRequestApprovalResponse>(Status::OverLimitCount);
  const auto player = world.Edit(Accounts, code);
  if (!player || !FindBy(guild->Requests, &UserGuildDraftRequestModel::UserCd, code) || WhyNotJoin(world, *player) != 0)
    return visit.Refuse<GuildDraftRequestApprovalResponse>(Status::NotMatchCondition);
  Enter(world, *guild, *player);
  auto answer = Changed<GuildDraftRequestApprovalResponse>(world, *guild);
  answer.DraftRequests = guild->Requests;
  answer.UserCaches = RecordsOf(world, guild->Members, guild->Requests);
  return answer;
}

GuildDraftRequestRejectResponse RejectRequest(Visit& visit) {
  const auto guild = Allowed(visit, &Role::AuthorityRejectDraftRequest);
  if (!guild) return {};
  std::erase_if(guild->Requests, [&](const auto& request) { return request.UserCd == visit.Text("targetUserCd"); });
  GuildDraftRequestRejectResponse answer;
  answer.Succeed = true;
  answer.DraftRequests = guild->Requests;
  answer.UserCaches = RecordsOf(visit.Server.World, guild->Requests);
  return answer;
}

// ---- from the player's side

GuildDraftRequests OwnRequests(Visit& visit) {
  GuildDraftRequests own;
  for (const auto& guild : visit.Server.World.All(Guilds)) {
    if (const auto* one = FindBy(guild->Requests, &UserGuildDraftRequestModel::UserCd, visit.Player.UserId))
      own.push_back(*one);
  }
  return own;
}

GuildDraftListForUserResponse ListForUser(Visit& visit) {
  World& world = visit.Server.World;
  GuildDraftListForUserResponse answer;
  answer.SendDrafts = OwnRequests(visit);
  for (const auto& guild : world.All(Guilds)) {
    const auto* invite = FindBy(guild->Invites, &GuildDraftInviteModel::UserCd, visit.Player.UserId);
    if (invite) answer.ComeDrafts.push_back(*invite);
    if (invite || FindBy(answer.SendDrafts, &UserGuildDraftRequestModel::GuildId, guild->Facts.Id))
      answer.Guilds.push_back(FactsOf(world, *guild));
  }
  return answer;
}

GuildDraftRequestSendResponse SendRequest(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = Named(visit, "targetGuildId");
  const int fault = WhyNotJoin(world, visit.Player);
  GuildDraftRequestSendResponse answer;
  if (fault == Status::OverLimitedDuration) {  // the answer contains the end of the waiting time
    answer.PenaltyEndDate = world.Read(GuildPasts, visit.Player.UserId)->PenaltyEnd;
    return answer;
  }
  if (!guild || fault != 0)
    return visit.Refuse<GuildDraftRequestSendResponse>(fault ? fault : Status::NotMatchCondition);
  if (IsFull(*guild)) return visit.Refuse<GuildDraftRequestSendResponse>(Status::OverLimitCount);
  if (guild->Facts.IsAutoApproval) {
    Enter(world, *guild, visit.Player);
    world.Remove(GuildPasts, visit.Player.UserId);  // drops the notice about joining: this answer says it
    answer.IsAutoJoined = true;
    Show(world, *guild, answer);
    return answer;
  }
  const auto* sent = FindBy(guild->Requests, &UserGuildDraftRequestModel::UserCd, visit.Player.UserId);
  if (!sent)
    sent = &guild->Requests.emplace_back(UserGuildDraftRequestModel{
        .UserCd = visit.Player.UserId, .GuildId = guild->Facts.Id, .UpdateDate = ServerDate()});
  answer.SentDraft = *sent;
  return answer;
}

GuildDraftRequestCancelResponse CancelRequest(Visit& visit) {
  GuildDraftRequestCancelResponse answer;
  const auto guild = Named(visit, "guildId");
  if (!guild) return answer;
  answer.Succeed = std::erase_if(guild->Requests, [&](const auto& one) { return one.UserCd == visit.Player.UserId; });
  return answer;
}

// Answers without Succeed when the invitation was withdrawn.
GuildDraftInviteApprovalResponse ApproveInvite(Visit& visit) {
  World& world = visit.Server.World;
  GuildDraftInviteApprovalResponse answer;
  const auto guild = Named(visit, "targetGuildId");
  if (!guild || !FindBy(guild->Invites, &GuildDraftInviteModel::UserCd, visit.Player.UserId)) return answer;
  if (const int fault = WhyNotJoin(world, visit.Player)) return visit.Refuse<GuildDraftInviteApprovalResponse>(fault);
  if (IsFull(*guild)) return visit.Refuse<GuildDraftInviteApprovalResponse>(Status::OverLimitCount);
  Enter(world, *guild, visit.Player);
  world.Remove(GuildPasts, visit.Player.UserId);  // drops the notice about joining: this answer says it
  answer.Succeed = true;
  Show(world, *guild, answer);
  return answer;
}

GuildDraftInviteRejectResponse RejectInvite(Visit& visit) {
  GuildDraftInviteRejectResponse answer;
  const auto guild = Named(visit, "targetGuildId");
  if (!guild) return answer;
  answer.Succeed = std::erase_if(guild->Invites, [&](const auto& one) { return one.UserCd == visit.Player.UserId; });
  return answer;
}

// ---- searches

// Guilds with free places come first. An id can be written as 12 or 0000-0000-0012, and then the other conditions do
// not count.
GuildSearchResponse SearchGuild(Visit& visit) {
  World& world = visit.Server.World;
  const std::string approval = visit.Text("isAutoApproval"), policy = visit.Text("policy_id");
  std::string id = visit.Text("guildId");
  std::erase(id, '-');
  GuildSearchResponse answer;
  for (const auto& guild : world.All(Guilds)) {
    const GuildModel& facts = guild->Facts;
    const bool fits = id.empty() ? (approval.empty() || facts.IsAutoApproval == (approval == "1")) &&
                                       (policy.empty() || facts.GuildPolicyId == visit.Int("policy_id"))
                                 : std::atoll(id.c_str()) == facts.Id;
    if (fits) answer.Guilds.push_back(FactsOf(world, *guild));
  }
  std::ranges::stable_partition(answer.Guilds,
                                [](const GuildModel& guild) { return guild.MemberCount < GuildMemberLimit; });
  answer.Guilds.resize(std::min<std::size_t>(answer.Guilds.size(), MostFound));
  answer.DraftRequests = OwnRequests(visit);
  return answer;
}

// Players of a similar level come first. With an id the other conditions do not count.
GuildSearchPlayerResponse SearchPlayer(Visit& visit) {
  const auto guild = Allowed(visit, &Role::AuthoritySendDraftInvite);
  if (!guild) return {};
  const std::string id = visit.Text("displayId"), from = visit.Text("minLevel"), to = visit.Text("maxLevel"),
                    joined = visit.Text("guildJoinStatus");
  auto found = visit.Server.World.All(Accounts);
  std::erase_if(found, [&](const auto& one) {
    const int level = one->Info.Level();
    const bool isIn = GuildIdOf(*one) > 0;
    if (!one->Info.userName || guild->Find(one->UserId)) return true;
    if (!id.empty()) return one->Info.DisplayId() != id;
    return (!from.empty() && level < visit.Int("minLevel")) || (!to.empty() && level > visit.Int("maxLevel")) ||
           (!joined.empty() && isIn != (joined == "1"));
  });
  std::ranges::stable_sort(
      found, {}, [own = visit.Player.Info.Level()](const auto& one) { return std::abs(one->Info.Level() - own); });
  found.resize(std::min<std::size_t>(found.size(), MostFound));
  GuildSearchPlayerResponse answer;
  for (const auto& one : found) answer.UserCaches.push_back(PublicRecordOf(*one));
  answer.DraftInvites = guild->Invites;
  return answer;
}

}  // namespace

void AddGuildEntryEndpoints(Endpoints& endpoints) {
  endpoints["guild/draft/invite/send"] = AtCounter<SendInvite>();
  endpoints["guild/draft/invite/cancel"] = AtCounter<CancelInvite, Comes::Decided>();
  endpoints["guild/draft/invite/approval"] = AtCounter<ApproveInvite, Comes::Decided>();
  endpoints["guild/draft/invite/reject"] = AtCounter<RejectInvite>();
  endpoints["guild/draft/list/guild"] = AtCounter<ListForGuild>();
  endpoints["guild/draft/list/user"] = AtCounter<ListForUser>();
  endpoints["guild/draft/request/send"] = AtCounter<SendRequest, Comes::Decided>();
  endpoints["guild/draft/request/cancel"] = AtCounter<CancelRequest, Comes::Decided>();
  endpoints["guild/draft/request/approval"] = AtCounter<ApproveRequest>();
  endpoints["guild/draft/request/reject"] = AtCounter<RejectRequest>();
  endpoints["guild/search/guild"] = AtCounter<SearchGuild>();
  endpoints["guild/search/player"] = AtCounter<SearchPlayer>();
}
