#include "server/online/relay.h"

#include <algorithm>

#include "game/pvp/online/input_data.h"

namespace {
constexpr std::string_view Ready = "load complete";
}

void Relay::Open(const std::string& room, const std::array<std::string, 2>& socketIds) {
  const std::lock_guard lock(_lock);
  for (const std::size_t i : {0, 1}) _players[socketIds[i]] = {.Room = room, .Other = socketIds[1 - i]};
}

void Relay::Close(const std::string& room) {
  const std::lock_guard lock(_lock);
  std::erase_if(_players, [&](const auto& entry) { return entry.second.Room == room; });
}

std::vector<Relay::Parcel> Relay::Take(Address from, std::string_view data) {
  const std::lock_guard lock(_lock);
  const std::optional<InputData> input = DecodeInput(data);
  const auto sender = input ? _players.find(input->SocketId) : _players.end();
  if (sender == _players.end()) return {};
  sender->second.Place = from;
  const auto found = _players.find(sender->second.Other);
  const Address other = found == _players.end() ? 0 : found->second.Place;
  if (other == 0) return {};
  const bool isHello = data.size() == InputData::HeadSize && input->Flag == 0;
  std::vector<Parcel> parcels;
  const auto send = [&](Address to, const std::string& what) {
    for (const int after : Line.Arrivals(_random)) parcels.push_back({to, what, after});
  };
  if (isHello) {
    for (const Address to : {from, other}) send(to, std::string(Ready));
  } else {
    send(other, Encode(InputData{.Flag = input->Flag, .Data = input->Data}));
  }
  return parcels;
}
