#include "game/player/show/information_popup.h"

#include "game/gui/dialogs.h"
#include "game/gui/popup_samples.h"
#include "game/player/notice_manager.h"

namespace {

struct NewsTab {
  const char *Label, *Page;
};
constexpr NewsTab NewsTabs[] = {
    {"お知らせ", "information_News"}, {"アップデート", "information_Update"}, {"不具合", "information_Bug"}};

}  // namespace

void InformationPopup::Created() {
  Options.KeepsDisplay = true;
  Options.OpeningSe = SeType::NEWS;
}

void InformationPopup::Fill(std::string titleText, std::string page) {
  title.Set(std::move(titleText));
  tabView.Show(page.empty());
  if (!page.empty()) {
    _loading = RequestWebView(std::move(page));
    return;
  }
  std::vector<std::string> labels;
  for (const NewsTab& tab : NewsTabs) labels.emplace_back(tab.Label);
  tabView.SetTexts(labels);
  tabView.Index.Listen(this, [this](int tab) { _loading = RequestWebView(NewsTabs[std::size_t(tab)].Page); });
  webView.ShowsDetail.Listen(this, [this](bool on) { tabView.Show(!on); });
}

Task<> InformationPopup::RequestWebView(std::string page) {
  while (!co_await webView.Initialize(page)) {
    if (co_await Ask("", "通信エラーが発生しました。\nリトライしますか？", "リトライ")) continue;
    Close();
    co_return;
  }
  auto& notices = App::Get<NoticeManager>();
  if (page == NewsTabs[0].Page) notices.Run(notices.ReadNews());
}

extern constexpr PopupSamples InformationSamples = {PlayerSample<InformationPopup>};
