// The login credentials of this device. Nothing else proves the account. The preferences hold hashes of their names and
// their encrypted values.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class AuthStore {
 public:
  AuthStore(std::string consumerKey, std::string consumerSecret);

  const std::string ConsumerKey, ConsumerSecret;
  bool SessionVerified = false;  // the server has accepted the tokens since the program started

  std::string AccessToken() const { return Read("access_token"); }
  std::string AccessSecret() const { return Read("access_token_secret"); }
  std::string RequestToken() const { return Read("request_token"); }
  std::string RequestSecret() const { return Read("request_token_secret"); }
  std::string UserId() const { return Read("user_id"); }
  std::string UserToken() const { return Read("user_token"); }
  std::string DisplayId() const { return Read("display_id"); }
  std::string MasterDataVersion() const { return Read("master_data_version"); }
  std::int64_t AccessExpires() const;  // Unix seconds; 0 when there is none

  bool Registered() const { return !AccessToken().empty() && !AccessSecret().empty(); }
  bool HasRequestToken() const { return !RequestToken().empty() && !RequestSecret().empty(); }
  bool AccessNeedsRenewal() const;  // it expires within five minutes
  bool SessionReady() const { return Registered() && SessionVerified; }

  void SetRequestCredentials(std::string_view token, std::string_view secret);
  void SetAccessCredentials(std::string_view token, std::string_view secret, std::int64_t expires);
  void ClearAccess();  // keeps the request token, which cannot be requested again
  void SaveUserId(std::string_view id);
  // Keeps the first token. A different one belongs to another account, so the current one is set aside.
  void SaveUserToken(std::string_view token);
  // Stores the current account's credentials under other names and starts with an empty account. The server may still
  // know the old one.
  void SetAside();
  std::vector<std::string> IdsAside() const;
  // Returns to the account that was set aside last. The current one goes to the other end of the queue.
  void TakeBack();
  void ForgetAside(std::string_view userId);
  void SaveDisplayId(std::string_view id) { Write("display_id", id); }
  void ClearUserToken() { Write("user_token", ""); }
  void OfferMasterDataVersion(int version);  // stores it if it is higher than the stored one

 private:
  std::string NameOf(std::string_view plain, std::string_view seed) const;
  std::string Read(std::string_view plain) const;
  void Write(std::string_view plain, std::string_view value);
  std::string _seed, _key, _iv;
};
