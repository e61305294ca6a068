// The guilds' counter. Whoever asks for something must belong to the guild and hold the role for it.
#include <limits>
#include <set>

#include "game/core/collections.h"
#include "game/core/constants.h"
#include "game/core/server_timer.h"
#include "game/player/ng_words.h"
#include "server/guild_points.h"
#include "server/guild_talk.h"
#include "server/reliefs.h"
#include "server/residents.h"

namespace {

using Role = GuildMemberRoleModel;
using enum GUILD_CHAT_TYPE;

constexpr int MessagesOfTop = 50, MessagesOfPage = 50, MostFound = 30, MostRanked = 100;
constexpr std::chrono::hours Penalty{24};

std::shared_ptr<Guild> Named(Visit& visit, const char* field) {
  return visit.Server.World.Edit(Guilds, KeyOf(visit.Int(field)));
}

// The player's guild, when the role allows it; else the call is refused.
std::shared_ptr<Guild> Allowed(Visit& visit, int Role::*authority) {
  auto guild = GuildOf(visit.Server.World, visit.Player);
  if (guild && guild->Find(visit.Player.UserId)->Has(authority)) return guild;
  visit.Status = Status::NotMatchCondition;
  return nullptr;
}
std::shared_ptr<Guild> Led(Visit& visit) {
  auto guild = GuildOf(visit.Server.World, visit.Player);
  if (guild && guild->Find(visit.Player.UserId)->IsLeader()) return guild;
  visit.Status = Status::NotMatchCondition;
  return nullptr;
}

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
  answer.Guild = FactsOf(world, guild);
  answer.Members = guild.Members;
  answer.ChatMessages = SaidBefore(world, guild.Facts.Id, std::numeric_limits<int>::max(), MessagesOfTop);
  answer.UserCaches = RecordsOf(world, guild.Members, answer.ChatMessages);
}

std::string BeginPenalty(Visit& visit) {
  const std::string end = FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + Penalty, ServerDateFormat);
  visit.Server.World.Add(GuildPasts, visit.Player.UserId, GuildPast{.PenaltyEnd = end});
  return end;
}

// 0 when a guild may be called so.
int FaultOfName(World& world, const std::string& name) {
  if (!IsName(name) || TextLength(name) > GuildNameLength.Max) return Status::InvalidGuildNameLength;
  if (IsNgWord(name)) return Status::USER_NAME_INCLUDED_NG_WORD;
  const auto isSame = [&](const auto& guild) { return guild->Facts.Name == name; };
  return std::ranges::any_of(world.All(Guilds), isSame) ? Status::DuplicateGuildName : 0;
}
bool IsPolicy(int id) { return !GuildPolicyTitle(id).empty(); }

// ---- the player's own guild

GuildTopResponse Top(Visit& visit) {
  World& world = visit.Server.World;
  GuildTopResponse answer;
  if (const auto guild = GuildOf(world, visit.Player)) Show(world, *guild, answer);
  if (const auto past = world.Edit(GuildPasts, visit.Player.UserId)) {
    answer.Notice = std::exchange(past->Notice, std::nullopt);
    answer.PenaltyEndDate = past->PenaltyEnd;
  }
  return answer;
}

GuildCreateResponse Create(Visit& visit) {
  World& world = visit.Server.World;
  const std::string name = visit.Text("name");
  if (const int fault = WhyNotJoin(world, visit.Player)) return visit.Refuse<GuildCreateResponse>(fault);
  if (const int fault = FaultOfName(world, name)) return visit.Refuse<GuildCreateResponse>(fault);
  const int policy = visit.Int("guild_policy_id");
  if (!IsPolicy(policy)) return visit.Refuse<GuildCreateResponse>(Status::InvalidParameter);
  constexpr int FirstOfPlayers = 1000;
  const int id = FirstOfPlayers + world.NextNumber("guild");
  const auto guild = world.Add(Guilds, KeyOf(id),
                               Guild{.Facts = {.Id = id,
                                               .LeaderUserCd = visit.Player.UserId,
                                               .Name = name,
                                               .IsAutoApproval = visit.Int("isAutoApproval") == 1,
                                               .GuildPolicyId = policy,
                                               .CreateDate = ServerDate()}});
  Say(world, *guild, SYSTEM_NOTICE_CREATE_GUILD, visit.Player.UserId);
  Enter(world, *guild, visit.Player);
  guild->Members.front().GuildMemberRoleId = GuildMemberModel::LEADER_ROLE_ID;
  world.Remove(GuildPasts, visit.Player.UserId);  // the player knows
  GuildCreateResponse answer;
  Show(world, *guild, answer);
  return answer;
}

