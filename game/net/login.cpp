#include "game/net/login.h"

#include <set>

#include "engine/base/log.h"
#include "engine/base/record.h"
#include "engine/device/random.h"
#include "engine/device/store.h"
#include "engine/net/http.h"
#include "game/core/save_store_utils.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/core/upward.h"
#include "game/net/api_client.h"
#include "game/net/headers.h"
#include "game/net/tokens.h"

namespace {

constexpr int StartsAMinute = 5;
constexpr const char* SessionCheck = "verifySession";

// Returns a random number that this run of the program has not used yet.
std::string Nonce() {
  struct Used : std::set<int> {};
  auto& used = App::Get<Used>();
  int nonce;
  do nonce = RandomInt(123400, 2147483646);
  while (!used.insert(nonce).second);
  return std::to_string(nonce);
}

std::string AuthUrl(std::string_view function) {
  const auto& settings = Settings();
  std::string_view base = settings.ApiBaseName();
  while (base.starts_with('/')) base.remove_prefix(1);
  while (base.ends_with('/')) base.remove_suffix(1);
  return Format("{0}{1}:{2}/{3}/auth/{4}", settings.ProtocolHttp(), settings.ServerName(), settings.PortHttp(), base,
                function);
}

}  // namespace

AuthManager::AuthManager() { Reset(); }

void AuthManager::Reset() {
  _other.reset();
  _store = std::make_unique<AuthStore>(Settings().AppConsumerKey(), Settings().AppConsumerSecret());
}

SigningKeys AuthManager::Keys(std::string_view url) const {
  if (_other) return *_other;
  SigningKeys keys{_store->ConsumerKey, _store->ConsumerSecret, "", "", _store->UserId()};
  if (_store->Registered()) {
    keys.Token = _store->AccessToken();
    keys.TokenSecret = _store->AccessSecret();
  } else if (_store->HasRequestToken() && url.find("AccessToken") != url.npos) {
    keys.Token = _store->RequestToken();
    keys.TokenSecret = _store->RequestSecret();
  }
  return keys;
}

std::string AuthManager::Sign(std::string_view method, std::string_view url, const Params& form) {
  // An answer that was long on its way sets the clock back a little. Signatures keep their order.
  const std::int64_t now = App::Get<ServerTimer>().GetServerTimeNowUnixTime();
  _signedAt = _signedAt - now < UserBuildSettingConst::ServerTimeout ? std::max(_signedAt, now) : now;
  return SignRequest(Keys(url), method, url, form, Nonce(), _signedAt);
}

void AuthManager::SignAs(std::string userId, std::string accessToken, std::string accessSecret) {
  _other = SigningKeys{_store->ConsumerKey, _store->ConsumerSecret, std::move(accessToken), std::move(accessSecret),
                       std::move(userId)};
}

void AuthManager::TakeOver(const Moved& account) {
  SignAsSelf();
  App::Get<Preferences>().Together([&] {
    _store->ClearUserToken();
    _store->SaveUserId(account.UserId);
    _store->SetRequestCredentials(account.RequestToken, account.RequestSecret);
    _store->SetAccessCredentials(account.AccessToken, account.AccessSecret, account.Expires);
    _store->SaveUserToken(account.UserToken);
    _store->ForgetAside(account.UserId);  // its older credentials on this device are no longer valid
  });
  _isKept = false;
  ForgetWhatWasTold();
}

Task<bool> AuthManager::FindRoom() {
  while (!App::Get<Preferences>().HasRoom()) {
    if (!co_await AskToStoreAgain(Disk::OfDevice)) co_return false;
  }
  co_return true;
}

// An account that is known to be kept is played on a full disk too.
Task<bool> AuthManager::Keep() {
  while (!_isKept && !App::Get<Preferences>().Save()) {
    if (!co_await AskToStoreAgain(Disk::OfDevice)) co_return false;
  }
  co_return _isKept = true;
}

void AuthManager::TakeBackEarlier() {
  auto& save = App::Get<SaveStore>();
  _store->SaveDisplayId(save.GetText(SaveStoreKeyConst::ES_UserDiaplayId));
  _store->TakeBack();
  ForgetWhatWasTold();
  save.Together([&] {
    const std::string id = _store->DisplayId();
    save.SetText(SaveStoreKeyConst::ES_UserDiaplayId, id.empty() ? _store->UserId() : id);
    save.Delete(SaveStoreKeyConst::ES_UserName);
  });
}

Task<> AuthManager::Fail(std::string why) {
  Log::Error("Login: {0}", why);
  co_await ShowError(Status::LoginError);
  co_await EndThisTask();
}

