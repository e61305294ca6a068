// Joining a guild: searches, invitations and requests.
#include "server/guild_counter.h"

namespace {

using Role = GuildMemberRoleModel;

constexpr int MostFound = 30;

std::shared_ptr<Guild> Named(CallContext& context, const char* field) {
  return context.World.Edit(Guilds, KeyOf(context.Int(field)));
}

// ---- from the guild's side

GuildDraftInviteSendResponse SendInvite(CallContext& context) {
  const auto guild = Allowed(context, &Role::AuthoritySendDraftInvite);
  if (!guild) return {};
  const std::string code = context.Text("targetUserCd");
  if (IsFull(*guild)) return context.Refuse(Status::OverLimitCount);
  GuildDraftInviteSendResponse answer;
  answer.Succeed = context.World.Read(Accounts, code) && !guild->Find(code);
  if (answer.Succeed && !FindBy(guild->Invites, &GuildDraftInviteModel::UserCd, code))
    guild->Invites.push_back({.GuildId = guild->Facts.Id, .UserCd = code, .UpdateDate = ServerDate()});
  answer.DraftInvites = guild->Invites;
  return answer;
}

GuildDraftInviteCancelResponse CancelInvite(CallContext& context) {
  const auto guild = Allowed(context, &Role::AuthorityCancelDraftInvite);
  if (!guild) return {};
  std::erase_if(guild->Invites, [&](const auto& invite) { return invite.UserCd == context.Text("targetUserCd"); });
  GuildDraftInviteCancelResponse answer;
  answer.Succeed = true;
  answer.DraftInvites = guild->Invites;
  answer.UserCaches = RecordsOf(context.World, guild->Invites);
  return answer;
}

// Members see only what their role lets them decide.
GuildDraftListForGuildResponse ListForGuild(CallContext& context) {
  const auto guild = GuildOf(context.World, context.Player);
  if (!guild) return context.Refuse(Status::NotMatchCondition);
  const GuildMemberModel& self = *guild->Find(context.Player.UserId);
  GuildDraftListForGuildResponse answer;
  if (self.Has(&Role::AuthoritySendDraftInvite) || self.Has(&Role::AuthorityCancelDraftInvite))
    answer.DraftInvites = guild->Invites;
  if (self.Has(&Role::AuthorityApprovalDraftRequest) || self.Has(&Role::AuthorityRejectDraftRequest))
    answer.DraftRequests = guild->Requests;
  answer.UserCaches = RecordsOf(context.World, answer.DraftInvites, answer.DraftRequests);
  return answer;
}

// Fails when the player has withdrawn the request or joined another guild.
GuildDraftRequestApprovalResponse ApproveRequest(CallContext& context) {
  World& world = context.World;
  const auto guild = Allowed(context, &Role::AuthorityApprovalDraftRequest);
  if (!guild) return {};
  const std::string code = context.Text("targetUserCd");
  if (IsFull(*guild)) return context.Refuse(Status::OverLimitCount);
  const auto player = world.Edit(Accounts, code);
  if (!player || !FindBy(guild->Requests, &UserGuildDraftRequestModel::UserCd, code) || WhyNotJoin(world, *player) != 0)
    return context.Refuse(Status::NotMatchCondition);
  Enter(world, *guild, *player);
  auto answer = Changed<GuildDraftRequestApprovalResponse>(world, *guild);
  answer.DraftRequests = guild->Requests;
  answer.UserCaches = RecordsOf(world, guild->Members, guild->Requests);
  return answer;
}

GuildDraftRequestRejectResponse RejectRequest(CallContext& context) {
  const auto guild = Allowed(context, &Role::AuthorityRejectDraftRequest);
  if (!guild) return {};
  std::erase_if(guild->Requests, [&](const auto& request) { return request.UserCd == context.Text("targetUserCd"); });
  GuildDraftRequestRejectResponse answer;
  answer.Succeed = true;
  answer.DraftRequests = guild->Requests;
  answer.UserCaches = RecordsOf(context.World, guild->Requests);
  return answer;
}

// ---- from the player's side

GuildDraftRequests OwnRequests(CallContext& context) {
  GuildDraftRequests own;
  for (const auto& guild : context.World.All(Guilds)) {
    if (const auto* one = FindBy(guild->Requests, &UserGuildDraftRequestModel::UserCd, context.Player.UserId))
      own.push_back(*one);
  }
  return own;
}

GuildDraftListForUserResponse ListForUser(CallContext& context) {
  World& world = context.World;
  GuildDraftListForUserResponse answer;
  answer.SendDrafts = OwnRequests(context);
  for (const auto& guild : world.All(Guilds)) {
    const auto* invite = FindBy(guild->Invites, &GuildDraftInviteModel::UserCd, context.Player.UserId);
    if (invite) answer.ComeDrafts.push_back(*invite);
    if (invite || FindBy(answer.SendDrafts, &UserGuildDraftRequestModel::GuildId, guild->Facts.Id))
      answer.Guilds.push_back(FactsOf(world, *guild));
  }
  return answer;
}

GuildDraftRequestSendResponse SendRequest(CallContext& context) {
  World& world = context.World;
  const auto guild = Named(context, "targetGuildId");
  const int fault = WhyNotJoin(world, context.Player);
  GuildDraftRequestSendResponse answer;
  if (fault == Status::OverLimitedDuration) {  // the answer contains the end of the waiting time
    answer.PenaltyEndDate = world.Read(GuildPasts, context.Player.UserId)->PenaltyEnd;
    return answer;
  }
  if (!guild || fault != 0) return context.Refuse(fault ? fault : Status::NotMatchCondition);
  if (IsFull(*guild)) return context.Refuse(Status::OverLimitCount);
  if (guild->Facts.IsAutoApproval) {
    Enter(world, *guild, context.Player);
    world.Remove(GuildPasts, context.Player.UserId);  // drops the notice about joining: this answer says it
    answer.IsAutoJoined = true;
    Show(world, *guild, answer);
    return answer;
  }
  const auto* sent = FindBy(guild->Requests, &UserGuildDraftRequestModel::UserCd, context.Player.UserId);
  if (!sent)
    sent = &guild->Requests.emplace_back(UserGuildDraftRequestModel{
        .UserCd = context.Player.UserId, .GuildId = guild->Facts.Id, .UpdateDate = ServerDate()});
  answer.SentDraft = *sent;
  return answer;
}

GuildDraftRequestCancelResponse CancelRequest(CallContext& context) {
  GuildDraftRequestCancelResponse answer;
  const auto guild = Named(context, "guildId");
  if (!guild) return answer;
  answer.Succeed = std::erase_if(guild->Requests, [&](const auto& one) { return one.UserCd == context.Player.UserId; });
  return answer;
}

// Answers without Succeed when the invitation was withdrawn.
GuildDraftInviteApprovalResponse ApproveInvite(CallContext& context) {
  World& world = context.World;
  GuildDraftInviteApprovalResponse answer;
  const auto guild = Named(context, "targetGuildId");
  if (!guild || !FindBy(guild->Invites, &GuildDraftInviteModel::UserCd, context.Player.UserId)) return answer;
  if (const int fault = WhyNotJoin(world, context.Player)) return context.Refuse(fault);
  if (IsFull(*guild)) return context.Refuse(Status::OverLimitCount);
  Enter(world, *guild, context.Player);
  world.Remove(GuildPasts, context.Player.UserId);  // drops the notice about joining: this answer says it
  answer.Succeed = true;
  Show(world, *guild, answer);
  return answer;
}

GuildDraftInviteRejectResponse RejectInvite(CallContext& context) {
  GuildDraftInviteRejectResponse answer;
  const auto guild = Named(context, "targetGuildId");
  if (!guild) return answer;
  answer.Succeed = std::erase_if(guild->Invites, [&](const auto& one) { return one.UserCd == context.Player.UserId; });
  return answer;
}

// ---- searches

// Guilds with free places come first. An id can be written as 12 or 0000-0000-0012, and then the other conditions do
// not count.
GuildSearchResponse SearchGuild(CallContext& context) {
  World& world = context.World;
  const std::string approval = context.Text("isAutoApproval"), policy = context.Text("policy_id");
  std::string id = context.Text("guildId");
  std::erase(id, '-');
  GuildSearchResponse answer;
  for (const auto& guild : world.All(Guilds)) {
    const GuildModel& facts = guild->Facts;
    const bool fits = id.empty() ? (approval.empty() || facts.IsAutoApproval == (approval == "1")) &&
                                       (policy.empty() || facts.GuildPolicyId == context.Int("policy_id"))
                                 : std::atoll(id.c_str()) == facts.Id;
    if (fits) answer.Guilds.push_back(FactsOf(world, *guild));
  }
  std::ranges::stable_partition(answer.Guilds,
                                [](const GuildModel& guild) { return guild.MemberCount < GuildMemberLimit; });
  answer.Guilds.resize(std::min<std::size_t>(answer.Guilds.size(), MostFound));
  answer.DraftRequests = OwnRequests(context);
  return answer;
}

// Players of a similar level come first. With an id the other conditions do not count.
GuildSearchPlayerResponse SearchPlayer(CallContext& context) {
  const auto guild = Allowed(context, &Role::AuthoritySendDraftInvite);
  if (!guild) return {};
  const std::string id = context.Text("displayId"), from = context.Text("minLevel"), to = context.Text("maxLevel"),
                    joined = context.Text("guildJoinStatus");
  auto found = context.World.All(Accounts);
  std::erase_if(found, [&](const auto& one) {
    const int level = one->Info.Level();
    const bool isIn = GuildIdOf(*one) > 0;
    if (!one->Info.userName || guild->Find(one->UserId)) return true;
    if (!id.empty()) return one->Info.DisplayId() != id;
    return (!from.empty() && level < context.Int("minLevel")) || (!to.empty() && level > context.Int("maxLevel")) ||
           (!joined.empty() && isIn != (joined == "1"));
  });
  std::ranges::stable_sort(
      found, {}, [own = context.Player.Info.Level()](const auto& one) { return std::abs(one->Info.Level() - own); });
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
