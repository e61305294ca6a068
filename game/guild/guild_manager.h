// The player's guild: members, invitations, requests, chat and calls for help. Stores every answer of the guild calls
// and raises the signals for the screens. The calls are in guild_requests.cpp.
#pragma once
#include <map>

#include "engine/base/signal.h"
#include "game/core/feature_manager.h"
#include "game/core/server_timer.h"
#include "game/guild/guild_responses.h"
#include "game/net/call.h"

// A player as the guilds' screens show one.
struct GuildPlayer {
  std::string PlayerName = "---", LastLogin = "---";
  int Level = 1;
  std::shared_ptr<UserCharacterModel> UserCharacter;  // the favourite card, else the first one; or null
  std::string GuildName;                              // empty while unknown
};

// What the leader changes of the guild. Absent members stay as they are.
struct GuildEdit {
  std::optional<std::string> Name = {};
  std::optional<bool> IsAutoApproval = {};
  std::optional<int> PolicyId = {};
  std::optional<std::string> InternalMassage = {};
};

class GuildManager : public FeatureManager {
 public:
  enum ChatOrder { Older, Newer };

  // ---- what is known
  const std::optional<GuildModel>& MyGuild() const { return _data.Guild; }
  std::string MyGuildName() const { return _data.Guild ? _data.Guild->Name : ""; }
  const GuildMembers& Members() const { return _data.Members; }
  const GuildDraftInvites& DraftInvites() const { return _data.Invites; }     // sent by the guild
  const GuildDraftRequests& DraftRequests() const { return _data.Requests; }  // to the guild, or the player's own
  const std::map<int, GuildChatModel>& Chats() const { return _data.Chats; }  // by sequence
  std::vector<GuildOfferModel> GuildOffers() const;                           // that can still be answered

  bool IsJoinedGuild() const;
  const GuildMemberModel* MyGuildMember() const { return GetGuildMember(MyCode()); }
  bool IsLeader() const { return MyGuildMember() && MyGuildMember()->IsLeader(); }
  bool MayI(int GuildMemberRoleModel::* authority) const { return MyGuildMember() && MyGuildMember()->Has(authority); }
  bool HasDraftRequestAuthority() const {
    return MayI(&GuildMemberRoleModel::AuthorityRejectDraftRequest) ||
           MayI(&GuildMemberRoleModel::AuthorityApprovalDraftRequest);
  }

  const GuildMemberModel* GetGuildMember(std::string_view userCd) const;  // or null
  const UserCacheModel* GetCachedUser(const std::string& userCd) const;   // or null
  bool IsInvited(std::string_view userCd) const;
  bool HasRequested(int guildId) const;                                                            // the player
  const GuildOfferModel* GetGuildOffer(std::string_view characterCd, int sheet, int panel) const;  // or null
  std::string GetGuildName(int guildId) const;
  GuildPlayer PlayerOf(const std::string& userCd) const;
  GuildPlayer PlayerOf(const UserCacheModel& user) const;

  // After leaving a guild the player has to wait before the next one.
  DateTime PenaltyEndDateTime() const;
  bool InPenaltyTime() const { return PenaltyEndDateTime() > App::Get<ServerTimer>().GetServerTimeNow(); }
  std::string PenaltyText() const;  // ペナルティタイム中です…
  // The notice that the player was accepted or expelled. It is shown once.
  bool HasTopNotice() const { return _data.Notice.has_value(); }
  std::optional<GuildTopNoticeModel> TakeTopNotice() { return std::exchange(_data.Notice, std::nullopt); }

  Signal<> OnUpdateMyGuild, OnJoinGuild, OnUpdateMyGuildMembers, OnUpdateDraftInvites, OnUpdateDraftRequests;
  Signal<const GuildChats&> OnReceiveNewerChatMessage, OnReceiveOlderChatMessage;  // only the new ones
  Signal<> OnReplaceChatMessage;

