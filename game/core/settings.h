// The addresses of the servers, and the keys that sign requests. The program reads them first, from the encrypted file
// "environment.json" and the key file beside it.
#pragma once
#include <filesystem>
#include <stdexcept>
#include <string>

#include "engine/base/record.h"

// "ReviewX" replaces X while the program talks to the review server.
struct EnvironmentSettings {
  RECORD((std::string, ProtocolHttp, "ProtocolHttp"), (std::string, ServerName, "ServerName"),
         (int, PortHttp, "PortHttp"), (std::string, ApiBaseName, "ApiBaseName"),
         (std::string, AppConsumerKey, "AppConsumerKey"), (std::string, AppConsumerSecret, "AppConsumerSecret"),
         (std::string, MatchingServerProtocol, "MatchingServerProtocol"),
         (std::string, MatchingServerName, "MatchingServerName"), (int, MatchingServerPort, "MatchingServerPort"),
         (std::string, BattleShipMatchingServerName, "BattleShipMatchingServerName"),
         (int, BattleShipServerPort, "BattleShipServerPort"), (std::string, AbProtocol, "AbProtocol"),
         (std::string, AbServerName, "AbServerName"), (int, AbPort, "AbPort"), (std::string, AbBaseName, "AbBaseName"),
         (std::string, MasterDataProtocol, "MasterDataProtocol"),
         (std::string, MasterDataServerName, "MasterDataServerName"), (int, MasterDataPort, "MasterDataPort"),
         (std::string, MasterDataBaseName, "MasterDataBaseName"), (std::string, WebViewProtocol, "WebViewProtocol"),
         (std::string, WebViewServerName, "WebViewServerName"), (int, WebViewPort, "WebViewPort"),
         (std::string, WebViewBaseName, "WebViewBaseName"), (bool, Log, "Log"),
         (std::optional<std::string>, ReviewProtocolHttp, "ReviewProtocolHttp"),
         (std::optional<std::string>, ReviewServerName, "ReviewServerName"),
         (std::optional<int>, ReviewPortHttp, "ReviewPortHttp"),
         (std::optional<std::string>, ReviewAppConsumerKey, "ReviewAppConsumerKey"),
         (std::optional<std::string>, ReviewAppConsumerSecret, "ReviewAppConsumerSecret"),
         (std::optional<std::string>, ReviewAbProtocol, "ReviewAbProtocol"),
         (std::optional<std::string>, ReviewAbServerName, "ReviewAbServerName"),
         (std::optional<int>, ReviewAbPort, "ReviewAbPort"),
         (std::optional<std::string>, ReviewAbBaseName, "ReviewAbBaseName"),
         (std::optional<std::string>, ReviewMasterDataProtocol, "ReviewMasterDataProtocol"),
         (std::optional<std::string>, ReviewMasterDataServerName, "ReviewMasterDataServerName"),
         (std::optional<int>, ReviewMasterDataPort, "ReviewMasterDataPort"),
         (std::optional<std::string>, ReviewMasterDataBaseName, "ReviewMasterDataBaseName"),
         (std::optional<std::string>, ReviewWebViewProtocol, "ReviewWebViewProtocol"),
         (std::optional<std::string>, ReviewWebViewServerName, "ReviewWebViewServerName"),
         (std::optional<int>, ReviewWebViewPort, "ReviewWebViewPort"),
         (std::optional<std::string>, ReviewWebViewBaseName, "ReviewWebViewBaseName"),
         (std::string, GoogleStoreUrl, "GoogleStoreUrl"), (std::string, GoogleRewardedAdId, "GoogleRewardedAdId"),
         (std::string, AppleRewardedAdId, "AppleRewardedAdId"), (std::string, PushAppId, "PushAppId"),
         (std::string, TutorialCompleteEvent, "TutorialCompleteEvent"), (std::string, PurchaseEvent, "PurchaseEvent"),
         (std::string, StoreSecret, "StoreSecret"))  // signs receipts
};

struct SettingsError : std::runtime_error {
  using std::runtime_error::runtime_error;
};
bool HasSettings(const std::filesystem::path& folder);
// Throws SettingsError: which file is missing or damaged.
EnvironmentSettings ReadSettings(const std::filesystem::path& folder);
// Writes "environment.json" and a new key into the folder, readable only for this user. Throws when it cannot.
void StoreSettings(const EnvironmentSettings& settings, const std::filesystem::path& folder);

// The settings as the program uses them, and its version.
class UserBuildSettingConst {
 public:
  void Read(const std::filesystem::path& folder) { Apply(ReadSettings(folder)); }
  void Apply(EnvironmentSettings settings);
  bool IsReady() const { return !_settings.ServerName.empty(); }

  const EnvironmentSettings& Plain() const { return _settings; }
  const std::string& ProtocolHttp() const { return _settings.ProtocolHttp; }
  const std::string& ServerName() const { return _settings.ServerName; }
  int PortHttp() const { return _settings.PortHttp; }
  const std::string& ApiBaseName() const { return _settings.ApiBaseName; }
  const std::string& AppConsumerKey() const { return _settings.AppConsumerKey; }
  const std::string& AppConsumerSecret() const { return _settings.AppConsumerSecret; }
  const std::string& ApplicationStoreURL() const { return _settings.GoogleStoreUrl; }
  std::string GetAssetBundleBaseUrl() const;
  std::string GetMasterDataUrl() const;
  std::string GetWebViewBaseUrl() const;
  std::string GetMatchingServerUrl() const;
  std::string GetBattleShipMatchingServerUrl() const;

  void UseReviewServer();  // until the program ends
  bool IsAppReviewVersion() const { return _review; }

  // False, and nothing changes, when a number is out of range.
  bool SetVersion(int major, int minor, int revision);
  std::string AppVersion() const;

  static constexpr float ServerTimeout = 45;  // seconds
  static constexpr float SilentTimeout = 10;  // of calls in the background

 private:
  EnvironmentSettings _settings;
  bool _review = false;
  int _major = 1, _minor = 0, _revision = 0;
};

// The current App's. Throws SettingsError before they are read.
UserBuildSettingConst& Settings();
