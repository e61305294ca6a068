// The login credentials of this device. They are the only proof of the account. In the preferences neither their names
// nor their values can be read.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class AuthStore {
 public:
  AuthStore(std::string consumerKey, std::string consumerSecret);

  const std::string ConsumerKey, ConsumerSecret;
  bool SessionVerified = false;  // in this run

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
  bool AccessNeedsRenewal() const;  // it ends within five minutes
  bool SessionReady() const { return Registered() && SessionVerified; }

  void SetRequestCredentials(std::string_view token, std::string_view secret);
  void SetAccessCredentials(std::string_view token, std::string_view secret, std::int64_t expires);
  void ClearAccess();  // the request credentials stay: they cannot be had again
  void SaveUserId(std::string_view id);
  // The first token is kept. Another one means that the server has another account in mind: this one is set aside.
  void SaveUserToken(std::string_view token);
  // Another account begins. What proves this one stays under names of its own: the server may remember it.
  void SetAside();
  std::vector<std::string> IdsAside() const;
  // The account that was set aside last is the device's own again. The present one takes its turn behind the others.
  void TakeBack();
  void ForgetAside(std::string_view userId);
  void SaveDisplayId(std::string_view id) { Write("display_id", id); }
  void ClearUserToken() { Write("user_token", ""); }
  void OfferMasterDataVersion(int version);  // the highest is kept

 private:
  std::string NameOf(std::string_view plain, std::string_view seed) const;
  std::string Read(std::string_view plain) const;
  void Write(std::string_view plain, std::string_view value);
  std::string _seed, _key, _iv;
};
