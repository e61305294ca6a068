#include "game/core/settings.h"

#include <algorithm>
#include <ctime>

#include "engine/base/crypto.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/device/random.h"
#include "engine/scene/app.h"

namespace {

constexpr const char* SettingsFile = "environment.json";
constexpr const char* KeyFile = "environment.key";

struct Envelope {  // "tag:time:Base64"
  RECORD((std::string, Data, "data"))
};

struct Secret {
  RECORD((std::string, Key, "key"), (std::string, Iv, "iv"))  // Base64
};

std::string Url(const std::string& protocol, const std::string& host, int port, const std::string& path) {
  return Format("{0}{1}:{2}/{3}", protocol, host, port, path);
}

std::string ReadOr(const std::filesystem::path& file) {
  const auto content = ReadFile(file);
  if (!content) throw SettingsError("The settings " + file.string() + " are missing. ./play makes them.");
  return *content;
}

void WriteOwn(const std::filesystem::path& file, const std::string& content) {
  if (!WriteFile(file, content, Readers::OnlyMe)) throw SettingsError(file.string() + " cannot be written.");
}

std::string ThirdPart(std::string_view data) {
  for (int i = 0; i < 2; ++i) data.remove_prefix(std::min(data.find(':') + 1, data.size()));
  return std::string(data.substr(0, data.find(':')));
}

}  // namespace

bool HasSettings(const std::filesystem::path& folder) { return std::filesystem::exists(folder / SettingsFile); }

EnvironmentSettings ReadSettings(const std::filesystem::path& folder) {
  const auto envelope = FromJson<Envelope>(ReadOr(folder / SettingsFile));
  const auto key = FromJson<Secret>(ReadOr(folder / KeyFile));
  const auto cipher = envelope ? FromBase64(ThirdPart(envelope->Data)) : std::nullopt;
  const auto secret = key ? FromBase64(key->Key) : std::nullopt, iv = key ? FromBase64(key->Iv) : std::nullopt;
  const auto plain = cipher && secret && iv ? AesDecrypt(*cipher, *secret, *iv) : std::nullopt;
  const auto settings = plain ? FromJson<EnvironmentSettings>(*plain) : std::nullopt;
  if (!settings || settings->ServerName.empty()) {
    throw SettingsError("The settings in " + folder.string() +
                        " are damaged, or their key is another one's. The server writes them anew when it "
                        "starts; on another machine, copy them again.");
  }
  return *settings;
}

void StoreSettings(const EnvironmentSettings& settings, const std::filesystem::path& folder) {
  const std::string key = RandomBytes(32), iv = RandomBytes(16);
  const std::string cipher = AesEncrypt(ToJson(settings), key, iv);
  const Envelope envelope{.Data = Format("local:{0}:{1}", std::int64_t(std::time(nullptr)), ToBase64(cipher))};
  WriteOwn(folder / KeyFile, ToJson(Secret{.Key = ToBase64(key), .Iv = ToBase64(iv)}));
  WriteOwn(folder / SettingsFile, ToJson(envelope));
}

void UserBuildSettingConst::Apply(EnvironmentSettings settings) {
  _settings = std::move(settings);
  if (!_settings.Log) Log::SetLevel(Log::Level::Off);
  Log::Info("The server is {0}, version {1}.", _settings.ServerName, AppVersion());
}

std::string UserBuildSettingConst::GetAssetBundleBaseUrl() const {
  return Url(_settings.AbProtocol, _settings.AbServerName, _settings.AbPort, _settings.AbBaseName);
}

std::string UserBuildSettingConst::GetMasterDataUrl() const {
  return Url(_settings.MasterDataProtocol, _settings.MasterDataServerName, _settings.MasterDataPort,
             _settings.MasterDataBaseName);
}

std::string UserBuildSettingConst::GetWebViewBaseUrl() const {
  return Url(_settings.WebViewProtocol, _settings.WebViewServerName, _settings.WebViewPort, _settings.WebViewBaseName);
}

std::string UserBuildSettingConst::GetMatchingServerUrl() const {
  return Format("{0}{1}:{2}", _settings.MatchingServerProtocol, _settings.MatchingServerName,
                _settings.MatchingServerPort);
}

std::string UserBuildSettingConst::GetBattleShipMatchingServerUrl() const {
  return Format("{0}{1}:{2}", _settings.MatchingServerProtocol, _settings.BattleShipMatchingServerName,
                _settings.BattleShipServerPort);
}

void UserBuildSettingConst::UseReviewServer() {
  constexpr std::string_view mark = "Review";
  const std::string nothing[] = {wire::RawValue().MessagePack, ToMessagePack(std::string()), ToMessagePack(0)};
  _review = true;
  const auto members = *FromMessagePack<std::map<std::string, wire::RawValue>>(ToMessagePack(_settings));
  auto reviewed = members;
  for (const auto& [name, value] : members) {
    const bool isGiven = std::ranges::find(nothing, value.MessagePack) == std::end(nothing);
    if (isGiven && name.starts_with(mark)) reviewed[name.substr(mark.size())] = value;
  }
  _settings = *FromMessagePack<EnvironmentSettings>(ToMessagePack(reviewed));
}

bool UserBuildSettingConst::SetVersion(int major, int minor, int revision) {
  const bool good = major >= 0 && major <= 99 && minor >= 0 && minor <= 999 && revision >= 0 && revision <= 999;
  if (!good) {
    Log::Error("{0}.{1}.{2} is no version: 0.0.0 to 99.999.999", major, minor, revision);
    return false;
  }
  _major = major;
  _minor = minor;
  _revision = revision;
  return true;
}

std::string UserBuildSettingConst::AppVersion() const { return Format("{0}.{1}.{2}", _major, _minor, _revision); }

UserBuildSettingConst& Settings() {
  auto& settings = App::Get<UserBuildSettingConst>();
  if (!settings.IsReady()) throw SettingsError("External settings not yet received. Panic.");
  return settings;
}
