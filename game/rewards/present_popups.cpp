#include "game/rewards/present_popups.h"

#include <algorithm>
#include <set>

#include "game/core/display_texts.h"
#include "game/core/preference.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/player/notice_manager.h"
#include "game/rewards/content_popups.h"

namespace {

constexpr int LettersInLine = 34;
constexpr const char* NowLoading = "取得中...";
constexpr const char* EmptyList = "表示するプレゼントはありません";
constexpr const char* Filters[] = {"全て", "カード以外", "カードのみ"};

const Preference<int> SavedOrder("PresentBoxPopup_SORT_SAVE_KEY"), SavedFilter("PresentBoxPopup_Filter_SAVE_KEY");

Contents ContentsOf(const Presents& presents, const std::vector<std::string>& ids) {
  const std::set<std::string_view> wanted(ids.begin(), ids.end());
  Contents contents;
  for (const auto& present : presents) {
    if (wanted.contains(present->Id)) contents.push_back(ContentOf(*present));
  }
  return SumUp(contents);
}

std::vector<std::string> IdsOf(const Presents& presents) {
  std::vector<std::string> ids;
  for (const auto& present : presents) ids.push_back(present->Id);
  return ids;
}

}  // namespace

void PresentCell::Fill(const PresentModel& present) {
  const ContentContextModel content = ContentOf(present);
  icon.Fill(content);
  nameAndAmount.Set(
      Format("{0} × {1}", DefineNameFrom(content.ContentType, content.ContentId), ToCurrencyString(content.Amount)));
  message.Set(Shorten(present.Message, LettersInLine));
  _longMessage = message.Get() == present.Message ? "" : present.Message;
  presentDate.Set(ConvertToDayAndTime(present.PresentDate));
  receivableDate.Show(!present.IsReceived() && !present.ReceivableDate.empty());
  receivableDate.Set(ConvertToDayAndTime(present.ReceivableDate) + "まで");
  receiveButton.Show(!present.IsReceived());
  receivedDate.Show(present.IsReceived());
  receivedDate.Set("受取済み\n" + ConvertToDayAndTime(present.ReceivedDate));
}

void PresentCell::Released(const Touch&, bool tapped) {
  if (tapped && !_longMessage.empty()) {
    App::Get<PopupManager>().Run(Tell(nameAndAmount.Get(), _longMessage));
  }
}

// ---- the box

void PresentBoxPopup::Created() {
  PopupWindowBase::Created();
  Options.KeepsDisplay = true;
  sortButton.OnClick([this] {
    _order = _order == ListOrder::Asc ? ListOrder::Desc : ListOrder::Asc;
    SavedOrder.Set(int(_order));
    Reload();
  });
  filterButton.OnClick([this] {
    _filter = ListFilter((int(_filter) + 1) % int(std::size(Filters)));
    SavedFilter.Set(int(_filter));
    Reload();
  });
  historyButton.OnClick([] { return Open<PresentBoxHistoryPopup>(); });
  bulkReceiveButton.OnClick([this] { return BulkReceive(); });
  list.PulledPastEnd.Listen(this, [this] {
    if (!_isComplete && !_loading.Running()) _loading = LoadMorePresents();
  });
  App::Get<NoticeManager>().Presents.Listen(
      this, [this](int waiting) { count.Set(Format("{0}件", ToCurrencyString(waiting))); });
}

void PresentBoxPopup::PopupWillOpen() {
  _order = SavedOrder.Get() == int(ListOrder::Asc) ? ListOrder::Asc : ListOrder::Desc;
  _filter = ListFilter(std::clamp(SavedFilter.Get(), 0, 2));
  Reload();
}

void PresentBoxPopup::Reload() {
  sortButton.SetText(_order == ListOrder::Asc ? "古い順" : "新しい順");
  filterButton.SetText(Filters[int(_filter)]);
  _presents.clear();
  ShowPresents(true);
  _loading = LoadMorePresents();
}

void PresentBoxPopup::ShowPresents(bool fromStart) {
  bulkReceiveButton.Style(_presents.empty() ? "secondary" : "primary");
  bulkReceiveButton.Enable(!_presents.empty());
  list.Show(_presents,
            [this](PresentCell& cell, const std::shared_ptr<PresentModel>& present) {
              cell.Fill(*present);
              cell.receiveButton.OnClick([this, present] { return Receive({present}); });
            },
            {.From = fromStart ? ListOptions<std::shared_ptr<PresentModel>>::Top
                               : ListOptions<std::shared_ptr<PresentModel>>::Keep});
}

