// The player's guild, from founding it to leaving it.
#include "game/core/constants.h"
#include "game/player/ng_words.h"
#include "server/gifts.h"
#include "server/guild_counter.h"
#include "server/guild_points.h"
#include "server/guild_talk.h"

namespace {

using Role = GuildMemberRoleModel;
using enum GUILD_CHAT_TYPE;

constexpr int MessagesOfPage = 50, MostNews = 1000, MostRanked = 100;

std::shared_ptr<Guild> Led(CallContext& context) {
  auto guild = GuildOf(context.World, context.Player);
  if (guild && guild->Find(context.Player.UserId)->IsLeader()) return guild;
  context.Status = Status::NotMatchCondition;
  return nullptr;
}

std::string BeginPenalty(CallContext& context) {
  const std::string end = FormatDate(Now() + GuildPenalty, ServerDateFormat);
  context.World.Add(GuildPasts, context.Player.UserId, GuildPast{.PenaltyEnd = end});
  return end;
}

// 0 when the name is allowed, else the status to answer with.
int FaultOfName(World& world, const std::string& name) {
  if (!IsName(name) || TextLength(name) > GuildNameLength.Max) return Status::InvalidGuildNameLength;
  if (IsNgWord(name)) return Status::USER_NAME_INCLUDED_NG_WORD;
  const auto isSame = [&](const auto& guild) { return guild->Facts.Name == name; };
  return std::ranges::any_of(world.All(Guilds), isSame) ? Status::DuplicateGuildName : 0;
}
bool IsPolicy(int id) { return !GuildPolicyTitle(id).empty(); }

// ---- the player's own guild

GuildTopResponse Top(CallContext& context) {
  World& world = context.World;
  GuildTopResponse answer;
  if (const auto guild = GuildOf(world, context.Player)) Show(world, *guild, answer);
  if (const auto past = world.Edit(GuildPasts, context.Player.UserId)) {
    answer.Notice = past->Notice;
    // Only the guild's screen tells of having been accepted, and it may not be opened before the game is closed.
    if (!answer.Guild || context.Int("keepNotice") != 1) past->Notice.reset();
    answer.PenaltyEndDate = past->PenaltyEnd;
  }
  return answer;
}

GuildCreateResponse Create(CallContext& context) {
  World& world = context.World;
  const std::string name = context.Text("name");
  if (const int fault = WhyNotJoin(world, context.Player)) return context.Refuse(fault);
  if (const int fault = FaultOfName(world, name)) return context.Refuse(fault);
  const int policy = context.Int("guild_policy_id");
  if (!IsPolicy(policy)) return context.Refuse(Status::InvalidParameter);
  constexpr int FirstOfPlayers = 1000;
  int id = 0;
  do id = FirstOfPlayers + world.NextNumber("guild");
  while (world.Read(Guilds, KeyOf(id)));
  const auto guild = world.Add(Guilds, KeyOf(id),
                               Guild{.Facts = {.Id = id,
                                               .LeaderUserCd = context.Player.UserId,
                                               .Name = name,
                                               .IsAutoApproval = context.Int("isAutoApproval") == 1,
                                               .GuildPolicyId = policy,
                                               .CreateDate = ServerDate()}});
  Say(world, *guild, SYSTEM_NOTICE_CREATE_GUILD, context.Player.UserId);
  Enter(world, *guild, context.Player);
  guild->Members.front().GuildMemberRoleId = GuildMemberModel::LEADER_ROLE_ID;
  world.Remove(GuildPasts, context.Player.UserId);  // drops the notice about joining: the player has just founded it
  GuildCreateResponse answer;
  Show(world, *guild, answer);
  return answer;
}

GuildDissolveResponse DissolveOwn(CallContext& context) {
  const auto guild = Led(context);
  if (!guild) return {};
  Dissolve(context.World, *guild);
  GuildDissolveResponse answer;
  answer.Succeed = true;
  answer.PenaltyEndDate = BeginPenalty(context);
  return answer;
}

GuildLeaveResponse Leave(CallContext& context) {
  const auto guild = GuildOf(context.World, context.Player);
  // The leader cannot leave, because the office cannot be handed over: the guild has to be dissolved.
  if (!guild || guild->Find(context.Player.UserId)->IsLeader()) return context.Refuse(Status::NotMatchCondition);
  Exit(context.World, *guild, context.Player.UserId);
  GuildLeaveResponse answer;
  answer.Succeed = true;
  answer.PenaltyEndDate = BeginPenalty(context);
  return answer;
}

// Empty fields stay as they are. If all are empty, the player has deleted the message to the members.
GuildEditResponse Edit(CallContext& context) {
  World& world = context.World;
  const auto guild = Led(context);
  if (!guild) return {};
  GuildModel& facts = guild->Facts;
  const std::string name = context.Text("name"), approval = context.Text("isAutoApproval"),
                    policy = context.Text("guild_policy_id"), message = context.Text("internalMassage");
  const auto tell = [&](GUILD_CHAT_TYPE type, const std::string& value = {}) {
    Say(world, *guild, type, context.Player.UserId, value);
  };
  if (!name.empty() && name != facts.Name) {
    if (const int fault = FaultOfName(world, name)) return context.Refuse(fault);
    facts.Name = name;
    tell(SYSTEM_NOTICE_CHANGE_NAME, name);
  }
  if (!approval.empty() && facts.IsAutoApproval != (approval == "1")) {
    facts.IsAutoApproval = approval == "1";
    tell(SYSTEM_NOTICE_CHANGE_AUTO_APPROVAL, approval);
  }
  if (!policy.empty() && context.Int("guild_policy_id") != facts.GuildPolicyId) {
    if (!IsPolicy(context.Int("guild_policy_id"))) return context.Refuse(Status::InvalidParameter);
    facts.GuildPolicyId = context.Int("guild_policy_id");
    tell(SYSTEM_NOTICE_CHANGE_POLICY, policy);
  }
  if (!message.empty() || (name.empty() && approval.empty() && policy.empty())) {
    if (TextLength(message) > GuildInternalMessageLength.Max) return context.Refuse(Status::InvalidParameter);
    if (IsNgWord(message)) return context.Refuse(Status::USER_NAME_INCLUDED_NG_WORD);
    facts.InternalMassage = message;
    tell(SYSTEM_NOTICE_CHANGE_INTERNAL_MESSAGE);
  }
  GuildEditResponse answer;
  answer.Succeed = true;
  return answer;
}

GuildMemberKickResponse Kick(CallContext& context) {
  World& world = context.World;
  const auto guild = Allowed(context, &Role::AuthorityKickMember);
  if (!guild) return {};
  const std::string code = context.Text("targetUserCd");
  const GuildMemberModel* member = guild->Find(code);
  if (!member || member->IsLeader() || code == context.Player.UserId) return context.Refuse(Status::NotMatchCondition);
  Exit(world, *guild, code);
  world.Add(GuildPasts, code,
            GuildPast{.Notice = GuildTopNoticeModel{.Type = GuildTopNoticeModel::NoticeType::KickGuild,
                                                    .GuildId = guild->Facts.Id,
                                                    .Value = guild->Facts.Name}});
  return Changed<GuildMemberKickResponse>(world, *guild);
}

GuildMemberAssignResponse Assign(CallContext& context) {
  const auto guild = Led(context);
  if (!guild) return {};
  GuildMemberModel* member = guild->Find(context.Text("targetUserCd"));
  const int role = context.Int("guild_member_role_id");
  const bool isRole = role == GuildMemberModel::INITIALIZE_ROLE_ID ||
                      (role != GuildMemberModel::LEADER_ROLE_ID && GuildMemberRoleMap.Find(role));
  if (!member || member->IsLeader() || !isRole) return context.Refuse(Status::NotMatchCondition);
  const std::string before = member->RoleTitle();
  const bool isNew = std::exchange(member->GuildMemberRoleId, role) != role;
  const auto player = context.World.Read(Accounts, member->UserCd);
  if (isNew && role != GuildMemberModel::INITIALIZE_ROLE_ID)
    Say(context.World, *guild, SYSTEM_NOTICE_APPOINT_ROLE, member->UserCd, std::to_string(role));
  else if (isNew && player)  // a chat message also updates the open screens of the members
    Say(context.World, *guild, SYSTEM_NOTICE_FREE_WORD, "",
        Format("{0}が{1}の役を終えました。", player->Info.UserName(), before));
  return Changed<GuildMemberAssignResponse>(context.World, *guild);
}

// ---- the ranking of all guilds

GuildGetRankingResponse GetRanking(CallContext& context) {
  World& world = context.World;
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

// ---- the chat

GuildChatGetResponse Said(World& world, GuildChats messages) {
  GuildChatGetResponse answer;
  answer.UserCaches = RecordsOf(world, messages);
  answer.ChatMessages = std::move(messages);
  return answer;
}

GuildChatGetResponse GetChat(CallContext& context) {
  World& world = context.World;
  const auto guild = GuildOf(world, context.Player);
  if (!guild) return context.Refuse(Status::NotMatchCondition);
  const int sequence = context.Int("sequence");
  return Said(world, context.Int("oder") == 1 ? SaidAfter(world, *guild, sequence, MessagesOfPage)
                                              : SaidBefore(world, guild->Facts.Id, sequence, MessagesOfPage));
}

GuildChatPostResponse PostChat(CallContext& context) {
  World& world = context.World;
  const auto guild = GuildOf(world, context.Player);
  const std::string message = context.Text("message");
  if (!guild) return context.Refuse(Status::NotMatchCondition);
  if (!IsName(message) || TextLength(message) > GuildChatLength.Max) return context.Refuse(Status::InvalidParameter);
  Say(world, *guild, PLAYER_POST_MESSAGE, context.Player.UserId, message);
  AnswerTo(world, *guild, context.Player, message);
  GuildChatPostResponse answer = Said(world, SaidAfter(world, *guild, context.Int("sequence"), MostNews));
  answer.UserNotice = NoticesOf(context.Player);  // it may complete a mission
  return answer;
}

}  // namespace

void AddGuildEndpoints(Endpoints& endpoints) {
  endpoints["guild/top"] = AtCounter<Top>();
  endpoints["guild/create"] = AtCounter<Create, Comes::Decided>();
  endpoints["guild/dissolve"] = AtCounter<DissolveOwn>();
  endpoints["guild/leave"] = AtCounter<Leave>();
  endpoints["guild/edit"] = AtCounter<Edit>();
  endpoints["guild/member/kick"] = AtCounter<Kick>();
  endpoints["guild/member/assign"] = AtCounter<Assign>();
  endpoints["guild/rankingResult"] = AtCounter<RankingResult>();
  endpoints["guild/getRanking"] = AtCounter<GetRanking>();
  endpoints["guild/chat/get"] = AtCounter<GetChat>();
  endpoints["guild/chat/post"] = AtCounter<PostChat>();
}
