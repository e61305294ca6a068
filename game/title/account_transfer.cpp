#include "game/title/account_transfer.h"

#include <algorithm>

#include "engine/device/store.h"
#include "game/core/save_store_utils.h"
#include "game/net/api_client.h"
#include "game/player/user_response.h"
#include "game/title/account_errors.h"

namespace {

constexpr const char *PhoneToPhone = "accountTransfer/phoneToPhone", *ServiceIntegrate = "serviceIntegrate";

constexpr Call<AccountTransferCheckResponseModel> Check{PhoneToPhone, "check", AccountErrors};
constexpr Call<AccountTransferPrepareResponseModel> Prepare{PhoneToPhone, "prepare", AccountErrors};
constexpr Call<AccountTransferPreviewResponseModel> Preview{PhoneToPhone, "preview", AccountErrors, Unsigned};
constexpr Call<AccountTransferExecuteResponseModel> Execute{PhoneToPhone, "execute", AccountErrors, Unsigned};
constexpr Call<UserResponse> UpdateLink{ServiceIntegrate, "update", AccountErrors};
constexpr Call<ServiceIntegrateRestoreResponseModel> RestoreCall{ServiceIntegrate, "restore", AccountErrors, Unsigned};
constexpr Call<PassportResponseModel> PassportSignIn{"passport", "signIn", AccountErrors, Unsigned};

// While this exists, requests are signed for the other account.
struct SignedAsOther {
  SignedAsOther(std::string userId, std::string token, std::string secret) {
    App::Get<AuthManager>().SignAs(std::move(userId), std::move(token), std::move(secret));
  }
  SignedAsOther(const SignedAsOther&) = delete;
  ~SignedAsOther() { App::Get<AuthManager>().SignAsSelf(); }
};

}  // namespace

bool IsTransferPassword(std::string_view text) {
  return text.size() >= 8 && text.size() <= 16 && std::ranges::all_of(text, [](char letter) {
           return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
                  (letter >= 'A' && letter <= 'Z');
         });
}

AuthManager::Moved MovedBy(const AccountTransferFinalizeResponseModel& account) {
  return {.UserId = account.UserId,
          .RequestToken = account.RequestToken,
          .RequestSecret = account.RequestSecret,
          .AccessToken = account.AccessToken,
          .AccessSecret = account.AccessSecret,
          .UserToken = account.UserToken,
          .Expires = account.AccessTokenExpires};
}

Task<Answer<AccountTransferCheckResponseModel>> AccountTransferManager::TransferCheck() { return Send(Check); }

Task<Answer<AccountTransferPrepareResponseModel>> AccountTransferManager::TransferPrepare(std::string password) {
  return Send(Prepare, {{"password", password}});
}

Task<Answer<AccountTransferPreviewResponseModel>> AccountTransferManager::TransferPreview(std::string id,
                                                                                          std::string password) {
  return Send(Preview, {{"id", id}, {"password", password}});
}

Task<bool> AccountTransferManager::TakeOver(std::string id, std::string password) {
  const auto other = co_await Send(Execute, {{"id", id}, {"password", password}});
  co_return other&& co_await Finalize(PhoneToPhone, other->UserId, other->AccessToken, other->AccessSecret);
}

Task<bool> AccountTransferManager::Finalize(const char* category, std::string userId, std::string accessToken,
                                            std::string accessSecret) {
  auto& auth = App::Get<AuthManager>();
  // The end of the move signs the old device out. If this disk were full, the account would then be lost.
  if (!co_await auth.FindRoom()) co_return false;
  const SignedAsOther guard(userId, std::move(accessToken), std::move(accessSecret));
  const auto answer = co_await Send(Call<AccountTransferFinalizeResponseModel>{category, "finalize", AccountErrors},
                                    {{"overrideId", userId}});
  if (!answer) co_return false;
  auth.TakeOver(MovedBy(*answer));
  if (!co_await auth.Keep()) co_return false;  // the old keys stay valid until this device has logged in
  auto& save = App::Get<SaveStore>();
  if (!answer->DisplayId.empty()) save.SetText(SaveStoreKeyConst::ES_UserDiaplayId, answer->DisplayId);
  if (!answer->UserName.empty()) save.SetText(SaveStoreKeyConst::ES_UserName, answer->UserName);
  co_return true;
}

Task<std::string> AccountTransferManager::SignIn(std::string name, std::string password, bool isNew) {
  const auto answer = co_await Send(PassportSignIn, {{"name", name}, {"password", password}, {"isNew", isNew}});
  co_return answer ? answer->Token : "";
}

Task<bool> AccountTransferManager::Link(std::string token) {
  co_return bool(co_await Send(
      UpdateLink,
      {{"should_remove", token.empty()}, {"integrate_type", int(TransferType::Passport)}, {"token", token}}));
}

Task<Answer<ServiceIntegrateRestoreResponseModel>> AccountTransferManager::RestorePreview(std::string token) {
  return Send(RestoreCall, {{"integrate_type", int(TransferType::Passport)}, {"token", token}});
}

Task<bool> AccountTransferManager::Restore(ServiceIntegrateRestoreResponseModel account) {
  return Finalize(ServiceIntegrate, account.UserId, account.AccessToken, account.AccessSecret);
}
