#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/heap_optional.h"

// How the members of records are read and written, chosen by their types. Other files include record.h, not this one.
namespace wire {

// Why a message cannot be decoded. Thrown while reading and caught inside this namespace.
struct Damaged {
  const char* Reason;
};

// Deeper nesting is refused: a hostile message could overflow the stack.
inline constexpr int DeepestLevel = 64;

// Reads MessagePack straight from its bytes. It is safe with hostile input: it never reads past the end, limits the
// nesting, and limits the memory that a message can ask for.
class MessagePackReader {
 public:
  explicit MessagePackReader(std::string_view bytes)
      : _at(reinterpret_cast<const std::uint8_t*>(bytes.data())), _end(_at + bytes.size()) {}

  bool Nil();  // consumes a nil, if one comes next
  // Servers mix types: a bool may arrive as a number, a number as a bool or as text.
  bool Bool();
  std::int64_t Int();
  double Real();
  std::string_view Text();
  std::size_t List();
  std::size_t Map();
  std::string_view Raw();  // the bytes of one whole value, undecoded
  void Skip();

  void Spend(std::size_t count, std::size_t size);

  class Level {
   public:
    explicit Level(MessagePackReader& in) : _in(in) {
      if (++_in._depth > DeepestLevel) throw Damaged{"nested too deeply"};
    }
    ~Level() { --_in._depth; }
    Level(const Level&) = delete;

   private:
    MessagePackReader& _in;
  };

  std::string_view Member;     // the key that is being read, for the log line when it fails
  bool LeavesMisfits = false;  // a member that cannot be read stays empty, and the others are read

 private:
  std::size_t Left() const { return _end - _at; }
  std::uint64_t Number(std::size_t bytes);
  std::string_view Bytes(std::size_t count);
  std::size_t Count(std::size_t count, std::size_t bytesEach);

  const std::uint8_t* _at;
  const std::uint8_t* _end;
  std::size_t _budget = 256 << 20;
  int _depth = 0;
};

class MessagePackWriter {
 public:
  void Nil();
  void Bool(bool value);
  void Int(std::int64_t value);
  void Real(float value);
  void Real(double value);
  void Text(std::string_view value);
  void List(std::size_t count);
  void Map(std::size_t count);

  std::string Bytes;