  // ---- the player's calls. False: it failed, and the player has been told why.
  Task<bool> RequestTop();  // all about the guild, and whether there is one
  Task<> Refresh();         // the same in the background
  // Returns the status. The caller tells the player of a name that is too long or taken: 19001, 19003.
  Task<int> RequestCreate(std::string name, bool isAutoApproval, int policyId);
  Task<bool> RequestDissolve();
  Task<bool> RequestLeaveGuild();
  Task<bool> RequestEdit(GuildEdit edit);
  Task<bool> RequestKickMember(std::string userCd);
  Task<bool> RequestAssignMember(std::string userCd, int roleId);

  Task<bool> RequestGuildDraftList();
  Task<bool> RequestSendDraftInvite(std::string userCd);
  Task<bool> RequestCancelDraftInvite(std::string userCd);
  Task<bool> RequestApprovalDraftRequest(std::string userCd);
  Task<bool> RequestRejectDraftRequest(std::string userCd);

  Task<std::optional<GuildDraftListForUserResponse>> RequestUserDraftList();
  Task<bool> RequestSendDraftRequest(int guildId);
  Task<bool> RequestCancelDraftRequest(int guildId);
  Task<bool> RequestApprovalDraftInvite(int guildId);
  Task<bool> RequestRejectDraftInvite(int guildId);

  // An absent condition matches all.
  Task<std::optional<std::vector<GuildModel>>> RequestSearchGuild(std::string guildId,
                                                                  std::optional<bool> isAutoApproval,
                                                                  std::optional<int> policyId);
  struct Levels {
    int From, To;
  };
  Task<std::optional<UserCaches>> RequestSearchPlayer(std::string displayId, std::optional<Levels> levels,
                                                      std::optional<bool> isInGuild);

  // Asks the guild for help with an opponent of the player's card.
  Task<bool> RequestGuildOffer(std::string characterCd, int sheet, int panel);
  std::string PendingRequest() const;  // since when; empty once the player may ask again
  Task<> FollowOwnCall();              // looks whether other members have won for the player's card
  void TakeOffers(const std::vector<GuildOfferModel>& offers);

  Task<bool> RequestPostChat(std::string message);
  Task<bool> GetNewerChatMessage();                // in the background
  Task<std::optional<int>> GetOlderChatMessage();  // how many came

  Task<std::optional<std::vector<GuildRankingResponse>>> GetRanking(Caller by = Caller::Player);
  Task<std::optional<GuildRankingResultResponse>> RequestRankingResult();  // says nothing when there is none

  Task<> LoadUserData(Caller by) override;
  void Reset() override { _data = {}; }

 private:
  static std::string MyCode();
  template <class R>
  Task<Answer<R>> Ask(Call<R> call, Params params = {});
  template <class R>
  Task<bool> Change(Call<R> call, Params params = {});
  template <class Answer>
  void Take(const Answer& answer);
  template <class Answer>
  void Join(const Answer& answer);
  void TakeTop(const GuildTopResponse& answer);
  void TakeUsers(const UserCaches& users);
  void SetGuild(std::optional<GuildModel> guild);
  void Forget(const std::string& penaltyEnd);
  void ReplaceChat(const GuildChats& chats);
  void MergeChat(const GuildChats& chats, ChatOrder order);
  Task<> TakeNews(GuildChats chats);
  Task<> RefreshRequests();
  Task<> LearnGuildNames(UserCaches users);
  int LastMessage() const { return _data.Chats.empty() ? 0 : _data.Chats.rbegin()->first; }

  int _asked = 0;  // counts the player's calls; a background call that began before one is out of date
  struct {
    std::optional<GuildModel> Guild;
    GuildMembers Members;
    GuildDraftInvites Invites;
    GuildDraftRequests Requests;
    std::map<int, GuildChatModel> Chats;
    std::vector<GuildOfferModel> Offers;
    std::map<std::string, UserCacheModel> Users;
    std::map<int, std::string> GuildNames;
    std::vector<GuildRankingResponse> Ranking;  // since the last top call
    std::string PenaltyEnd;
    std::optional<GuildTopNoticeModel> Notice;
  } _data;
};

// 星ひろい組に加入しました！
std::string TextOf(const GuildTopNoticeModel& notice);
