#include "game/guild/show/guild_management_view.h"

#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/guild/show/guild_player_popups.h"

namespace {

GuildManager& Guilds() { return App::Get<GuildManager>(); }
std::string NameOf(const std::string& userCd) {
  const UserCacheModel* user = Guilds().GetCachedUser(userCd);
  return user ? user->UserName : "";
}

}  // namespace

void GuildManagementView::Created() {
  tabs.SetTexts({"メンバー", "勧誘中", "加入申請", "さがす"});
  tabs.Index.Listen(this, [this](int page) { Open(page); });
  idSearchButton.OnClick([] { return ::Open<GuildPlayerSearchPopup>(); });
  Guilds().OnUpdateMyGuildMembers.Listen(this, [this] {
    LoadTabs();
    LoadMembers();
  });
  Guilds().OnUpdateDraftInvites.Listen(this, [this] { LoadInvites(); });
  Guilds().OnUpdateDraftRequests.Listen(this, [this] { LoadRequests(); });
}

void GuildManagementView::Shown() {
  for (List* list : {&members, &invites, &requests}) list->MoveTo(0);
  tabs.Index = Members;
  LoadTabs();
  LoadMembers();
  Run(Busy(Guilds().RequestGuildDraftList()));
}

// A new role may open or close pages.
void GuildManagementView::LoadTabs() {
  const bool may[] = {true, Guilds().MayI(&GuildMemberRoleModel::AuthorityCancelDraftInvite),
                      Guilds().HasDraftRequestAuthority(),
                      Guilds().MayI(&GuildMemberRoleModel::AuthoritySendDraftInvite)};
  tabs.Show(may[Invites] || may[Requests] || may[Search]);
  for (int page = Members; page <= Search; ++page) tabs.Option(page).Show(may[page]);
  if (!may[tabs.Index]) tabs.Index = Members;
}

void GuildManagementView::Open(int page) {
  members.Show(page == Members);
  invites.Show(page == Invites);
  requests.Show(page == Requests);
  memberSearch.Show(page == Search);
  TellWhenEmpty();
}

void GuildManagementView::TellWhenEmpty() {
  const bool noInvite = tabs.Index == Invites && Guilds().DraftInvites().empty();
  const bool noRequest = tabs.Index == Requests && Guilds().DraftRequests().empty();
  message.Show(noInvite || noRequest);
  message.Set(noInvite ? "勧誘中のプレイヤーはいません" : "届いた加入申請はありません");
}

// The lists keep their scroll position, since answers come at any time.
void GuildManagementView::LoadMembers() {
  members.Show(
      Guilds().Members(),
      [this](GuildMemberManageCell& cell, const GuildMemberModel& member) {
        cell.Fill(member);
        const std::string& code = member.UserCd;
        cell.kickButton.OnClick([this, code] { return Kick(code); });
        cell.assignRoleButton.OnClick([this, code] { return AssignRole(code); });
        cell.releaseRoleButton.OnClick([this, code] { return ReleaseRole(code); });
      },
      ListOptions<GuildMemberModel>{.From = Reader::Keep});
}

void GuildManagementView::LoadInvites() {
  invites.Show(
      Guilds().DraftInvites(),
      [](GuildDraftInviteCell& cell, const GuildDraftInviteModel& invite) {
        cell.Fill(invite);
        cell.cancelButton.OnClick([code = invite.UserCd] { return Busy(Guilds().RequestCancelDraftInvite(code)); });
      },
      ListOptions<GuildDraftInviteModel>{.From = Reader::Keep});
  TellWhenEmpty();
}

void GuildManagementView::LoadRequests() {
  requests.Show(
      Guilds().DraftRequests(),
      [](GuildDraftRequestCell& cell, const UserGuildDraftRequestModel& request) {
        cell.Fill(request);
        cell.rejectButton.OnClick([code = request.UserCd] { return Busy(Guilds().RequestRejectDraftRequest(code)); });
        cell.approvalButton.OnClick(
            [code = request.UserCd] { return Busy(Guilds().RequestApprovalDraftRequest(code)); });
      },
      ListOptions<UserGuildDraftRequestModel>{.From = Reader::Keep});
  TellWhenEmpty();
}

Task<> GuildManagementView::Kick(std::string userCd) {
  if (co_await Ask("除名確認", Format("{0}を\n同盟から除名しますか？", NameOf(userCd)), "除名"))
    co_await Busy(Guilds().RequestKickMember(userCd));
}

Task<> GuildManagementView::AssignRole(std::string userCd) {
  if (co_await Ask("同盟通知", Format("{0}を\nサブリーダーに任命しますか？", NameOf(userCd))))
    co_await Busy(Guilds().RequestAssignMember(userCd, GuildMemberModel::SUB_LEADER_ROLE_ID));
}

Task<> GuildManagementView::ReleaseRole(std::string userCd) {
  const GuildMemberModel* member = Guilds().GetGuildMember(userCd);
  if (!member || !member->HasRole()) co_return;
  if (co_await Ask("解任確認", Format("{0}を\n{1}から解任しますか？", NameOf(userCd), member->RoleTitle())))
    co_await Busy(Guilds().RequestAssignMember(userCd, GuildMemberModel::INITIALIZE_ROLE_ID));
}
