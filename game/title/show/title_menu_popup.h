// The menu of the title: files, account and help.
#pragma once
#include "game/gui/popup_manager.h"

class TitleMenuPopup : public PopupWindowBase {
  PARTS(OrbelButton, cacheClearButton, allDownLoadButton, dataTransferButton, contactButton, officialSiteButton,
        earlierButton)
  void Created() override;
  Task<> DownloadAll();
};
