#include "game/guild/show/guild_request_confirm_popup.h"

#include "game/gui/popup_samples.h"
#include "game/guild/show/guild_offers.h"
#include "game/player/sample_data.h"

void GuildRequestConfirmPopup::Fill(UserCharacterPtr card, int sheet, int panel) {
  const LimitBreakModel* row = card->GetLimitBreak(sheet, panel);
  icon.Show(row != nullptr);
  icon.SetEnemy(RequestedEnemy(row));
}

extern constexpr PopupSamples GuildRequestConfirmSamples = {
    {"GuildRequestConfirmPopup", [](PopupManager& by) { by.Run(by.Open<GuildRequestConfirmPopup>(FirstCard(), 1, 1)); },
     true}};
