#include "game/title/show/transfer_popups.h"

#include "engine/device/store.h"
#include "game/core/save_store_utils.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/title/account_errors.h"

namespace {

constexpr const char* PasswordRule = "パスワードは\n半角英数字8文字以上16文字以内で\n入力してください。";

AccountTransferManager& Transfers() { return App::Get<AccountTransferManager>(); }

bool IsLinked() {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return info && info->Integration && info->Integration->GpgsToken > 0;
}

// Asks before the other account replaces this device's own, whose keys are then lost here. An account that was moved to
// another device can be taken back.
Task<bool> IsWanted(AccountTransferPreviewResponseModel account, bool isByPassport) {
  const bool isKnown = account.DisplayId == App::Get<SaveStore>().GetText(SaveStoreKeyConst::ES_UserDiaplayId);
  if (isKnown && co_await Busy(App::Get<AuthManager>().OwnsAccount())) {
    co_await ShowError(Status::SameAccountTransferUser, AccountErrors);
    co_return false;
  }
  co_return (co_await Open<DataTransferPreviewConfirmPopup>(std::move(account), isByPassport)).value_or(false);
}

Task<> RestoreByPassport() {
  if (!co_await Ask("通行証による復元",
                    "通行証の連携によりゲームデータを復元いたしますか？\n現在のゲームデータは削除されます。", "確認"))
    co_return;
  const auto token = co_await Open<PassportPopup>();
  if (!token) co_return;
  const auto account = co_await Busy(Transfers().RestorePreview(*token));
  if (!account || !co_await IsWanted(*account, true)) co_return;
  const bool isDone = co_await Busy(Transfers().Restore(*account));
  co_await Tell(isDone ? "復元成功" : "復元失敗",
                isDone ? "復元に成功しました。\nタイトルに戻ります。" : "復元に失敗しました。\nタイトルに戻ります。",
                "OK");
  ReturnToTitle();
}

}  // namespace

void DataTransferSelectPopup::Fill(bool isFromTitle) {
  Options.KeepsDisplay = true;
  if (isFromTitle) {
    normalButton.OnClick([] { return Open<DataTransferPreviewPopup>(); });
    passportButton.OnClick([] { return Transfers().Run(RestoreByPassport()); });
    linked.Hide();
  } else {
    normalButton.OnClick([] { return Open<DataTransferPreparePopup>(); });
    passportButton.OnClick([this] { return ChangeLink(); });
    ShowLink();
  }
}

void DataTransferSelectPopup::ShowLink() { linked.Show(IsLinked()); }

Task<> DataTransferSelectPopup::ChangeLink() {
  std::string token;
  if (IsLinked()) {
    if (!co_await Ask("連携解除", "通行証を連携解除しますか？", "確認")) co_return;
  } else {
    if (!co_await Ask("連携開始", "通行証を連携しますか？", "確認")) co_return;
    token = (co_await Open<PassportPopup>()).value_or("");
    if (token.empty()) co_return;
  }
  if (!co_await Busy(Transfers().Link(token))) co_return;
  ShowLink();
  co_await Tell("連携完了", token.empty() ? "通行証の連携を解除しました。" : "通行証の連携が完了しました！", "確認");
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
}

Task<bool> DataTransferPreparePopup::Fill() {
  Options.KeepsDisplay = true;
  passwordButton.OnClick([this] { return SetPassword(); });
  const auto state = co_await Busy(Transfers().TransferCheck());
  if (state) ShowState(*state);
  co_return bool(state);
}

void DataTransferPreparePopup::ShowState(const AccountTransferCheckResponseModel& state) {
  id.Set(state.TransferId.empty() ? "未発行" : state.TransferId);
  password.Set(state.PasswordSetFlag ? "設定済み" : "未設定");
}

Task<> DataTransferPreparePopup::SetPassword() {
  const auto prepared = co_await Open<DataTransferPrepareInputPopup>();
  if (!prepared) co_return;
  AccountTransferCheckResponseModel state;
  state.TransferId = prepared->TransferId;
  state.PasswordSetFlag = 1;
  ShowState(state);
  co_await Open<DataTransferPrepareCompletedPopup>(*prepared);
}

