#include "game/character/show/favorite_character_popup.h"

#include "game/character/character_manager.h"
#include "game/character/players_cards.h"
#include "game/gui/dialogs.h"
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

Task<bool> MakeFavorite(UserCharacterPtr chosen) {
  if (IsFavorite(*chosen)) {
    co_await Tell("同カード選択", "現在お気に入りに設定中のカードを選択しています。");
    co_return false;
  }
  const UserModel& user = App::Get<UserManager>().GetUser();
  const auto now = user.GetCharacter(user.FavoriteCharacterCd());
  co_return (co_await Open<FavoriteCharacterPopup>(now, chosen)).value_or(false);
}

extern constexpr PopupSamples FavoriteCharacterSamples = {
    {"FavoriteCharacterPopup",
     [](PopupManager& by) {
       const auto& cards = *App::Get<UserManager>().GetUser().Characters;
       by.Run(by.Open<FavoriteCharacterPopup>(cards[0], cards[2]));
     },
     true}};
