// The messages between the machines of two players in a match, and their bytes.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/fight/fighter.h"

// A player's command for one step of the battle.
struct GestureData {
  std::int32_t F = 0;  // the step, from 1
  CmdType Cmd = CmdType::None;
  std::int16_t State = 0;  // 1: the battle is being fought
  bool operator==(const GestureData&) const = default;
};

// A datagram. One without commands is a hello, which tells the relay the sender's address.
struct InputData {
  static constexpr std::size_t HeadSize = 28;
  static constexpr std::int32_t MostCommands = 128;
  std::string SocketId;  // of the sender's room connection
  std::int32_t Flag = 0;
  std::vector<GestureData> Data;
  bool operator==(const InputData&) const = default;
};

// Sent over the room's connection once a second. It brings the commands of lost datagrams.
struct PingPong {
  enum : std::int32_t { Ping = 1, Pong = 2 };
  std::int32_t Flag = Ping;
  std::vector<GestureData> Data;
  bool operator==(const PingPong&) const = default;
};

std::string Encode(const InputData& data);
std::string Encode(const PingPong& data);
// The socket id at the front of a datagram, without reading the rest.
std::string_view SenderOf(std::string_view bytes);
// Nothing for malformed bytes.
std::optional<InputData> DecodeInput(std::string_view bytes);
std::optional<PingPong> DecodePing(std::string_view bytes);
