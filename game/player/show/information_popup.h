// Pages of the game's web site in a window: the news behind three tabs, or one page under a title of its own.
//
//   co_await Open<InformationPopup>("ヘルプ", "help");
#pragma once
#include "engine/ui/toggle.h"
#include "game/gui/popup_manager.h"
#include "game/gui/web_view_controller.h"

class InformationPopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(Tabs, tabView)
  PARTS(WebViewController, webView)
  void Created() override;

 public:
  void Fill() { Fill("お知らせ", ""); }
  void Fill(std::string titleText, std::string page);

 private:
  Task<> RequestWebView(std::string page);
  TaskSlot _loading;
};
