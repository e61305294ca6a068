// Shows what the player has received.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/icons/contentable_icon.h"

class ContentContextsPopupCell : public Node {
 public:
  PARTS(ContentableIcon, icon)
  PARTS(Text, name, amount)
  void Fill(const ContentContextModel& content);
};

class ContentContextsPopup : public PopupWindowBase {
  PARTS(Node, panel)
  PARTS(Text, title, description)
  PARTS(List, list)
  void Created() override;

 public:
  void Fill(std::string titleText, std::string descriptionText, Contents contents);
};
