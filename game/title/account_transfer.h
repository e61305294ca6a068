// Moves an account to another device: by an id and a password, or by a linked passport.
#pragma once
#include "engine/scene/app.h"
#include "game/net/base_data_model.h"
#include "game/net/call.h"
#include "game/net/login.h"

struct AccountTransferCheckResponseModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, TransferId, "transferId"), (int, PasswordSetFlag, "isPasswordSet"))
};

struct AccountTransferPrepareResponseModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, TransferId, "id"), (std::string, TransferPassword, "password"),
            (std::int64_t, ExpirationDate, "expires"), (bool, IsUsed, "isUsed"))
};

// The owner of the account.
struct AccountTransferPreviewResponseModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, DisplayId, "id"), (std::string, UserName, "displayName"),
            (int, Level, "level"))
};

// Keys that sign only the last request of the move.
struct AccountTransferExecuteResponseModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, UserId, "userId"), (std::string, AccessToken, "accessToken"),
            (std::string, AccessSecret, "accessSecret"))
};

struct ServiceIntegrateRestoreResponseModel : AccountTransferPreviewResponseModel {
  RECORD_OF(AccountTransferPreviewResponseModel, (std::string, UserId, "userId"),
            (std::string, AccessToken, "accessToken"), (std::string, AccessSecret, "accessSecret"))
};

// The account's new keys.
struct AccountTransferFinalizeResponseModel : AccountTransferExecuteResponseModel {
  RECORD_OF(AccountTransferExecuteResponseModel, (std::string, RequestToken, "token"),
            (std::string, RequestSecret, "secret"), (std::int64_t, AccessTokenExpires, "expires"),
            (std::string, UserToken, "userToken"), (std::string, UserName, "userName"),
            (std::string, DisplayId, "displayId"))
};

AuthManager::Moved MovedBy(const AccountTransferFinalizeResponseModel& account);

struct PassportResponseModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, Token, "token"))
};

enum class TransferType : int { Normal = 0, Passport = 2 };

// Half-width letters and digits, 8 to 16 of them.
bool IsTransferPassword(std::string_view text);

class AccountTransferManager : public Manager {
 public:
  Task<Answer<AccountTransferCheckResponseModel>> TransferCheck();
  Task<Answer<AccountTransferPrepareResponseModel>> TransferPrepare(std::string password);
  Task<Answer<AccountTransferPreviewResponseModel>> TransferPreview(std::string id, std::string password);
  // Does the whole move, after the player has agreed. If it fails, this device keeps its own account.
  Task<bool> TakeOver(std::string id, std::string password);

  // Returns a token that stands for the passport for a while. Empty after a failure that the player has read.
  Task<std::string> SignIn(std::string name, std::string password, bool isNew);
  Task<bool> Link(std::string token);  // empty: removes the link
  Task<Answer<ServiceIntegrateRestoreResponseModel>> RestorePreview(std::string token);
  Task<bool> Restore(ServiceIntegrateRestoreResponseModel account);

 private:
  Task<bool> Finalize(const char* category, std::string userId, std::string accessToken, std::string accessSecret);
};
