// The buttons to all features, with badges for news. Always shown on the home screen, elsewhere while the menu is open.
#pragma once
#include "game/core/handover.h"
#include "game/gui/menu_button.h"
#include "game/gui/record_view.h"
#include "game/player/show/guild_button_mask.h"

class GlobalFooterMenuView : public RecordView {
  PARTS(MenuButton, characterButton, customButton, collectionButton, gachaButton, shopButton, exchangeShopButton)
  PARTS(MenuButton, attentionButton, missionButton, presentButton, loginBonusButton, friendButton, guildButton)
  PARTS(GuildButtonMask, guildMask)
  PARTS(OrbelButton, questButton, battleButton, campaignButton, battleShipButton)
  PARTS(Text, battleShipTerm)
  PARTS(Node, campaignBadge, battleCampaign)  // a campaign runs; one for the leagues runs

 public:
  Signal<> Leaves;  // raised when a popup replaces the menu

 protected:
  void Created() override;
  void Shown() override { SetEntries(); }
  void ShowRecord() override;

 private:
  void SetEntries();
};
