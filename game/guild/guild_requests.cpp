// What the guild manager asks of the server, and how it takes over the answers.
#include <algorithm>
#include <limits>

#include "game/character/character_manager.h"
#include "game/core/upward.h"
#include "game/guild/guild_errors.h"
#include "game/guild/guild_manager.h"
#include "game/guild/guild_screen.h"
#include "game/net/api_client.h"
#include "game/net/user_notices.h"
#include "game/player/notice_manager.h"
#include "game/player/user_response.h"

namespace {

constexpr Call<GuildTopResponse> Top{"guild", "top", GuildErrors};
constexpr Call<GuildCreateResponse> Create{"guild", "create", GuildErrors, Quiet};
constexpr Call<GuildDissolveResponse> Dissolve{"guild", "dissolve", GuildErrors};
constexpr Call<GuildLeaveResponse> Leave{"guild", "leave", GuildErrors};
constexpr Call<GuildEditResponse> EditCall{"guild", "edit", GuildErrors, Quiet};
constexpr Call<GuildMemberKickResponse> MemberKick{"guild", "member/kick", GuildErrors};
constexpr Call<GuildMemberAssignResponse> MemberAssign{"guild", "member/assign", GuildErrors};
constexpr Call<GuildDraftInviteSendResponse> InviteSend{"guild", "draft/invite/send", GuildErrors};
constexpr Call<GuildDraftInviteCancelResponse> InviteCancel{"guild", "draft/invite/cancel", GuildErrors};
constexpr Call<GuildDraftInviteApprovalResponse> InviteApproval{"guild", "draft/invite/approval", GuildErrors};
constexpr Call<GuildDraftInviteRejectResponse> InviteReject{"guild", "draft/invite/reject", GuildErrors};
constexpr Call<GuildDraftListForGuildResponse> ListForGuild{"guild", "draft/list/guild", GuildErrors},
    DraftPoll{"guild", "draft/list/guild", {}, 0, Caller::Background};
constexpr Call<GuildDraftListForUserResponse> ListForUser{"guild", "draft/list/user", GuildErrors};
constexpr Call<GuildDraftRequestSendResponse> RequestSend{"guild", "draft/request/send", GuildErrors};
constexpr Call<GuildDraftRequestCancelResponse> RequestCancel{"guild", "draft/request/cancel", GuildErrors};
constexpr Call<GuildDraftRequestApprovalResponse> RequestApproval{"guild", "draft/request/approval", GuildErrors};
constexpr Call<GuildDraftRequestRejectResponse> RequestReject{"guild", "draft/request/reject", GuildErrors};
constexpr Call<GuildSearchResponse> SearchGuild{"guild", "search/guild", GuildErrors};
constexpr Call<GuildSearchPlayerResponse> SearchPlayer{"guild", "search/player", GuildErrors};
constexpr Call<GuildChatGetResponse> ChatGet{"guild", "chat/get", {}, Quiet},
    ChatPoll{"guild", "chat/get", {}, 0, Caller::Background};
constexpr Call<GuildChatPostResponse> ChatPost{"guild", "chat/post", GuildErrors};
constexpr Call<UserResponse> ReliefOffer{"guild", "relief/offer", GuildErrors};
constexpr Call<GuildGetRankingResponse> RankingCall{"guild", "getRanking", GuildErrors};
constexpr Call<GuildGetRankingResultResponse> RankingResult{"guild", "rankingResult", {}, Quiet};

template <class T>
std::string TextOr(const std::optional<T>& value) {
  return value ? std::to_string(int(*value)) : "";
}

}  // namespace

// Stores the whole answer before it raises signals, so that no listener sees half of it.
template <class Answer>
void GuildManager::Take(const Answer& answer) {
  if constexpr (requires { answer.UserCaches; }) TakeUsers(answer.UserCaches);
  if constexpr (requires { answer.GuildOffers; }) TakeOffers(answer.GuildOffers);
  if constexpr (requires { answer.Guilds; }) {
    for (const GuildModel& guild : answer.Guilds) _data.GuildNames[guild.Id] = guild.Name;
  }
  if constexpr (requires { answer.Members; }) {
    if (answer.Guild) _data.Members = answer.Members;
  }
  if constexpr (requires { answer.DraftInvites; }) _data.Invites = answer.DraftInvites;
  if constexpr (requires { answer.DraftRequests; }) _data.Requests = answer.DraftRequests;

  if constexpr (requires { answer.Members; }) {
    if (answer.Guild) SetGuild(answer.Guild);
    OnUpdateMyGuildMembers.Raise();
  }
  if constexpr (requires { answer.DraftInvites; }) OnUpdateDraftInvites.Raise();
  if constexpr (requires { answer.DraftRequests; }) OnUpdateDraftRequests.Raise();
}

