#include "game/rewards/show/mission_popup.h"

#include <algorithm>

#include "game/core/display_texts.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/rewards/show/content_popups.h"
#include "game/shop/show/shop_popup.h"

using MissionEnums::Category;
using enum MissionEnums::MissionButtonType;

namespace {

const UserMissionModel& Missions() { return App::Get<MissionManager>().Missions(); }

constexpr int LettersInLine = 34;

struct ButtonLook {
  MissionEnums::MissionButtonType Type;
  const char* Text;
  const char* Style;
};
constexpr ButtonLook ButtonLooks[] = {{Challenge, "挑戦", "secondary"},
                                      {Receive, "確認", "primary"},
                                      {Received, "受取済み", "secondary"},
                                      {Finished, "終了", "secondary"},
                                      {Unreleased, "未開放", "secondary"}};

bool IsPremium(Category category) {
  constexpr Category premium[] = {Category::Premium, Category::PremiumInDuration, Category::LeaguePremium,
                                  Category::LeaguePremiumInDuration};
  return std::ranges::find(premium, category) != std::end(premium);
}

// Tells when the missions of a group are reset or end.
std::string UpdateWarningOf(const MissionGroupModel& group) {
  if (group.MissionCategory == Category::Daily) return "毎日24:00に更新されます。";
  if (group.MissionCategory == Category::Weekly) return "毎週日曜日の24:00に更新されます。";
  const MissionTerm term = TermOf(group);
  if (group.MissionCategory != Category::Event || term.ReleaseAt.empty()) return "";
  return Format("挑戦期間:{0} ~ {1}", ConvertToDisplayDateTime(term.ReleaseAt), ConvertToDisplayDateTime(term.CloseAt));
}

int FirstGroup() {
  const auto& groups = Missions().UserMissionGroups;
  const auto first = std::ranges::min_element(groups, {}, &UserMissionGroup::MissionGroupId);
  return first == groups.end() ? 0 : first->MissionGroupId;
}

// Counts the missions of this group; null: of all groups.
std::string AchievedText(const UserMissionGroup* group) {
  std::size_t achieved = 0, all = 0;
  for (const UserMissionGroup& one : Missions().UserMissionGroups) {
    if (group && group != &one) continue;
    achieved += std::size_t(one.Achieved);
    all += one.Elements.size();
  }
  return Format("達成状況:{0}/{1}", achieved, all);
}

// Tells whether the rewards went to the present box.
std::string DeliveryText(const std::vector<int>& missionIds) {
  const std::size_t sent = Missions().Presents.size();
  if (sent == 0) return "以下報酬を直接配布いたしました。";
  return sent == missionIds.size() ? "以下報酬をプレゼントボックスに送りました。"
                                   : "以下報酬を直接配布もしくはプレゼントボックスに贈りました。";
}

}  // namespace

void MissionElementItem::Fill(const UserMissionElement& mission) {
  const MissionModel& row = mission.Master() ? *mission.Master() : BlankRow<MissionModel>();
  const ContentContextModel content = ContentOf(row);
  const bool isOpen = mission.ButtonType == Challenge || mission.ButtonType == Receive;
  icon.Fill(content);
  title.Set(Shorten(MissionDescriptionToString(row), LettersInLine));
  reward.Set(Format("報酬:{0} ×{1}", DefineShortNameFrom(content.ContentType, content.ContentId),
                    ToCurrencyString(content.Amount)));
  count.Set(Format("{0}/{1}", mission.Count, mission.CompleteCount()));
  progress.SetValue(float(mission.Count), float(std::max(mission.CompleteCount(), 1)));
  warning.Set(mission.Warning());
  warning.Show(!warning.Get().empty());
  decorated.Show(row.IsDecorated > 0);
  panelMask.Show(mission.ButtonType == Received || mission.ButtonType == Unreleased);
  Back(mission.ButtonType == Receive ? "ui/row/ready" : "ui/row");
  const auto look = std::ranges::find(ButtonLooks, mission.ButtonType, &ButtonLook::Type);
  const bool leadsNowhere =
      mission.ButtonType == Challenge && int(row.Transition) <= 0;  // no screen helps with this mission
  button.Show(look != std::end(ButtonLooks) && !leadsNowhere);
  if (!button.IsShown()) return;
  button.SetText(look->Text);
  button.Style(look->Style);
  button.Set("size", "144 48");
  button.Set("font", "20");
  button.Enable(isOpen);
  guildMask.Hide();
  if (row.Transition == TransitionEnums::TransitionTo::Guild) guildMask.SetActiveMask();
  if (guildMask.IsShown()) button.SetText("");  // the mask has its own label
}

void MissionPopup::Created() {
  Options.KeepsDisplay = true;
  receiveAllButton.OnClick([this] { return ReceiveRewards(Missions().FilterReceivableMissionIds()); });
}

Task<bool> MissionPopup::Fill(int missionGroupId) {
  if (!co_await Busy(App::Get<MissionManager>().LoadUserDataOnDemand())) co_return false;
  _group = missionGroupId >= 1 ? missionGroupId : FirstGroup();
  Refresh(true);
  co_return true;
}

