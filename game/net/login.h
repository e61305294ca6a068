// Obtains and renews the credentials that sign requests.
#pragma once
#include <deque>
#include <memory>
#include <string>

#include "engine/base/task.h"
#include "game/net/auth_store.h"
#include "game/net/call.h"
#include "game/net/outcome.h"
#include "game/net/signature.h"

class AuthManager : public Manager {
 public:
  AuthManager();
  AuthStore& Store() { return *_store; }

  bool SessionReady() const { return _store->SessionReady(); }
  bool SessionNeedsRenewal() const { return _store->AccessNeedsRenewal(); }
  // Logs in. After a failure it shows a dialog, opens the title and does not return.
  Task<> Login();
  // Renews the session without dialogs. False when that fails, as after another device has signed in.
  Task<bool> Renew();

  // The header that signs a request of this account.
  std::string Sign(std::string_view method, std::string_view url, const Params& form);
  // Signs further requests as the account that moves to this device, until Reset or the end of the move.
  void SignAs(std::string userId, std::string accessToken, std::string accessSecret);
  void SignAsSelf() { _other.reset(); }
  bool SignsAsOther() const { return _other.has_value(); }
  // The moved account becomes the device's own.
  struct Moved {
    std::string UserId, RequestToken, RequestSecret, AccessToken, AccessSecret, UserToken;
    std::int64_t Expires = 0;
  };
  void TakeOver(const Moved& account);
  // False once another device has taken the account along.
  Task<bool> OwnsAccount();
  // An account counts once this device has stored what proves it: `FindRoom` before it comes, `Keep` when it has. While
  // the disk refuses, the player can make room and try again; false when they give up.
  Task<bool> FindRoom();
  Task<bool> Keep();
  // The account that was played here before the present one; the next login is its own.
  void TakeBackEarlier();
  void Reset() override;

 private:
  Task<Reply> Request(std::string function);
  Task<Outcome> VerifySession(Caller by);
  template <class T>
  Task<std::optional<T>> AskForToken(std::string function, Caller by = Caller::Player);
  Task<> GetRequestToken();
  Task<bool> GetAccessToken(Caller by = Caller::Player);
  Task<> OfferNewStart();
  Task<> Fail(std::string why);
  Task<> GiveUp();  // back to the title
  SigningKeys Keys(std::string_view url) const;

  std::unique_ptr<AuthStore> _store;
  std::optional<SigningKeys> _other;
  std::deque<double> _starts;  // of the last minute
  std::int64_t _signedAt = 0;  // the server's time
  bool _isKept = true;         // false: what proves the account is new, and may have been refused by the disk
};
