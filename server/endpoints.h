// A call of a player. An endpoint is a function that answers one:
//
//   UserResponse UpdateMessage(CallContext& context) { context.Player.Info.message = context.Text("message"); … }
#pragma once
#include <set>

#include "engine/base/format.h"
#include "game/core/status.h"
#include "server/account.h"
#include "server/clock.h"

class GameServer;
World& WorldOf(GameServer& server);

// An empty answer of any kind.
struct Refusal {
  template <class Answer>
  operator Answer() const {
    return {};
  }
};

struct CallContext {
  GameServer& Server;
  Account& Player;
  const std::map<std::string, std::string>& Form;
  int Status = Status::Success;
  std::string From = {};                    // the client's address, if known
  std::set<std::string>* Fields = nullptr;  // collects the names of the fields that were read, for tests
  bool IsCounted = false;                   // it counts for missions, so the answer lists those that are done
  UserInfoModel Before = Player.Info;       // the record before the call; Complete tells what differs from it
  ::World& World = WorldOf(Server);

  std::string Text(const std::string& name) const;  // empty when it is not valid UTF-8
  // Read all whole numbers with these two. They are never negative, and adding one cannot overflow.
  int Int(const std::string& name) const;
  // A list of numbers, separated by commas or as JSON. Nothing when it is malformed.
  std::optional<std::vector<int>> Ints(const std::string& name) const;

  // A list of cards, in the same form. Nothing unless all belong to the player and none appears twice.
  std::optional<std::vector<std::shared_ptr<UserCharacterModel>>> Cards(const std::string& field) const;
  std::shared_ptr<UserCharacterModel> Card(const std::string& objectCd) const;  // the player's, or null
  // Removes cards, also from the teams, and returns them for the answer.
  std::vector<std::shared_ptr<UserCharacterModel>> Remove(const std::vector<std::string>& objectCds);

  bool Has(int itemId, int count) const;  // false for a count below 1
  // Takes items from the player. A negative count gives some.
  Diff<UserItemModel> Spend(int itemId, int count);

  // Sets the error status.
  Refusal Refuse(int status) {
    Status = status;
    return {};
  }
};

using Endpoint = std::string (*)(CallContext& context);
using Endpoints = std::map<std::string, Endpoint>;  // by "category/function"

// Adds what the call has changed in the player's record, the number of waiting presents and, if the call counted, the
// finished missions.
void Complete(const CallContext& context, UserResponse& answer);

template <auto Function>
constexpr Endpoint Answers() {
  return [](CallContext& context) {
    auto answer = Function(context);
    if constexpr (std::derived_from<decltype(answer), UserResponse>) {
      if (context.Status == Status::Success) Complete(context, answer);
    }
    answer.SystemDate = ServerDate();
    return ToMessagePack(answer);
  };
}

const Endpoints& PlayerEndpoints();
const Endpoints& OpenEndpoints();  // for calls without a login; Player is an empty account

std::vector<int> UnreadNews(const CallContext& context);
std::vector<int> NewProducts(CallContext& context);  // new shop products since the player's last look
// Ends an account transfer: the new device has logged in.
void EndMove(GameServer& server, Account& player);
