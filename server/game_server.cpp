#include "server/game_server.h"

#include <algorithm>

#include "engine/base/crypto.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/master/master_data.h"
#include "game/net/signature.h"
#include "game/net/tokens.h"
#include "server/calendar.h"
#include "server/editions.h"
#include "server/endpoints.h"
#include "server/gacha.h"
#include "server/gem_history.h"
#include "server/gifts.h"
#include "server/secrets.h"

namespace {

constexpr int SecondsOfGrace = 600;  // allowed difference between the clocks of client and server
constexpr int SecondsOfAccess = 24 * 60 * 60;
constexpr int SecondsToGiveUp = 5;  // a client waits longer than this for an answer before it sends a newer call
constexpr const char* TitleTableNames[] = {"m_title", "m_url_settings", "m_introduction", "m_tips", "m_popup_appeal"};

struct VersionsAnswer {
  RECORD((std::string, SystemDate, "systemDate"), (int, Overall, "overall"), (MasterVersions, Versions, "versions"),
         (std::string, Key, "key"), (std::string, Iv, "iv"))
};

std::string Letters(int count) { return ToHex(RandomBytes(std::size_t(count) / 2)); }

// Parses the header `OAuth realm="Users",a="b",…` and decodes its fields.
std::map<std::string, std::string> ReadAuthorization(const std::string& header) {
  std::map<std::string, std::string> fields;
  for (const std::string& part : Split(header.substr(std::min<std::size_t>(header.size(), 6)), ',')) {
    const std::size_t equals = part.find("=\"");
    if (equals == part.npos || part.back() != '"') continue;
    fields[PercentDecode(part.substr(0, equals))] = PercentDecode(part.substr(equals + 2, part.size() - equals - 3));
  }
  return fields;
}

std::string Field(const std::map<std::string, std::string>& fields, const std::string& name) {
  const auto found = fields.find(name);
  return found == fields.end() ? "" : found->second;
}

std::string SignedField(const ServerRequest& request, const std::string& name) {
  return Field(ReadAuthorization(Field(request.Headers, "authorization")), name);
}

// The token of the request's signature. Empty: it has none.
std::string TokenOf(const ServerRequest& request) { return SignedField(request, "oauth_token"); }

ServerReply Failure(int httpStatus) { return {.Status = httpStatus}; }

// Puts the current time into a stored answer, because the client sets its clock by every answer.
std::string WithDateOfNow(const std::string& body) {
  auto answer = FromMessagePack<std::map<std::string, wire::RawValue>>(body);
  if (!answer) return body;
  (*answer)["systemDate"].MessagePack = ToMessagePack(ServerDate());
  return ToMessagePack(*answer);
}

void KeepAnswer(World& world, const std::string& sender, const std::string& call, const std::string& body) {
  constexpr std::size_t MostBefore = 50;
  LastAnswer answer{call, body};
  if (const auto last = world.Read(LastAnswers, sender)) {
    answer.Before = last->Before;
    answer.Before.push_back(last->Call);
    if (answer.Before.size() > MostBefore) answer.Before.erase(answer.Before.begin());
  }
  world.Add(LastAnswers, sender, std::move(answer));
}

// Carries out a call once: when it is repeated, the first answer is sent again. Everything that it changes is stored
// together with its answer, or nothing. Calls without an id are not repeated.
ServerReply Once(const CallContext& context, const std::string& sender, const std::string& call,
                 const std::function<std::string()>& act) {
  World& world = context.World;
  const auto last = call.empty() ? nullptr : world.Read(LastAnswers, sender);
  if (last && last->Call == call) return {.Body = WithDateOfNow(last->Body)};
  // A delayed copy of a call that was answered long ago. The client has gone on since.
  if (last && std::ranges::count(last->Before, call) > 0) return Failure(409);
  ServerReply reply{.Body = act()};
  if (context.Status != Status::Success) {
    world.Forget();
    reply.Headers["x-orbel-error-code"] = std::to_string(context.Status);
    return reply;
  }
  if (world.HasChanged() && !call.empty()) KeepAnswer(world, sender, call, reply.Body);
  return world.Store() ? reply : Failure(507);
}

// The part of the path behind `base`. Nothing when it begins otherwise.
std::optional<std::string> PathBehind(std::string_view base, std::string_view path) {
  const auto skipSlashes = [](std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of('/'), text.size()));
  };
  skipSlashes(base);
  skipSlashes(path);
  if (!path.starts_with(base)) return std::nullopt;
  path.remove_prefix(base.size());
  skipSlashes(path);
  return std::string(path);
}

