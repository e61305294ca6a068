#include "game/guild/show/guild_request_confirm_popup.h"

#include "game/guild/show/guild_offers.h"

void GuildRequestConfirmPopup::Fill(UserCharacterPtr card, int sheet, int panel) {
  const LimitBreakModel* row = card->GetLimitBreak(sheet, panel);
  icon.Show(row != nullptr);
  icon.SetEnemy(RequestedEnemy(row), nullptr);
}
