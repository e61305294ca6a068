// The answers of the guild calls.
#pragma once
#include "game/guild/guild_chat_model.h"
#include "game/guild/guild_models.h"
#include "game/net/user_notices.h"
#include "game/player/contents.h"
#include "game/player/user_cache_model.h"
#include "game/quest/guild_offer_model.h"

using GuildMembers = std::vector<GuildMemberModel>;
using GuildDraftInvites = std::vector<GuildDraftInviteModel>;
using GuildDraftRequests = std::vector<UserGuildDraftRequestModel>;
using GuildChats = std::vector<GuildChatModel>;
using UserCaches = std::vector<UserCacheModel>;  // all players that the answer names

// ---- the player's own guild

struct GuildTopResponse : GuildOfferListResponse {
  RECORD_OF(GuildOfferListResponse, (std::optional<GuildModel>, Guild, "guild"), (GuildMembers, Members, "members"),
            (std::string, PenaltyEndDate, "leavePenaltyEndDate"),
            (std::optional<GuildTopNoticeModel>, Notice, "notice"), (GuildChats, ChatMessages, "chatMessages"),
            (::UserCaches, UserCaches, "userCaches"))
};
struct GuildCreateResponse : GuildOfferListResponse {
  RECORD_OF(GuildOfferListResponse, (std::optional<GuildModel>, Guild, "guild"), (GuildMembers, Members, "members"),
            (GuildChats, ChatMessages, "chatMessages"), (::UserCaches, UserCaches, "userCaches"))
};
struct GuildDissolveResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "dissolveSucceed"), (std::string, PenaltyEndDate, "penaltyEndDate"))
};
struct GuildLeaveResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "leaveSucceed"), (std::string, PenaltyEndDate, "penaltyEndDate"))
};
struct GuildEditResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "updateSucceed"))
};
struct GuildMemberKickResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "kickSucceed"), (std::optional<GuildModel>, Guild, "updatedGuild"),
            (GuildMembers, Members, "updatedMembers"))
};
struct GuildMemberAssignResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "assignSucceed"), (std::optional<GuildModel>, Guild, "updatedGuild"),
            (GuildMembers, Members, "updatedMembers"))
};
struct GuildChatGetResponse : GuildOfferListResponse {
  RECORD_OF(GuildOfferListResponse, (GuildChats, ChatMessages, "chatMessages"),
            (::UserCaches, UserCaches, "userCaches"))
};
using GuildChatPostResponse = GuildChatGetResponse;

// ---- the guild's invitations and requests

struct GuildDraftInviteSendResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "succeed"), (GuildDraftInvites, DraftInvites, "draftInvites"))
};
struct GuildDraftInviteCancelResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "cancelSucceed"), (GuildDraftInvites, DraftInvites, "draftInvites"),
            (::UserCaches, UserCaches, "userCaches"))
};
struct GuildDraftListForGuildResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (GuildDraftInvites, DraftInvites, "sendDrafts"),
            (GuildDraftRequests, DraftRequests, "comeDrafts"), (::UserCaches, UserCaches, "userCaches"))
};
struct GuildDraftRequestApprovalResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "approvalSucceed"), (std::optional<GuildModel>, Guild, "updatedGuild"),
            (GuildMembers, Members, "updatedMembers"), (GuildDraftRequests, DraftRequests, "draftRequests"),
            (::UserCaches, UserCaches, "userCaches"))
};
struct GuildDraftRequestRejectResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "rejectSucceed"), (GuildDraftRequests, DraftRequests, "draftRequests"),
            (::UserCaches, UserCaches, "userCaches"))
};

// ---- the player's invitations and requests

struct GuildDraftInviteApprovalResponse : GuildOfferListResponse {
  RECORD_OF(GuildOfferListResponse, (bool, Succeed, "approvalSucceed"), (std::optional<GuildModel>, Guild, "guild"),
            (GuildMembers, Members, "members"), (GuildChats, ChatMessages, "chatMessages"),
            (::UserCaches, UserCaches, "userCaches"))
};
struct GuildDraftInviteRejectResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "rejectSucceed"))
};
struct GuildDraftListForUserResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (GuildDraftRequests, SendDrafts, "sendDrafts"),
            (GuildDraftInvites, ComeDrafts, "comeDrafts"), (std::vector<GuildModel>, Guilds, "guilds"))
};
struct GuildDraftRequestCancelResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (bool, Succeed, "cancelSucceed"))
};
struct GuildDraftRequestSendResponse : GuildOfferListResponse {
  RECORD_OF(GuildOfferListResponse, (bool, IsAutoJoined, "isAutoJoined"),
            (std::string, PenaltyEndDate, "penaltyEndDate"),
            (std::optional<UserGuildDraftRequestModel>, SentDraft, "sentDraft"),
            (std::optional<GuildModel>, Guild, "guild"), (GuildMembers, Members, "members"),
            (GuildChats, ChatMessages, "chatMessages"), (::UserCaches, UserCaches, "userCaches"))
};

// ---- search

struct GuildSearchResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<GuildModel>, Guilds, "guilds"),
            (GuildDraftRequests, DraftRequests, "draftRequests"))
};
struct GuildSearchPlayerResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (::UserCaches, UserCaches, "userCaches"), (GuildDraftInvites, DraftInvites, "draftInvites"))
};
// A row of the ranking. It has the members of an answer, since it is sent like one.
struct GuildRankingResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (int, GuildId, "guildId"), (std::string, GuildName, "name"), (int, Score, "score"),
            (int, Rank, "rank"), (std::optional<UserCacheModel>, LeaderUser, "leaderUser"))
};
struct GuildGetRankingResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<GuildRankingResponse>, Ranking, "ranking"))
};
struct GuildRankingResultResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (int, Score, "score"), (std::optional<UserCacheModel>, TopUser, "topUser"),
            (int, TopUserScore, "topUserScore"), (std::vector<ContentContextModel>, Prizes, "prizes"))
};
struct GuildGetRankingResultResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::optional<GuildRankingResultResponse>, Result, "result"))
};