// A page for the client's web view.
ServerReply Page(const std::string& name) {
  auto html = RatesPage(name);
  const auto file = PathInside(ContentFolder() / "web", name);
  if (!html && file) html = ReadFile(*file);
  if (!html) return Failure(404);
  return {.Body = std::move(*html), .Headers = {{"content-type", "text/html; charset=utf-8"}}};
}

}  // namespace

Mishap Mishap::From(std::string_view text) {
  Mishap mishap;
  for (const std::string& part : Split(text, ',')) {
    const std::size_t equals = std::min(part.find('='), part.size());
    const std::string name = part.substr(0, equals), value = part.substr(std::min(equals + 1, part.size()));
    const bool isKnown = name == "lost"    ? (mishap.Lost = true)
                         : name == "body"  ? (mishap.Body = value, true)
                         : name == "code"  ? ReadNumber(value, mishap.Code)
                         : name == "http"  ? ReadNumber(value, mishap.Http)
                         : name == "delay" ? ReadNumber(value, mishap.Delay)
                         : name == "cut"   ? ReadNumber(value, mishap.CutAfter)
                         : name == "times" ? ReadNumber(value, mishap.Times)
                                           : false;
    if (!isKnown)
      throw std::invalid_argument("what is " + part + "? A mishap has code, http, body, delay, lost, cut and times.");
  }
  return mishap;
}

GameServer::GameServer(const EnvironmentSettings& settings, const std::filesystem::path& world)
    : World(world), _settings(WithSecretsOf(World, settings, world)), _app({}), _key(Letters(32)), _iv(Letters(16)) {
  MediaFiles = MediaFolder();
  ReadTables(ContentFolder() / "tables");
}

GameServer::~GameServer() = default;

World& WorldOf(GameServer& server) { return server.World; }

void GameServer::Seed(unsigned seed) {
  App::Scope scope(_app);
  App::Get<Random>().Seed(seed);
}

void GameServer::SetDate(std::string_view date) {
  _hasOwnTime = true;
  App::Scope scope(_app);
  SetClock(date);
}

void GameServer::SetClock(std::string_view date) {
  const DateTime expected = Now();
  App::Get<ServerTimer>().SetServerTime(date);
  if (Now() >= expected - std::chrono::seconds(1)) return;
  SetBack(World);
  _newestCalls.clear();
}

void GameServer::ReadTables(const std::filesystem::path& folder) {
  App::Scope scope(_app);
  MasterSet set;
  MasterVersions versions;
  for (const MasterTable& table : MasterTables()) {
    const std::filesystem::path file = folder / (std::string(table.Name) + ".json");
    const auto text = ReadFile(file);
    const auto rows = text ? table.FromText(*text) : std::nullopt;
    if (!rows) throw std::runtime_error(file.string() + (text ? " is damaged" : " is missing"));
    versions[table.Name] = EditionOfTable(World, table.Name, *rows);
    _tables[table.Name] = *rows;
    set[table.Name].MessagePack = *rows;
  }
  App::Get<MasterData>().DiffUpdate(std::move(set), versions);
  if (!World.Store()) throw std::runtime_error("The world takes no changes.");  // the log says why
}

