#include "game/social/show/friend_view.h"

#include <algorithm>

#include "game/core/display_texts.h"
#include "game/core/preference.h"
#include "game/core/record_changes.h"
#include "game/core/scene_names.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/notify_tween.h"
#include "game/gui/screen_facts.h"
#include "game/gui/text_input_popup.h"
#include "game/master/consts.h"
#include "game/social/friend_manager.h"

namespace {

constexpr float ReloadTime = 5;            // seconds between two searches
constexpr float SecondsBetweenLooks = 10;  // between two updates in the background

// By the last login or by the level, each in both directions.
enum Sort { LastLoginAsc, LastLoginDesc, LevelAsc, LevelDesc };

FriendManager& Others() { return App::Get<FriendManager>(); }

std::vector<FriendModel> Sorted(std::vector<FriendModel> all, int sort) {
  const auto by = [&](auto member, bool rises) {
    if (rises)
      std::ranges::stable_sort(all, std::less(), member);
    else
      std::ranges::stable_sort(all, std::greater(), member);
  };
  if (sort == LastLoginAsc || sort == LastLoginDesc)
    by(&FriendModel::LastLoginDate, sort == LastLoginAsc);
  else
    by(&FriendModel::Level, sort == LevelAsc);
  return all;
}

}  // namespace

void FriendCell::Fill(const FriendModel& other, bool isNewFriend) {
  icon.SetCharacter(other.FavoriteCharacter, false);
  nameLabel.Set(other.UserName);
  levelLabel.Set(std::to_string(other.Level));
  lastLoginLabel.Set("最終ログイン " + DefineDateToString(other.LastLoginDate));
  isNew.Show(isNewFriend);
  row.Set("face", isNewFriend ? "ui/row/ready" : "ui/row");
}

void Stroller::Stand(int appearance, bool mirrored) {
  if (std::exchange(_appearance, appearance) == appearance) return;
  doll.Mirrored = mirrored;
  doll.Load(appearance);
  doll.Play("wait");
  OnClick([this] { Hop(); });
}

void Stroller::Hop() { _jump = Jump(); }

Task<> Stroller::Jump() {
  doll.Play("back");
  co_await Until([this] { return !doll.IsPlaying(); });
  doll.Play("wait");
}

// The parts of a tab. Its sort order is kept on this device.
struct FriendView::Tab {
  PageTab& Button;
  ::List& View;
  FriendList& Source;
  const char *Name, *Empty;
  Preference<int> Order() const { return Preference<int>(std::string("FriendView_sort_save_key") + Name); }
  int Sort() const { return Order().Get(LastLoginDesc); }
};

FriendView::Tab FriendView::TabOf(Mode mode) {
  auto& others = Others();
  switch (mode) {
    case Applying:
      return {applyingTabButton, applyingList, others.ApplyingFriends, "Applying", "申請中の仲間はいません"};
    case Pending:
      return {pendingTabButton, pendingList, others.PendingFriends, "Pending", "届いた申請はありません"};
    case Search:
      return {searchTabButton, searchList, others.SearchedFriends, "Search", "候補がいません"};
    default:
      return {friendTabButton, friendList, others.Friends, "Approved", "仲間がいません"};
  }
}

Task<> FriendView::Initialize() {
  for (const Mode mode : {Approved, Applying, Pending, Search}) {
    const Tab tab = TabOf(mode);
    tab.Button.OnClick([this, mode] { Open(mode); });
  }
  sortButton.OnClick([this] { SetSort(TabOf(_mode).Sort() ^ 2); });
  orderButton.OnClick([this] { SetSort(TabOf(_mode).Sort() ^ 1); });
  autoApprovalButton.OnClick([this] {
    Others().ChangeAutoApproval(!Others().IsAutoApproval());
    ShowCounts();
  });
  searchButton.OnClick([this] { return SearchById(); });
  searchReloadButton.OnClick([this] { return ReloadSearch(); });
  _trouble = Others().IsLoaded ? "" : "取得中...";
  Open(Approved);
  Every(SecondsBetweenLooks, [this] {
    if (IsVisible() && !App::Get<PopupManager>().IsPopupOpened()) Run(LookAgain());
  });
  co_return;
}

