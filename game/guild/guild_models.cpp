#include "game/guild/guild_models.h"

#include <algorithm>

std::vector<std::string> GuildPolicyTitles(int from) {
  std::vector<std::string> titles;
  for (int id = from; !GuildPolicyTitle(id).empty(); ++id) titles.emplace_back(GuildPolicyTitle(id));
  return titles;
}

std::string GuildPolicyLine(int id) {
  constexpr const char* lines[] = {"まだ決めていません。", "灯りのつけ方から。",     "だまって助けます。",
                                   "来た日が出番。",       "呼ぶ前に走っています。", "お茶が先。",
                                   "お茶はあと。"};
  return id >= 0 && id < int(std::size(lines)) ? lines[id] : "";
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

bool GuildMemberModel::Has(int GuildMemberRoleModel::* authority) const {
  if (IsLeader()) return true;
  const auto* role = GuildMemberRoleId == INITIALIZE_ROLE_ID ? nullptr : GuildMemberRoleMap.Find(GuildMemberRoleId);
  return role && role->*authority != 0;
}