 private:
  void Head(int code, std::uint64_t value, std::size_t bytes);
};

// A value that stays in MessagePack, to be decoded later.
struct RawValue {
  std::string MessagePack = "\xc0";
  bool operator==(const RawValue&) const = default;
};

struct Codec {
  void (*Read)(MessagePackReader&, void* value);
  void (*Write)(MessagePackWriter&, const void* value);
  bool (*Equal)(const void* a, const void* b);
  void (*Merge)(void* held, const void* news);
  void (*Copy)(void* held, const void* news);
};

struct Field {
  std::string_view Key;
  std::size_t Offset;
  const Codec* Type;
};

// The members of one record. Those of its base are linked, not copied.
struct Fields {
  const Field* First;
  std::size_t Count;
  const Fields& (*Base)() = nullptr;
};

void ReadRecord(MessagePackReader&, const Fields&, void* record);
void WriteRecord(MessagePackWriter&, const Fields&, const void* record);
bool EqualRecords(const Fields&, const void* a, const void* b);
void MergeRecord(const Fields&, void* held, const void* news);
void CopyRecord(const Fields&, void* held, const void* news);
void CopyChanges(const Fields&, void* to, const void* before, const void* now);

template <class T>
concept Record = requires { typename T::IsRecord; };

// The members of a record. For a large record, declare `extern template const wire::Fields& wire::FieldsOf<X>();` below
// it, so that only one file compiles its table.
template <class T>
const Fields& FieldsOf() {
  return T::template MembersOf<T>();
}

template <class T, template <class...> class Family>
inline constexpr bool Is = false;
template <class... Ts, template <class...> class Family>
inline constexpr bool Is<Family<Ts...>, Family> = true;

template <class T>
concept List = Is<T, std::vector>;
template <class T>
concept Dictionary = Is<T, std::map>;
template <class T>
concept Optional = Is<T, std::optional> || Is<T, HeapOptional>;
template <class T>
concept Pointer = Is<T, std::shared_ptr>;

template <class T>
void Read(MessagePackReader& in, T& value) {
  if constexpr (Record<T>) {
    ReadRecord(in, FieldsOf<T>(), &value);
  } else if constexpr (Optional<T> || Pointer<T>) {
    value.reset();
    if (in.Nil()) return;
    if constexpr (Optional<T>) {
      Read(in, value.emplace());
    } else {
      in.Spend(1, sizeof(typename T::element_type));
      value = std::make_shared<typename T::element_type>();
      Read(in, *value);
    }
  } else if constexpr (List<T>) {
    value.clear();
    if (in.Nil()) return;
    const MessagePackReader::Level level(in);
    std::size_t count = in.List();
    in.Spend(count, sizeof(typename T::value_type));
    value.reserve(count);
    while (count--) {
      if (in.Nil()) continue;  // nil entries are skipped
      Read(in, value.emplace_back());
    }
  } else if constexpr (Dictionary<T>) {
    value.clear();
    if (in.Nil()) return;
    const MessagePackReader::Level level(in);
    std::size_t count = in.Map();
    in.Spend(count, sizeof(typename T::value_type));
    while (count--) {
      std::string key(in.Text());
      Read(in, value[std::move(key)]);
    }
  } else if constexpr (std::same_as<T, RawValue>) {
    value.MessagePack = in.Raw();
  } else if constexpr (std::same_as<T, std::string>) {
    value = in.Nil() ? std::string_view() : in.Text();
  } else if constexpr (std::same_as<T, bool>) {
    value = !in.Nil() && in.Bool();
  } else if constexpr (std::floating_point<T>) {
    value = in.Nil() ? T{} : static_cast<T>(in.Real());
  } else if constexpr (std::is_enum_v<T>) {
    std::underlying_type_t<T> number;
    Read(in, number);
    value = static_cast<T>(number);
  } else {
    const std::int64_t number = in.Nil() ? 0 : in.Int();
    if (!std::in_range<T>(number)) throw Damaged{"number out of range"};
    value = static_cast<T>(number);
  }
}

template <class T>
void Write(MessagePackWriter& out, const T& value) {
  if constexpr (Record<T>) {
    WriteRecord(out, FieldsOf<T>(), &value);
  } else if constexpr (Optional<T> || Pointer<T>) {
    value ? Write(out, *value) : out.Nil();
  } else if constexpr (List<T>) {
    out.List(value.size());
    for (const auto& item : value) Write(out, item);
  } else if constexpr (Dictionary<T>) {
    out.Map(value.size());
    for (const auto& [key, item] : value) {
      out.Text(key);
      Write(out, item);
    }
  } else if constexpr (std::same_as<T, RawValue>) {
    out.Bytes += value.MessagePack;
  } else if constexpr (std::same_as<T, std::string>) {
    out.Text(value);
  } else if constexpr (std::same_as<T, bool>) {
    out.Bool(value);
  } else if constexpr (std::floating_point<T>) {
    out.Real(value);
  } else {
    out.Int(static_cast<std::int64_t>(value));
  }
}

// Pointers are equal when the values behind them are.
template <class T>
bool Equal(const T& a, const T& b) {
  if constexpr (Record<T>) {
    return EqualRecords(FieldsOf<T>(), &a, &b);
  } else if constexpr (Optional<T> || Pointer<T>) {
    return a && b ? Equal(*a, *b) : !a && !b;
  } else if constexpr (List<T>) {
    if (a.size() != b.size()) return false;
    for (std::size_t i = 0; i < a.size(); ++i) {
      if (!Equal(a[i], b[i])) return false;
    }
    return true;
  } else {
    return a == b;
  }
}

template <class T>
void Merge(T& held, const T& news) {
  if constexpr (Optional<T>) {
    if (news) held = news;
  } else if constexpr (Pointer<T>) {
    if (news && held) {
      *held = *news;
    } else if (news) {
      held = news;
    }
  }
}

template <class T>
inline constexpr Codec CodecOf{
    [](MessagePackReader& in, void* value) { Read(in, *static_cast<T*>(value)); },
    [](MessagePackWriter& out, const void* value) { Write(out, *static_cast<const T*>(value)); },
    [](const void* a, const void* b) { return Equal(*static_cast<const T*>(a), *static_cast<const T*>(b)); },
    [](void* held, const void* news) { Merge(*static_cast<T*>(held), *static_cast<const T*>(news)); },
    [](void* held, const void* news) { *static_cast<T*>(held) = *static_cast<const T*>(news); },
};

// With `leavesMisfits` for what an earlier version of the program may have stored: a member that had another type then
// stays empty, and the others are read.
bool ReadMessagePack(std::string_view bytes, const Codec&, void* value, bool leavesMisfits = false);
bool ReadJson(std::string_view text, const Codec&, void* value);
std::string WriteJson(const Codec&, const void* value);
std::string WriteDump(const Codec&, const void* value);

}  // namespace wire
