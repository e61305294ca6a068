#include "game/guild/show/guild_entry_popups.h"

#include "game/core/collections.h"
#include "game/core/constants.h"
#include "game/core/preference.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/guild/guild_errors.h"
#include "game/player/ng_words.h"

// The last options of the search.
constexpr int EveryApproval = 2, EveryPolicy = 6;

static GuildManager& Guilds() { return App::Get<GuildManager>(); }

void GuildInitialMenuPopup::Created() {
  Options.TapCloses = false;
  myPageButton.OnClick([this] { Reply(GuildInitialChoice::MyPage); });
  guildSearchButton.OnClick([this] { Reply(GuildInitialChoice::Search); });
  guildMakeButton.OnClick([this] { Reply(GuildInitialChoice::Make); });
}

void GuildInitialMenuPopup::ShowRecord() {
  GuildPopup::ShowRecord();
  guildMakeButton.Enable(!Guilds().InPenaltyTime());
}

void GuildCreatePopup::Created() {
  autoApprovalRadioButton.SetTexts({"参加自由", "承認制"});
  policyRadioButton.SetTexts(GuildPolicyTitles(0));
  policyRadioButton.Index.Listen(this, [this](int id) { policyLine.Set(GuildPolicyLine(id)); });
  createButton.OnClick([this] { return Create(); });
}

Task<> GuildCreatePopup::Create() {
  const std::string name = nameField.Get();
  if (!IsName(name))
    co_return co_await Tell("入力エラー", "同盟名が入力されてません。\n確認の上、再度入力をしてください。");
  if (TextLength(name) > GuildNameLength.Max)
    co_return co_await Tell("入力エラー", "同盟名は10文字以内で入力してください。\n確認の上、再度入力をしてください。");
  const bool isAutoApproval = autoApprovalRadioButton.Index == 0;
  const int status = co_await Busy(Guilds().RequestCreate(name, isAutoApproval, policyRadioButton.Index));
  if (status == Status::Success) co_return Close();
  // The name can be changed.
  if (status == Status::InvalidGuildNameLength || status == Status::DuplicateGuildName) {
    const ErrorText error = FindError(status, GuildErrors);
    co_await Tell(error.Title, error.Message);
  }
}

void GuildSearchPopup::Created() {
  autoApprovalRadioButton.SetTexts({"参加自由", "承認制", "すべて"});
  auto policies = GuildPolicyTitles(1);
  policies.push_back("すべて");
  policyRadioButton.SetTexts(policies);
  RestoreAndKeep(autoApprovalRadioButton, Preference<int>("GuildSearch_approval"), EveryApproval);
  RestoreAndKeep(policyRadioButton, Preference<int>("GuildSearch_policy"), EveryPolicy);
  searchButton.OnClick([this] { return Search(); });
  draftListButton.OnClick([this] { return ShowDrafts(); });
}

Task<> GuildSearchPopup::Search() {
  const int approval = autoApprovalRadioButton.Index, policy = policyRadioButton.Index;
  const auto found = co_await Busy(Guilds().RequestSearchGuild(
      nameField.Get(), approval < EveryApproval ? std::optional(approval == 0) : std::nullopt,
      policy < EveryPolicy ? std::optional(policy + 1) : std::nullopt));
  if (found) co_await Open<GuildSearchResultPopup>(*found);
}

Task<> GuildSearchPopup::ShowDrafts() {
  const auto drafts = co_await Busy(Guilds().RequestUserDraftList());
  if (drafts) co_await Open<UserDraftListPopup>(*drafts);
}

void GuildSearchResultPopup::Created() { Options.ClosesBelow = 1; }

void GuildSearchResultPopup::Fill(std::vector<GuildModel> guilds) {
  message.Show(guilds.empty());
  list.List::Show(std::move(guilds), [this](GuildCell& cell, const GuildModel& guild) {
    cell.Fill(guild, Guilds().HasRequested(guild.Id) ? GuildCell::SentDraftRequest : GuildCell::SendDraftRequest);
    cell.draftRequestButton.OnClick([this, id = guild.Id] { return SendDraftRequest(id); });
  });
}

Task<> GuildSearchResultPopup::SendDraftRequest(int guildId) {
  if (!Guilds().InPenaltyTime()) co_await Busy(Guilds().RequestSendDraftRequest(guildId));
  if (Guilds().MyGuild()) co_return Close();
  if (Guilds().InPenaltyTime()) co_return co_await Tell("ペナルティ中です", Guilds().PenaltyText());
  list.Refill();
}

