#include "game/character/show/favorite_character_popup.h"

#include "game/character/character_manager.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/player/user_manager.h"

void FavoriteCharacterPopup::Fill(UserCharacterPtr now, UserCharacterPtr chosen) {
  before.Show(now != nullptr);
  if (now) before.SetCharacter(now, false);
  after.SetCharacter(chosen, false);
  okButton.OnClick([this, code = chosen->ObjectCd] { return Execute(code); });
}

Task<> FavoriteCharacterPopup::Execute(std::string characterCd) {
  if (co_await Busy(App::Get<CharacterManager>().ChangeFavoriteCharacterBy(characterCd)))
    Reply(true);
  else
    Close();
}

extern constexpr PopupSamples FavoriteCharacterSamples = {
    {"FavoriteCharacterPopup",
     [](PopupManager& by) {
       const auto& cards = *App::Get<UserManager>().GetUser().Characters;
       by.Run(by.Open<FavoriteCharacterPopup>(cards[0], cards[2]));
     },
     true}};
