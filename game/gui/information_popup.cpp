#include "game/gui/information_popup.h"

#include "game/gui/dialogs.h"
#include "game/gui/loading.h"

void InformationPopup::Fill(std::string titleText, std::string page) {
  title.Set(titleText.empty() ? "お知らせ" : std::move(titleText));
  _page = std::move(page);
  tabs.Show(_page.empty());
}

void InformationPopup::OnOpen() {
  if (!_page.empty()) return Load();
  tabs.SetTexts({"お知らせ", "アップデート", "不具合"});
  tabs.Index.Listen(this, [this](int) { Load(); });
  // A page that leads on has the whole room.
  webView.ShowsDetail.Listen(this, [this](bool on) { tabs.Show(!on); });
}

void InformationPopup::Load() { _loading = LoadPage(); }

Task<> InformationPopup::LoadPage() {
  constexpr const char* news[] = {"information_News", "information_Update", "information_Bug"};
  while (!co_await Busy(webView.Initialize(_page.empty() ? news[tabs.Index] : _page))) {
    if (!co_await Ask("", "通信エラーが発生しました。\nリトライしますか？", "リトライ")) co_return Close();
  }
}