void UserDraftListPopup::Created() {
  tabs.SetTexts({"届いた勧誘", "申請中"});
  Options.ClosesBelow = 1;
  tabs.Index.Listen(this, [this](int) { Reload(); });
}

void UserDraftListPopup::Fill(GuildDraftListForUserResponse drafts) {
  const auto guildsOf = [&](const auto& list) {
    std::vector<GuildModel> guilds;
    for (const auto& draft : list) {
      if (const GuildModel* guild = FindBy(drafts.Guilds, &GuildModel::Id, draft.GuildId)) guilds.push_back(*guild);
    }
    return guilds;
  };
  _invited = guildsOf(drafts.ComeDrafts);
  _asked = guildsOf(drafts.SendDrafts);
  Reload();
}

void UserDraftListPopup::Reload() {
  const bool invites = tabs.Index == 0;
  inviteList.Node::Show(invites);
  requestList.Node::Show(!invites);
  message.Show((invites ? _invited : _asked).empty());
  message.Set(invites ? "届いた勧誘はありません" : "申請中の同盟はありません");
  inviteList.List::Show(_invited, [this](GuildCell& cell, const GuildModel& guild) {
    cell.Fill(guild, GuildCell::ManageDraftInvite);
    cell.draftInviteApprovalButton.OnClick([this, id = guild.Id] { return ApproveInvite(id); });
    cell.draftInviteRejectButton.OnClick([this, id = guild.Id] { return RejectInvite(id); });
  });
  requestList.List::Show(_asked, [this](GuildCell& cell, const GuildModel& guild) {
    cell.Fill(guild, GuildCell::CancelDraftRequest);
    cell.draftRequestCancelButton.OnClick([this, id = guild.Id] { return CancelRequest(id); });
  });
}

Task<> UserDraftListPopup::ApproveInvite(int guildId) {
  if (Guilds().InPenaltyTime()) co_return co_await Tell("ペナルティ中です", Guilds().PenaltyText());
  if (!co_await Busy(Guilds().RequestApprovalDraftInvite(guildId))) co_return;
  if (Guilds().MyGuild()) co_return Close();
  std::erase_if(_invited, [=](const GuildModel& guild) { return guild.Id == guildId; });
  Reload();
  co_await Tell("同盟通知", "この勧誘は、もう取り消されていました。");
}

Task<> UserDraftListPopup::RejectInvite(int guildId) {
  if (!co_await Busy(Guilds().RequestRejectDraftInvite(guildId))) co_return;
  std::erase_if(_invited, [=](const GuildModel& guild) { return guild.Id == guildId; });
  Reload();
}

Task<> UserDraftListPopup::CancelRequest(int guildId) {
  if (!co_await Busy(Guilds().RequestCancelDraftRequest(guildId))) co_return;
  std::erase_if(_asked, [=](const GuildModel& guild) { return guild.Id == guildId; });
  Reload();
}

static std::vector<GuildModel> SampleGuilds() {
  return {{.Id = 1, .Name = "灯籠町夜警団", .GuildPolicyId = 3, .MemberCount = 12},
          {.Id = 2, .Name = "汁物の会", .IsAutoApproval = true, .GuildPolicyId = 5, .MemberCount = 30},
          {.Id = 3, .Name = "負けたらおごる会", .GuildPolicyId = 1, .MemberCount = 1},
          {.Id = 4, .Name = "氷室で昼寝", .IsAutoApproval = true, .MemberCount = 7}};
}

extern constexpr PopupSamples GuildEntrySamples = {
    Sample<GuildInitialMenuPopup>,
    Sample<GuildCreatePopup>,
    Sample<GuildSearchPopup>,
    {"GuildSearchResultPopup", [](PopupManager& by) { by.Run(by.Open<GuildSearchResultPopup>(SampleGuilds())); }, true},
    {"UserDraftListPopup",
     [](PopupManager& by) {
       GuildDraftListForUserResponse drafts;
       drafts.Guilds = SampleGuilds();
       drafts.ComeDrafts = {{.GuildId = 1}, {.GuildId = 2}};
       by.Run(by.Open<UserDraftListPopup>(drafts));
     },
     true}};