// Shows the missions again after midnight. If the event of this group has ended, shows the first group.
void MissionPopup::ShowRecord() {
  if (!_day.IsOver()) return;
  const bool isOver = !Missions().Group(_group);
  if (isOver) _group = FirstGroup();
  Refresh(isOver);
}

void MissionPopup::SwitchTo(int missionGroupId) {
  _group = missionGroupId;
  Refresh(true);
  Run(ShowTab());
}

void MissionPopup::Refresh(bool fromStart) {
  const bool canReceive = !Missions().FilterReceivableMissionIds().empty();
  receiveAllButton.Style(canReceive ? "primary" : "secondary");
  receiveAllButton.Enable(canReceive);
  const MissionGroupModel& row = MissionGroupMap.OrFirst(_group);
  const UserMissionGroup* group = Missions().Group(_group);
  const bool isLocked = group && IsPremium(row.MissionCategory) && !group->IsReleased();
  premiumWarning.Show(isLocked);
  updateWarning.Show(!isLocked);
  const MissionTerm term = TermOf(row);
  updateWarning2.Show(!isLocked && row.MissionCategory == Category::Event && !term.CloseAt.empty());
  updateWarning2.Set(
      Format("受取期間:{0} ~ {1}", ConvertToDisplayDateTime(term.ReleaseAt), ConvertToDisplayDateTime(term.CloseAt)));
  totalAchievement.Show(!isLocked);
  receiveAllButton.Show(!isLocked);
  shopButton.Show(isLocked);
  shopButton.OnClick([this, id = group ? group->ShopId : 0] { return Unlock(id); });
  updateWarning.Set(UpdateWarningOf(row));
  totalAchievement.Set(AchievedText(group));
  ShowTabs();
  ShowMissions(fromStart);
}

// A purchase in the shop may have unlocked the group.
Task<> MissionPopup::Unlock(int shopId) {
  co_await OpenShop(DefineFromTransitionId(shopId));
  if (co_await Busy(App::Get<MissionManager>().LoadUserDataOnDemand())) Refresh(false);
}

void MissionPopup::ShowTabs() {
  missionGroupTabView.Show(Missions().UserMissionGroups,
                           [this](MissionGroupTabItem& tab, const UserMissionGroup& group) {
                             const MissionGroupModel* row = MissionGroupMap.Find(group.MissionGroupId);
                             const auto ready =
                                 std::ranges::count(group.Elements, Receive, &UserMissionElement::ButtonType);
                             tab.button.SetText(row ? row->MissionName : "ミッション");
                             tab.button.Choose(group.MissionGroupId == _group);
                             tab.button.OnClick([this, id = group.MissionGroupId] { SwitchTo(id); });
                             tab.grayScale.Show(!group.IsReleased());
                             tab.badge.Show(ready > 0 && group.IsReleased());
                             tab.badge.Set(std::to_string(ready));
                           },
                           {.From = Reader::Keep});
}

// Scrolls to the chosen tab. The tabs are placed in the first frame.
Task<> MissionPopup::ShowTab() {
  co_await Frames(1);
  const auto& groups = Missions().UserMissionGroups;
  const auto shown = std::ranges::find(groups, _group, &UserMissionGroup::MissionGroupId);
  missionGroupTabView.ShowRow(std::size_t(shown - groups.begin()));
}

void MissionPopup::ShowMissions(bool fromStart) {
  const UserMissionGroup* group = Missions().Group(_group);
  message.Show(!group || group->Elements.empty());
  missionElementView.Show(group ? group->Elements : std::vector<UserMissionElement>(),
                          [this](MissionElementItem& item, const UserMissionElement& mission) {
                            item.Fill(mission);
                            if (mission.ButtonType == Receive)
                              item.button.OnClick([this, id = mission.MissionId] { return ReceiveRewards({id}); });
                            else
                              item.button.OnClick([master = mission.Master()] {
                                if (master) TransitTo(master->Transition, master->TransitionId);
                              });
                          },
                          {.From = fromStart ? Reader::Top : Reader::Keep});
}

Task<> MissionPopup::ReceiveRewards(std::vector<int> missionIds) {
  auto& manager = App::Get<MissionManager>();
  if (missionIds.empty()) {
    co_await Tell("未達成", "報酬を受け取れるミッションがありません");
    co_return;
  }
  const auto receipt = co_await Busy(manager.ReceiveMissionReward(missionIds));
  if (receipt == MissionManager::Receipt::Failed) co_return;
  if (receipt == MissionManager::Receipt::Outdated) {
    if (co_await Busy(manager.LoadUserDataOnDemand())) Refresh(false);
    co_await Tell("ミッション更新", "ミッションが更新されました。");
    co_return;
  }
  Contents rewards;
  for (const int id : missionIds) {
    if (const MissionModel* mission = UserMissionElement{.MissionId = id}.Master())
      rewards.push_back(ContentOf(*mission));
  }
  co_await Open<ContentContextsPopup>("ミッション達成！", DeliveryText(missionIds), SumUp(rewards));
  Refresh(false);
}

extern constexpr PopupSamples MissionSamples = {PlayerSample<MissionPopup, -1>};
