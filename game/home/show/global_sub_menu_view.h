// The menu of the header's button: links, settings, help, and the return to the title.
#pragma once
#include "game/gui/orbel_button.h"

class GlobalSubMenuView : public Node {
  PARTS(OrbelButton, homeButton, siteButton, twitterButton, youtubeButton, profileButton, settingButton)
  PARTS(OrbelButton, privacyButton, dataTransferButton, supportButton, helpButton, batchDownloadButton, titleButton)

 public:
  void ToggleHome(bool isAway) { homeButton.Enable(isAway); }

 protected:
  void Created() override;
  bool TakesTouch() const override { return true; }
};
