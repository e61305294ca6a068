#include "game/guild/guild_models.h"

#include <algorithm>

std::vector<std::string> GuildPolicyTitles(int from) {
  std::vector<std::string> titles;
  for (int id = from; !GuildPolicyTitle(id).empty(); ++id) titles.emplace_back(GuildPolicyTitle(id));
  return titles;
}

std::string_view GuildModel::GetAutoApprovalText(std::string_view sent) {
  const auto isSame = [](char a, char b) { return (a | ' ') == b; };
  return GetAutoApprovalText(sent == "1" || std::ranges::equal(sent, std::string_view("true"), isSame));
}

std::string GuildMemberModel::RoleTitle() const {
  if (IsLeader()) return "リーダー";
  if (GuildMemberRoleId == INITIALIZE_ROLE_ID) return "役職なし";
  const GuildMemberRoleModel* role = GuildMemberRoleMap.Find(GuildMemberRoleId);
  return role ? role->Name : "";
}

bool GuildMemberModel::Has(int GuildMemberRoleModel::*authority) const {
  if (IsLeader()) return true;
  const auto* role = GuildMemberRoleId == INITIALIZE_ROLE_ID ? nullptr : GuildMemberRoleMap.Find(GuildMemberRoleId);
  return role && role->*authority != 0;
}
