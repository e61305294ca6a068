#pragma once

#include <iosfwd>
#include <iterator>

#include "engine/base/codec.h"
#include "engine/base/each.h"

// A record is data that is stored or sent, one line a member: type, name, key.
//
//   struct UserCreditModel {
//     RECORD((int, Unused, "unused"), (std::string, RecoveryDate, "recoveryDate"))
//     int Used = 0;  // not sent
//   };
//   struct NameResponse : UserResponse { RECORD_OF(UserResponse, (std::string, UserName, "userName")) };
//
// A member is a bool, number, enumeration, text or record, or a std::vector, std::map (of texts), std::optional, Apart
// or std::shared_ptr of these. A nil and a missing key read as 0, false or empty; where that differs from "absent", the
// member is optional. Unknown keys are skipped. The functions below take lists of records as well as single ones, and
// wire::Undecoded keeps a value as it came.

template <class T>
std::string ToMessagePack(const T& value) {
  wire::Out out;
  wire::Write(out, value);
  return std::move(out.Bytes);
}

// Nothing, and a line in the log, when the message is damaged or does not fit the record.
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

// For people: one line with the members that hold something.
template <class T>
std::string Dump(const T& value) {
  return wire::WriteDump(wire::CodecOf<T>, &value);
}

// Brings a held record up to date: copies every optional member that is present in the news. What a present pointer
// points to is copied into the held object, which stays the same for all who know it. Other members are left alone.
template <wire::Record T>
void Take(T& held, const T& news) {
  wire::TakeRecord(wire::FieldsOf<T>(), &held, &news);
}

// Copies what is sent, and leaves alone what the holder has noted beside it.
template <wire::Record T>
void CopySent(T& held, const T& news) {
  wire::CopyRecord(wire::FieldsOf<T>(), &held, &news);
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
