#include "game/player/outbox.h"

#include <algorithm>

#include "engine/base/crypto.h"
#include "engine/base/format.h"
#include "engine/device/store.h"
#include "game/deck/deck_errors.h"
#include "game/net/api_client.h"
#include "game/net/login.h"
#include "game/player/user_manager.h"
#include "game/player/user_response.h"
#include "game/social/friend_errors.h"

namespace {

constexpr float QuietSeconds = 2, SecondsUntilNextTry = 15;

// In the order of Outgoing.
constexpr Call<UserResponse> Calls[] = {{"deck", "update", DeckErrors, NoMerge | MustArrive},
                                        {"user", "config/update", {}, NoMerge | MustArrive},
                                        {"friend", "autoApproval/update", FriendErrors, NoMerge | MustArrive}};

// Each move to another device gives the account a new request token. So nobody finds here what another account has
// chosen, or what this one had chosen before it was played elsewhere.
std::string PlaceOf(const CallFacts& call) {
  const std::string account = ToHex(HmacSha1(App::Get<AuthManager>().Store().RequestToken(), "outbox"));
  return Format("UNSENT_{0}_{1}/{2}", account, call.Category, call.Function);
}

bool IsWaiting(const CallFacts& call) { return App::Get<SaveStore>().Has(PlaceOf(call)); }

}  // namespace

void Outbox::Put(Outgoing what, const Params& value) {
  std::vector<std::string> fields;
  for (const Param& param : value) fields.insert(fields.end(), {param.Key, param.Value});
  App::Get<SaveStore>().SetList(PlaceOf(Calls[int(what)]), fields);
  _soon = SendSoon();
}

bool Outbox::Holds(Outgoing what) const { return IsWaiting(Calls[int(what)]); }

Task<> Outbox::SendSoon() {
  co_await Seconds(QuietSeconds);
  while (!co_await Flush(Unasked)) co_await Seconds(SecondsUntilNextTry);
}

// The login goes on without what did not get through before it.
Task<> Outbox::LoadUserData(int) {
  _soon = SendSoon();
  co_return;
}

// One after another: an older value never overtakes a newer one.
Task<bool> Outbox::Flush(int flags) {
  const auto isFree = [this] { return !_sending.Running(); };
  co_await Until(isFree);
  _sending = SendAll(flags);
  co_await Until(isFree);
  co_return std::ranges::none_of(Calls, IsWaiting);
}

Task<> Outbox::SendAll(int flags) {
  auto& store = App::Get<SaveStore>();
  for (const auto& known : Calls) {
    const auto call = known.With(flags);
    const std::string place = PlaceOf(call);
    while (store.Has(place)) {
      const std::vector<std::string> fields = store.GetList(place);
      Params value;
      for (std::size_t i = 0; i + 1 < fields.size(); i += 2) value.emplace_back(fields[i], fields[i + 1]);
      const auto answer = co_await Send(call, std::move(value));
      // A silent call does not tell a refusal from a server in trouble.
      const bool isRefused = !answer && answer.Status != Status::ConnectionFailed && !call.Is(Silent);
      if (!answer && !isRefused) break;
      if (store.GetList(place) == fields) store.Delete(place);
      if (answer) UpdateUserData(*answer);
      // Then what the server has counts here, too.
      if (isRefused) App::Get<UserManager>().Run(App::Get<UserManager>().RequestRecord());
    }
  }
}
