#include "game/net/login.h"

#include <set>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/record.h"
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

// Any answer may be one of these words in place of what was asked for.
struct Special {
  std::string_view Text;
  int Status;
};
constexpr Special Specials[] = {{"503", Status::Maintenance},
                                {"maintenance", Status::Maintenance},
                                {"forceupdate", Status::OldVersion},
                                {"forcereboot", Status::ModifyMasterData},
                                {"403", Status::ForbiddenUserAccess}};

// No number is used twice in one run of the program.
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
  return SignRequest(Keys(url), method, url, form, Nonce(), App::Get<ServerTimer>().GetServerTimeNowUnixTime());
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
    _store->ForgetAside(account.UserId);  // what it had here before opens it no more
  });
  _isKept = false;
  ForgetWhatWasTold();
}

Task<bool> AuthManager::IsStillSignedIn() {
  const bool isSure = SessionReady() && !SessionNeedsRenewal();
  co_return isSure || (_store->Registered() && co_await OwnsAccount());
}

Task<bool> AuthManager::OwnsAccount() { co_return !(co_await Ask("verifySession")).empty(); }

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
  co_await Never();
}

Task<> AuthManager::GiveUp() {
  ReturnToTitle();
  co_await Never();
}

// The server has lost the account, or this device what proves it.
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

// What is signed too early or too late is refused as if nobody knew the player. The server tells its time to anybody.
Task<std::optional<bool>> AuthManager::WasRefusedByMistake(bool mayAsk) {
  constexpr int MostAstray = 60;
  const auto& timer = App::Get<ServerTimer>();
  const double asked = App::Current().Now();
  const std::int64_t before = timer.GetServerTimeNowUnixTime();
  if (!co_await App::Get<ApiClient>().Reaches()) {  // then somebody else on the way may have refused it
    if (!mayAsk) co_return std::nullopt;
    if (co_await AskRetry()) co_return true;
    co_await GiveUp();
  }
  const double past = App::Current().Now() - asked;
  co_return std::abs(double(timer.GetServerTimeNowUnixTime() - before) - past) > MostAstray;
}

// Asks one of the auth functions. What is special about the answer is shown to the player, and nothing goes on.
Task<std::string> AuthManager::Ask(std::string function, bool isAgain) {
  const std::string url = AuthUrl(function);
  // A signature counts once. Sent again, it would be refused as if nobody knew the player.
  HttpRequest request{.Url = url, .Headers = ClientHeaders(_store->MasterDataVersion()), .IsSentOnce = true};
  request.Headers.emplace_back("X-ORBEL-DEBUG-USERID", _store->UserId());
  request.Headers.emplace_back("user-agent", UserAgent());
  request.Headers.emplace_back("Authorization", Sign("GET", url, {}));
  const HttpReply reply = co_await Fetch(std::move(request));
  for (const Special& special : Specials) {
    if (reply.Body != special.Text) continue;
    co_await ShowError(special.Status);
    const bool goesOn = special.Status == Status::Maintenance && App::Get<ApiClient>().HasWhatMustArrive();
    if (goesOn && co_await AskRetry()) co_return co_await Ask(function);
    co_await GiveUp();
  }
  if (reply.Status == Status::ServerStorageError && co_await AskToStoreAgain(Disk::OfServer))
    co_return co_await Ask(function);
  if (reply.Ok()) co_return reply.Body;
  const bool onlyLooks = function == "verifySession";  // maybe while nobody has asked for anything
  if (reply.Status == 401 && (co_await WasRefusedByMistake(!onlyLooks)).value_or(false))
    co_return co_await Ask(function);
  if (onlyLooks) co_return "";
  // Others wait for this login, maybe with a fight that was won.
  const bool isStopped = reply.Status == 403 && co_await App::Get<ApiClient>().Reaches();
  // Whoever has just refused it on the way may have let the next one through.
  if ((reply.Status == 401 || isStopped) && !isAgain) co_return co_await Ask(function, true);
  const bool isRefused = reply.Status == 401 || isStopped || reply.Status == Status::ServerStorageError;
  if (!isRefused) {
    if (co_await AskRetry()) co_return co_await Ask(function);
    co_await GiveUp();
  }
  if (isStopped) {
    co_await ShowError(Status::ForbiddenUserAccess);
    co_await Never();
  }
  if (reply.Status == 401 && function == "getPhoneAccessToken") co_await OfferNewStart();
  co_await Fail(Format("{0} ended with {1}", function, reply.Status));
  co_return "";
}

// What cannot be read came from somebody else on the way, as from the sign-in page of a network.
template <class T>
Task<T> AuthManager::AskForToken(std::string function) {
  for (;;) {
    const auto token = FromJson<T>(co_await Ask(function));
    if (token && !token->Token.empty()) co_return *token;
    Log::Error("Login: {0} gave no token", function);
    if (!co_await AskRetry()) co_await GiveUp();
  }
}

Task<> AuthManager::GetRequestToken() {
  const auto token = co_await AskForToken<RequestToken>("getPhoneRequestToken");
  _store->SaveUserId(token.UserId);
  _store->SetRequestCredentials(token.Token, token.Secret);
  _isKept = false;
  ForgetWhatWasTold();
}

Task<> AuthManager::GetAccessToken() {
  _store->ClearAccess();
  const auto token = co_await AskForToken<AccessToken>("getPhoneAccessToken");
  _store->SetAccessCredentials(token.Token, token.Secret, token.Expires);
  _store->OfferMasterDataVersion(token.MasterDataVersion);
  _store->SaveUserToken(token.UserToken);
  if (_store->UserToken().empty()) co_await Fail("Error not found user token");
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
  } else if (_store->Registered() && !_store->AccessNeedsRenewal()) {
    co_await Ask("verifySession");  // whatever it says, a login ends with a fresh access token
  }
  if (!co_await Keep()) co_await GiveUp();
  co_await GetAccessToken();
}
