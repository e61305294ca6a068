#include "engine/base/json.h"

#include <nlohmann/json.hpp>

#include "engine/base/codec.h"
#include "engine/base/log.h"

// JSON is converted to and from MessagePack, so that records need only one codec.

namespace wire {
namespace {

using Json = nlohmann::ordered_json;

Json ToTree(const Codec& type, const void* value) {
  MessagePackWriter out;
  type.Write(out, value);
  return Json::from_msgpack(out.Bytes);
}

std::string Text(const Json& tree) { return tree.dump(-1, ' ', false, Json::error_handler_t::replace); }

bool HoldsSomething(const Json& value) {
  return !value.is_null() && !(value.is_structured() && value.empty()) && value != "" && value != 0 && value != false;
}

Json WithoutEmpty(const Json& value) {
  if (!value.is_structured()) return value;
  Json result(value.type());
  for (const auto& [key, item] : value.items()) {
    Json inner = WithoutEmpty(item);
    if (value.is_array()) {
      result.push_back(std::move(inner));
    } else if (HoldsSomething(inner)) {
      result[key] = std::move(inner);
    }
  }
  return result;
}

}  // namespace

bool ReadJson(std::string_view text, const Codec& type, void* value) {
  bool deep = false;
  const auto stopDeep = [&](int depth, Json::parse_event_t, Json&) { return !(deep = deep || depth > DeepestLevel); };
  const Json tree = Json::parse(text, stopDeep, false);
  if (tree.is_discarded() || deep) {
    Log::Error("{0} bytes are no valid JSON", text.size());
    return false;
  }
  std::string bytes;
  Json::to_msgpack(tree, bytes);
  return ReadMessagePack(bytes, type, value);
}

std::string WriteJson(const Codec& type, const void* value) { return Text(ToTree(type, value)); }

std::string WriteDump(const Codec& type, const void* value) { return Text(WithoutEmpty(ToTree(type, value))); }

}  // namespace wire

std::string InAscii(std::string_view json) { return nlohmann::ordered_json::parse(json).dump(-1, ' ', true); }
