#include "engine/device/store.h"

#include <cerrno>
#include <charconv>
#include <cstring>
#include <stdexcept>

#include "engine/base/counted.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/record.h"
#include "engine/scene/app.h"

namespace {

using Values = std::map<std::string, std::string>;

constexpr std::size_t MostCredentials = 4096;  // bytes that the credentials of one account may take

std::filesystem::path CopyOf(const std::filesystem::path& file) { return file.string() + ".whole"; }

// Nothing when the file is missing or damaged. A damaged file is kept: its data may be recoverable.
std::optional<Values> Load(const std::filesystem::path& file) {
  std::error_code error;
  if (!std::filesystem::exists(file, error) && !error) return std::nullopt;
  const auto content = ReadFile(file);
  if (!content) {
    throw std::runtime_error(Format("{0} cannot be read: {1}. What was played on this device is in there, and stays.",
                                    file.string(), std::string(strerror(errno))));
  }
  auto values = FromMessagePack<Values>(*content);
  if (values) return values;
  const std::filesystem::path aside = NameAside(file);
  std::filesystem::rename(file, aside);
  Log::Error("The file {0} is damaged. It was set aside as {1}, and its copy is used if there is one.",
             file.filename().string(), aside.filename().string());
  return std::nullopt;
}

}  // namespace

Store::Store(std::string file) {
  const std::filesystem::path& folder = App::Current().Options().Data;
  if (folder.empty()) return;
  _path = folder / file;
  auto values = Load(_path);
  if (!values) values = Load(CopyOf(_path));
  if (values) _values = std::move(*values);
}

std::optional<std::string> Store::Find(const std::string& key) const {
  const auto found = _values.find(key);
  return found == _values.end() ? std::nullopt : std::optional(found->second);
}

std::string Store::GetText(const std::string& key, std::string otherwise) const {
  return Find(key).value_or(otherwise);
}

int Store::GetInt(const std::string& key, int otherwise) const {
  ReadNumber(GetText(key), otherwise);
  return otherwise;
}

float Store::GetFloat(const std::string& key, float otherwise) const {
  ReadNumber(GetText(key), otherwise);
  return otherwise;
}

std::vector<std::string> Store::GetList(const std::string& key) const {
  const auto text = Find(key);
  return text ? FromMessagePack<std::vector<std::string>>(*text).value_or(std::vector<std::string>())
              : std::vector<std::string>();
}

bool Store::SetText(const std::string& key, std::string value) {
  const auto [held, isNew] = _values.try_emplace(key);
  if (isNew || held->second != value) _saved = false;
  held->second = std::move(value);
  return Save();
}

bool Store::SetFloat(const std::string& key, float value) {
  char text[32];
  return SetText(key, {text, std::to_chars(text, text + sizeof text, value).ptr});
}

bool Store::SetList(const std::string& key, const std::vector<std::string>& list) {
  return SetText(key, ToMessagePack(list));
}

bool Store::Delete(const std::string& key) {
  if (_values.erase(key) > 0) _saved = false;
  return Save();
}

bool Store::DeleteAll(std::string_view start) {
  if (std::erase_if(_values, [&](const auto& value) { return value.first.starts_with(start); }) > 0) _saved = false;
  return Save();
}

bool Store::Clear() {
  _values.clear();
  _saved = false;
  return Save();
}

bool Store::Together(const std::function<void()>& changes) {
  {
    const Counted together(_together);
    changes();
  }
  return Save();
}

// When writing fails, the new values still count until the program ends.
bool Store::Save() {
  if (_saved || _together > 0 || _path.empty()) return true;
  const std::string content = ToMessagePack(_values);
  _saved = WriteFile(_path, content, Readers::OnlyMe);
  if (_saved) WriteFile(CopyOf(_path), content, Readers::OnlyMe);  // on a full disk the copy before it stays
  return _saved;
}

bool Store::HasRoom() const {
  if (_path.empty()) return true;
  const std::filesystem::path trial = _path.string() + HalfWritten;
  std::error_code error;
  const bool hasRoom = WriteFile(trial, ToMessagePack(_values) + std::string(MostCredentials, ' '), Readers::OnlyMe);
  std::filesystem::remove(trial, error);
  return hasRoom;
}
