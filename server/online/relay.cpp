#include "server/online/relay.h"

#include <algorithm>

namespace {
constexpr std::string_view Ready = "load complete", Alone = "waiting";
constexpr std::size_t Ahead = 60, MostSteps = 60 * 60 * 30;
}  // namespace

void Relay::Open(const std::string& room, const std::array<std::string, 2>& socketIds) {
  const std::lock_guard lock(_lock);
  for (const std::size_t i : {0, 1}) _players[socketIds[i]] = {.Room = room, .Other = socketIds[1 - i]};
}

void Relay::Close(const std::string& room) {
  const std::lock_guard lock(_lock);
  std::erase_if(_players, [&](const auto& entry) { return entry.second.Room == room; });
}

// The first command for a step counts, as on the other player's machine. It replaces later ones, so that both players
// see the fight by which the server judges.
void Relay::Player::Learn(std::vector<GestureData>& commands) {
  auto& steps = Received.Commands;
  for (GestureData& one : commands) {
    if (one.F >= 1 && one.F <= std::int32_t(steps.size()))
      one.Cmd = steps[std::size_t(one.F - 1)];
    else if (one.F >= 1 && one.F <= std::int32_t(steps.size() + Ahead))
      one.Cmd = Early.emplace(one.F, one.Cmd).first->second;
  }
  while (!Early.empty() && Early.begin()->first == std::int32_t(steps.size()) + 1 && steps.size() < MostSteps) {
    steps.push_back(Early.begin()->second);
    Early.erase(Early.begin());
  }
}

void Relay::Hear(const std::string& socketId, std::vector<GestureData>& commands) {
  const std::lock_guard lock(_lock);
  if (const auto player = _players.find(socketId); player != _players.end()) player->second.Learn(commands);
}

Relay::Received Relay::ReceivedFrom(const std::string& socketId) {
  const std::lock_guard lock(_lock);
  const auto player = _players.find(socketId);
  return player == _players.end() ? Received() : player->second.Received;
}

std::vector<Relay::OutgoingDatagram> Relay::Take(Address from, std::string_view data) {
  const std::lock_guard lock(_lock);
  const auto sender = _players.find(SenderOf(data));
  std::optional<InputData> input = sender == _players.end() ? std::nullopt : DecodeInput(data);
  if (!input) return {};
  sender->second.Place = from;
  sender->second.Learn(input->Data);
  ++sender->second.Received.Datagrams;
  const auto found = _players.find(sender->second.Other);
  const Address other = found == _players.end() ? 0 : found->second.Place;
  const bool isHello = data.size() == InputData::HeadSize && input->Flag == 0;
  std::vector<OutgoingDatagram> parcels;
  const auto send = [&](Address to, const std::string& what) {
    for (const int after : Line.Arrivals(_random)) parcels.push_back({to, what, after});
  };
  if (other == 0) {
    if (isHello) send(from, std::string(Alone));
  } else if (isHello) {
    for (const Address to : {from, other}) send(to, std::string(Ready));
  } else {
    send(other, Encode(InputData{.Flag = input->Flag, .Data = input->Data}));
  }
  return parcels;
}