ServerReply GameServer::Answer(const ServerRequest& request) {
  const App* caller = App::CurrentOrNull();
  const double byHand = caller && caller->Options().ByHand ? caller->Now() : 0;
  App::Scope scope(_app);
  _hasOwnTime |= byHand > 0;
  if (byHand > _byHand) App::Get<ServerTimer>().MoveOn(byHand - std::exchange(_byHand, byHand));
  if (!_hasOwnTime) SetClock("");  // the computer's clock may have been set
  if (const auto page = PathBehind(_settings.WebViewBaseName, request.Path)) return Page(*page);
  auto name = PathBehind(_settings.ApiBaseName, request.Path);
  if (!name) name = PathBehind(_settings.MasterDataBaseName, request.Path);
  if (!name) name = PathBehind(_settings.AbBaseName, request.Path);
  if (!name) return Failure(404);
  if (Heard) Heard(*name);

  auto mishap = Mishaps.find(*name);
  if (mishap == Mishaps.end()) mishap = Mishaps.find("*");
  const Mishap wrong = mishap == Mishaps.end() ? Mishap() : mishap->second;
  if (mishap != Mishaps.end() && --mishap->second.Times <= 0) Mishaps.erase(mishap);

  ServerReply reply;
  if (wrong.Http != 200 || wrong.Body) {
    reply = {.Status = wrong.Http, .Body = wrong.Body.value_or("")};
  } else if (wrong.Code != 0) {  // a refused call must not change anything
    reply.Body = ToMessagePack(BaseDataModel{.SystemDate = ServerDate()});
  } else {
    try {
      reply = Carry(*name, request);
    } catch (const std::exception& error) {
      World.Forget();  // rolls back the changes of the failed call
      Log::Error("{0} failed: {1}", *name, error.what());
      reply = Failure(500);
    }
  }
  if (wrong.Code != 0) reply.Headers["x-orbel-error-code"] = std::to_string(wrong.Code);
  reply.Delay = wrong.Delay;
  reply.Lost = wrong.Lost;
  reply.CutAfter = wrong.CutAfter;
  return reply;
}

ServerReply GameServer::Carry(const std::string& name, const ServerRequest& request) {
  FollowTime(World);
  World.Store();  // stores what time has changed, such as the residents' lives
  if (name.ends_with(".bytes")) {
    const auto table = _tables.find(name.substr(0, name.size() - 6));
    if (table == _tables.end()) return Failure(404);
    return Share(name, [&] { return ToBase64(AesEncrypt(table->second, _key, _iv, Padding::Zeros)); });
  }
  if (name.starts_with("Sound/") || name.starts_with("Movies/") || name.starts_with("Assets/")) return Media(name);
  if (Maintenance && name.starts_with("auth/"))
    return {.Body = "maintenance"};  // the login answers are plain text, not MessagePack
  if (Maintenance) {
    BaseDataModel answer{.SystemDate = ServerDate(), .Maintenance = Maintenance};
    return {.Body = ToMessagePack(answer),
            .Headers = {{"x-orbel-error-code", std::to_string(Status::MaintenanceError)}}};
  }
  if (name == "title/appVersion/get") {
    return {.Body = ToMessagePack(BaseDataModel{.SystemDate = ServerDate(), .AppVersion = Version})};
  }
  if (name == "title/maintenance/update") return {.Body = ToMessagePack(BaseDataModel{.SystemDate = ServerDate()})};
  if (name == "master/title/get") return {.Body = TitleTables()};
  if (name.starts_with("auth/")) return Login(name.substr(5), request);
  return OpenEndpoints().contains(name) ? AnswerOpen(name, request) : AnswerPlayer(name, request);
}

