// Account transfer to another device, either with an id and a password or with a linked "passport", a login of its own
// that is also created here.

#include "engine/base/crypto.h"
#include "engine/base/letters.h"
#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/player/ng_words.h"
#include "game/title/account_errors.h"
#include "game/title/account_transfer.h"
#include "server/allowance.h"
#include "server/endpoints.h"
#include "server/game_server.h"

namespace {

constexpr int Rounds = 5000, LongestName = 100;
constexpr std::chrono::seconds TransferLasts = std::chrono::days(30), PassportLasts = std::chrono::minutes(10);

// Limits the passwords that an address may send: guessing takes too long, and the owner at another address is not
// locked out. Hashing them is also the most expensive thing that can be asked for without a login.
struct Attempts : Allowance {
  Attempts() : Allowance(20, std::chrono::minutes(1)) {}
};
bool MaySendPassword(const CallContext& context) { return App::Get<Attempts>().Take(context.From, UnixTime()); }

// A salted password hash.
struct Lock {
  RECORD((std::string, Salt, "salt"), (std::string, Hash, "hash"))
  static std::string HashOf(const std::string& password, const std::string& salt) {
    return ToHex(HmacSha256(salt, password, Rounds));
  }
  static Lock For(const std::string& password) {
    const std::string salt = ToHex(RandomBytes(16));
    return {.Salt = salt, .Hash = HashOf(password, salt)};
  }
  bool Opens(const std::string& password) const { return HashOf(password, Salt) == Hash; }
};

struct Transfer {
  RECORD((std::string, UserId, "userId"), (Lock, Password, "password"), (std::int64_t, Expires, "expires"),
         (bool, IsDone, "done"))
};
constexpr Kind<Transfer> Transfers{"transfer"};  // by transfer id

struct Passport {
  RECORD((Lock, Password, "password"), (std::string, UserId, "userId"))  // of the linked account
};
constexpr Kind<Passport> Passports{"passport"};  // by name
constexpr Kind<std::string> Secrets{"secret"};

// ---- with id and password

std::string TransferOf(World& world, const std::string& userId) {
  for (const std::string& id : world.Keys(Transfers)) {
    const auto transfer = world.Read(Transfers, id);
    if (transfer->UserId == userId && transfer->Expires > UnixTime()) return id;
  }
  return "";
}

AccountTransferCheckResponseModel Check(CallContext& context) {
  AccountTransferCheckResponseModel answer;
  answer.TransferId = TransferOf(context.World, context.Player.UserId);
  answer.PasswordSetFlag = !answer.TransferId.empty();
  return answer;
}

AccountTransferPrepareResponseModel Prepare(CallContext& context) {
  World& world = context.World;
  const std::string password = context.Text("password");
  if (!IsTransferPassword(password)) return context.Refuse(Status::InvalidParameter);
  if (const std::string old = TransferOf(world, context.Player.UserId); !old.empty()) world.Remove(Transfers, old);
  AccountTransferPrepareResponseModel answer;
  for (int i = 0; i < 12; ++i) answer.TransferId += "ABCDEFGHJKLMNPQRSTUVWXYZ23456789"[RandomInt(0, 31)];
  answer.ExpirationDate = UnixTime() + TransferLasts.count();
  world.Add(Transfers, answer.TransferId,
            {.UserId = context.Player.UserId, .Password = Lock::For(password), .Expires = answer.ExpirationDate});
  return answer;
}

// The account for this id and password. Null when they are wrong.
std::shared_ptr<Account> Unlock(CallContext& context) {
  World& world = context.World;
  const auto transfer = MaySendPassword(context) ? world.Read(Transfers, context.Text("id")) : nullptr;
  const bool opens = transfer && transfer->Expires > UnixTime() && transfer->Password.Opens(context.Text("password"));
  return opens ? world.Edit(Accounts, transfer->UserId) : nullptr;
}

template <class Answer>
Answer Named(const Account& account) {
  Answer answer;
  answer.DisplayId = account.Info.DisplayId();
  answer.UserName = account.Info.UserName();
  answer.Level = account.Info.Level();
  return answer;
}

AccountTransferPreviewResponseModel Preview(CallContext& context) {
  const auto account = Unlock(context);
  if (!account) return context.Refuse(Status::NotFoundAccountTransferUser);
  return Named<AccountTransferPreviewResponseModel>(*account);
}

// Creates a token for the new device. The old one can play until the transfer ends.
template <class Answer>
void AllowMove(CallContext& context, Account& account, Answer& answer) {
  context.Server.Renew(account.UserId, &Account::MoveToken, &Account::MoveSecret);
  answer.UserId = account.UserId;
  answer.AccessToken = account.MoveToken;
  answer.AccessSecret = account.MoveSecret;
}

AccountTransferExecuteResponseModel Execute(CallContext& context) {
  const auto account = Unlock(context);
  if (!account) return context.Refuse(Status::NotFoundAccountTransferUser);
  AccountTransferExecuteResponseModel answer;
  AllowMove(context, *account, answer);
  return answer;
}

// Ends the transfer and logs the old device out. The id and password stay valid until the new device has logged in, in
// case this answer is lost.
AccountTransferFinalizeResponseModel Finalize(CallContext& context) {
  Account& player = context.Player;
  if (context.Text("overrideId") != player.UserId) return context.Refuse(Status::InvalidParameter);
  context.Server.Renew(player.UserId, &Account::RequestToken, &Account::RequestSecret);
  context.Server.Renew(player.UserId, &Account::AccessToken, &Account::AccessSecret);
  player.Expires = UnixTime() + std::chrono::seconds(std::chrono::hours(1)).count();
  if (const auto transfer = context.World.Edit(Transfers, TransferOf(context.World, player.UserId)))
    transfer->IsDone = true;
  AccountTransferFinalizeResponseModel answer;
  answer.UserId = player.UserId;
  answer.RequestToken = player.RequestToken, answer.RequestSecret = player.RequestSecret;
  answer.AccessToken = player.AccessToken, answer.AccessSecret = player.AccessSecret;
  answer.AccessTokenExpires = player.Expires;
  answer.UserToken = player.UserToken;
  answer.UserName = player.Info.UserName();
  answer.DisplayId = player.Info.DisplayId();
  return answer;
}

// ---- with a passport

std::string SealOf(World& world, const std::string& text) {
  auto secret = world.Read(Secrets, "passport");
  if (!secret) secret = world.Add(Secrets, "passport", ToHex(RandomBytes(32)));
  return ToHex(HmacSha256(*secret, text));
}

// Checks a token "name|expiry|signature".
std::shared_ptr<Passport> Shown(CallContext& context) {
  const auto parts = Split(context.Text("token"), '|');
  if (parts.size() != 3 || std::atoll(parts[1].c_str()) <= UnixTime() ||
      SealOf(context.World, parts[0] + "|" + parts[1]) != parts[2])
    return nullptr;
  return context.World.Edit(Passports, parts[0]);
}

// Finds the name as typed, else one that differs only in full-width and half-width characters.
std::string PassportOf(World& world, const std::string& typed) {
  if (world.Read(Passports, typed)) return typed;
  const auto names = world.Keys(Passports);
  const auto alike =
      std::ranges::find_if(names, [&](const std::string& name) { return HalfWidth(name) == HalfWidth(typed); });
  return alike == names.end() ? typed : *alike;
}

PassportResponseModel SignIn(CallContext& context) {
  if (!MaySendPassword(context)) return context.Refuse(Status::PassportRefused);
  World& world = context.World;
  const std::string name = PassportOf(world, context.Text("name")), password = context.Text("password");
  const bool isNew = context.Int("isNew") == 1;
  const auto passport = world.Read(Passports, name);
  const bool isName = IsName(name) && TextLength(name) <= LongestName && name.find('|') == name.npos;
  if (isNew && !passport && isName && IsTransferPassword(password))
    world.Add(Passports, name, {.Password = Lock::For(password)});
  else if (isNew || !passport || !passport->Password.Opens(password))
    return context.Refuse(Status::PassportRefused);
  const std::string text = name + "|" + std::to_string(UnixTime() + PassportLasts.count());
  PassportResponseModel answer;
  answer.Token = text + "|" + SealOf(world, text);
  return answer;
}

UserResponse UpdateLink(CallContext& context) {
  World& world = context.World;
  const bool removes = context.Int("should_remove") == 1;
  const auto shown = removes ? nullptr : Shown(context);
  if (!removes && (!shown || (!shown->UserId.empty() && shown->UserId != context.Player.UserId)))
    return context.Refuse(Status::NotMatchedIntegrateStatus);
  for (const std::string& name : world.Keys(Passports)) {
    if (world.Read(Passports, name)->UserId == context.Player.UserId) world.Edit(Passports, name)->UserId.clear();
  }
  if (shown) shown->UserId = context.Player.UserId;
  UserIntegration links = context.Player.Info.Integration.value_or(UserIntegration());
  links.GpgsToken = !removes;
  context.Player.Info.Integration = links;
  return {};
}

ServiceIntegrateRestoreResponseModel Restore(CallContext& context) {
  const auto passport = Shown(context);
  const auto account = passport ? context.World.Edit(Accounts, passport->UserId) : nullptr;
  if (!account) return context.Refuse(Status::ServiceNotIntegrated);
  auto answer = Named<ServiceIntegrateRestoreResponseModel>(*account);
  AllowMove(context, *account, answer);
  return answer;
}

}  // namespace

void EndMove(GameServer& server, Account& player) {
  player.MoveToken.clear();
  player.MoveSecret.clear();
  const std::string id = TransferOf(server.World, player.UserId);
  if (!id.empty() && server.World.Read(Transfers, id)->IsDone) server.World.Remove(Transfers, id);
}

void AddTransferEndpoints(Endpoints& endpoints) {
  endpoints["accountTransfer/phoneToPhone/check"] = Answers<Check>();
  endpoints["accountTransfer/phoneToPhone/prepare"] = Answers<Prepare>();
  endpoints["accountTransfer/phoneToPhone/finalize"] = endpoints["serviceIntegrate/finalize"] = Answers<Finalize>();
  endpoints["serviceIntegrate/update"] = Answers<UpdateLink>();
}

void AddOpenTransferEndpoints(Endpoints& endpoints) {
  endpoints["accountTransfer/phoneToPhone/preview"] = Answers<Preview>();
  endpoints["accountTransfer/phoneToPhone/execute"] = Answers<Execute>();
  endpoints["passport/signIn"] = Answers<SignIn>();
  endpoints["serviceIntegrate/restore"] = Answers<Restore>();
}
