#include "game/player/outbox.h"

#include <algorithm>
#include <map>

#include "engine/base/counted.h"
#include "engine/base/crypto.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/record.h"
#include "engine/scene/input_guards.h"
#include "game/core/list_of.h"
#include "game/core/upward.h"
#include "game/net/api_client.h"
#include "game/net/login.h"
#include "game/player/user_manager.h"
#include "game/player/user_response.h"

LIST_OF(const OutboxEntry, Entries, TeamsEntry, SettingsEntry, AutoApprovalEntry);

namespace {

constexpr float QuietSeconds = 2, SecondsUntilNextTry = 15, MostSecondsToFlush = 5;

std::string Pack(const Params& value) {
  std::vector<std::string> fields;
  for (const Param& param : value) fields.insert(fields.end(), {param.Key, param.Value});
  return ToMessagePack(fields);
}

Params Unpack(const std::string& value) {
  const auto fields = FromMessagePack<std::vector<std::string>>(value).value_or(std::vector<std::string>());
  Params params;
  for (std::size_t i = 0; i + 1 < fields.size(); i += 2) params.emplace_back(fields[i], fields[i + 1]);
  return params;
}

// Each value is a file of its own: a full disk takes no new one, but the old one can still be removed.
class Unsent {
 public:
  std::string Find(const std::string& name) {
    const auto [held, isNew] = _values.try_emplace(name);
    if (!isNew || _folder.empty()) return held->second;
    const auto content = ReadFile(_folder / name);
    if (content && !Unpack(*content).empty()) held->second = *content;  // else it is damaged
    return held->second;
  }
  // True when the disk had no room for the value.
  bool IsOnlyInMemory(const std::string& name) {
    const std::string value = Find(name);
    return !value.empty() && !_folder.empty() && ReadFile(_folder / name) != value;
  }
  void Set(const std::string& name, const std::string& value) {
    _values[name] = value;
    if (_folder.empty() || (!value.empty() && WriteFile(_folder / name, value, Readers::OnlyMe))) return;
    std::error_code error;
    std::filesystem::remove(_folder / name, error);
  }

 private:
  const std::filesystem::path _folder = App::Current().Options().Data;
  std::map<std::string, std::string> _values;  // empty: nothing waits
};

// Each move to another device gives the account a new request token. So a device never finds what another account has
// chosen, or what this one had chosen before it was played elsewhere.
std::string NameOf(const OutboxEntry& what) {
  const std::string account = ToHex(HmacSha1(App::Get<AuthManager>().Store().RequestToken(), "outbox"));
  return Format("unsent-{0}-{1}", what.Name, account);
}

bool IsHeld(const OutboxEntry& what) { return !App::Get<Unsent>().Find(NameOf(what)).empty(); }

}  // namespace

void Outbox::Put(const OutboxEntry& what, const Params& value) {
  App::Get<Unsent>().Set(NameOf(what), Pack(value));
  _hasFormedTeam |= &what == &TeamsEntry;
  _next = App::Current().Now() + QuietSeconds;
  if (!_loop.Running()) _loop = KeepSending();
}

bool Outbox::Holds(const OutboxEntry& what) const { return IsHeld(what); }

bool Outbox::HasToDeliver() const {
  return std::ranges::any_of(Entries,
                             [](const OutboxEntry& what) { return App::Get<Unsent>().IsOnlyInMemory(NameOf(what)); });
}

bool Outbox::Forget() {
  const bool isAnyHeld = std::ranges::any_of(Entries, IsHeld);
  for (const OutboxEntry& what : Entries) App::Get<Unsent>().Set(NameOf(what), "");
  return isAnyHeld;
}

// The login goes on without what did not get through before it.
Task<> Outbox::LoadUserData(Caller) {
  _next = App::Current().Now();
  if (!_loop.Running()) _loop = KeepSending();
  co_return;
}

// Called after the other managers have taken the answer over. What waits here is newer than any answer.
void Outbox::Merge(const UserResponse&) {
  for (const OutboxEntry& what : Entries) {
    if (IsHeld(what)) what.Restore(Unpack(App::Get<Unsent>().Find(NameOf(what))));
  }
}

void Outbox::Reset() {
  _next = Never;
  _hasFormedTeam = false;
}

// Waits while a fight is running: a refusal may lead to the title.
Task<> Outbox::KeepSending() {
  for (;;) {
    co_await Until([&] { return App::Current().Now() >= _next && MayInterrupt(); });
    _next = Never;
    co_await SendAll();
    if (std::ranges::any_of(Entries, IsHeld)) _next = std::min(_next, App::Current().Now() + SecondsUntilNextTry);
  }
}

// A late answer still counts when it comes.
Task<> Outbox::Flush() { co_await First(SendAll(), FlushTimeout()); }

// A dialog is read to its end.
Task<> Outbox::FlushTimeout() {
  co_await Seconds(MostSecondsToFlush, Clock::Real);
  co_await Until([] { return !App::Get<InputGuards>().HasQuestion(); });
}

Task<> Outbox::SendTeams() {
  if (!Holds(TeamsEntry)) co_return;
  co_await App::Get<ApiClient>().ReadySession(Caller::Player);  // first, because a login can drop what waits
  co_await SendOne(TeamsEntry, Caller::Player);
}

Task<> Outbox::SendAll() {
  for (const OutboxEntry& what : Entries) co_await SendOne(what, Caller::Background);
}

Task<> Outbox::SendOne(OutboxEntry what, Caller by) {
  const int refusal = co_await Deliver(what, by);
  if (refusal == Status::Success) co_return;
  if (by == Caller::Background) co_await Until(MayInterrupt);  // a fight may have begun since
  const Counted telling(_sending);                             // another refusal has its own message after this one
  // What the server has counts from now on. The player reads why.
  auto& user = App::Get<UserManager>();
  user.Run(user.RequestRecord());
  co_await ShowError(refusal, what.Save.Errors);
}

Task<int> Outbox::Deliver(OutboxEntry what, Caller by) {
  while (_sending > 0) co_await Until([this] { return _sending == 0; });
  const Counted sending(_sending);
  auto& unsent = App::Get<Unsent>();
  auto& client = App::Get<ApiClient>();
  const auto call = what.Save.With(NoMerge | Quiet).From(by);
  const std::string name = NameOf(what);
  for (std::string value; !(value = unsent.Find(name)).empty();) {
    auto answer = co_await Send(call, Unpack(value));
    if (!answer && !answer.IsRefused) {
      if (by != Caller::Player) break;
      co_await AskToSendAgain(answer.Status);
      continue;
    }
    if (answer) {
      // There may be no record yet, before the login, or another call may have brought a newer one.
      answer.Data->Info.reset();
      UpdateUserData(*answer);
    }
    // The answer to a call beside this one may still hold the old value.
    if (by == Caller::Background) co_await Until([&client] { return client.IsIdle(); });
    if (unsent.Find(name) == value) unsent.Set(name, "");
    if (!answer) co_return answer.Status;
  }
  co_return Status::Success;
}

Task<> Outbox::AskToSendAgain(int status) {
  if (status != Status::SystemError) co_await ShowError(status);  // may lead to the title
  if (co_await AskRetry()) co_return;
  ReturnToTitle();
  co_await EndThisTask();
}
