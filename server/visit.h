// One call of a player. An endpoint is a function from a visit to its answer:
//
//   UserResponse UpdateName(Visit& visit) { visit.Player.Info.userName = visit.Text("name"); … }
#pragma once
#include <functional>

#include "engine/base/format.h"
#include "server/game_server.h"

struct Visit {
  GameServer& Server;
  Account& Player;
  const std::map<std::string, std::string>& Form;
  int Status = Status::Success;

  std::string Text(const std::string& name) const {
    const auto found = Form.find(name);
    return found == Form.end() ? "" : found->second;
  }
  int Int(const std::string& name) const { return std::atoi(Text(name).c_str()); }
  // Refuses the call.
  UserResponse Refuse(int status) {
    Status = status;
    return {};
  }
};

std::string ServerDate();  // now, as it is sent

struct Endpoint {
  std::string (*Carry)(Visit& visit);
};
template <auto Function>
constexpr Endpoint Answers() {
  return {[](Visit& visit) {
    auto answer = Function(visit);
    answer.SystemDate = ServerDate();
    return ToMessagePack(answer);
  }};
}
// By "category/function".
const std::map<std::string, Endpoint>& PlayerEndpoints();
