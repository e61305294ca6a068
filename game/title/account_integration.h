// Moves an account between two installations from the same store. The server does not offer this yet, so no screen uses
// it: the requests only warn when there is no network. The functions for the answers are complete.
#pragma once
#include <optional>

#include "engine/base/record.h"
#include "engine/scene/app.h"
#include "game/net/call.h"

struct AccountIntegratePrepareDataModel {
  RECORD((std::string, IntegrateId, "id"), (std::string, TransferPassword, "password"),
         (int, ExpirationDate, "expires"), (bool, IsUsed, "isUsed"))
};

// The owner of the account.
struct AccountIntegratePreviewDataModel {
  RECORD((std::string, UserName, "userName"), (int, Level, "level"))
};

// The answers are JSON. Parameters: Prepare "password"; Preview and Execute "id" and "password"; Finalize none.
namespace AmzToAmzIntegrate {
inline constexpr const char* Category = "accountIntegrate/amzToAmz";
inline constexpr CallFacts Prepare{Category, "prepare"}, Preview{Category, "preview"}, Execute{Category, "execute"},
    Finalize{Category, "finalize"};
}  // namespace AmzToAmzIntegrate

class AccountIntegrationManager : public Manager {
 public:
  void IntegratePrepare(const std::string& integratePassword);
  void IntegratePreview(const std::string& integrateId, const std::string& integratePassword);
  void IntegrateExecute(const std::string& integrateId, const std::string& integratePassword);
  void IntegrateFinalize();
  bool IsNetworkReachability() const;

  // Return some failures for the caller to explain. After all others an error dialog was shown, and the result is null.
  Task<std::optional<Answer<AccountIntegratePrepareDataModel>>> HandlePrepareData(int status, std::string json);
  Task<std::optional<Answer<AccountIntegratePreviewDataModel>>> HandlePreviewData(int status, std::string json);
  // From now on requests are signed for the account that is taken over …
  Task<std::optional<int>> HandleExecuteData(int status, std::string json);
  // … until this call ends the move. If it fails, the device keeps its own account.
  Task<std::optional<int>> HandleFinalizeData(int status, std::string json);
  static bool IsHandledErrorOnPrepare(int status);
  static bool IsHandledErrorOnPreview(int status);
  static bool IsHandledErrorOnExecute(int status) { return IsHandledErrorOnPreview(status); }

 private:
  void TellWhenOffline();
};
