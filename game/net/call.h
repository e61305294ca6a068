// A request to the game server is one constant, sending it is one expression:
//
//   inline constexpr Call<PresentReceiveResponse> PresentReceive{"present", "receive", PresentErrors};
//   auto answer = co_await Send(PresentReceive, {{"presentIds", Join(ids, ",")}});
//   if (!answer) co_return;  // the player has read and closed its dialog
#pragma once
#include <concepts>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/core/caller.h"
#include "game/core/errors.h"
#include "game/core/status.h"

// By default a call is signed, waits for its turn, and brings the player's data up to date.
enum CallFlag {
  Unsigned = 1,   // before or outside a login
  Parallel = 2,   // does not wait for the others
  NoMerge = 4,    // what it tells of the player is not taken over
  Quiet = 8,      // the caller tells the player of a failure
  AnyStatus = 16  // the answer is read also when the status tells of a failure
};

struct CallFacts {
  const char* Category;
  const char* Function;
  ErrorTable Errors = {};
  int Flags = 0;
  Caller By = Caller::Player;
  bool Is(CallFlag flag) const { return (Flags & flag) == flag; }
};

template <class R>
struct Call : CallFacts {
  using Response = R;
  constexpr Call With(int flags) const {
    Call more = *this;
    more.Flags |= flags;
    return more;
  }
  constexpr Call From(Caller asker) const {
    Call more = *this;
    more.By = asker;
    return more;
  }
};

// A parameter travels as text: flags as 1 and 0, numbers in decimal.
struct Param {
  Param(std::string key, std::string value) : Key(std::move(key)), Value(std::move(value)) {}
  Param(std::string key, std::string_view value) : Key(std::move(key)), Value(value) {}
  Param(std::string key, const char* value) : Key(std::move(key)), Value(value) {}
  template <std::integral T>
  Param(std::string key, T value) : Key(std::move(key)), Value(std::to_string(value)) {}
  std::string Key, Value;
};
using Params = std::vector<Param>;

template <class R>
struct Answer {
  int Status = 0;
  std::optional<R> Data;
  bool IsRefused = false;  // by the game's rules: the same call would be refused again
  explicit operator bool() const { return Status == Status::Success && Data; }
  const R* operator->() const { return &*Data; }
  const R& operator*() const { return *Data; }
};
