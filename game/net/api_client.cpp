#include "game/net/api_client.h"

#include <algorithm>

#include "engine/base/counted.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/device/random.h"
#include "engine/net/http.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/master/master_data.h"
#include "game/net/base_data_model.h"
#include "game/net/headers.h"
#include "game/net/login.h"

namespace {

// What the player reads before the next try, or before the title.
Task<> Explain(Reply reply) {
  using enum Outcome;
  if (reply.What == Announced) co_await ShowMaintenance(*reply.Notice);
  if (reply.What == Paused || reply.What == Closed) co_await ShowError(Status::Maintenance);
  if (reply.What == Dismissed) co_await ShowError(reply.Status);
  if (reply.What == Outdated) co_await ShowNewVersion();
}

Task<bool> AskAgain(Outcome what) { return what == Outcome::DiskFull ? AskToStoreAgain(Disk::OfServer) : AskRetry(); }

}  // namespace

// A place in the line. The next request goes when this one's place is free.
class ApiClient::QueuePlace {
 public:
  QueuePlace(ApiClient& client, const CallFacts& call)
      : _client(client),
        _number(call.Is(Parallel) || call.By == Caller::Background ? 0 : ++client._next),
        _mustArrive(call.By == Caller::MustArrive) {
    if (_number != 0) client._line.push_back(_number);
    client._mustArrive += _mustArrive;
  }
  ~QueuePlace() {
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

void ApiClient::ClearAllRequest() { _dropped = _next; }

// One login serves all calls that need it.
Task<bool> ApiClient::ReadySession(Caller by) {
  auto& auth = App::Get<AuthManager>();
  if (auth.SignsAsOther()) co_return true;
  const auto isReady = [&auth] { return auth.SessionReady() && !auth.SessionNeedsRenewal(); };
  if (by == Caller::Background) co_return isReady();
  while (_renewals > 0) co_await Until([this] { return _renewals == 0; });
  if (isReady()) co_return true;
  const Counted renewal(_renewals);
  if (by == Caller::Game) co_return co_await auth.Renew();
  co_await auth.Login();
  co_return true;
}

Task<Reply> ApiClient::Request(CallFacts call, Params params, std::string id) {
  const auto& settings = Settings();
  const std::string url = Format("{0}{1}:{2}/{3}{4}/{5}", settings.ProtocolHttp(), settings.ServerName(),
                                 settings.PortHttp(), settings.ApiBaseName(), call.Category, call.Function);
  if (params.empty()) params = {{"dummy", "dummy"}};
  HttpRequest request{.Url = url,
                      .Headers = ClientHeaders(std::to_string(App::Get<MasterData>().MasterVersion)),
                      .TotalSeconds = call.By == Caller::Background ? settings.SilentTimeout : settings.ServerTimeout};
  if (!id.empty()) request.Headers.emplace_back("X-ORBEL-REQUEST-ID", id);
  for (const Param& param : params) request.Form.emplace_back(param.Key, param.Value);
  if (!call.Is(Unsigned)) {
    request.Headers.emplace_back("user-agent", UserAgent());
    request.Headers.emplace_back("Authorization", App::Get<AuthManager>().Sign("POST", url, params));
  }
  const HttpReply http = co_await Fetch(std::move(request));
  const auto envelope = http.Body.empty() ? std::nullopt : FromMessagePack<BaseDataModel>(http.Body);
  Reply reply = ReplyOf(http, envelope, call.Is(Unsigned) ? Asked::GameUnsigned : Asked::Game);
  Log::Debug("{0}/{1}: {2}, {3} bytes", call.Category, call.Function, reply.Status, http.Body.size());
  if (envelope && !envelope->SystemDate.empty()) App::Get<ServerTimer>().SetServerTime(envelope->SystemDate);
  co_return reply;
}

Task<Reply> ApiClient::RequestInSession(CallFacts call, Params params, std::string id) {
  if (!call.Is(Unsigned) && !co_await ReadySession(call.By)) co_return Reply{Outcome::Failed};
  co_return co_await Request(call, std::move(params), std::move(id));
}

Task<bool> ApiClient::Reaches() {
  co_return bool(
      co_await Send(Call<BaseDataModel>{"title", "maintenance/update", {}, Unsigned, Caller::Background}, {}));
}

Task<Reply> ApiClient::Exchange(CallFacts call, Params params) {
  // Over a dead connection this call would hold up the player's own calls, and lose news that the server sends only
  // once.
  if (call.By == Caller::Game && !co_await Reaches()) co_return Reply();
  QueuePlace queued(*this, call);
  co_await Until([&queued] { return queued.HasCome(); });
  if (queued.IsDropped()) co_await EndThisTask();
  // Kept over retries: the server does nothing twice. It remembers the last one only, which is the player's.
  const std::string id = call.By == Caller::Background ? "" : RandomUuid();
  Reply reply = co_await Settle(call.By, [=, this] { return RequestInSession(call, params, id); });
  if (reply.Status == Status::ToReviewAppVersionError) {
    Settings().UseReviewServer();
    App::Get<AuthManager>().Reset();  // that server has a key of its own
    reply.Status = Status::Success;
  }
  co_return reply;
}

Task<Reply> ApiClient::Settle(Caller caller, std::function<Task<Reply>()> send) {
  for (Outcome before = Outcome::Answered;;) {
    Reply reply = co_await send();
    // The title would drop the calls that wait behind this one, such as the report of a won fight. So this call goes by
    // their rules, unless its signature was refused: then the login tells the player.
    const bool isForAll = caller == Caller::Player && _mustArrive > 0 && reply.What != Outcome::Refused;
    const Caller by = isForAll ? Caller::MustArrive : caller;
    Next next = After(reply.What, by, reply.What == before);
    if (next == Next::Look && !co_await Reaches()) {
      reply = {};
      next = After(reply.What, by, true);
    }
    before = reply.What;
    // What must arrive signs in anew at once, and the player's other calls when the player tries again.
    const bool isSignedOut =
        reply.What == Outcome::Refused && (by == Caller::MustArrive || (by == Caller::Player && next == Next::Return));
    if (isSignedOut) App::Get<AuthManager>().Store().SessionVerified = false;
    if (next == Next::Return) co_return reply;
    if (next == Next::Look) continue;
    co_await Explain(reply);
    if (next == Next::Again) continue;
    if (next == Next::Ask && co_await AskAgain(reply.What)) continue;
    if (next == Next::Ask && by == Caller::MustArrive && !co_await AskToLose()) continue;
    if (reply.What == Outcome::Announced) co_await LeaveMaintenance();
    ReturnToTitle();
    co_await EndThisTask();
  }
}