template <class Answer>
void GuildManager::Join(const Answer& answer) {
  if (!answer.Guild) return;
  _data.Invites.clear();
  _data.Requests.clear();  // they were the player's own
  Take(answer);
  ReplaceChat(answer.ChatMessages);
  OnJoinGuild.Raise();
}

void GuildManager::TakeTop(const GuildTopResponse& answer) {
  // After a member has left by choice no notice is needed, even if the answer to that call was lost.
  const bool hasLeft = !answer.PenaltyEndDate.empty() && !IsLeader();
  if (answer.Notice)  // otherwise an older notice may still wait to be shown
    _data.Notice = answer.Notice;
  else if (_data.Guild && !answer.Guild && !hasLeft)
    _data.Notice = {
        .Type = GuildTopNoticeModel::NoticeType::DissolveGuild, .GuildId = _data.Guild->Id, .Value = _data.Guild->Name};
  _data.Ranking.clear();
  if (!answer.Guild) return Forget(answer.PenaltyEndDate);
  _data.PenaltyEnd = answer.PenaltyEndDate;
  const bool isNew = !_data.Guild || _data.Guild->Id != answer.Guild->Id;
  Take(answer);
  // If messages are missing between the stored and the new ones, only the new ones are kept.
  const bool hasGap = !answer.ChatMessages.empty() && answer.ChatMessages.front().Sequence > LastMessage() + 1;
  if (isNew || hasGap)
    ReplaceChat(answer.ChatMessages);
  else
    MergeChat(answer.ChatMessages, Newer);
  if (isNew) OnJoinGuild.Raise();
}

// ---- the player's own guild ------------------------------------------------------------------------------------

// A failed call does not keep the player from the game. The server keeps the notice until the guild's screen opens,
// which may be in front already when a new day begins.
Task<> GuildManager::LoadUserData(Caller by) {
  const auto answer = co_await Send(Top.With(Quiet).From(by), {{"keepNotice", int(FrontScene() != SceneNames::Guild)}});
  if (answer) TakeTop(*answer);
}

Task<> GuildManager::Refresh() {
  const int asked = _asked;
  const auto answer = co_await Send(Top.From(Caller::Background));
  if (answer && asked == _asked)
    TakeTop(*answer);
  else if (answer && answer->Notice)
    _data.Notice = answer->Notice;  // the server sends it only once
  co_await RefreshRequests();
}

// Gets the requests and invitations, if the player's role may see them.
Task<> GuildManager::RefreshRequests() {
  if (!HasDraftRequestAuthority()) co_return;
  const int asked = _asked;
  const auto drafts = co_await Send(DraftPoll);
  if (!drafts || asked != _asked) co_return;
  if (drafts->DraftRequests != _data.Requests || drafts->DraftInvites != _data.Invites) Take(*drafts);
}

// Refreshes the guild when the server refuses the call because other members have changed it.
template <class R>
Task<Answer<R>> GuildManager::Ask(Call<R> call, Params params) {
  ++_asked;
  auto answer = co_await Send(call, std::move(params));
  ++_asked;
  if (answer.Status == Status::NotMatchCondition) co_await Refresh();
  co_return answer;
}

// Sends a change and stores the answer. False when the server did not make the change.
template <class R>
Task<bool> GuildManager::Change(Call<R> call, Params params) {
  const auto answer = co_await Ask(call, std::move(params));
  if (!answer) co_return false;
  if constexpr (requires { answer->Succeed; }) {
    if (!answer->Succeed) co_return false;
  }
  Take(*answer);
  co_return true;
}

Task<bool> GuildManager::RequestTop() {
  const auto answer = co_await Ask(Top);
  if (!answer) co_return false;
  TakeTop(*answer);
  co_await RefreshRequests();
  co_await FollowOwnCall();
  co_return true;
}

Task<int> GuildManager::RequestCreate(std::string name, bool isAutoApproval, int policyId) {
  const auto answer =
      co_await Ask(Create, {{"name", name}, {"isAutoApproval", int(isAutoApproval)}, {"guild_policy_id", policyId}});
  if (answer)
    Join(*answer);
  else if (answer.Status != Status::InvalidGuildNameLength && answer.Status != Status::DuplicateGuildName)
    co_await ShowError(answer.Status, GuildErrors);
  co_return answer.Status;
}

Task<bool> GuildManager::RequestDissolve() {
  const auto answer = co_await Ask(Dissolve);
  if (answer) Forget(answer->PenaltyEndDate);
  co_return bool(answer);
}

