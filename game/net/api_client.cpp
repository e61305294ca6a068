#include "game/net/api_client.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/net/http.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/master/master_data.h"
#include "game/net/base_data_model.h"
#include "game/net/headers.h"
#include "game/net/login.h"

namespace {

// The server's own status, in a header; 0 when it sent none.
int ErrorCode(const HttpReply& reply) {
  int code = 0;
  ReadNumber(reply.Header("x-orbel-error-code"), code);
  return std::max(code, 0);
}

// Such answers come from somebody on the way: a network that wants a sign-in first, or a proxy that reaches no server.
bool IsFromTheWay(int httpStatus) {
  constexpr int Others[] = {407, 408, 502, 504, 511};
  return httpStatus / 100 == 3 || std::ranges::find(Others, httpStatus) != std::end(Others);
}

// Of the whole game, or of one feature.
bool IsMaintenance(int status) {
  return status == Status::Maintenance ||
         (status >= Status::BattlePartialMaintenance && status <= Status::QuestPartialMaintenance);
}

int StatusOf(const HttpReply& reply, const CallFacts& call) {
  if (reply.Status == 0) return Status::ConnectionFailed;
  if (const int code = ErrorCode(reply)) return code;
  if (IsFromTheWay(reply.Status)) return Status::ConnectionFailed;
  if (reply.Status == Status::ServerStorageError) return Status::ServerStorageError;
  // Another device has the account now, or a clock is wrong. Whoever signs nothing was refused on the way.
  if (reply.Status == 401) return call.Is(Unsigned) ? Status::ConnectionFailed : Status::LoginError;
  const bool refused = reply.Body == "maintenance" || reply.Body == "forceupdate";
  return reply.Ok() && !refused ? Status::Success : Status::SystemError;
}

}  // namespace

// A place in the line. The next request goes when this one's place is free.
class ApiClient::Turn {
 public:
  Turn(ApiClient& client, const CallFacts& call)
      : _client(client), _number(call.Is(Parallel) ? 0 : ++client._next), _mustArrive(call.Is(MustArrive)) {
    if (_number != 0) client._line.push_back(_number);
    client._mustArrive += _mustArrive;
  }
  ~Turn() {
    std::erase(_client._line, _number);
    _client._mustArrive -= _mustArrive;
  }
  bool HasCome() const { return _number == 0 || _client._line.front() == _number || IsDropped(); }
  bool IsDropped() const { return _number != 0 && _number <= _client._dropped && _client._line.front() != _number; }

 private:
  ApiClient& _client;
  int _number;
  bool _mustArrive;
};

// Calls of one name go in the order in which they were made, also while one of them looks whether there is a line: what
// the player has chosen last arrives last.
class ApiClient::Order {
 public:
  Order(ApiClient& client, const CallFacts& call)
      : _client(client), _name(Format("{0}/{1}", call.Category, call.Function)) {
    client._made.push_back(this);
  }
  ~Order() { std::erase(_client._made, this); }
  bool IsNext() const { return *std::ranges::find(_client._made, _name, &Order::_name) == this; }

 private:
  ApiClient& _client;
  std::string _name;
};

void ApiClient::ClearAllRequest() { _dropped = _next; }

void ApiClient::Reset() { _renewing = false; }

// One login serves all who need it.
Task<> ApiClient::ReadySession() {
  auto& auth = App::Get<AuthManager>();
  if (auth.SignsAsOther()) co_return;
  if (_renewing) co_await Until([this] { return !_renewing; });
  if (auth.SessionReady() && !auth.SessionNeedsRenewal()) co_return;
  struct Renewal {
    explicit Renewal(bool& on) : On(on) { On = true; }
    ~Renewal() { On = false; }
    bool& On;
  } renewal(_renewing);
  co_await auth.Login();
}

Task<ApiClient::Reply> ApiClient::Request(CallFacts call, Params params, std::string id, bool isAgain) {
  const auto& settings = Settings();
  const std::string url = Format("{0}{1}:{2}/{3}{4}/{5}", settings.ProtocolHttp(), settings.ServerName(),
                                 settings.PortHttp(), settings.ApiBaseName(), call.Category, call.Function);
  if (params.empty()) params = {{"dummy", "dummy"}};
  HttpRequest request{.Url = url,
                      .Headers = ClientHeaders(std::to_string(App::Get<MasterData>().MasterVersion)),
                      .TotalSeconds = call.Is(Silent) ? settings.SilentTimeout : settings.ServerTimeout};
  if (!id.empty()) request.Headers.emplace_back("X-ORBEL-REQUEST-ID", id);
  for (const Param& param : params) request.Form.emplace_back(param.Key, param.Value);
  if (!call.Is(Unsigned)) {
    request.Headers.emplace_back("user-agent", UserAgent());
    request.Headers.emplace_back("Authorization", App::Get<AuthManager>().Sign("POST", url, params));
  }
  const HttpReply reply = co_await Fetch(std::move(request));
  Log::Debug("{0}/{1}: {2}, {3} bytes", call.Category, call.Function, StatusOf(reply, call), reply.Body.size());
  if (call.Is(Silent)) co_return Reply{StatusOf(reply, call), reply.Body};
  if (reply.Status == 503) {
    if (call.Is(MustArrive) || call.Is(Unasked)) co_return Reply{Status::Maintenance, ""};  // it may be asked again
    co_await ShowError(Status::Maintenance);
    ReturnToTitle();
    co_await Never();
  }
  if (reply.Status == 403) {
    if (!co_await Reaches()) co_return Reply{Status::ConnectionFailed, ""};  // a network refuses everybody
    // Whoever has just refused it on the way may have let the next one through.
    if (!isAgain) co_return co_await Request(call, std::move(params), std::move(id), true);
    co_await ShowError(Status::ForbiddenUserAccess);
    co_await Never();
  }
  co_return Reply{StatusOf(reply, call), reply.Body};
}