void DataTransferPrepareInputPopup::Created() {
  Options.KeepsDisplay = true;
  const auto check = [this](const std::string&) {
    const auto fits = [](const InputField& field) { return field.Length() >= 8 && field.Length() <= 16; };
    confirmButton.Enable(fits(passwordField) && fits(confirmField));
  };
  passwordField.Changed.Listen(this, check);
  confirmField.Changed.Listen(this, check);
  confirmButton.Enable(false);
  confirmButton.OnClick([this] { return SetPassword(); });
}

Task<> DataTransferPrepareInputPopup::SetPassword() {
  if (!IsTransferPassword(passwordField.Get())) co_return co_await Tell("パスワード入力エラー", PasswordRule);
  if (passwordField.Get() != confirmField.Get())
    co_return co_await Tell("パスワード入力エラー", "パスワードと確認用パスワードが\n異なります。");
  const auto prepared = co_await Busy(Transfers().TransferPrepare(confirmField.Get()));
  if (!prepared) co_return;
  AccountTransferPrepareResponseModel shown = *prepared;
  shown.TransferPassword = confirmField.Get();  // the server's answer lacks it
  Reply(std::move(shown));
}

void DataTransferPrepareCompletedPopup::Fill(AccountTransferPrepareResponseModel prepared) {
  id.Set(prepared.TransferId);
  password.Set(prepared.TransferPassword);
}

void DataTransferPreviewPopup::Created() {
  Options.KeepsDisplay = true;
  okButton.OnClick([this] { return TakeOver(); });
}

Task<> DataTransferPreviewPopup::TakeOver() {
  const std::string id = idField.Get(), password = passwordField.Get();
  if (id.empty() || password.empty())
    co_return co_await Tell(id.empty() ? "データ引き継ぎID入力エラー" : "パスワード入力エラー",
                            "対象項目が入力されてません。\n再度正しい情報を入力ください。");
  if (!IsTransferPassword(password)) co_return co_await Tell("パスワード入力エラー", PasswordRule);
  const auto account = co_await Busy(Transfers().TransferPreview(id, password));
  if (!account || !co_await IsWanted(*account, false)) co_return;
  if (!co_await Busy(Transfers().TakeOver(id, password))) co_return;
  co_await Tell("引き継ぎ成功",
                Markup("引き継ぎに成功しました。\n<color=red>セキュリティ保護のため、\nデータ引き継ぎIDの再発行を"
                       "おすすめします。</color>\n\nタイトルに戻ります。"),
                "OK");
  ReturnToTitle();
}

void DataTransferPreviewConfirmPopup::Fill(AccountTransferPreviewResponseModel account, bool isByPassport) {
  Options.KeepsDisplay = true;
  playerName.Set(account.UserName);
  level.Set(std::to_string(account.Level));
  displayId.Set(account.DisplayId);
  passwordNote.Show(!isByPassport);  // a passport can be used again
  okButton.OnClick([this] { Reply(true); });
}

void PassportPopup::Created() {
  Options.KeepsDisplay = true;
  newButton.OnClick([this] { return SignIn(true); });
  okButton.OnClick([this] { return SignIn(false); });
}

Task<> PassportPopup::SignIn(bool isNew) {
  if (nameField.Get().empty() || !IsTransferPassword(passwordField.Get()))
    co_return co_await Tell("通行証", "名前と、半角英数字8文字以上16文字以内の\nパスワードを入力してください。");
  const std::string token = co_await Busy(Transfers().SignIn(nameField.Get(), passwordField.Get(), isNew));
  if (!token.empty()) Reply(token);
}

extern constexpr PopupSamples TransferSamples = {
    PlayerSample<DataTransferSelectPopup, false>,
    PlayerSample<DataTransferPreparePopup>,
    Sample<DataTransferPrepareInputPopup>,
    {"DataTransferPrepareCompletedPopup",
     [](PopupManager& by) {
       AccountTransferPrepareResponseModel prepared;
       prepared.TransferId = "K7WPMX2RQ9TD", prepared.TransferPassword = "tomoshibi999";
       by.Run(by.Open<DataTransferPrepareCompletedPopup>(prepared));
     }},
    Sample<DataTransferPreviewPopup>,
    {"DataTransferPreviewConfirmPopup",
     [](PopupManager& by) {
       AccountTransferPreviewResponseModel account;
       account.DisplayId = "H100001", account.UserName = "ホシ", account.Level = 12;
       by.Run(by.Open<DataTransferPreviewConfirmPopup>(account));
     }},
    Sample<PassportPopup>};
