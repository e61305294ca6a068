#include "game/gui/web_view_controller.h"

#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "game/core/settings.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"

namespace {
constexpr const char* Styles[] = {"page text", "page heading", "page item"};
}

void WebViewController::Created() {
  backButton.OnClick([this] { return GoBack(); });
  browserButton.OnClick([this] { App::Get<Browser>().Open(_url); });
  ShowsDetail.Listen(this, [this](bool on) { backButton.Show(on); });
}

Task<bool> WebViewController::Initialize(std::string name) {
  _first = Settings().GetWebViewBaseUrl() + name + "/index.html";
  ShowsDetail = false;
  return Load(_first);
}

Task<bool> WebViewController::Load(std::string url) {
  const int load = ++_loads;
  const HttpReply reply = co_await Fetch({.Url = url});
  if (load != _loads) co_return true;  // the player has opened another page in the meantime
  if (!reply.Ok()) {
    Log::Error("{0} cannot be shown: {1} {2}", url, reply.Status, reply.Error);
    co_return false;
  }
  _url = std::move(url);
  ShowLines(ReadWebPage(reply.Body, _url));
  co_return true;
}

// Opens links to the game's own site here, others in the browser.
Task<> WebViewController::Follow(std::string url) {
  if (!url.starts_with(Settings().GetWebViewBaseUrl())) {
    App::Get<Browser>().Open(url);
  } else if (co_await Busy(Load(std::move(url)))) {
    ShowsDetail = _url != _first;
  } else {
    co_await Tell("", "通信エラーが発生しました。");
  }
}

Task<> WebViewController::GoBack() { return Follow(_first); }

void WebViewController::ShowLines(const std::vector<PageLine>& lines) {
  for (Node* old : std::vector(page.Children())) old->Destroy();
  for (const PageLine& line : lines) {
    if (line.Is == PageLine::Link) {
      auto& link = page.Add<OrbelButton>();
      link.Style("page link");
      link.SetText(line.Text);
      link.OnClick([this, url = line.Address] { return Follow(url); });
    } else {
      auto& text = page.Add<Text>();
      text.Style(Styles[line.Is]);
      text.Set(line.Is == PageLine::Item ? "・" + line.Text : line.Text);
    }
  }
  scroll.MoveTo(0);
}