Task<> FriendView::Load() {
  _trouble = co_await Others().GetFriendData() ? "" : "データの取得に失敗しました";
  ShowList(Reader::Top);
  co_await TellNews();
}

Task<> FriendView::LookAgain() {
  if (!co_await Others().LookAgain()) co_return;
  _trouble.clear();
  co_await TellNews();
}

Task<> FriendView::TellNews() {
  for (std::string& code : Others().TakeNewFriends()) _newFriendUserCds.push_back(std::move(code));
  RecordChanged();  // to mark new friends
  co_await Others().TellMedals();
}

void FriendView::Open(Mode mode) {
  _mode = mode;
  for (const Mode one : {Approved, Applying, Pending, Search}) {
    const Tab tab = TabOf(one);
    tab.Button.Style(one == mode ? "tab on" : one == Search ? "primary" : "tab off");
    tab.View.Show(one == mode);
  }
  friendMedalFrame.Show(mode == Approved);
  friendCountFrame.Show(mode == Approved || mode == Search);
  applyingCountFrame.Show(mode == Applying || mode == Search);
  pendingCountFrame.Show(mode == Pending || mode == Search);
  autoApprovalButton.Show(mode == Pending);
  searchButton.Show(mode == Search);
  searchReloadButton.Show(mode == Search);
  SetSort(TabOf(mode).Sort());
}

void FriendView::SetSort(int sort) {
  const Tab tab = TabOf(_mode);
  if (sort != tab.Sort()) tab.Order().Set(sort);
  sortButton.SetText(sort == LastLoginAsc || sort == LastLoginDesc ? "ログイン時間" : "レベル");
  orderButton.SetText(sort == LastLoginAsc || sort == LevelAsc ? "△" : "▽");
  ShowList(Reader::Top);
}

void FriendView::ShowList(Reader from) {
  ShowCounts();
  const Tab tab = TabOf(_mode);
  _rows = Sorted(tab.Source.All(), tab.Sort());
  tab.View.Show(_rows, [this, mode = _mode](FriendCell& cell, const FriendModel& other) { FillRow(cell, other, mode); },
                {.From = from});
  message.Show(_rows.empty());
  message.Set(_trouble.empty() || _mode == Search ? tab.Empty : _trouble);
  ShowStreet();
}

void FriendView::ShowCounts() {
  const auto& others = Others();
  const auto ofLimit = [](const FriendList& list) {
    return Format("{0}/{1}", list.Count(), FriendRequestLimitCount());
  };
  friendCountLabel.Set(std::to_string(others.Friends.Count()));
  friendMaxLabel.Set(Format("/{0}", others.FriendMaxCount()));
  friendMedalCountLabel.Set(ToCurrencyString(others.FriendMedalAmount()));
  applyingCountLabel.Set(ofLimit(others.ApplyingFriends));
  pendingCountLabel.Set(ofLimit(others.PendingFriends));
  pendingTabBadge.SetCount(others.PendingFriends.Count());
  autoApprovalButton.SetText(others.IsAutoApproval() ? "自動承認:ON" : "自動承認:OFF");
  friendTabIsNew.Show(std::ranges::any_of(_newFriendUserCds, [&](const auto& code) { return others.IsFriend(code); }));
}

// Shows the dolls of the first rows, centred.
void FriendView::ShowStreet() {
  constexpr float Between = 163, Width = 1334;
  const std::size_t count = std::min(_rows.size(), strollers.size());
  for (std::size_t i = 0; i < strollers.size(); ++i) {
    const auto& card = i < count ? _rows[i].FavoriteCharacter : nullptr;
    strollers[i].Show(card != nullptr);
    if (!card) continue;
    const float x = Width / 2 + (float(i) - float(count) / 2) * Between;
    strollers[i].Set("at", Format("{0} 76", int(x)));
    strollers[i].Stand(card->CharacterCardMaster().CharacterAppearanceId, i % 3 == 2);
  }
}