Task<bool> GuildManager::RequestLeaveGuild() {
  const auto answer = co_await Ask(Leave);
  if (answer) Forget(answer->PenaltyEndDate);
  co_return bool(answer);
}

// The guild changes at once, and back when the server refuses it.
Task<bool> GuildManager::RequestEdit(GuildEdit edit) {
  if (!_data.Guild) co_return false;
  const GuildModel before = *_data.Guild;
  GuildModel changed = before;
  changed.Name = edit.Name.value_or(before.Name);
  changed.IsAutoApproval = edit.IsAutoApproval.value_or(before.IsAutoApproval);
  changed.GuildPolicyId = edit.PolicyId.value_or(before.GuildPolicyId);
  changed.InternalMassage = edit.InternalMassage.value_or(before.InternalMassage);
  SetGuild(changed);
  const auto answer = co_await Ask(EditCall, {{"name", edit.Name.value_or("")},
                                              {"isAutoApproval", TextOr(edit.IsAutoApproval)},
                                              {"guild_policy_id", TextOr(edit.PolicyId)},
                                              {"internalMassage", edit.InternalMassage.value_or("")}});
  if (answer) co_return true;
  if (_data.Guild == changed) SetGuild(before);
  co_await ShowError(answer.Status, GuildErrors);
  co_return false;
}

Task<bool> GuildManager::RequestKickMember(std::string userCd) {
  return Change(MemberKick, {{"targetUserCd", userCd}});
}
Task<bool> GuildManager::RequestAssignMember(std::string userCd, int roleId) {
  return Change(MemberAssign, {{"targetUserCd", userCd}, {"guild_member_role_id", roleId}});
}

// ---- the guild's invitations and requests ----------------------------------------------------------------------

Task<bool> GuildManager::RequestGuildDraftList() {
  const auto answer = co_await Ask(ListForGuild);
  if (!answer) co_return false;
  Take(*answer);
  co_await LearnGuildNames(answer->UserCaches);
  co_return true;
}
Task<bool> GuildManager::RequestSendDraftInvite(std::string userCd) {
  return Change(InviteSend, {{"targetUserCd", userCd}});
}
Task<bool> GuildManager::RequestCancelDraftInvite(std::string userCd) {
  return Change(InviteCancel, {{"targetUserCd", userCd}});
}
Task<bool> GuildManager::RequestApprovalDraftRequest(std::string userCd) {
  return Change(RequestApproval, {{"targetUserCd", userCd}});
}
Task<bool> GuildManager::RequestRejectDraftRequest(std::string userCd) {
  return Change(RequestReject, {{"targetUserCd", userCd}});
}

// ---- the player's invitations and requests ---------------------------------------------------------------------

Task<std::optional<GuildDraftListForUserResponse>> GuildManager::RequestUserDraftList() {
  const auto answer = co_await Ask(ListForUser);
  if (answer) Take(*answer);
  co_return answer ? answer.Data : std::nullopt;
}
Task<bool> GuildManager::RequestSendDraftRequest(int guildId) {
  const auto answer = co_await Ask(RequestSend, {{"targetGuildId", guildId}});
  if (!answer) co_return false;
  if (answer->IsAutoJoined) Join(*answer);
  if (answer->SentDraft) _data.Requests.push_back(*answer->SentDraft);
  _data.PenaltyEnd = answer->PenaltyEndDate;
  co_return answer->IsAutoJoined || answer->SentDraft;
}
Task<bool> GuildManager::RequestCancelDraftRequest(int guildId) {
  const auto answer = co_await Ask(RequestCancel, {{"guildId", guildId}});
  if (answer) std::erase_if(_data.Requests, [=](const auto& request) { return request.GuildId == guildId; });
  co_return bool(answer);
}
Task<bool> GuildManager::RequestApprovalDraftInvite(int guildId) {
  const auto answer = co_await Ask(InviteApproval, {{"targetGuildId", guildId}});
  if (answer && answer->Succeed) Join(*answer);
  co_return bool(answer);
}
Task<bool> GuildManager::RequestRejectDraftInvite(int guildId) {
  co_return bool(co_await Ask(InviteReject, {{"targetGuildId", guildId}}));
}

// ---- search ----------------------------------------------------------------------------------------------------

Task<std::optional<std::vector<GuildModel>>> GuildManager::RequestSearchGuild(std::string guildId,
                                                                              std::optional<bool> isAutoApproval,
                                                                              std::optional<int> policyId) {
  const auto answer = co_await Ask(
      SearchGuild, {{"guildId", guildId}, {"isAutoApproval", TextOr(isAutoApproval)}, {"policy_id", TextOr(policyId)}});
  if (!answer) co_return std::nullopt;
  Take(*answer);
  co_return answer->Guilds;
}