GuildDissolveResponse DissolveOwn(Visit& visit) {
  const auto guild = Led(visit);
  if (!guild) return {};
  Dissolve(visit.Server.World, *guild);
  GuildDissolveResponse answer;
  answer.Succeed = true;
  answer.PenaltyEndDate = BeginPenalty(visit);
  return answer;
}

GuildLeaveResponse Leave(Visit& visit) {
  const auto guild = GuildOf(visit.Server.World, visit.Player);
  // Who leads can only dissolve it: nobody else could.
  if (!guild || guild->Find(visit.Player.UserId)->IsLeader())
    return visit.Refuse<GuildLeaveResponse>(Status::NotMatchCondition);
  Exit(visit.Server.World, *guild, visit.Player.UserId);
  GuildLeaveResponse answer;
  answer.Succeed = true;
  answer.PenaltyEndDate = BeginPenalty(visit);
  return answer;
}

// An empty field changes nothing; when all are empty, the message to the members is what has been emptied.
GuildEditResponse Edit(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = Led(visit);
  if (!guild) return {};
  GuildModel& facts = guild->Facts;
  const std::string name = visit.Text("name"), approval = visit.Text("isAutoApproval"),
                    policy = visit.Text("guild_policy_id"), message = visit.Text("internalMassage");
  const auto tell = [&](GUILD_CHAT_TYPE type, const std::string& value = {}) {
    Say(world, *guild, type, visit.Player.UserId, value);
  };
  if (!name.empty() && name != facts.Name) {
    if (const int fault = FaultOfName(world, name)) return visit.Refuse<GuildEditResponse>(fault);
    facts.Name = name;
    tell(SYSTEM_NOTICE_CHANGE_NAME, name);
  }
  if (!approval.empty() && facts.IsAutoApproval != (approval == "1")) {
    facts.IsAutoApproval = approval == "1";
    tell(SYSTEM_NOTICE_CHANGE_AUTO_APPROVAL, approval);
  }
  if (!policy.empty() && visit.Int("guild_policy_id") != facts.GuildPolicyId) {
    if (!IsPolicy(visit.Int("guild_policy_id"))) return visit.Refuse<GuildEditResponse>(Status::InvalidParameter);
    facts.GuildPolicyId = visit.Int("guild_policy_id");
    tell(SYSTEM_NOTICE_CHANGE_POLICY, policy);
  }
  if (!message.empty() || (name.empty() && approval.empty() && policy.empty())) {
    if (TextLength(message) > GuildInternalMessageLength.Max)
      return visit.Refuse<GuildEditResponse>(Status::InvalidParameter);
    if (IsNgWord(message)) return visit.Refuse<GuildEditResponse>(Status::USER_NAME_INCLUDED_NG_WORD);
    facts.InternalMassage = message;
    tell(SYSTEM_NOTICE_CHANGE_INTERNAL_MESSAGE);
  }
  GuildEditResponse answer;
  answer.Succeed = true;
  return answer;
}

template <class Answer>
Answer Changed(World& world, const Guild& guild) {
  Answer answer;
  answer.Succeed = true;
  answer.Guild = FactsOf(world, guild);
  answer.Members = guild.Members;
  return answer;
}

GuildMemberKickResponse Kick(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = Allowed(visit, &Role::AuthorityKickMember);
  if (!guild) return {};
  const std::string code = visit.Text("targetUserCd");
  const GuildMemberModel* member = guild->Find(code);
  if (!member || member->IsLeader() || code == visit.Player.UserId)
    return visit.Refuse<GuildMemberKickResponse>(Status::NotMatchCondition);
  Exit(world, *guild, code);
  world.Add(GuildPasts, code,
            GuildPast{.Notice = GuildTopNoticeModel{.Type = GuildTopNoticeModel::NoticeType::KickGuild,
                                                    .GuildId = guild->Facts.Id,
                                                    .Value = guild->Facts.Name}});
  return Changed<GuildMemberKickResponse>(world, *guild);
}

