// Guilds, their members, invitations and requests.
#pragma once
#include <chrono>
#include <vector>

#include "engine/base/record.h"
#include "game/core/enum_texts.h"
#include "game/master/player_rows.h"

inline constexpr int GuildMemberLimit = 30;
inline constexpr std::chrono::hours GuildPenalty{24};  // after leaving one, until the next
std::vector<std::string> GuildPolicyTitles(int from);  // of all policies from an id on
std::string GuildPolicyLine(int id);                   // a line that describes the policy

struct GuildModel {
  RECORD((int, Id, "id"), (std::string, LeaderUserCd, "leaderUserCd"), (std::string, Name, "name"),
         (bool, IsAutoApproval, "isAutoApproval"),  // requests are accepted at once
         (int, GuildPolicyId, "guild_policy_id"), (std::string, InternalMassage, "internalMassage"),
         (int, MemberCount, "memberCount"), (std::string, CreateDate, "createDate"), (int, Score, "score"),
         (int, Rank, "rank"))

  std::string_view Policy() const { return GuildPolicyTitle(GuildPolicyId); }
  std::string_view AutoApprovalText() const { return GetAutoApprovalText(IsAutoApproval); }
  static std::string_view GetAutoApprovalText(bool isAutoApproval) { return isAutoApproval ? "参加自由" : "承認制"; }
  static std::string_view GetAutoApprovalText(std::string_view sent);  // as the chat tells it
};

struct GuildMemberModel {
  static constexpr int LEADER_ROLE_ID = 1, SUB_LEADER_ROLE_ID = 2, INITIALIZE_ROLE_ID = 0;

  RECORD((int, GuildId, "guildId"), (std::string, UserCd, "userCd"), (int, GuildMemberRoleId, "guild_member_role_id"),
         (std::string, JoinDate, "joinDate"), (std::string, ResultDate, "resultDate"), (int, Score, "score"))

  bool IsLeader() const { return GuildMemberRoleId == LEADER_ROLE_ID; }
  bool HasRole() const { return IsLeader() || GuildMemberRoleMap.Find(GuildMemberRoleId); }
  std::string RoleTitle() const;
  // Has(&GuildMemberRoleModel::AuthorityKickMember). Leaders may do everything.
  bool Has(int GuildMemberRoleModel::* authority) const;
};

// An invitation from a guild to a player.
struct GuildDraftInviteModel {
  RECORD((int, GuildId, "guildId"), (std::string, UserCd, "userCd"), (int, Status, "status"),
         (std::string, UpdateDate, "updateDate"))
};
// A request from a player to a guild.
struct UserGuildDraftRequestModel {
  RECORD((std::string, UserCd, "userCd"), (int, GuildId, "guildId"), (int, Status, "status"),
         (std::string, UpdateDate, "updateDate"))
};
