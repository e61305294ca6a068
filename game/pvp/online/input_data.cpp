#include "game/pvp/online/input_data.h"

#include "engine/base/log.h"

namespace {

constexpr std::size_t IdSize = 20, GestureSize = 8;

void Put(std::string& to, std::int32_t value, int bytes) {
  for (int shift = 8 * (bytes - 1); shift >= 0; shift -= 8) to += char(std::uint32_t(value) >> shift);
}

void Put(std::string& to, std::int32_t flag, const std::vector<GestureData>& data) {
  Put(to, flag, 4);
  Put(to, std::int32_t(data.size()), 4);
  for (const GestureData& gesture : data) {
    Put(to, gesture.F, 4);
    Put(to, std::int32_t(gesture.Cmd), 2);
    Put(to, gesture.State, 2);
  }
}

// Removes a whole number from the front and returns it.
std::int32_t Cut(std::string_view& from, std::size_t bytes) {
  std::uint32_t value = 0;
  for (const char byte : from.substr(0, bytes)) value = value << 8 | std::uint8_t(byte);
  from.remove_prefix(bytes);
  return bytes == 2 ? std::int16_t(value) : std::int32_t(value);
}

// Leaves out commands that were cut off; they are sent again. After a malformed one only the flag counts.
bool Read(std::string_view from, std::int32_t& flag, std::vector<GestureData>& data) {
  if (from.size() < 8) return false;
  flag = Cut(from, 4);
  const std::int32_t count = Cut(from, 4);
  if (count < 0 || count > InputData::MostCommands) return Log::Warn("invalid data count: {0}", count), true;
  while (data.size() < std::size_t(count) && from.size() >= GestureSize) {
    GestureData& gesture = data.emplace_back();
    gesture.F = Cut(from, 4);
    gesture.Cmd = CmdType(Cut(from, 2));
    gesture.State = std::int16_t(Cut(from, 2));
    if (gesture.Cmd < CmdType::None || gesture.Cmd > CmdType::Overdrive) return data.clear(), true;
  }
  return true;
}

}  // namespace

std::string Encode(const InputData& data) {
  std::string bytes = data.SocketId;
  bytes.resize(IdSize);
  Put(bytes, data.Flag, data.Data);
  return bytes;
}

std::string Encode(const PingPong& data) {
  std::string bytes;
  Put(bytes, data.Flag, data.Data);
  return bytes;
}

std::string_view SenderOf(std::string_view bytes) {
  const std::string_view id = bytes.substr(0, IdSize);
  return id.substr(0, id.find('\0'));
}

std::optional<InputData> DecodeInput(std::string_view bytes) {
  if (bytes.size() < InputData::HeadSize) return std::nullopt;
  InputData data{.SocketId = std::string(SenderOf(bytes))};
  if (!Read(bytes.substr(IdSize), data.Flag, data.Data)) return std::nullopt;
  return data;
}

std::optional<PingPong> DecodePing(std::string_view bytes) {
  PingPong data;
  if (!Read(bytes, data.Flag, data.Data)) return std::nullopt;
  return data;
}
