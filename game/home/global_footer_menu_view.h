// The ways into every feature, with a badge where something waits. Always there on the home screen, elsewhere while the
// menu is open.
#pragma once
#include "game/core/handover.h"
#include "game/gui/count_badge.h"
#include "game/gui/orbel_button.h"
#include "game/gui/record_view.h"
#include "game/player/guild_button_mask.h"

// A picture above its name.
class MenuButton : public OrbelButton {
  PARTS(CountBadge, badge)

 public:
  CountBadge& Badge() { return badge; }
};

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

// Marks that a menu of the home screen was opened on another one: it does not open again on the way back home.
inline constexpr Key<int> QuestFromMenu{"QUEST_FROM_MENU"}, BattleFromMenu{"BATTLE_FROM_MENU"};
inline constexpr Key<int> CharacterFromMenu{"CHARACTER_FROM_MENU"};
