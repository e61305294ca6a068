#pragma once

#include <iosfwd>
#include <iterator>

#include "engine/base/codec.h"
#include "engine/base/each.h"

// A record is data that is stored or sent. Each member is one line: type, name, key.
//
//   struct UserCreditModel {
//     RECORD((int, Unused, "unused"), (std::string, RecoveryDate, "recoveryDate"))
//     int Used = 0;  // not sent
//   };
//   struct NameResponse : UserResponse { RECORD_OF(UserResponse, (std::string, UserName, "userName")) };
//
// A member is a bool, number, enumeration, string or record, or a std::vector, std::map (with string keys),
// std::optional, HeapOptional or std::shared_ptr of these. A missing key or a nil reads as 0, false or empty. Use an
// optional member where "absent" means something else. Unknown keys are skipped. The functions below also take lists of
// records. wire::RawValue keeps a value undecoded.

template <class T>
std::string ToMessagePack(const T& value) {
  wire::MessagePackWriter out;
  wire::Write(out, value);
  return std::move(out.Bytes);
}

// Nothing, and a line in the log, when the message is damaged or does not match the record.
template <class T>
std::optional<T> FromMessagePack(std::string_view bytes) {
  std::optional<T> value(std::in_place);
  if (!wire::ReadMessagePack(bytes, wire::CodecOf<T>, &*value)) value.reset();
  return value;
}

template <class T>
std::string ToJson(const T& value) {
  return wire::WriteJson(wire::CodecOf<T>, &value);
}

template <class T>
std::optional<T> FromJson(std::string_view text) {
  std::optional<T> value(std::in_place);
  if (!wire::ReadJson(text, wire::CodecOf<T>, &*value)) value.reset();
  return value;
}

// One line for logs and tests. Empty members are left out.
template <class T>
std::string Dump(const T& value) {
  return wire::WriteDump(wire::CodecOf<T>, &value);
}

// Updates a record with the optional members that are present in `news`. The content of a present pointer is copied
// into the held object, so that other pointers to that object stay valid. All other members keep their values.
template <wire::Record T>
void Merge(T& held, const T& news) {
  wire::MergeRecord(wire::FieldsOf<T>(), &held, &news);
}

// Copies the members that are sent. Members outside RECORD keep their values.
template <wire::Record T>
void CopySent(T& held, const T& news) {
  wire::CopyRecord(wire::FieldsOf<T>(), &held, &news);
}

// Copies the members in which `now` differs from `before`.
template <wire::Record T>
void CopyChanges(T& to, const T& before, const T& now) {
  wire::CopyChanges(wire::FieldsOf<T>(), &to, &before, &now);
}

template <wire::Record T>
std::ostream& operator<<(std::ostream& out, const T& value) {
  return out << Dump(value);
}

#define RECORD(...) RECORD_MEMBERS(nullptr, __VA_ARGS__)
#define RECORD_OF(Base, ...) RECORD_MEMBERS(&wire::FieldsOf<Base>, __VA_ARGS__)

#define RECORD_MEMBERS(base, ...)                                                           \
  EACH(RECORD_PUT, RECORD_DECLARE, __VA_ARGS__)                                             \
  template <class Self>                                                                     \
  bool operator==(this const Self& a, const std::type_identity_t<Self>& b) {                \
    return wire::Equal(a, b);                                                               \
  }                                                                                         \
  using IsRecord = void;                                                                    \
  template <class Self>                                                                     \
  static const wire::Fields& MembersOf() {                                                  \
    static_assert(!std::is_polymorphic_v<Self>, "the base of a record lies at its start");  \
    static constexpr wire::Field list[] = {EACH(RECORD_PUT, RECORD_DESCRIBE, __VA_ARGS__)}; \
    static constexpr wire::Fields fields{list, std::size(list), base};                      \
    return fields;                                                                          \
  }
#define RECORD_PUT(macro, member) macro member
#define RECORD_DECLARE(type, name, key) type name{};
#define RECORD_DESCRIBE(type, name, key) {key, offsetof(Self, name), &wire::CodecOf<decltype(Self::name)>},
