#include "game/collection/show/character_icon_popup.h"

#include "game/gui/popup_samples.h"
#include "game/master/queries.h"

void CharacterIconPopup::Fill(std::vector<const CharacterCardModel*> cards) {
  if (cards.empty()) cards = FetchValidMdCharacterCards();
  characterIconListView.Show(
      cards, [](CharacterIcon& icon, const CharacterCardModel* card) { icon.SetCharacter(*card, false); });
}

extern constexpr PopupSamples CharacterIconSamples = {
    {"CharacterIconPopup",
     [](PopupManager& by) { by.Run(by.Open<CharacterIconPopup>(std::vector<const CharacterCardModel*>())); }, true}};
