#include "game/guild/guild_manager.h"

#include <algorithm>
#include <limits>

#include "engine/base/format.h"
#include "game/card/limit_break_rules.h"
#include "game/character/card_make.h"
#include "game/character/character_manager.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/record_changes.h"
#include "game/guild/guild_errors.h"
#include "game/net/api_client.h"
#include "game/net/user_notices.h"
#include "game/player/notice_manager.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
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

HeapOptional<UserInfoModel>& Myself() { return App::Get<UserManager>().GetUser().Info; }

template <class T>
std::string TextOr(const std::optional<T>& value) {
  return value ? std::to_string(int(*value)) : "";
}

// Everything that the offer's screens ask of the card. False when it was the player's own and is gone.
bool Prepare(GuildOfferModel& offer) {
  const UserModel& user = App::Get<UserManager>().GetUser();
  if (user.Info && offer.TargetPlayerCd == user.Info->UserId()) {
    offer.UserCharacterModel = user.GetCharacter(offer.TargetUserCharacterId);
  } else if (offer.UserCharacterModel) {
    offer.UserCharacterModel->SetMasterData();
  }
  return offer.UserCharacterModel != nullptr;
}

}  // namespace

std::string TextOf(const GuildTopNoticeModel& notice) {
  using enum GuildTopNoticeModel::NoticeType;
  if (notice.Type == JoinGuild) return Format("{0}に加入しました！", App::Get<GuildManager>().MyGuildName());
  if (notice.Type == DissolveGuild) return Format("{0}は解散しました。", notice.Value);
  if (notice.Type != KickGuild) return "";
  return Format("{0}を除名されました。\n新たな同盟の設立/加入を行ってください。", notice.Value);
}

// ---- what is known ---------------------------------------------------------------------------------------------

std::string GuildManager::MyCode() { return Myself() ? Myself()->UserId() : ""; }

bool GuildManager::IsJoinedGuild() const { return _data.Guild || (Myself() && Myself()->GuildId.value_or(0) > 0); }

const GuildMemberModel* GuildManager::GetGuildMember(std::string_view userCd) const {
  return FindBy(_data.Members, &GuildMemberModel::UserCd, userCd);
}

const UserCacheModel* GuildManager::GetCachedUser(const std::string& userCd) const {
  const auto found = _data.Users.find(userCd);
  return found == _data.Users.end() ? nullptr : &found->second;
}

bool GuildManager::IsInvited(std::string_view userCd) const {
  return FindBy(_data.Invites, &GuildDraftInviteModel::UserCd, userCd) != nullptr;
}

bool GuildManager::HasRequested(int guildId) const {
  return std::ranges::any_of(_data.Requests, [&](const UserGuildDraftRequestModel& request) {
    return request.GuildId == guildId && request.UserCd == MyCode();
  });
}

std::vector<GuildOfferModel> GuildManager::GuildOffers() const {
  std::vector<GuildOfferModel> open;
  std::ranges::copy_if(_data.Offers, std::back_inserter(open), [](const GuildOfferModel& offer) {
    return !IsWon(*offer.UserCharacterModel, offer.LimitBreakSheet, offer.EnemyPanelNum);
  });
  return open;
}

const GuildOfferModel* GuildManager::GetGuildOffer(std::string_view characterCd, int sheet, int panel) const {
  const auto found = std::ranges::find_if(_data.Offers, [&](const GuildOfferModel& offer) {
    return offer.TargetUserCharacterId == characterCd && offer.LimitBreakSheet == sheet && offer.EnemyPanelNum == panel;
  });
  return found == _data.Offers.end() ? nullptr : &*found;
}

std::string GuildManager::GetGuildName(int guildId) const { return GetOrDefault(_data.GuildNames, guildId); }

GuildPlayer GuildManager::PlayerOf(const std::string& userCd) const {
  const UserCacheModel* user = GetCachedUser(userCd);
  return user ? PlayerOf(*user) : GuildPlayer();
}

GuildPlayer GuildManager::PlayerOf(const UserCacheModel& user) const {
  GuildPlayer player{
      .PlayerName = user.UserName, .Level = user.Level, .GuildName = GetGuildName(user.GuildId.value_or(0))};
  if (!user.LastLoginDate.empty()) player.LastLogin = DefineDateToString(user.LastLoginDate);
  auto card = FavoriteCharacterOf(user);
  const auto* first = user.Characters.empty() ? nullptr : CharacterCardMap.Find(user.Characters[0].CharacterCardId);
  if (!card && first) card = CreateByCatalog(*first);
  if (card) player.UserCharacter = std::make_shared<UserCharacterModel>(std::move(*card));
  return player;
}

DateTime GuildManager::PenaltyEndDateTime() const {
  return ParseDate(_data.PenaltyEnd, ServerDateFormat).value_or(DateTime());
}

