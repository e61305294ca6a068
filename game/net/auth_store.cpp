#include "game/net/auth_store.h"

#include <algorithm>

#include "engine/base/crypto.h"
#include "engine/base/format.h"
#include "engine/device/random.h"
#include "engine/device/store.h"
#include "engine/scene/app.h"
#include "game/core/server_timer.h"

namespace {

constexpr int RenewalSeconds = 300;
// The entries that prove an account, and its public id.
constexpr std::string_view Proofs[] = {"user_id", "request_token", "request_token_secret", "user_token", "display_id"};

// The key of an entry of an earlier account. These are numbered from 1, the oldest first.
std::string Aside(std::string_view proof, std::size_t place) { return Format("{0}.{1}", proof, place); }

// Returns the stored bytes, or creates and stores random ones.
std::string Keep(const std::string& name, std::size_t size) {
  auto& preferences = App::Get<Preferences>();
  std::string bytes = FromBase64(preferences.GetText(name)).value_or("");
  if (bytes.size() == size) return bytes;
  bytes = RandomBytes(size);
  preferences.SetText(name, ToBase64(bytes));
  return bytes;
}

}  // namespace

AuthStore::AuthStore(std::string consumerKey, std::string consumerSecret)
    : ConsumerKey(std::move(consumerKey)), ConsumerSecret(std::move(consumerSecret)) {
  _seed = ToBase64(Keep(NameOf("seed", ConsumerSecret), 16));
  _key = Keep(NameOf("aes_key", _seed), 32);
  _iv = Keep(NameOf("aes_iv", _seed), 16);
}

std::string AuthStore::NameOf(std::string_view plain, std::string_view seed) const {
  return ToBase64(HmacSha1(ConsumerSecret + "&" + std::string(seed), plain));
}

// An entry that cannot be decrypted counts as missing, and the login requests it again.
std::string AuthStore::Read(std::string_view plain) const {
  const std::string stored = App::Get<Preferences>().GetText(NameOf(plain, _seed));
  const auto wrapped = stored.empty() ? std::nullopt : FromBase64(stored);
  return wrapped ? AesDecrypt(*wrapped, _key, _iv).value_or("") : "";
}

void AuthStore::Write(std::string_view plain, std::string_view value) {
  App::Get<Preferences>().SetText(NameOf(plain, _seed), value.empty() ? "" : ToBase64(AesEncrypt(value, _key, _iv)));
}

std::int64_t AuthStore::AccessExpires() const {
  std::int64_t expires = 0;
  ReadNumber(Read("access_token_expires"), expires);
  return expires;
}

bool AuthStore::AccessNeedsRenewal() const {
  return AccessExpires() < App::Get<ServerTimer>().GetServerTimeNowUnixTime() + RenewalSeconds;
}

void AuthStore::SetRequestCredentials(std::string_view token, std::string_view secret) {
  App::Get<Preferences>().Together([&] {
    Write("request_token", token);
    Write("request_token_secret", secret);
  });
}

void AuthStore::SetAccessCredentials(std::string_view token, std::string_view secret, std::int64_t expires) {
  App::Get<Preferences>().Together([&] {
    Write("access_token", token);
    Write("access_token_secret", secret);
    Write("access_token_expires", std::to_string(expires));
  });
  SessionVerified = true;
}

void AuthStore::ClearAccess() {
  SetAccessCredentials("", "", 0);
  SessionVerified = false;
}

void AuthStore::SaveUserId(std::string_view id) {
  if (id == UserId() && Registered() && !AccessNeedsRenewal()) return;
  App::Get<Preferences>().Together([&] {
    ClearAccess();
    Write("user_id", id);
  });
}

void AuthStore::SaveUserToken(std::string_view token) {
  const std::string held = UserToken();
  if (held.empty()) return Write("user_token", token);
  if (held == token) return;
  SetAside();
}

void AuthStore::SetAside() {
  const std::size_t place = IdsAside().size() + 1;
  App::Get<Preferences>().Together([&] {
    for (const std::string_view proof : Proofs) {
      Write(Aside(proof, place), Read(proof));
      Write(proof, "");
    }
    ClearAccess();
  });
}

void AuthStore::TakeBack() {
  const std::size_t last = IdsAside().size();
  if (last == 0) return;
  const bool hasAccount = !UserId().empty();
  App::Get<Preferences>().Together([&] {
    for (const std::string_view proof : Proofs) {
      const std::string now = Read(proof);
      Write(proof, Read(Aside(proof, last)));
      for (std::size_t place = last; hasAccount && place > 1; --place)
        Write(Aside(proof, place), Read(Aside(proof, place - 1)));
      Write(Aside(proof, hasAccount ? 1 : last), now);
    }
    ClearAccess();
  });
}

void AuthStore::ForgetAside(std::string_view userId) {
  const std::vector<std::string> ids = IdsAside();
  const std::size_t first = std::size_t(std::ranges::find(ids, userId) - ids.begin()) + 1;
  App::Get<Preferences>().Together([&] {
    for (const std::string_view proof : Proofs) {
      for (std::size_t place = first; place <= ids.size(); ++place)
        Write(Aside(proof, place), Read(Aside(proof, place + 1)));
    }
  });
}

std::vector<std::string> AuthStore::IdsAside() const {
  std::vector<std::string> ids;
  for (std::string id; !(id = Read(Aside("user_id", ids.size() + 1))).empty();) ids.push_back(id);
  return ids;
}

void AuthStore::OfferMasterDataVersion(int version) {
  int held = 0;
  if (!ReadNumber(MasterDataVersion(), held) || held < version) Write("master_data_version", std::to_string(version));
}