Task<> PresentBoxPopup::LoadMorePresents() {
  message.Set(_presents.empty() ? NowLoading : "");
  const auto page = co_await Busy(App::Get<PresentManager>().RequestList(_filter, _order, int(_presents.size())));
  message.Set("");
  if (!page) co_return;
  const std::vector<std::string> ids = IdsOf(_presents);
  const std::set<std::string_view> known(ids.begin(), ids.end());
  const std::size_t before = _presents.size();
  std::ranges::copy_if(*page, std::back_inserter(_presents),
                       [&](const auto& present) { return !known.contains(present->Id); });
  _isComplete = _presents.size() == before;
  if (_presents.empty()) message.Set(EmptyList);
  ShowPresents(before == 0);
}

Task<> PresentBoxPopup::BulkReceive() {
  const Presents presents(_presents.begin(),
                          _presents.begin() + std::min<std::ptrdiff_t>(std::ssize(_presents), BulkReceiveMaxCount));
  if (presents.empty()) co_return;
  const auto answer = co_await Open<PresentBoxBulkReceiveConfirmPopup>("一括受け取り", "以下のアイテムを受け取ります",
                                                                       ContentsOf(presents, IdsOf(presents)));
  if (answer) co_await Receive(presents);
}

Task<> PresentBoxPopup::Receive(Presents presents) {
  const auto answer = co_await Busy(App::Get<PresentManager>().RequestReceive(IdsOf(presents)));
  if (!answer) co_return;
  if (!answer->ReceivedPresentIds.empty()) {
    const std::set<std::string> received(answer->ReceivedPresentIds.begin(), answer->ReceivedPresentIds.end());
    std::erase_if(_presents, [&](const auto& present) { return received.contains(present->Id); });
    ShowPresents(presents.size() > 1);
    co_await Open<ContentContextsPopup>("アイテム受取", "以下のアイテムを受け取りました",
                                        ContentsOf(presents, answer->ReceivedPresentIds));
  }
  if (!answer->NotReceivePresentIds.empty()) {
    co_await Open<PresentBoxReceiveResultPopup>("受取り不可", "以下のアイテムを受け取れませんでした",
                                                ContentsOf(presents, answer->NotReceivePresentIds));
  }
  if (_presents.empty()) Reload();
}

// ---- what was received

void PresentBoxHistoryPopup::Created() {
  PopupWindowBase::Created();
  Options.KeepsDisplay = true;
  list.PulledPastEnd.Listen(this, [this] {
    if (!_isComplete && !_loading.Running()) _loading = LoadMorePresents();
  });
}

void PresentBoxHistoryPopup::OnOpen() { _loading = LoadMorePresents(); }

Task<> PresentBoxHistoryPopup::LoadMorePresents() {
  message.Set(_presents.empty() ? NowLoading : "");
  const auto page = co_await Busy(App::Get<PresentManager>().RequestHistory(int(_presents.size())));
  message.Set("");
  if (!page) co_return;
  _isComplete = page->empty();
  _presents.insert(_presents.end(), page->begin(), page->end());
  if (_presents.empty()) message.Set(EmptyList);
  list.Show(_presents, [](PresentCell& cell, const std::shared_ptr<PresentModel>& present) { cell.Fill(*present); },
            {.From = ListOptions<std::shared_ptr<PresentModel>>::Keep});
}

// ---- question and answer

void PresentBoxReceiveResultPopup::Fill(std::string titleText, std::string descriptionText, Contents contents) {
  title.Set(std::move(titleText));
  description.Set(std::move(descriptionText));
  list.Show(std::move(contents), [](PresentReceiveCell& cell, const ContentContextModel& content) {
    cell.icon.Fill(content);
    cell.name.Set(DefineNameFrom(content.ContentType, content.ContentId));
    cell.amount.Set("×" + ToCurrencyString(content.Amount));
  });
}

void PresentBoxBulkReceiveConfirmPopup::Created() {
  PresentBoxReceiveResultPopup::Created();
  okButton.OnClick([this] { Reply(true); });
}
