// Pages of the game's web site: the news behind their tabs, or one page under a title.
#pragma once
#include "engine/ui/toggle.h"
#include "game/gui/popup_manager.h"
#include "game/gui/web_view_controller.h"

class InformationPopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(Tabs, tabs)
  PARTS(WebViewController, webView)

 public:
  // Without a page it shows the news.
  void Fill(std::string titleText, std::string page);

 private:
  void Created() override { Options.KeepsDisplay = true; }
  void OnOpen() override;
  void Load();
  Task<> LoadPage();
  std::string _page;
  Only _loading;
};
