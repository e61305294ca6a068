// Shows the texts and links of a page of the game's web site. Other sites open in the browser.
//
//   while (!co_await webView.Initialize("help")) if (!co_await Ask(…, "リトライ")) co_return;
#pragma once
#include "engine/net/web_page.h"
#include "engine/ui/scroll_view.h"
#include "game/gui/orbel_button.h"

class WebViewController : public Node {
  PARTS(ScrollView, scroll)
  PARTS(Node, page)
  PARTS(OrbelButton, backButton, browserButton)

 public:
  // False when the page could not be loaded.
  Task<bool> Initialize(std::string name);
  // True while it shows a page that the first one links to. The screen then gives it more space.
  Value<bool> ShowsDetail;

 protected:
  void Created() override;

 private:
  Task<bool> Load(std::string url);
  Task<> Follow(std::string url);
  Task<> GoBack();
  void ShowLines(const std::vector<PageLine>& lines);

  std::string _first, _url;
  int _loads = 0;
};
