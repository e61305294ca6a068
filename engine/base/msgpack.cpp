#include <bit>
#include <cstring>

#include "engine/base/codec.h"
#include "engine/base/format.h"

namespace wire {
namespace {

// The first byte of a value. Small numbers and short lengths are part of this byte.
enum Code : std::uint8_t {
  FixMap = 0x80,
  FixList = 0x90,
  FixText = 0xa0,
  Nil = 0xc0,
  False = 0xc2,
  True = 0xc3,
  Bytes8 = 0xc4,
  Bytes16 = 0xc5,
  Bytes32 = 0xc6,
  Ext8 = 0xc7,
  Ext16 = 0xc8,
  Ext32 = 0xc9,
  Float = 0xca,
  Double = 0xcb,
  UInt8 = 0xcc,
  UInt64 = 0xcf,
  Int8 = 0xd0,
  Int64 = 0xd3,
  FixExt1 = 0xd4,
  FixExt16 = 0xd8,
  Text8 = 0xd9,
  Text16 = 0xda,
  Text32 = 0xdb,
  List16 = 0xdc,
  List32 = 0xdd,
  Map16 = 0xde,
  Map32 = 0xdf,
  FixNegative = 0xe0,
};

[[noreturn]] void Fail(const char* reason) { throw Damaged{reason}; }

std::int64_t WrittenOut(std::string_view text) {
  std::int64_t number = 0;
  if (!ReadNumber(text, number)) Fail("not a whole number");
  return number;
}

}  // namespace

std::uint64_t MessagePackReader::Number(std::size_t bytes) {
  if (Left() < bytes) Fail("cut off");
  std::uint64_t number = 0;
  while (bytes--) number = number << 8 | *_at++;
  return number;
}

std::string_view MessagePackReader::Bytes(std::size_t count) {
  if (Left() < count) Fail("text longer than the message");
  const auto* start = reinterpret_cast<const char*>(_at);
  _at += count;
  return {start, count};
}

std::size_t MessagePackReader::Count(std::size_t count, std::size_t bytesEach) {
  if (Left() / bytesEach < count) Fail("list longer than the message");
  return count;
}

void MessagePackReader::Spend(std::size_t count, std::size_t size) {
  if (_budget / size < count) Fail("too large");
  _budget -= count * size;
}

bool MessagePackReader::Nil() {
  if (_at == _end || *_at != Code::Nil) return false;
  ++_at;
  return true;
}

bool MessagePackReader::Bool() { return Int() != 0; }

std::int64_t MessagePackReader::Int() {
  const auto code = Number(1);
  if (code < FixMap || code >= FixNegative) return static_cast<std::int8_t>(code);
  if (code >= UInt8 && code <= UInt64) {
    const auto number = Number(1 << (code - UInt8));
    if (number > std::numeric_limits<std::int64_t>::max()) Fail("number out of range");
    return static_cast<std::int64_t>(number);
  }
  if (code == True || code == False) return code == True;
  if (code < Int8 || code > Int64) {
    --_at;
    return WrittenOut(Text());
  }
  const int bits = 8 << (code - Int8);
  return static_cast<std::int64_t>(Number(bits / 8) << (64 - bits)) >> (64 - bits);
}

double MessagePackReader::Real() {
  if (_at != _end && *_at == Float) return std::bit_cast<float>(static_cast<std::uint32_t>((++_at, Number(4))));
  if (_at != _end && *_at == Double) return std::bit_cast<double>((++_at, Number(8)));
  return static_cast<double>(Int());
}

std::string_view MessagePackReader::Text() {
  const auto code = Number(1);
  if (code >= FixText && code < Code::Nil) return Bytes(code - FixText);
  if (code < Text8 || code > Text32) Fail("not a text");
  return Bytes(Number(1 << (code - Text8)));
}

std::size_t MessagePackReader::List() {
  const auto code = Number(1);
  if (code >= FixList && code < FixText) return Count(code - FixList, 1);
  if (code != List16 && code != List32) Fail("not a list");
  return Count(Number(code == List16 ? 2 : 4), 1);
}

std::size_t MessagePackReader::Map() {
  const auto code = Number(1);
  if (code >= FixMap && code < FixList) return Count(code - FixMap, 2);
  if (code != Map16 && code != Map32) Fail("not a map");
  return Count(Number(code == Map16 ? 2 : 4), 2);
}

std::string_view MessagePackReader::Raw() {
  const auto* start = _at;
  Skip();
  return {reinterpret_cast<const char*>(start), static_cast<std::size_t>(_at - start)};
}

void MessagePackReader::Skip() {
  // For the codes from Nil to Text32: the size of the length field, and the number of bytes that follow in any case.
  struct Size {
    std::uint8_t Length, Rest;
  };
  static constexpr Size sizes[] = {{0, 0}, {0, 0}, {0, 0}, {0, 0}, {1, 0},  {2, 0}, {4, 0}, {1, 1}, {2, 1}, {4, 1},
                                   {0, 4}, {0, 8}, {0, 1}, {0, 2}, {0, 4},  {0, 8}, {0, 1}, {0, 2}, {0, 4}, {0, 8},
                                   {0, 2}, {0, 3}, {0, 5}, {0, 9}, {0, 17}, {1, 0}, {2, 0}, {4, 0}};
  const Level level(*this);
  if (_at == _end) Fail("cut off");
  const auto code = *_at;
  if (code < FixMap || code >= FixNegative) {
    ++_at;
  } else if (code < FixList || code >= Map16) {
    for (auto count = 2 * Map(); count > 0; --count) Skip();
  } else if (code < FixText || code >= List16) {
    for (auto count = List(); count > 0; --count) Skip();
  } else if (code < Code::Nil) {
    Text();
  } else {
    ++_at;
    const auto [length, rest] = sizes[code - Code::Nil];
    Bytes(Number(length));
    Bytes(rest);
  }
}

void MessagePackWriter::Head(int code, std::uint64_t value, std::size_t bytes) {
  Bytes += static_cast<char>(code);
  while (bytes--) Bytes += static_cast<char>(value >> 8 * bytes);
}

void MessagePackWriter::Nil() { Head(Code::Nil, 0, 0); }
void MessagePackWriter::Bool(bool value) { Head(value ? True : False, 0, 0); }
void MessagePackWriter::Real(float value) { Head(Float, std::bit_cast<std::uint32_t>(value), 4); }
void MessagePackWriter::Real(double value) { Head(Double, std::bit_cast<std::uint64_t>(value), 8); }

void MessagePackWriter::Int(std::int64_t value) {
  if (value >= -32 && value < 128) return Head(static_cast<std::uint8_t>(value), 0, 0);
  const bool negative = value < 0;
  for (int size = 0; size < 4; ++size) {
    const int bits = 8 << size;
    if (size < 3 && value >> (negative ? bits - 1 : bits) != (negative ? -1 : 0)) continue;
    return Head((negative ? Int8 : UInt8) + size, static_cast<std::uint64_t>(value), bits / 8);
  }
}

void MessagePackWriter::Text(std::string_view value) {
  const auto size = value.size();
  if (size < 32) {
    Head(FixText + size, 0, 0);
  } else if (size < 0x100) {
    Head(Text8, size, 1);
  } else if (size < 0x10000) {
    Head(Text16, size, 2);
  } else {
    Head(Text32, size, 4);
  }
  Bytes += value;
}

void MessagePackWriter::List(std::size_t count) {
  if (count < 16) return Head(FixList + count, 0, 0);
  count < 0x10000 ? Head(List16, count, 2) : Head(List32, count, 4);
}

void MessagePackWriter::Map(std::size_t count) {
  if (count < 16) return Head(FixMap + count, 0, 0);
  count < 0x10000 ? Head(Map16, count, 2) : Head(Map32, count, 4);
}

}  // namespace wire
