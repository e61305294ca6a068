// The ways into every feature, with a badge where something waits. Always there on the home screen, elsewhere while the
// menu is open.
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
  PARTS(Node, campaignBadge, battleCampaign)  // something gives more, and the leagues do

 public:
  Signal<> Leaves;  // what was opened takes the place of the menu

 protected:
  void Created() override;
  void Shown() override { SetEntries(); }
  void ShowRecord() override;

 private:
  void SetEntries();
};