ServerReply GameServer::AnswerPlayer(const std::string& name, const ServerRequest& request) {
  const std::string token = TokenOf(request);
  const auto signer = token.empty() ? std::nullopt : Signer(request);
  const auto player = signer ? World.Edit(Accounts, *signer) : nullptr;
  if (!player || player->AccessToken.empty()) return Failure(401);
  // The token of an account transfer is only valid for ending that transfer.
  const bool isMoving = token == player->MoveToken;
  if (isMoving != name.ends_with("/finalize")) return Failure(401);
  if (!isMoving && player->Expires <= UnixTime()) return Failure(401);
  if (name == "master/getVersions") return Versions(Field(request.Form, "versions"));
  const auto endpoint = PlayerEndpoints().find(name);
  if (endpoint == PlayerEndpoints().end()) {
    Log::Error("There is no call {0}", name);
    return Failure(404);
  }
  const std::string id = Field(request.Headers, "x-orbel-request-id");
  // A call that the client has given up can still arrive when a newer one has been answered. An id would tell.
  if (IsOvertaken(*signer + " " + name, std::atoll(SignedField(request, "oauth_timestamp").c_str())) && id.empty())
    return Failure(409);
  CallContext context{*this, *player, request.Form};
  return Once(context, *signer, id, [&] {
    BeginDay(*player);
    context.IsCounted = CountMissions(*player, name);
    std::string body = endpoint->second(context);
    NoteGems(World, *player, context.Before, name);
    return body;
  });
}

bool GameServer::IsOvertaken(const std::string& call, std::int64_t time) {
  std::int64_t& newest = _newestCalls[call];
  if (time + SecondsToGiveUp < newest) return true;
  newest = std::max(newest, std::min(time, UnixTime()));
  return false;
}

// Calls without a login.
ServerReply GameServer::AnswerOpen(const std::string& name, const ServerRequest& request) {
  const std::string call = Field(request.Headers, "x-orbel-request-id");
  // Keeps the answers in a fixed number of places, chosen by hash. An answer that is still needed is rarely
  // overwritten.
  constexpr std::size_t Places = 1000;
  const std::string place = "open/" + std::to_string(std::hash<std::string>()(call) % Places);
  Account none;  // these calls need no login
  CallContext context{*this, none, request.Form, Status::Success, request.From};
  return Once(context, place, call, [&] { return OpenEndpoints().at(name)(context); });
}

// A large answer for which many may ask at the same time. They share one copy, however slowly they read it.
ServerReply GameServer::Share(const std::string& name, const std::function<std::optional<std::string>()>& make) {
  const auto known = _shared.find(name);
  std::shared_ptr<const std::string> content = known == _shared.end() ? nullptr : known->second.lock();
  if (!content) {
    std::optional<std::string> made = make();
    if (!made) return Failure(404);
    _shared[name] = content = std::make_shared<const std::string>(std::move(*made));
  }
  return {.Shared = std::move(content)};
}

// Sounds and movies from the disk, and the lists of them.
ServerReply GameServer::Media(const std::string& name) {
  const auto file = PathInside(MediaFiles, name);
  if (!file) return Failure(404);
  if (!name.ends_with(".csv")) return Share(name, [&] { return ReadFile(*file); });
  std::string list;
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(file->parent_path(), error)) {
    if (!entry.is_regular_file()) continue;
    list +=
        Format("{0},{1},{2}\n", entry.path().stem().string(), EditionOfFile(World, entry.path()), entry.file_size());
  }
  World.Store();
  return {.Body = list};
}