// It does not renew the session either: that could lead to the title.
Task<ApiClient::Reply> ApiClient::ExchangeSilently(CallFacts call, Params params) {
  const auto& auth = App::Get<AuthManager>();
  if (!call.Is(Unsigned) && (!auth.SessionReady() || auth.SessionNeedsRenewal()))
    co_return Reply{Status::ConnectionFailed, ""};
  Reply reply = co_await Request(call, std::move(params), "");
  const bool isRefused = reply.Status == Status::LoginError && !call.Is(Unsigned);
  if (isRefused) co_await Reaches();  // the next one is signed by the right clock
  const auto envelope = reply.Body.empty() ? std::nullopt : FromMessagePack<BaseDataModel>(reply.Body);
  if (reply.Status == Status::Success && (!envelope || envelope->Maintenance)) reply.Status = Status::ConnectionFailed;
  if (reply.Status == Status::Success) App::Get<ServerTimer>().SetServerTime(envelope->SystemDate);
  co_return reply;
}

Task<bool> ApiClient::Reaches() {
  co_return bool(co_await Send(Call<BaseDataModel>{"title", "maintenance/update", {}, Unsigned | Silent}, {}));
}

Task<ApiClient::Reply> ApiClient::Exchange(CallFacts call, Params params) {
  if (call.Is(Silent)) co_return co_await ExchangeSilently(call, std::move(params));
  std::optional<Order> order(std::in_place, *this, call);
  co_await Until([&order] { return order->IsNext(); });
  // Over a dead line it would keep the player's own calls waiting, and lose news that is told only once.
  if (call.Is(Unasked) && !co_await Reaches()) co_return Reply{Status::ConnectionFailed, ""};
  Turn turn(*this, call);
  order.reset();
  co_await Until([&turn] { return turn.HasCome(); });
  if (turn.IsDropped()) co_await Never();
  const std::string id = RandomUuid();  // kept over retries: the server does nothing twice
  auto& auth = App::Get<AuthManager>();
  bool isAgain = false;
  for (;;) {
    // What the game asks by itself does not take the account from another device.
    if (call.Is(Unasked) && !call.Is(Unsigned) && !co_await auth.IsStillSignedIn())
      co_return Reply{Status::ConnectionFailed, ""};
    if (!call.Is(Unsigned)) co_await ReadySession();
    Reply reply = co_await Request(call, params, id);
    const bool isRefused = reply.Status == Status::LoginError && !call.Is(Unsigned);
    if (isRefused) {
      const auto byMistake = co_await auth.WasRefusedByMistake(!call.Is(Unasked));
      if (!byMistake) co_return Reply{Status::ConnectionFailed, ""};
      // A single refusal says little: the session may have run out on the way.
      if (*byMistake || !std::exchange(isAgain, true)) continue;
    }
    if (isRefused && !call.Is(Unasked)) auth.Store().SessionVerified = false;  // whoever tries again signs in anew
    const auto envelope = reply.Body.empty() ? std::nullopt : FromMessagePack<BaseDataModel>(reply.Body);
    // Without a notice there is nobody to ask whether the maintenance is over, except by trying again.
    const bool isClosed = IsMaintenance(reply.Status) && !(envelope && envelope->Maintenance);
    const bool isInTrouble = reply.Status == Status::SystemError || isClosed || isRefused;
    // A success that cannot be read came from somebody else on the way, as from the sign-in page of a network.
    const bool isBroken = reply.Status == Status::ConnectionFailed || (reply.Status == Status::Success && !envelope) ||
                          (isInTrouble && call.Is(MustArrive));
    if (isBroken) {
      if (call.Is(Unasked)) co_return Reply{Status::ConnectionFailed, ""};
      if (isClosed) co_await ShowError(Status::Maintenance);
      if (co_await AskRetry()) continue;  // the same request, still in its place
      ReturnToTitle();
      co_await Never();
    }
    if (reply.Status == Status::ServerStorageError) {
      if (co_await AskToStoreAgain(Disk::OfServer)) continue;  // it has not happened
      ReturnToTitle();
      co_await Never();
    }
    if (reply.Status == Status::ToReviewAppVersionError) {
      Settings().UseReviewServer();
      auth.Reset();  // that server has a key of its own
      reply.Status = Status::Success;
    }
    if (reply.Status == Status::OldVersion) {
      co_await ShowNewVersion();
      co_await Never();
    }
    if (envelope && envelope->Maintenance) {
      co_await ShowMaintenance(*envelope->Maintenance);
      if (call.Is(MustArrive)) continue;  // when the player has asked whether it is over
      co_await LeaveMaintenance();
      co_await Never();
    }
    if (envelope && !envelope->SystemDate.empty()) App::Get<ServerTimer>().SetServerTime(envelope->SystemDate);
    co_return reply;
  }
}
