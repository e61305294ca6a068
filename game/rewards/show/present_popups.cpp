#include "game/rewards/show/present_popups.h"

#include <algorithm>
#include <set>

#include "game/collection/show/card_frame_add_popup.h"
#include "game/core/display_texts.h"
#include "game/core/preference.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/player/notice_manager.h"
#include "game/rewards/show/content_popups.h"

namespace {

constexpr int LettersInLine = 34;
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

// ---- PresentBoxPopup

void PresentBoxPopup::Created() {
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
  App::Get<NoticeManager>().Presents.Listen(
      this, [this](int waiting) { count.Set(Format("{0}件", ToCurrencyString(waiting))); });
}

// Loads the list again when a new day has begun.
void PresentBoxPopup::ShowRecord() {
  if (_day.IsOver()) Reload();
}

void PresentBoxPopup::PopupWillOpen() {
  _order = SavedOrder.Get() == int(ListOrder::Asc) ? ListOrder::Asc : ListOrder::Desc;
  _filter = ListFilter(std::clamp(SavedFilter.Get(), 0, 2));
  Reload();
}

void PresentBoxPopup::Reload() {
  sortButton.SetText(_order == ListOrder::Asc ? "古い順" : "新しい順");
  filterButton.SetText(Filters[int(_filter)]);
  _presents.Load([this](int held) { return App::Get<PresentManager>().RequestList(_filter, _order, held); },
                 &PresentListResponse::Presents, [this](Reader from) { ShowPresents(from); });
}

void PresentBoxPopup::ShowPresents(Reader from) {
  bulkReceiveButton.Style(_presents.All.empty() ? "secondary" : "primary");
  bulkReceiveButton.Enable(!_presents.All.empty());
  list.Show(_presents.All,
            [this](PresentCell& cell, const std::shared_ptr<PresentModel>& present) {
              cell.Fill(*present);
              cell.receiveButton.OnClick([this, present] { return Receive({present}); });
            },
            {.From = from});
}

Task<> PresentBoxPopup::BulkReceive() {
  Presents presents = _presents.All;
  if (std::ssize(presents) > BulkReceiveMaxCount) presents.resize(BulkReceiveMaxCount);
  const bool areCards = std::ranges::all_of(presents, [](const auto& one) { return IsCard(one->ContentType); });
  if (areCards && IsCardBoxFull() && _filter == ListFilter::All) {  // further pages may hold presents that need no room
    const auto others = co_await Busy(App::Get<PresentManager>().RequestList(ListFilter::WithoutCard, _order, 0));
    if (!others) co_return;
    if (!others->Presents.empty()) presents = others->Presents;
  }
  if (presents.empty()) co_return;
  const auto answer = co_await Open<PresentBoxBulkReceiveConfirmPopup>("一括受け取り", "以下のアイテムを受け取ります",
                                                                       ContentsOf(presents, IdsOf(presents)));
  if (answer) co_await Receive(presents);
}

Task<> PresentBoxPopup::Receive(Presents presents) {
  const auto answer = co_await Busy(App::Get<PresentManager>().RequestReceive(IdsOf(presents)));
  if (!answer) co_return Reload();  // some presents are gone
  if (!answer->ReceivedPresentIds.empty()) {
    const std::set<std::string> received(answer->ReceivedPresentIds.begin(), answer->ReceivedPresentIds.end());
    std::erase_if(_presents.All, [&](const auto& present) { return received.contains(present->Id); });
    ShowPresents(presents.size() > 1 ? Reader::Top : Reader::Keep);
    co_await Open<ContentContextsPopup>("アイテム受取", "以下のアイテムを受け取りました",
                                        ContentsOf(presents, answer->ReceivedPresentIds));
  }
  if (!answer->NotReceivePresentIds.empty()) {
    co_await Open<PresentBoxReceiveResultPopup>("受取り不可", "以下のアイテムを受け取れませんでした",
                                                ContentsOf(presents, answer->NotReceivePresentIds));
    const bool lacksRoom = std::ranges::any_of(ContentsOf(presents, answer->NotReceivePresentIds),
                                               [](const auto& content) { return IsCard(content.ContentType); });
    if (lacksRoom) co_await OfferCardFrames();
  }
  if (_presents.All.empty()) Reload();
}

// ---- PresentBoxHistoryPopup

void PresentBoxHistoryPopup::Created() { Options.KeepsDisplay = true; }

void PresentBoxHistoryPopup::OnOpen() {
  _presents.Load(
      [](int held) { return App::Get<PresentManager>().RequestHistory(held); }, &PresentHistoryResponse::Presents,
      [this](Reader from) {
        list.Show(_presents.All,
                  [](PresentCell& cell, const std::shared_ptr<PresentModel>& present) { cell.Fill(*present); },
                  {.From = from});
      });
}

// ---- PresentBoxReceiveResultPopup and PresentBoxBulkReceiveConfirmPopup

void PresentReceiveCell::Fill(const ContentContextModel& content) {
  icon.Fill(content);
  name.Set(DefineNameFrom(content.ContentType, content.ContentId));
  amount.Set("×" + ToCurrencyString(content.Amount));
}

void PresentBoxReceiveResultPopup::Fill(std::string titleText, std::string descriptionText, Contents contents) {
  title.Set(std::move(titleText));
  description.Set(std::move(descriptionText));
  list.Show(std::move(contents),
            [](PresentReceiveCell& cell, const ContentContextModel& content) { cell.Fill(content); });
}

void PresentBoxBulkReceiveConfirmPopup::Created() {
  PresentBoxReceiveResultPopup::Created();
  okButton.OnClick([this] { Reply(true); });
}

extern constexpr PopupSamples PresentSamples = {PlayerSample<PresentBoxPopup>, PlayerSample<PresentBoxHistoryPopup>};