std::optional<std::string> GameServer::Signer(const ServerRequest& request) {
  auto fields = ReadAuthorization(Field(request.Headers, "authorization"));
  const std::string signature = Field(fields, "oauth_signature"), token = Field(fields, "oauth_token"),
                    id = Field(fields, "xoauth_requestor_id");
  const std::int64_t time = std::atoll(Field(fields, "oauth_timestamp").c_str());
  const std::string once = id + " " + Field(fields, "oauth_timestamp") + " " + Field(fields, "oauth_nonce");
  const auto player = token.empty() ? nullptr : World.Read(Accounts, id);
  const bool isKnown = player && (token == player->AccessToken || token == player->MoveToken ||  //
                                  token == player->RequestToken);
  const std::int64_t now = UnixTime();
  const bool isFresh = std::abs(time - now) < SecondsOfGrace;
  if (!isFresh || (!token.empty() && !isKnown)) return std::nullopt;  // before a long form is hashed for nothing
  const std::string secret = !player                        ? ""
                             : player->AccessToken == token ? player->AccessSecret
                             : player->MoveToken == token   ? player->MoveSecret
                                                            : player->RequestSecret;
  for (const char* unsignedField : {"realm", "xclient_host", "oauth_signature"}) fields.erase(unsignedField);
  fields.insert(request.Form.begin(), request.Form.end());
  const std::string expected = Signature(_settings.AppConsumerSecret, secret, request.Method, request.Url, fields);
  _nonces.erase(_nonces.begin(), _nonces.lower_bound(now - SecondsOfGrace));
  if (signature != expected || !_nonces[time].insert(once).second) return std::nullopt;
  return player ? player->UserId : "";
}

std::optional<std::string> GameServer::SignedInPlayer(const ServerRequest& request) {
  const auto signer = Signer(request);
  const auto player = signer ? World.Read(Accounts, *signer) : nullptr;
  const bool isValid = player && TokenOf(request) == player->AccessToken && player->Expires > UnixTime();
  return isValid ? signer : std::nullopt;
}

std::string GameServer::Renew(const std::string& userId, std::string Account::* token, std::string Account::* secret) {
  const auto player = World.Edit(Accounts, userId);
  (*player).*token = Letters(32);
  (*player).*secret = Letters(32);
  return (*player).*token;
}

ServerReply GameServer::Login(const std::string& function, const ServerRequest& request) {
  const auto signer = Signer(request);
  if (!signer) return Failure(401);
  if (function == "getPhoneRequestToken") {
    std::string id;
    do id = std::to_string(100000 + World.NextNumber("account"));
    while (World.Read(Accounts, id));  // the counter was lost, and this number is taken
    const auto player = World.Add(Accounts, id, Account{.UserId = id, .UserToken = Letters(32)});
    Renew(id, &Account::RequestToken, &Account::RequestSecret);
    if (!World.Store()) return Failure(507);
    return {.Body = ToJson(RequestToken{player->UserId, player->RequestToken, player->RequestSecret})};
  }
  if (signer->empty()) return Failure(401);
  if (function == "verifySession") return {.Body = "ok"};
  if (function != "getPhoneAccessToken") return Failure(404);
  const auto player = World.Edit(Accounts, *signer);
  // Only the request token lasts. An access token could renew itself for ever, and that of a transfer become a whole
  // one.
  if (TokenOf(request) != player->RequestToken) return Failure(401);
  EndMove(*this, *player);
  Renew(*signer, &Account::AccessToken, &Account::AccessSecret);
  player->Expires = UnixTime() + SecondsOfAccess;
  if (!World.Store()) return Failure(507);
  return {.Body =
              ToJson(AccessToken{player->AccessToken, player->AccessSecret, player->UserToken, player->Expires, 1})};
}

ServerReply GameServer::Versions(const std::string& heldAsJson) {
  VersionsAnswer answer{.SystemDate = ServerDate(), .Key = _key, .Iv = _iv};
  const auto held = FromJson<MasterVersions>(heldAsJson).value_or(MasterVersions());
  for (const auto& [name, rows] : _tables) {
    answer.Versions[name] = EditionAbove(World, name, GetOrDefault(held, name));
    answer.Overall = std::max(answer.Overall, answer.Versions[name]);
  }
  World.Store();
  return {.Body = ToMessagePack(answer)};
}

std::string GameServer::TitleTables() const {
  MasterSet set;
  set["systemDate"].MessagePack = ToMessagePack(ServerDate());
  for (const char* name : TitleTableNames) set[name].MessagePack = _tables.at(name);
  return ToMessagePack(set);
}
