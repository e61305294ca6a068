#include "game/title/account_integration.h"

#include <algorithm>

#include "engine/device/network.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/net/login.h"
#include "game/title/account_transfer.h"

namespace {

using namespace Status;

constexpr int OnPrepare[] = {InvalidParameter, NotMatchCondition,           AccountIntegrateNotFound,
                             IntegrateOnce,    NoneAmazonPlatformIntegrate, PrepareServicesInAmazonApi};
constexpr int OnPreview[] = {AccountIntegrateNotFound, SameAccountIntegrateUser,    IntegrateOnce,
                             SamePlatformIntegrate,    NoneAmazonPlatformIntegrate, PrepareServicesInAmazonApi};

template <class Model>
Task<std::optional<Answer<Model>>> Read(int status, std::string json, bool isHandled) {
  if (status == Success) co_return Answer<Model>{status, FromJson<Model>(json)};
  if (isHandled) co_return Answer<Model>{status, {}};
  co_await ShowError(status);
  co_return std::nullopt;
}

}  // namespace

void AccountIntegrationManager::IntegratePrepare(const std::string&) { TellWhenOffline(); }
void AccountIntegrationManager::IntegratePreview(const std::string&, const std::string&) { TellWhenOffline(); }
void AccountIntegrationManager::IntegrateExecute(const std::string&, const std::string&) { TellWhenOffline(); }
void AccountIntegrationManager::IntegrateFinalize() { TellWhenOffline(); }

bool AccountIntegrationManager::IsNetworkReachability() const { return App::Get<Network>().IsReachable(); }

void AccountIntegrationManager::TellWhenOffline() {
  if (!IsNetworkReachability())
    Run(Tell("", "通信がタイムアウトしました。\n通信環境の良い場所で再度お試しください。", "戻る"));
}

bool AccountIntegrationManager::IsHandledErrorOnPrepare(int status) {
  return std::ranges::count(OnPrepare, status) > 0;
}
bool AccountIntegrationManager::IsHandledErrorOnPreview(int status) {
  return std::ranges::count(OnPreview, status) > 0;
}

Task<std::optional<Answer<AccountIntegratePrepareDataModel>>> AccountIntegrationManager::HandlePrepareData(
    int status, std::string json) {
  return Read<AccountIntegratePrepareDataModel>(status, std::move(json), IsHandledErrorOnPrepare(status));
}

Task<std::optional<Answer<AccountIntegratePreviewDataModel>>> AccountIntegrationManager::HandlePreviewData(
    int status, std::string json) {
  return Read<AccountIntegratePreviewDataModel>(status, std::move(json), IsHandledErrorOnPreview(status));
}

Task<std::optional<int>> AccountIntegrationManager::HandleExecuteData(int status, std::string json) {
  const auto answer =
      co_await Read<AccountTransferExecuteResponseModel>(status, std::move(json), IsHandledErrorOnExecute(status));
  if (!answer) co_return std::nullopt;
  if (*answer) App::Get<AuthManager>().SignAs((*answer)->UserId, (*answer)->AccessToken, (*answer)->AccessSecret);
  co_return status;
}

Task<std::optional<int>> AccountIntegrationManager::HandleFinalizeData(int status, std::string json) {
  auto& auth = App::Get<AuthManager>();
  auth.SignAsSelf();
  const auto answer = co_await Read<AccountTransferFinalizeResponseModel>(status, std::move(json), false);
  if (!answer) co_return std::nullopt;
  if (*answer) {
    auth.TakeOver(MovedBy(**answer));
    co_await auth.Keep();
  }
  co_return status;
}
