#include "game/rewards/show/login_bonus_popup.h"

#include <cstdlib>

#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/shop/show/shop_popup.h"

void LoginBonusReceiveEffectPopup::Created() {
  Options = {.KeepsDisplay = true, .TapCloses = false, .AnimatesOpening = false, .AnimatesClosing = false};
  backgroundButton.OnClick([this] { Tap(); });
  sheetView.shopButton.Hide();  // covered by backgroundButton; this popup has its own
  shopButton.OnClick([] { return OpenShop(ShopModel::DisplayTypes::LoginBonus); });
  _loginBonuses = App::Get<LoginBonusManager>().GetReceiveEffectNotDisplayYetBonuses();
}

// The first tap ends the stamp's animation, the next one shows the next sheet.
void LoginBonusReceiveEffectPopup::Tap() {
  if (sheetView.IsStampAnimePlaying())
    sheetView.StopStampAnime();
  else
    Next();
}

// Marks the sheet as shown when the player leaves it, unless a new day has begun: its stamp was not seen.
void LoginBonusReceiveEffectPopup::Next() {
  auto& manager = App::Get<LoginBonusManager>();
  if (_next > 0 && _next <= _loginBonuses.size() && _loginBonuses[_next - 1]->TotalReceivedDay == _shownDay)
    manager.Run(manager.RequestSheetDisplayed(_loginBonuses[_next - 1]->Id));
  if (_next++ >= _loginBonuses.size()) return Close();
  ShowSheet(*_loginBonuses[_next - 1]);
}

void LoginBonusReceiveEffectPopup::ShowSheet(const UserLoginBonusModel& bonus) {
  const LoginBonusModel& row = LoginBonusMap.OrFirst(bonus.LoginBonusId);
  _shownDay = bonus.TotalReceivedDay;
  backgroundImage.Load(row.BgAsset.empty() ? "scene/dawn/town/3" : row.BgAsset);
  character.Hide();  // the last sheet's fighter goes at once: the new words are not its own
  character.Load(std::atoi(row.CharacterAsset.c_str()));
  character.Show(!row.CharacterAsset.empty());
  character.Play(row.Motion.empty() ? "wait" : row.Motion);
  speech.Show(!row.CharacterText.empty());
  characterText.Set(row.CharacterText);
  const Contents today = LoginBonusContents(bonus.LoginBonusId, bonus.TotalReceivedDay);
  received.Set(today.empty() ? ""
                             : Format("{0} ×{1} をプレゼントボックスに送りました",
                                      DefineNameFrom(today[0].ContentType, today[0].ContentId),
                                      ToCurrencyString(today[0].Amount)));
  sheetView.Fill(bonus);
  sheetView.StartStampAnime();
}

Task<> ShowLoginBonusesIfNeeded() {
  if (App::Get<LoginBonusManager>().GetReceiveEffectNotDisplayYetBonuses().empty()) co_return;
  co_await Open<LoginBonusReceiveEffectPopup>();
}

extern constexpr PopupSamples LoginBonusSamples = {
    {"LoginBonusReceiveEffectPopup", [](PopupManager& by) { by.Run(ShowLoginBonusesIfNeeded()); }, true}};
