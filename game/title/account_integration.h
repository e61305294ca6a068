// An account moves between two installations from the same store. The server's side is not open yet, so no screen
// offers it: the operations only tell whoever is offline, and what an answer means is settled here.
#pragma once
#include <optional>

#include "engine/base/record.h"
#include "engine/scene/app.h"
#include "game/net/call.h"

struct AccountIntegratePrepareDataModel {
  RECORD((std::string, IntegrateId, "id"), (std::string, TransferPassword, "password"),
         (int, ExpirationDate, "expires"), (bool, IsUsed, "isUsed"))
};

// Whose account it is.
struct AccountIntegratePreviewDataModel {
  RECORD((std::string, UserName, "userName"), (int, Level, "level"))
};

// Their answers are JSON. Parameters: "password"; "id" and "password"; the same; none.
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

  // What whoever asked is told: some failures are theirs to explain. Nothing after all others, which the player has
  // read.
  Task<std::optional<Answer<AccountIntegratePrepareDataModel>>> HandlePrepareData(int status, std::string json);
  Task<std::optional<Answer<AccountIntegratePreviewDataModel>>> HandlePreviewData(int status, std::string json);
  // From here on requests are signed for the account that comes …
  Task<std::optional<int>> HandleExecuteData(int status, std::string json);
  // … until the end of the move, when it is this device's own, or never will be.
  Task<std::optional<int>> HandleFinalizeData(int status, std::string json);
  static bool IsHandledErrorOnPrepare(int status);
  static bool IsHandledErrorOnPreview(int status);
  static bool IsHandledErrorOnExecute(int status) { return IsHandledErrorOnPreview(status); }

 private:
  void TellWhenOffline();
};