Task<std::optional<UserCaches>> GuildManager::RequestSearchPlayer(std::string displayId, std::optional<Levels> levels,
                                                                  std::optional<bool> isInGuild) {
  const auto answer = co_await Ask(SearchPlayer, {{"displayId", displayId},
                                                  {"minLevel", levels ? std::to_string(levels->From) : ""},
                                                  {"maxLevel", levels ? std::to_string(levels->To) : ""},
                                                  {"guildJoinStatus", TextOr(isInGuild)}});
  if (!answer) co_return std::nullopt;
  Take(*answer);
  co_await LearnGuildNames(answer->UserCaches);
  co_return answer->UserCaches;
}

// Gets the names of unknown guilds, since players' records have only the guild's id.
Task<> GuildManager::LearnGuildNames(UserCaches users) {
  const auto isUnknown = [this](const UserCacheModel& user) {
    const int guild = user.GuildId.value_or(0);
    return guild > 0 && GetGuildName(guild).empty();
  };
  if (std::ranges::none_of(users, isUnknown)) co_return;
  _data.Ranking.clear();  // it may be from before that guild was founded
  if (co_await GetRanking(Caller::Game)) OnUpdateDraftInvites.Raise();
}

// ---- help with a fight ------------------------------------------------------------------------------------------

Task<bool> GuildManager::RequestGuildOffer(std::string characterCd, int sheet, int panel) {
  const auto answer = co_await Ask(ReliefOffer, {{"targetUserCd", MyCode()},
                                                 {"fortifyCharacterCd", characterCd},
                                                 {"limit_break_sheet", sheet},
                                                 {"enemy_panel_num", panel}});
  co_return bool(answer);
}

// ---- chat ------------------------------------------------------------------------------------------------------

// A system message tells that members or settings have changed.
Task<> GuildManager::TakeNews(GuildChats chats) {
  MergeChat(chats, Newer);
  if (!std::ranges::any_of(chats, &GuildChatModel::IsSystemType)) co_return;
  co_await Refresh();
  co_await FollowOwnCall();
}

Task<> GuildManager::FollowOwnCall() {
  if (!PendingRequest().empty()) co_await App::Get<CharacterManager>().Refresh();
}

Task<bool> GuildManager::RequestPostChat(std::string message) {
  const auto answer = co_await Ask(ChatPost, {{"message", message}, {"sequence", LastMessage()}});
  if (!answer) co_return false;
  App::Get<NoticeManager>().Take(*answer->UserNotice);  // it may complete a mission
  Take(*answer);
  co_await TakeNews(answer->ChatMessages);
  co_return true;
}

Task<bool> GuildManager::GetNewerChatMessage() {
  const std::string last = _data.Chats.empty() ? "" : std::to_string(LastMessage());
  const int asked = _asked;
  const auto answer = co_await Send(ChatPoll, {{"sequence", last}, {"oder", int(Newer)}});
  if (answer.Status == Status::NotMatchCondition) co_await Refresh();
  if (!answer || asked != _asked) co_return false;
  Take(*answer);
  co_await TakeNews(answer->ChatMessages);
  co_await RefreshRequests();
  co_return true;
}

Task<std::optional<int>> GuildManager::GetOlderChatMessage() {
  const int first = _data.Chats.empty() ? std::numeric_limits<int>::max() : _data.Chats.begin()->first;
  const auto answer = co_await Ask(ChatGet, {{"sequence", first}, {"oder", int(Older)}});
  if (!answer || !_data.Guild) co_return std::nullopt;
  Take(*answer);
  MergeChat(answer->ChatMessages, Older);
  co_return int(answer->ChatMessages.size());
}

// ---- ranking ---------------------------------------------------------------------------------------------------

Task<std::optional<std::vector<GuildRankingResponse>>> GuildManager::GetRanking(Caller by) {
  if (!_data.Ranking.empty()) co_return _data.Ranking;
  const auto answer = co_await Send(RankingCall.From(by));
  if (!answer) co_return std::nullopt;
  _data.Ranking = answer->Ranking;
  for (const GuildRankingResponse& row : answer->Ranking) _data.GuildNames[row.GuildId] = row.GuildName;
  co_return _data.Ranking;
}

Task<std::optional<GuildRankingResultResponse>> GuildManager::RequestRankingResult() {
  if (!IsJoinedGuild()) co_return std::nullopt;
  const auto answer = co_await Send(RankingResult);
  if (answer) App::Get<NoticeManager>().Take(*answer->UserNotice);
  co_return answer ? answer->Result : std::nullopt;
}
