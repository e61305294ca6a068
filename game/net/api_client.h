// The one gate through which every call to the game server passes.
#pragma once
#include <deque>
#include <functional>

#include "engine/base/record.h"
#include "engine/scene/app.h"
#include "game/core/upward.h"
#include "game/net/call.h"
#include "game/net/outcome.h"

class ApiClient : public Manager {
 public:
  template <class R>
  Task<Answer<R>> Send(Call<R> call, Params params) {
    const Reply reply = co_await Exchange(call, std::move(params));
    Answer<R> answer{reply.Status, std::nullopt, reply.What == Outcome::Answered && reply.Status != Status::Success};
    if (reply.Status == Status::Success || call.Is(AnyStatus)) answer.Data = FromMessagePack<R>(reply.Body);
    if constexpr (std::derived_from<R, UserResponse>) {
      if (answer.Data && !call.Is(NoMerge)) UpdateUserData(*answer.Data);
    }
    const bool isTold = !call.Is(Quiet) && (call.By == Caller::Player || call.By == Caller::MustArrive);
    if (reply.Status != Status::Success && isTold) co_await ShowError(reply.Status, call.Errors);
    co_return answer;
  }
  // Sends a request until the table (outcome.cpp) has something for the caller; the player may read and choose
  // meanwhile. Where it leads to the title, it never comes back.
  Task<Reply> Settle(Caller by, std::function<Task<Reply>()> send);
  // Logs in unless the session is ready. False when that fails, of which only the player is told.
  Task<bool> ReadySession(Caller by);
  // Whether the server answers anybody just now. Nothing is shown, and the clock is right afterwards.
  Task<bool> Reaches();
  // Drops the queued requests and ends the tasks that wait for them.
  void ClearAllRequest();

 private:
  class QueuePlace;
  Task<Reply> Exchange(CallFacts call, Params params);
  Task<Reply> Request(CallFacts call, Params params, std::string id);
  Task<Reply> RequestInSession(CallFacts call, Params params, std::string id);
  std::deque<int> _line;  // those that wait for their turn, and the one whose turn it is
  int _next = 0, _dropped = 0, _mustArrive = 0, _renewals = 0;
};

// Sends a call and gives its answer, once the player has closed the dialog of a failure.
template <class R>
Task<Answer<R>> Send(Call<R> call, Params params = {}) {
  return App::Get<ApiClient>().Send(call, std::move(params));
}

// The same for what the game cannot do without: after a failure it never goes on, and unless the game has asked by
// itself, the player is led back to the title.
template <class R>
Task<R> SendNeeded(Call<R> call, Params params = {}) {
  Answer<R> answer = co_await Send(call.With(Quiet), std::move(params));
  if (!answer && call.By != Caller::Game) {
    co_await ShowError(answer.Status == Status::Success ? Status::ServerError : answer.Status, call.Errors);
    ReturnToTitle();
  }
  if (!answer) co_await EndThisTask();
  co_return std::move(*answer.Data);
}