GuildMemberAssignResponse Assign(Visit& visit) {
  const auto guild = Led(visit);
  if (!guild) return {};
  GuildMemberModel* member = guild->Find(visit.Text("targetUserCd"));
  const int role = visit.Int("guild_member_role_id");
  const bool isRole = role == GuildMemberModel::INITIALIZE_ROLE_ID ||
                      (role != GuildMemberModel::LEADER_ROLE_ID && GuildMemberRoleMap.Find(role));
  if (!member || member->IsLeader() || !isRole)
    return visit.Refuse<GuildMemberAssignResponse>(Status::NotMatchCondition);
  const bool isNew = std::exchange(member->GuildMemberRoleId, role) != role;
  if (isNew && role != GuildMemberModel::INITIALIZE_ROLE_ID)
    Say(visit.Server.World, *guild, SYSTEM_NOTICE_APPOINT_ROLE, member->UserCd, std::to_string(role));
  return Changed<GuildMemberAssignResponse>(visit.Server.World, *guild);
}

// ---- a guild invites, and answers those who ask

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

// Each member sees what the role lets them decide.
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

// Succeeds only for somebody who still asks and is free.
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

// ---- a player answers invitations, and asks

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
  if (fault == Status::OverLimitedDuration) {  // the answer itself tells until when
    answer.PenaltyEndDate = world.Read(GuildPasts, visit.Player.UserId)->PenaltyEnd;
    return answer;
  }
  if (!guild || fault != 0)
    return visit.Refuse<GuildDraftRequestSendResponse>(fault ? fault : Status::NotMatchCondition);
  if (IsFull(*guild)) return visit.Refuse<GuildDraftRequestSendResponse>(Status::OverLimitCount);
  if (guild->Facts.IsAutoApproval) {
    Enter(world, *guild, visit.Player);
    world.Remove(GuildPasts, visit.Player.UserId);  // the player knows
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

// False when the invitation was withdrawn in the meantime.
GuildDraftInviteApprovalResponse ApproveInvite(Visit& visit) {
  World& world = visit.Server.World;
  GuildDraftInviteApprovalResponse answer;
  const auto guild = Named(visit, "targetGuildId");
  if (!guild || !FindBy(guild->Invites, &GuildDraftInviteModel::UserCd, visit.Player.UserId)) return answer;
  if (const int fault = WhyNotJoin(world, visit.Player)) return visit.Refuse<GuildDraftInviteApprovalResponse>(fault);
  if (IsFull(*guild)) return visit.Refuse<GuildDraftInviteApprovalResponse>(Status::OverLimitCount);
  Enter(world, *guild, visit.Player);
  world.Remove(GuildPasts, visit.Player.UserId);  // the player knows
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

// ---- looking around

// Guilds with room first. An id is found in every form: 12, 0000-0000-0012.
GuildSearchResponse SearchGuild(Visit& visit) {
  World& world = visit.Server.World;
  const std::string approval = visit.Text("isAutoApproval"), policy = visit.Text("policy_id");
  std::string id = visit.Text("guildId");
  std::erase(id, '-');
  GuildSearchResponse answer;
  for (const auto& guild : world.All(Guilds)) {
    const GuildModel& facts = guild->Facts;
    const bool fits = (id.empty() || std::atoll(id.c_str()) == facts.Id) &&
                      (approval.empty() || facts.IsAutoApproval == (approval == "1")) &&
                      (policy.empty() || facts.GuildPolicyId == visit.Int("policy_id"));
    if (fits) answer.Guilds.push_back(FactsOf(world, *guild));
  }
  std::ranges::stable_partition(answer.Guilds,
                                [](const GuildModel& guild) { return guild.MemberCount < GuildMemberLimit; });
  answer.Guilds.resize(std::min<std::size_t>(answer.Guilds.size(), MostFound));
  answer.DraftRequests = OwnRequests(visit);
  return answer;
}

// Those of about the same level first.
GuildSearchPlayerResponse SearchPlayer(Visit& visit) {
  const auto guild = Allowed(visit, &Role::AuthoritySendDraftInvite);
  if (!guild) return {};
  const std::string id = visit.Text("displayId"), from = visit.Text("minLevel"), to = visit.Text("maxLevel"),
                    joined = visit.Text("guildJoinStatus");
  auto found = visit.Server.World.All(Accounts);
  std::erase_if(found, [&](const auto& one) {
    const int level = one->Info.Level();
    const bool isIn = one->Info.GuildId.value_or(0) > 0;
    return !one->Info.userName || guild->Find(one->UserId) || (!id.empty() && one->Info.DisplayId() != id) ||
           (!from.empty() && level < visit.Int("minLevel")) || (!to.empty() && level > visit.Int("maxLevel")) ||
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

GuildGetRankingResponse GetRanking(Visit& visit) {
  World& world = visit.Server.World;
  GuildGetRankingResponse answer;
  for (const auto& guild : world.All(Guilds)) {
    const GuildModel seen = FactsOf(world, *guild);
    GuildRankingResponse row;
    row.GuildId = seen.Id, row.GuildName = seen.Name, row.Score = seen.Score, row.Rank = seen.Rank;
    if (const auto leader = world.Read(Accounts, seen.LeaderUserCd)) row.LeaderUser = PublicRecordOf(*leader);
    answer.Ranking.push_back(std::move(row));
  }
  std::ranges::stable_sort(answer.Ranking, {}, &GuildRankingResponse::Rank);
  answer.Ranking.resize(std::min<std::size_t>(answer.Ranking.size(), MostRanked));
  return answer;
}

// ---- what is said

GuildChatGetResponse Said(World& world, GuildChats messages) {
  GuildChatGetResponse answer;
  answer.UserCaches = RecordsOf(world, messages);
  answer.ChatMessages = std::move(messages);
  return answer;
}

GuildChatGetResponse GetChat(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = GuildOf(world, visit.Player);
  if (!guild) return visit.Refuse<GuildChatGetResponse>(Status::NotMatchCondition);
  const int sequence = visit.Int("sequence");
  return Said(world, visit.Int("oder") == 1 ? SaidAfter(world, *guild, sequence, MessagesOfPage)
                                            : SaidBefore(world, guild->Facts.Id, sequence, MessagesOfPage));
}

GuildChatPostResponse PostChat(Visit& visit) {
  World& world = visit.Server.World;
  const auto guild = GuildOf(world, visit.Player);
  const std::string message = visit.Text("message");
  if (!guild) return visit.Refuse<GuildChatPostResponse>(Status::NotMatchCondition);
  if (!IsName(message) || TextLength(message) > GuildChatLength.Max)
    return visit.Refuse<GuildChatPostResponse>(Status::InvalidParameter);
  Say(world, *guild, PLAYER_POST_MESSAGE, visit.Player.UserId, message);
  AnswerTo(world, *guild, visit.Player, message);
  return Said(world, SaidAfter(world, *guild, visit.Int("sequence"), std::numeric_limits<int>::max()));
}

// Whoever comes to the counter finds the residents' answers, and who wants help.
template <auto Function>
auto Attend(Visit& visit) {
  World& world = visit.Server.World;
  StirGuilds(world);
  auto answer = Function(visit);
  if constexpr (requires { answer.GuildOffers; }) {
    if (const auto guild = GuildOf(world, visit.Player))
      answer.GuildOffers = OffersFor(world, *guild, visit.Player.UserId);
  }
  return answer;
}
template <auto Function>
constexpr Endpoint AtCounter() {
  return Answers<Attend<Function>>();
}

}  // namespace

void AddGuildEndpoints(Endpoints& endpoints) {
  endpoints["guild/top"] = AtCounter<Top>();
  endpoints["guild/create"] = AtCounter<Create>();
  endpoints["guild/dissolve"] = AtCounter<DissolveOwn>();
  endpoints["guild/leave"] = AtCounter<Leave>();
  endpoints["guild/edit"] = AtCounter<Edit>();
  endpoints["guild/member/kick"] = AtCounter<Kick>();
  endpoints["guild/member/assign"] = AtCounter<Assign>();
  endpoints["guild/draft/invite/send"] = AtCounter<SendInvite>();
  endpoints["guild/draft/invite/cancel"] = AtCounter<CancelInvite>();
  endpoints["guild/draft/invite/approval"] = AtCounter<ApproveInvite>();
  endpoints["guild/draft/invite/reject"] = AtCounter<RejectInvite>();
  endpoints["guild/draft/list/guild"] = AtCounter<ListForGuild>();
  endpoints["guild/draft/list/user"] = AtCounter<ListForUser>();
  endpoints["guild/draft/request/send"] = AtCounter<SendRequest>();
  endpoints["guild/draft/request/cancel"] = AtCounter<CancelRequest>();
  endpoints["guild/draft/request/approval"] = AtCounter<ApproveRequest>();
  endpoints["guild/draft/request/reject"] = AtCounter<RejectRequest>();
  endpoints["guild/search/guild"] = AtCounter<SearchGuild>();
  endpoints["guild/search/player"] = AtCounter<SearchPlayer>();
  endpoints["guild/rankingResult"] = AtCounter<RankingResult>();
  endpoints["guild/getRanking"] = AtCounter<GetRanking>();
  endpoints["guild/chat/get"] = AtCounter<GetChat>();
  endpoints["guild/chat/post"] = AtCounter<PostChat>();
}
