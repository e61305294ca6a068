#include "engine/base/record.h"

#include "engine/base/log.h"

namespace wire {
namespace {

void* At(void* record, const Field& field) { return static_cast<std::byte*>(record) + field.Offset; }
const void* At(const void* record, const Field& field) { return static_cast<const std::byte*>(record) + field.Offset; }

template <class Function>
void ForEach(const Fields& fields, Function function) {
  for (std::size_t i = 0; i < fields.Count; ++i) function(fields.First[i]);
  if (fields.Base) ForEach(fields.Base(), function);
}

// The field after the last match. The search starts here, since most messages have the keys in our order.
struct Place {
  const Fields* Part;
  std::size_t Index = 0;

  const Field* Here() {
    while (Index == Part->Count) {
      if (!Part->Base) return nullptr;
      *this = {&Part->Base()};
    }
    return &Part->First[Index];
  }
};

const Field* Find(const Fields& fields, std::string_view key, Place& next) {
  const Field* field = next.Here();
  if (!field || field->Key != key) {
    Place place{&fields};
    while ((field = place.Here()) && field->Key != key) ++place.Index;
    if (!field) return nullptr;
    next = place;
  }
  ++next.Index;
  return field;
}

void ReadMember(MessagePackReader& in, const Field& field, void* value) {
  in.Member = field.Key;
  if (!in.LeavesMisfits) return field.Type->Read(in, value);
  MessagePackReader part(in.Raw()), nothing("\xc0");
  part.LeavesMisfits = true;
  try {
    field.Type->Read(part, value);
  } catch (const Damaged& damaged) {
    Log::Error("\"{0}\" was stored in another form and is left empty: {1}", field.Key, damaged.Reason);
    field.Type->Read(nothing, value);
  }
}

}  // namespace

void ReadRecord(MessagePackReader& in, const Fields& fields, void* record) {
  if (in.Nil()) return;
  const MessagePackReader::Level level(in);
  Place next{&fields};
  for (auto count = in.Map(); count > 0; --count) {
    if (in.Nil()) {  // a nil as key: its value is skipped
      in.Skip();
    } else if (const Field* field = Find(fields, in.Text(), next)) {
      ReadMember(in, *field, At(record, *field));
    } else {
      in.Skip();
    }
  }
}

void WriteRecord(MessagePackWriter& out, const Fields& fields, const void* record) {
  std::size_t count = 0;
  for (auto* part = &fields; part; part = part->Base ? &part->Base() : nullptr) count += part->Count;
  out.Map(count);
  ForEach(fields, [&](const Field& field) {
    out.Text(field.Key);
    field.Type->Write(out, At(record, field));
  });
}

bool EqualRecords(const Fields& fields, const void* a, const void* b) {
  for (std::size_t i = 0; i < fields.Count; ++i) {
    const Field& field = fields.First[i];
    if (!field.Type->Equal(At(a, field), At(b, field))) return false;
  }
  return !fields.Base || EqualRecords(fields.Base(), a, b);
}

void MergeRecord(const Fields& fields, void* held, const void* news) {
  ForEach(fields, [&](const Field& field) { field.Type->Merge(At(held, field), At(news, field)); });
}

void CopyRecord(const Fields& fields, void* held, const void* news) {
  ForEach(fields, [&](const Field& field) { field.Type->Copy(At(held, field), At(news, field)); });
}

void CopyChanges(const Fields& fields, void* to, const void* before, const void* now) {
  ForEach(fields, [&](const Field& field) {
    if (!field.Type->Equal(At(before, field), At(now, field))) field.Type->Copy(At(to, field), At(now, field));
  });
}

bool ReadMessagePack(std::string_view bytes, const Codec& type, void* value, bool leavesMisfits) {
  MessagePackReader in(bytes);
  in.LeavesMisfits = leavesMisfits;
  try {
    type.Read(in, value);
    return true;
  } catch (const Damaged& damaged) {
    Log::Error("A message of {0} bytes gives no value: {1}, near \"{2}\"", bytes.size(), damaged.Reason, in.Member);
    return false;
  }
}

}  // namespace wire
