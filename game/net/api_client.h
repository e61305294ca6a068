// The one gate through which every call to the game server passes.
#pragma once
#include <deque>

#include "engine/base/record.h"
#include "engine/scene/app.h"
#include "game/core/upward.h"
#include "game/net/call.h"

class ApiClient : public Manager {
 public:
  template <class R>
  Task<Answer<R>> Send(Call<R> call, Params params) {
    const Reply reply = co_await Exchange(call, std::move(params));
    Answer<R> answer{reply.Status, std::nullopt};
    if (reply.Status == Status::Success || call.Is(AnyStatus)) answer.Data = FromMessagePack<R>(reply.Body);
    if constexpr (std::derived_from<R, UserResponse>) {
      if (answer.Data && !call.Is(NoMerge)) UpdateUserData(*answer.Data);
    }
    if (reply.Status != Status::Success && !call.Is(Quiet)) co_await ShowError(reply.Status, call.Errors);
    co_return answer;
  }
  // Whether the server answers anybody just now. Nothing is shown, and the clock is right afterwards.
  Task<bool> Reaches();
  // Whether something waits that the player would lose, as a fight that was won.
  bool HasWhatMustArrive() const { return _mustArrive > 0; }
  // Drops the requests that wait for their turn; whoever waits for them is ended.
  void ClearAllRequest();
  void Reset() override;

 private:
  struct Reply {
    int Status;
    std::string Body;
  };
  class Turn;
  class Order;
  Task<Reply> Exchange(CallFacts call, Params params);
  Task<Reply> ExchangeSilently(CallFacts call, Params params);
  Task<Reply> Request(CallFacts call, Params params, std::string id, bool isAgain = false);
  Task<> ReadySession();

  std::vector<const Order*> _made;  // and have no place in the line yet
  std::deque<int> _line;            // those that wait for their turn, and the one whose turn it is
  int _next = 0, _dropped = 0, _mustArrive = 0;
  bool _renewing = false;
};

// Sends a call and gives its answer, once the player has closed the dialog of a failure.
template <class R>
Task<Answer<R>> Send(Call<R> call, Params params = {}) {
  return App::Get<ApiClient>().Send(call, std::move(params));
}

// The same for what the game cannot do without: a failure leads back to the title, and it never goes on.
template <class R>
Task<R> SendNeeded(Call<R> call, Params params = {}) {
  Answer<R> answer = co_await Send(call.With(Quiet), std::move(params));
  if (!answer) {
    co_await ShowError(answer.Status == Status::Success ? Status::ServerError : answer.Status, call.Errors);
    ReturnToTitle();
    co_await Never();
  }
  co_return std::move(*answer.Data);
}
