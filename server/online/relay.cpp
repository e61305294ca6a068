#include "server/online/relay.h"

#include <algorithm>

namespace {
constexpr std::string_view Ready = "load complete", Alone = "waiting";
constexpr std::size_t Ahead = 4;     // steps for which a player's machine sends commands without the other player's
constexpr std::size_t Repeated = 8;  // of the counted commands in each datagram
constexpr int AnswerEvery = 15;      // datagrams to a silent player, half a second
constexpr std::size_t MostSteps = 60 * 60 * 30;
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
// see the fight by which the server judges. Commands that come too early are removed.
void Relay::Learn(Player& player, std::vector<GestureData>& commands) {
  auto& steps = player.Received.Commands;
  const auto other = _players.find(player.Other);
  const std::size_t known = other == _players.end() ? 0 : other->second.Received.Commands.size();
  const auto most = std::int32_t(std::min(known + Ahead, MostSteps));
  std::erase_if(commands, [&](const GestureData& one) { return one.F < 1 || one.F > most; });
  for (GestureData& one : commands) {
    const bool isCounted = one.F <= std::int32_t(steps.size());
    one.Cmd = isCounted ? steps[std::size_t(one.F - 1)] : player.Early.emplace(one.F, one.Cmd).first->second;
  }
  while (!player.Early.empty() && player.Early.begin()->first == std::int32_t(steps.size()) + 1) {
    steps.push_back(player.Early.begin()->second);
    player.Early.erase(player.Early.begin());
  }
}

// Adds the last commands that the server has counted. The other player must get them all, also when the sender's
// machine has told them only to the server.
void Relay::Repeat(const Player& player, std::vector<GestureData>& commands) {
  const auto& steps = player.Received.Commands;
  for (std::size_t i = steps.size() - std::min(steps.size(), Repeated); i < steps.size(); ++i) {
    const auto step = std::int32_t(i + 1);
    if (std::ranges::count(commands, step, &GestureData::F) == 0) commands.push_back({step, steps[i], 1});
  }
}

void Relay::Hear(const std::string& socketId, std::vector<GestureData>& commands) {
  const std::lock_guard lock(_lock);
  if (const auto player = _players.find(socketId); player != _players.end()) Learn(player->second, commands);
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
  // The other player's machine would read no command of a datagram in which the repeated ones have no room.
  if (!input || input->Data.size() > InputData::MostCommands - Repeated) return {};
  sender->second.Place = from;
  const bool isHello = input->Data.empty() && input->Flag == 0 && sender->second.Received.Commands.empty();
  Learn(sender->second, input->Data);
  Repeat(sender->second, input->Data);
  ++sender->second.Received.Datagrams;
  const auto found = _players.find(sender->second.Other);
  const Address other = found == _players.end() ? 0 : found->second.Place;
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
    found->second.Unanswered = 0;
    // With a flag the sender's fight is decided. Then the sender has to notice the silence, and stops waiting.
    if (input->Flag == 0 && ++sender->second.Unanswered % AnswerEvery == 0) {
      InputData last;
      Repeat(found->second, last.Data);
      send(from, Encode(last));
    }
  }
  return parcels;
}
