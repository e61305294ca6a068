// Shows a page of the game's web site: its text and links, and the browser for all else.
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
  // False when the page cannot be had.
  Task<bool> Initialize(std::string name);
  // Whether it shows a page behind a link of the first one, which needs the whole room.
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
