// Sends all calls to the game server.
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
    const bool isFailure = reply.Status != Status::Success;
    if (isFailure && IsByPlayer(call.By) && !call.Is(Quiet)) co_await ShowError(reply.Status, call.Errors);
    co_return answer;
  }
  // Sends a request, and repeats it as the table in outcome.cpp says, with dialogs for the player. Does not return when
  // the game goes back to the title.
  Task<Reply> Settle(Caller by, std::function<Task<Reply>()> send);
  // Logs in unless the session is ready. False only for calls without dialogs; for others a failure leads to the title.
  Task<bool> ReadySession(Caller by);
  // Whether the server can be reached. Shows nothing, and sets the clock by the answer.
  Task<bool> Reaches();
  bool IsIdle() const { return _line.empty(); }          // no call is on its way, except in the background
  bool HasToDeliver() const { return _mustArrive > 0; }  // something won or written that is lost when the program ends
  // Drops the queued requests and ends the tasks that wait for them.
  void ClearAllRequest();

 private:
  class QueuePlace;
  Task<Reply> Exchange(CallFacts call, Params params);
  Task<Reply> Request(CallFacts call, Params params, std::string id);
  Task<Reply> RequestInSession(CallFacts call, Params params, std::string id);
  std::deque<int> _line;  // numbers of the queued requests; the first one is being sent
  int _next = 0, _dropped = 0, _mustArrive = 0, _renewals = 0;
};

// Sends a call and returns its answer. After a failure it returns when the player has closed the dialog.
template <class R>
Task<Answer<R>> Send(Call<R> call, Params params = {}) {
  return App::Get<ApiClient>().Send(call, std::move(params));
}

// The same for data without which the game cannot go on: does not return after a failure, and opens the title unless
// the game has made the call by itself.
template <class R>
Task<R> SendNeeded(Call<R> call, Params params = {}) {
  Answer<R> answer = co_await Send(call.With(Quiet), std::move(params));
  if (!answer && IsByPlayer(call.By)) {
    co_await ShowError(answer.Status == Status::Success ? Status::ServerError : answer.Status, call.Errors);
    ReturnToTitle();
  }
  if (!answer) co_await EndThisTask();
  co_return std::move(*answer.Data);
}
