#include "game/guild/show/guild_cells.h"

#include "engine/base/format.h"

static GuildManager& Guilds() { return App::Get<GuildManager>(); }

void GuildCell::Fill(const GuildModel& guild, Mode mode) {
  nameLabel.Set(guild.Name);
  policyLabel.Set("同盟方針：" + std::string(guild.Policy()));
  autoApprovalLabel.Set("参加条件：" + std::string(guild.AutoApprovalText()));
  memberCountLabel.Set(Format("メンバー数：{0}/{1}", guild.MemberCount, GuildMemberLimit));
  draftRequestButton.Show(mode == SendDraftRequest);
  sentDraftMessageLabel.Show(mode == SentDraftRequest);
  draftInviteApprovalButton.Show(mode == ManageDraftInvite);
  draftInviteRejectButton.Show(mode == ManageDraftInvite);
  draftRequestCancelButton.Show(mode == CancelDraftRequest);
}

void GuildPlayerCell::Fill(const GuildPlayer& player, bool showsGuild) {
  icon.Show(player.UserCharacter != nullptr);
  if (player.UserCharacter) icon.SetCharacter(player.UserCharacter, false);
  nameLabel.Set(player.PlayerName);
  levelLabel.Set(Format("プレイヤーLv.{0}", player.Level));
  lastLoginLabel.Set("最終ログイン　" + player.LastLogin);
  guildNameLabel.Show(showsGuild && !player.GuildName.empty());
  guildNameLabel.Set(player.GuildName);
}

void GuildMemberManageCell::Fill(const GuildMemberModel& member) {
  player.Fill(Guilds().PlayerOf(member.UserCd));
  roleLabel.Back(member.HasRole() ? "ui/tag/green" : "");
  roleLabel.Set("color", member.HasRole() ? "#ffffff" : "#7a6d86");
  roleLabel.Set(member.RoleTitle());
  rankingPointLabel.Set(Markup("{0:#,0}<size=75%> pt.</size>", member.Score));
  const bool isOpen = !member.IsLeader(), leads = Guilds().IsLeader();
  const bool mayKick = Guilds().MayI(&GuildMemberRoleModel::AuthorityKickMember);
  actions.Show(leads || mayKick);  // their column
  kickButton.Show(isOpen && mayKick);
  assignRoleButton.Show(isOpen && leads && !member.HasRole());
  releaseRoleButton.Show(isOpen && leads && member.HasRole());
}

void GuildDraftInviteCell::Fill(const GuildDraftInviteModel& invite) {
  player.Fill(Guilds().PlayerOf(invite.UserCd), true);
  cancelButton.Show(Guilds().MayI(&GuildMemberRoleModel::AuthorityCancelDraftInvite));
}

void GuildDraftRequestCell::Fill(const UserGuildDraftRequestModel& request) {
  player.Fill(Guilds().PlayerOf(request.UserCd), true);
  rejectButton.Show(Guilds().MayI(&GuildMemberRoleModel::AuthorityRejectDraftRequest));
  approvalButton.Show(Guilds().MayI(&GuildMemberRoleModel::AuthorityApprovalDraftRequest));
}

void GuildSearchPlayerResultCell::Fill(const UserCacheModel& user) {
  player.Fill(Guilds().PlayerOf(user), true);
  sendInviteButton.Show(!Guilds().IsInvited(user.Id));
  sentLabel.Show(Guilds().IsInvited(user.Id));
}
