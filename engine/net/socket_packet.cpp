#include "engine/net/socket_packet.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/base/log.h"

using Json = nlohmann::json;

namespace {

constexpr int MostAttachments = 8, MostDepth = 64;

// Null when the text is not JSON or is nested too deeply.
Json Parse(std::string_view text) {
  bool isDeep = false;
  const auto look = [&](int depth, Json::parse_event_t, Json&) { return !(isDeep = isDeep || depth > MostDepth); };
  Json tree = Json::parse(text, look, false);
  return isDeep || tree.is_discarded() ? Json() : tree;
}

std::string Dump(const Json& tree) { return tree.dump(-1, ' ', false, Json::error_handler_t::replace); }

// Reads the number at the start of the text, and removes it there.
int Number(std::string_view& text) {
  int number = 0;
  const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
  text.remove_prefix(std::size_t(read.ptr - text.data()));
  return number;
}

std::string IdIn(std::string_view text) {
  const Json facts = Parse(text);
  const auto id = facts.is_object() ? facts.find("sid") : facts.end();
  return id != facts.end() && id->is_string() ? id->get<std::string>() : "";
}

}  // namespace

std::optional<std::string> SocketEvent::Text(std::size_t argument) const {
  const Json value = argument < Arguments.size() ? Parse(Arguments[argument]) : Json();
  if (value.is_string()) return value.get<std::string>();
  return value.is_number_integer() ? std::optional(Dump(value)) : std::nullopt;
}

SocketEvent WithBytes(std::string name, std::string bytes, std::optional<std::string> text) {
  SocketEvent event{
      .Name = std::move(name), .Arguments = {R"({"_placeholder":true,"num":0})"}, .Bytes = std::move(bytes)};
  if (text) event.Arguments.push_back(Dump(Json(*text)));
  return event;
}

std::vector<SocketFrame> Write(const SocketEvent& event) {
  std::string text = (event.Bytes ? "451-[" : "42[") + Dump(Json(event.Name));
  for (const std::string& argument : event.Arguments) text += "," + argument;
  std::vector<SocketFrame> frames = {{text + "]"}};
  if (event.Bytes) frames.push_back({*event.Bytes, true});
  return frames;
}

SocketMessage SocketReader::Read(const SocketFrame& frame) {
  using enum SocketMessage::Kind;
  if (frame.IsBinary) {
    if (_missing == 0) return {};
    if (!_half.Bytes) _half.Bytes = frame.Data;
    return --_missing == 0 ? SocketMessage{.Is = Event, .Payload = std::exchange(_half, {})} : SocketMessage();
  }
  _missing = 0;  // drops an event whose attachments never came
  _half = {};
  std::string_view text = frame.Data;
  const char kind = text.empty() ? ' ' : text.front();
  text.remove_prefix(std::min<std::size_t>(text.size(), 1));
  if (kind == '0') return {.Is = Open, .Id = IdIn(text)};
  if (kind == '1') return {.Is = Closed};
  if (kind == '2') return {.Is = Ping};
  if (kind == '3') return {.Is = Pong};
  const char packet = kind != '4' || text.empty() ? ' ' : text.front();
  text.remove_prefix(std::min<std::size_t>(text.size(), 1));
  if (packet == '0') return {.Is = Joined, .Id = IdIn(text)};
  if (packet == '1') return {.Is = Closed};
  int attachments = 0;
  if (packet == '5') {
    attachments = Number(text);
    if (attachments < 1 || attachments > MostAttachments || !text.starts_with('-')) return {};
    text.remove_prefix(1);
  } else if (packet != '2') {
    return {};
  }
  Number(text);  // skips the id with which the sender would match an acknowledgement
  const Json list = Parse(text);
  if (!list.is_array() || list.empty() || !list.front().is_string()) return {};
  SocketEvent event{.Name = list.front().get<std::string>()};
  for (std::size_t i = 1; i < list.size(); ++i) event.Arguments.push_back(Dump(list[i]));
  if (attachments == 0) return {.Is = Event, .Payload = std::move(event)};
  _half = std::move(event);
  _missing = attachments;
  return {};
}