std::string GuildManager::PenaltyText() const {
  return Format("ペナルティタイム中です\n{0} までは\n加入/設立はできません",
                FormatDate(PenaltyEndDateTime(), "yyyy/MM/dd HH:mm:ss"));
}

// ---- taking over answers ---------------------------------------------------------------------------------------

// The player's own record tells the rest of the game.
void GuildManager::SetGuild(std::optional<GuildModel> guild) {
  if (Myself()) Myself()->GuildId = guild ? guild->Id : 0;
  if (guild) _data.GuildNames[guild->Id] = guild->Name;
  if (guild && guild == _data.Guild) return;
  _data.Guild = std::move(guild);
  RecordChanged();
  OnUpdateMyGuild.Raise();
}

// First everything is stored, then all are told, so that nobody meets half of it.
template <class Answer>
void GuildManager::Take(const Answer& answer) {
  if constexpr (requires { answer.UserCaches; }) {
    for (const UserCacheModel& user : answer.UserCaches) _data.Users[user.Id] = user;
  }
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

// The player belongs to no guild any more, or never did: then the player's own requests go on.
void GuildManager::Forget(const std::string& penaltyEnd) {
  _data.PenaltyEnd = penaltyEnd;
  if (Myself()) Myself()->GuildId = 0;
  if (!_data.Guild) return;
  _data.Guild.reset();
  _data.Members.clear();
  _data.Invites.clear();
  _data.Requests.clear();
  _data.Chats.clear();
  _data.Offers.clear();
  RecordChanged();
  OnUpdateMyGuild.Raise();
  OnUpdateMyGuildMembers.Raise();
}

void GuildManager::TakeTop(const GuildTopResponse& answer) {
  // Whoever has left knows it, though the answer may be lost.
  const bool hasLeft = !answer.PenaltyEndDate.empty() && !IsLeader();
  if (answer.Notice)  // else the one before has still to be told
    _data.Notice = answer.Notice;
  else if (_data.Guild && !answer.Guild && !hasLeft)
    _data.Notice = {
        .Type = GuildTopNoticeModel::NoticeType::DissolveGuild, .GuildId = _data.Guild->Id, .Value = _data.Guild->Name};
  _data.Ranking.clear();
  if (!answer.Guild) return Forget(answer.PenaltyEndDate);
  _data.PenaltyEnd = answer.PenaltyEndDate;
  const bool isNew = !_data.Guild || _data.Guild->Id != answer.Guild->Id;
  Take(answer);
  // Messages between those held and these may be missing: then only these are sure to follow each other.
  const int held = _data.Chats.empty() ? 0 : _data.Chats.rbegin()->first;
  const bool hasGap = !answer.ChatMessages.empty() && answer.ChatMessages.front().Sequence > held + 1;
  if (isNew || hasGap)
    ReplaceChat(answer.ChatMessages);
  else
    MergeChat(answer.ChatMessages, Newer);
  if (isNew) OnJoinGuild.Raise();
}

void GuildManager::TakeOffers(const std::vector<GuildOfferModel>& offers) {
  const auto open = [this] { return std::ranges::count(_data.Offers, 0, &GuildOfferModel::HaveYouPlayed); };
  const auto before = open();
  _data.Offers = offers;
  std::erase_if(_data.Offers, [](GuildOfferModel& offer) { return !Prepare(offer); });
  if (open() != before) RecordChanged();
}

void GuildManager::ReplaceChat(const GuildChats& chats) {
  _data.Chats.clear();
  for (const GuildChatModel& chat : chats) _data.Chats.emplace(chat.Sequence, chat);
  OnReplaceChatMessage.Raise();
}

void GuildManager::MergeChat(const GuildChats& chats, ChatOrder order) {
  GuildChats news;
  for (const GuildChatModel& chat : chats) {
    if (_data.Chats.emplace(chat.Sequence, chat).second) news.push_back(chat);
  }
  if (!news.empty()) (order == Newer ? OnReceiveNewerChatMessage : OnReceiveOlderChatMessage).Raise(news);
}

// ---- the player's own guild ------------------------------------------------------------------------------------

// Who cannot reach the guilds can still play.
Task<> GuildManager::LoadUserData(Caller by) {
  const auto answer = co_await Send(Top.With(Quiet).From(by));
  if (answer) TakeTop(*answer);
}

Task<> GuildManager::Refresh() {
  const int asked = _asked;
  const auto answer = co_await Send(Top.From(Caller::Background));
  if (answer && asked == _asked)
    TakeTop(*answer);
  else if (answer && answer->Notice)
    _data.Notice = answer->Notice;  // it comes only once
  co_await RefreshRequests();
}

// Who may let others in sees who asks, and who has answered the guild.
Task<> GuildManager::RefreshRequests() {
  if (!HasDraftRequestAuthority()) co_return;
  const int asked = _asked;
  const auto drafts = co_await Send(DraftPoll);
  if (!drafts || asked != _asked) co_return;
  if (drafts->DraftRequests != _data.Requests || drafts->DraftInvites != _data.Invites) Take(*drafts);
}

// Others may have changed the guild or expelled the player: then the player sees it.
template <class R>
Task<Answer<R>> GuildManager::Ask(Call<R> call, Params params) {
  ++_asked;
  auto answer = co_await Send(call, std::move(params));
  ++_asked;
  if (answer.Status == Status::NotMatchCondition) co_await Refresh();
  co_return answer;
}

// Asks for a change and takes over what came of it. False when the server did not do it.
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

Task<bool> GuildManager::Edit(GuildModel changed, const char* field, std::string value) {
  const GuildModel before = *_data.Guild;
  SetGuild(changed);
  Params params = {{"name", ""}, {"isAutoApproval", ""}, {"guild_policy_id", ""}, {"internalMassage", ""}};
  FindBy(params, &Param::Key, field)->Value = std::move(value);
  const auto answer = co_await Ask(EditCall, std::move(params));
  if (answer) co_return true;
  if (_data.Guild == changed) SetGuild(before);
  co_await ShowError(answer.Status, GuildErrors);
  co_return false;
}

Task<bool> GuildManager::RequestEditName(std::string name) {
  if (!_data.Guild) co_return false;
  GuildModel changed = *_data.Guild;
  changed.Name = name;
  co_return co_await Edit(std::move(changed), "name", std::move(name));
}
Task<bool> GuildManager::RequestEditAutoApproval(bool isAutoApproval) {
  if (!_data.Guild) co_return false;
  GuildModel changed = *_data.Guild;
  changed.IsAutoApproval = isAutoApproval;
  co_return co_await Edit(std::move(changed), "isAutoApproval", isAutoApproval ? "1" : "0");
}
Task<bool> GuildManager::RequestEditPolicy(int policyId) {
  if (!_data.Guild) co_return false;
  GuildModel changed = *_data.Guild;
  changed.GuildPolicyId = policyId;
  co_return co_await Edit(std::move(changed), "guild_policy_id", std::to_string(policyId));
}
Task<bool> GuildManager::RequestEditInternalMassage(std::string message) {
  if (!_data.Guild) co_return false;
  GuildModel changed = *_data.Guild;
  changed.InternalMassage = message;
  co_return co_await Edit(std::move(changed), "internalMassage", std::move(message));
}

Task<bool> GuildManager::RequestKickMember(std::string userCd) {
  return Change(MemberKick, {{"targetUserCd", userCd}});
}
Task<bool> GuildManager::RequestAssignMember(std::string userCd, int roleId) {
  return Change(MemberAssign, {{"targetUserCd", userCd}, {"guild_member_role_id", roleId}});
}

// ---- a guild invites, and answers those who ask ----------------------------------------------------------------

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

// ---- a player answers invitations, and asks --------------------------------------------------------------------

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

// ---- looking around --------------------------------------------------------------------------------------------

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

// Players' records name their guild by its number alone.
Task<> GuildManager::LearnGuildNames(UserCaches users) {
  const auto isUnknown = [this](const UserCacheModel& user) {
    const int guild = user.GuildId.value_or(0);
    return guild > 0 && GetGuildName(guild).empty();
  };
  if (std::ranges::none_of(users, isUnknown)) co_return;
  _data.Ranking.clear();  // it may be older than that guild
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

std::string GuildManager::PendingRequest() const {
  const std::string since = Myself() ? Myself()->GuildSupportRequestDate() : "";
  return IsTargetTimeWithinSameDay(since, "yyyy/MM/dd HH:mm:ss") ? since : "";
}

// ---- what is said ----------------------------------------------------------------------------------------------

// What the guild tells of itself shows in its members and settings too.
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
  const int last = _data.Chats.empty() ? 0 : _data.Chats.rbegin()->first;
  const auto answer = co_await Ask(ChatPost, {{"message", message}, {"sequence", last}});
  if (!answer) co_return false;
  Take(*answer);
  co_await TakeNews(answer->ChatMessages);
  co_return true;
}

Task<bool> GuildManager::GetNewerChatMessage() {
  const std::string last = _data.Chats.empty() ? "" : std::to_string(_data.Chats.rbegin()->first);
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
  if (!Myself() || Myself()->GuildId.value_or(0) <= 0) co_return std::nullopt;
  const auto answer = co_await Send(RankingResult);
  if (answer) App::Get<NoticeManager>().Take(*answer->UserNotice);
  co_return answer ? answer->Result : std::nullopt;
}
