#include "game/guild/show/guild_detail_view.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/draw/window.h"
#include "game/core/constants.h"
#include "game/gui/loading.h"
#include "game/gui/notify_tween.h"
#include "game/gui/text_input_popup.h"
#include "game/guild/show/guild_ranking_popups.h"

static GuildManager& Guilds() { return App::Get<GuildManager>(); }

std::string GuildIdText(int id) {
  const std::string digits = Format("{0:D12}", id);
  return digits.substr(0, 4) + "-" + digits.substr(4, 4) + "-" + digits.substr(8);
}

void GuildDetailView::Created() {
  guildConfigEditButton.OnClick([this] { ChangeMode(_mode == Edit ? Normal : Edit); });
  nameEditButton.OnClick([this] { return EditName(); });
  internalMassageEditButton.OnClick([this] { return EditInternalMassage(); });
  isAutoApprovalEditButton.OnClick([this] { return EditAutoApproval(); });
  policyEditButton.OnClick([this] { return EditPolicy(); });
  rankingButton.OnClick([this] { return ShowRanking(); });
  rankingRewardButton.OnClick([] { return Open<GuildRankingRewardPopup>(); });
  guildIdCopyButton.OnClick([this] {
    if (Window* window = App::Current().GetWindow()) window->SetClipboard(guildIdText.Get());
    return Notify("同盟IDをコピーしました");
  });
  Guilds().OnUpdateMyGuild.Listen(this, [this] { Reload(); });
  Guilds().OnUpdateMyGuildMembers.Listen(this, [this] { Reload(); });
  Reload();
}

void GuildDetailView::ChangeMode(Mode mode) {
  _mode = Guilds().IsLeader() ? mode : Normal;
  guildConfigEditButton.Show(Guilds().IsLeader());
  guildConfigEditButton.SetText(_mode == Edit ? "完了" : "編集");
  for (OrbelButton* button :
       {&nameEditButton, &policyEditButton, &isAutoApprovalEditButton, &internalMassageEditButton})
    button->Show(_mode == Edit);
}

void GuildDetailView::Reload() {
  ChangeMode(_mode);
  const auto& guild = Guilds().MyGuild();
  if (!guild) return;  // the view is hidden then
  nameText.Set(guild->Name);
  guildIdText.Set(GuildIdText(guild->Id));
  memberCountText.Set(Format("{0}人", guild->MemberCount));
  policyText.Set(std::string(guild->Policy()));
  isAutoApprovalText.Set(std::string(guild->AutoApprovalText()));
  internalMassageText.Set(guild->InternalMassage);
  noMassage.Show(guild->InternalMassage.empty());
  rankingText.Set(Markup("{0}<size=50%> 位</size>", guild->Rank));
  rankingPointText.Set(Markup("{0:#,0}<size=57%> pt.</size>", guild->Score));
  ShowPeople();
}

// Shows the favourite cards of the first members around the flag, preferably different ones. The dolls are loaded again
// only when they change.
void GuildDetailView::ShowPeople() {
  std::vector<int> looks, again;
  for (const GuildMemberModel& member : Guilds().Members()) {
    const auto card = Guilds().PlayerOf(member.UserCd).UserCharacter;
    if (!card) continue;
    const int look = card->CharacterCardMaster().CharacterAppearanceId;
    (std::ranges::count(looks, look) ? again : looks).push_back(look);
    if (looks.size() == people.size()) break;
  }
  looks.insert(looks.end(), again.begin(), again.end());
  looks.resize(std::min(looks.size(), people.size()));
  if (looks == _looks) return;
  _looks = looks;
  for (std::size_t i = 0; i < people.size(); ++i) {
    people[i].Show(i < looks.size());
    if (i >= looks.size()) continue;
    people[i].Mirrored = i % 2 == 1;
    people[i].Load(looks[i]);
    people[i].Play("wait");
  }
}

Task<> GuildDetailView::EditName() {
  const auto name = co_await Open<TextInputPopup>(TextQuestion{.Title = "同盟名",
                                                               .Detail = "同盟名を入力してください",
                                                               .Initial = Guilds().MyGuildName(),
                                                               .Placeholder = "同盟名",
                                                               .Min = GuildNameLength.Min,
                                                               .Max = GuildNameLength.Max});
  if (name && *name != Guilds().MyGuildName()) co_await Busy(Guilds().RequestEdit({.Name = *name}));
}

Task<> GuildDetailView::EditInternalMassage() {
  const std::string before = internalMassageText.Get();
  const auto message =
      co_await Open<TextInputPopup>(TextQuestion{.Title = "伝達事項",
                                                 .Detail = "同盟メンバーへの伝達事項を入力してください",
                                                 .Initial = before,
                                                 .Placeholder = "伝達事項",
                                                 .Max = GuildInternalMessageLength.Max,
                                                 .Lines = true,
                                                 .MayBeEmpty = true});
  if (message && *message != before) co_await Busy(Guilds().RequestEdit({.InternalMassage = *message}));
}

Task<> GuildDetailView::EditAutoApproval() {
  const bool isAutoApproval = Guilds().MyGuild() && Guilds().MyGuild()->IsAutoApproval;
  const auto option = co_await Open<GuildAutoApprovalEditPopup>(isAutoApproval ? 0 : 1);
  if (option) co_await Busy(Guilds().RequestEdit({.IsAutoApproval = *option == 0}));
}

// The options are the policies from 1 on.
Task<> GuildDetailView::EditPolicy() {
  const int policy = Guilds().MyGuild() ? Guilds().MyGuild()->GuildPolicyId : 0;
  const auto option = co_await Open<GuildPolicyEditPopup>(std::max(policy - 1, 0));
  if (option) co_await Busy(Guilds().RequestEdit({.PolicyId = *option + 1}));
}

Task<> GuildDetailView::ShowRanking() {
  const auto ranking = co_await Busy(Guilds().GetRanking());
  if (ranking) co_await Open<GuildRankingPopup>(*ranking);
}