void FriendView::FillRow(FriendCell& cell, const FriendModel& other, Mode mode) {
  const std::string& code = other.UserCd;
  cell.Fill(other, mode == Approved && std::ranges::count(_newFriendUserCds, code) > 0);
  cell.row.OnClick([this, code] {
    const auto place = std::size_t(std::ranges::find(_rows, code, &FriendModel::UserCd) - _rows.begin());
    if (place < strollers.size()) strollers[place].Hop();
  });
  cell.friendKickButton.Show(mode == Approved);
  cell.applyingCancelButton.Show(mode == Applying);
  cell.pendingApproveButton.Show(mode == Pending);
  cell.pendingRejectButton.Show(mode == Pending);
  cell.friendRequestButton.Show(mode == Search);
  cell.friendRequestButton.Enable(!Others().IsFriend(code));
  cell.friendKickButton.OnClick([this, code] { return Remove(code); });
  cell.applyingCancelButton.OnClick([this, code, name = other.UserName] { return Cancel(code, name); });
  cell.pendingApproveButton.OnClick([this, code] { return Approve(code); });
  cell.pendingRejectButton.OnClick([this, code] { return Reject(code); });
  cell.friendRequestButton.OnClick([this, code, name = other.UserName] { return Request(code, name); });
}

Task<> FriendView::Remove(std::string userCd) {
  if (co_await Ask("解除確認", "仲間を解除しますか？")) co_await Busy(Others().Remove({userCd}));
}
Task<> FriendView::Cancel(std::string userCd, std::string name) {
  if (!co_await Ask("取消確認", "仲間の申請を取消しますか？")) co_return;
  if (!co_await Busy(Others().Cancel({userCd})) || !Others().IsFriend(userCd)) co_return;
  _newFriendUserCds.push_back(userCd);  // the other player has just accepted
  TellFriendship(name);
}
Task<> FriendView::Approve(std::string userCd) {
  if (!co_await Ask("承認確認", "仲間の申請を承認しますか？")) co_return;
  _newFriendUserCds.push_back(userCd);
  if (co_await Busy(Others().Approve({userCd})) && !Others().IsFriend(userCd))
    co_await Tell("承認確認", "この申請は取り消されていました。");
}
Task<> FriendView::Reject(std::string userCd) {
  if (co_await Ask("取消確認", "仲間の申請を却下しますか？")) co_await Busy(Others().Reject({userCd}));
}

Task<> FriendView::Request(std::string userCd, std::string name) {
  if (!Others().CanSendFriendRequest()) co_return co_await Tell("申請上限", "仲間の数が上限に達しています。");
  if (!co_await Busy(Others().Apply({userCd}, true))) co_return;
  const bool isAgreed = Others().IsFriend(userCd);
  if (!isAgreed) co_return Others().TellRequest(name);
  _newFriendUserCds.push_back(userCd);
  TellFriendship(name);
}

void FriendView::TellFriendship(std::string_view name) {
  RecordChanged();  // to mark the new friend
  Others().Run(Notify(Format("{0}と仲間になりました", name)));
}

Task<> FriendView::SearchById() {
  const auto id = co_await ::Open<TextInputPopup>(TextQuestion{
      .Title = "ID検索", .Detail = "プレイヤーIDを入力してください。", .Placeholder = "プレイヤーID", .IsId = true});
  if (!id || id->empty()) co_return;
  const auto found = co_await Others().SearchUser(*id);
  if (found && !*found)
    co_await Tell("ユーザ検索", Format("プレイヤーID : {0}\n該当のプレイヤーは見つかりませんでした。", *id));
}

Task<> FriendView::ReloadSearch() {
  searchReloadButton.Enable(false);
  Run(Busy(Others().SearchAuto()));
  co_await Seconds(ReloadTime);
  searchReloadButton.Enable();
}

extern constexpr ScreenFacts FriendScreen{.Name = SceneNames::Friend,
                                          .Make = &MakeScreen<FriendView>,
                                          .Title = "仲間",
                                          .KeepsBackground = true,
                                          .Explains = TutorialEnums::FunctionType::Friend};
