#include "game/battle/show/result/secret_card_popup.h"

#include "game/gui/popup_samples.h"
#include "game/master/player_rows.h"

void SecretCardPopup::Fill(int secretCardId) {
  const SecretCardModel& card = SecretCardMap.OrFirst(secretCardId);
  picture.Load(card.IllustratorAsset);
  name.Set(Format("「{0}」", card.Name));
  description.Set(card.Description);
}

extern constexpr PopupSamples SecretCardSamples = {PlayerSample<SecretCardPopup, 1>};