Task<> AuthManager::GiveUp() {
  ReturnToTitle();
  co_await EndThisTask();
}

// Called when the server does not know the account, or when this device has lost its credentials.
Task<> AuthManager::OfferNewStart() {
  if (co_await AskForNewStart()) {
    auto& save = App::Get<SaveStore>();
    _store->SaveDisplayId(save.GetText(SaveStoreKeyConst::ES_UserDiaplayId));
    _store->SetAside();
    save.Together([&] {
      save.Delete(SaveStoreKeyConst::ES_UserDiaplayId);
      save.Delete(SaveStoreKeyConst::ES_UserName);
    });
  }
  co_await GiveUp();
}

Task<Reply> AuthManager::Request(std::string function) {
  const std::string url = AuthUrl(function);
  // A signature counts once. A repeated request would be refused as if the account were unknown.
  HttpRequest request{.Url = url, .Headers = ClientHeaders(_store->MasterDataVersion()), .IsSentOnce = true};
  request.Headers.emplace_back("X-ORBEL-DEBUG-USERID", _store->UserId());
  request.Headers.emplace_back("user-agent", UserAgent());
  request.Headers.emplace_back("Authorization", Sign("GET", url, {}));
  const HttpReply http = co_await Fetch(std::move(request));
  // These answers are plain: a token, or a word.
  const bool isReadable =  // a refusal has no body
      function == SessionCheck ||
      (http.Ok() && !FromJson<AccessToken>(http.Body).value_or(AccessToken()).Token.empty());
  Log::Debug("Login: {0} ended with {1}", function, http.Status);
  co_return ReplyOf({.Status = http.Status, .Body = http.Body, .IsTimedOut = http.IsTimedOut},
                    isReadable ? std::optional(BaseDataModel()) : std::nullopt, Asked::Login);
}

Task<Outcome> AuthManager::VerifySession(Caller by) {
  const Reply reply = co_await App::Get<ApiClient>().Settle(by, [this] { return Request(SessionCheck); });
  co_return reply.What;
}

Task<bool> AuthManager::OwnsAccount() { co_return co_await VerifySession(Caller::Game) == Outcome::Answered; }

template <class T>
Task<std::optional<T>> AuthManager::AskForToken(std::string function, Caller by) {
  const Reply reply = co_await App::Get<ApiClient>().Settle(by, [=, this] { return Request(function); });
  co_return reply.What == Outcome::Answered ? FromJson<T>(reply.Body) : std::nullopt;
}

Task<> AuthManager::GetRequestToken() {
  const auto token = co_await AskForToken<RequestToken>("getPhoneRequestToken");
  if (!token) co_await Fail("no request token");
  _store->SaveUserId(token->UserId);
  _store->SetRequestCredentials(token->Token, token->Secret);
  _isKept = false;
  ForgetWhatWasTold();
}

Task<bool> AuthManager::GetAccessToken(Caller by) {
  _store->ClearAccess();
  const auto token = co_await AskForToken<AccessToken>("getPhoneAccessToken", by);
  if (!token) co_return false;
  _store->SetAccessCredentials(token->Token, token->Secret, token->Expires);
  _store->OfferMasterDataVersion(token->MasterDataVersion);
  _store->SaveUserToken(token->UserToken);
  if (_store->UserToken().empty()) co_await Fail("Error not found user token");
  co_return true;
}

Task<> AuthManager::Login() {
  const double now = App::Current().Now();
  while (!_starts.empty() && _starts.front() < now - 60) _starts.pop_front();
  if (_starts.size() >= StartsAMinute) co_await Fail("Blocking registration spam");
  _starts.push_back(now);
  _store->SessionVerified = false;
  if (!_store->HasRequestToken()) {
    const bool wasKnown = !App::Get<SaveStore>().GetText(SaveStoreKeyConst::ES_UserDiaplayId).empty();
    if (wasKnown) co_await OfferNewStart();
    if (!co_await FindRoom()) co_await GiveUp();
    co_await GetRequestToken();
  } else if (_store->Registered() && co_await VerifySession(Caller::Player) == Outcome::Refused) {
    co_await ForgetUnsent();
  }
  if (!co_await Keep()) co_await GiveUp();
  if (!co_await GetAccessToken()) co_await OfferNewStart();
}

// A renewal whose answer was lost has left nothing that another device could have ended.
Task<bool> AuthManager::Renew() {
  if (_store->Registered() && !co_await OwnsAccount()) co_return false;
  co_return co_await GetAccessToken(Caller::Game);
}
