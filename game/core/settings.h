// Where the servers are and how the program signs. The settings come encrypted with the program, "environment.json",
// and are opened with a key that lies beside them; nothing else starts before they are read.
#pragma once
#include <filesystem>
#include <stdexcept>
#include <string>

#include "engine/base/record.h"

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
         (std::string, ReviewProtocolHttp, "ReviewProtocolHttp"), (std::string, ReviewServerName, "ReviewServerName"),
         (int, ReviewPortHttp, "ReviewPortHttp"), (std::string, ReviewAppConsumerKey, "ReviewAppConsumerKey"),
         (std::string, ReviewAppConsumerSecret, "ReviewAppConsumerSecret"),
         (std::string, ReviewAbProtocol, "ReviewAbProtocol"), (std::string, ReviewAbServerName, "ReviewAbServerName"),
         (int, ReviewAbPort, "ReviewAbPort"), (std::string, ReviewAbBaseName, "ReviewAbBaseName"),
         (std::string, ReviewMasterDataProtocol, "ReviewMasterDataProtocol"),
         (std::string, ReviewMasterDataServerName, "ReviewMasterDataServerName"),
         (int, ReviewMasterDataPort, "ReviewMasterDataPort"),
         (std::string, ReviewMasterDataBaseName, "ReviewMasterDataBaseName"),
         (std::string, ReviewWebViewProtocol, "ReviewWebViewProtocol"),
         (std::string, ReviewWebViewServerName, "ReviewWebViewServerName"),
         (int, ReviewWebViewPort, "ReviewWebViewPort"), (std::string, ReviewWebViewBaseName, "ReviewWebViewBaseName"),
         (std::string, GoogleStoreUrl, "GoogleStoreUrl"), (std::string, GoogleRewardedAdId, "GoogleRewardedAdId"),
         (std::string, AppleRewardedAdId, "AppleRewardedAdId"), (std::string, PushAppId, "PushAppId"))
};

// What protects the settings file; made once by whoever packs the program.
struct SettingsKey {
  RECORD((std::string, Key, "key"), (std::string, Iv, "iv"))  // Base64
};
SettingsKey NewSettingsKey();
// Writes "environment.json" and "environment.key" into the folder, readable only for this user.
bool WriteSettings(const std::filesystem::path& folder, const EnvironmentSettings& settings, const SettingsKey& key);

struct SettingsError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The settings as the program uses them, and its version. While the review server is used, its twins count.
class UserBuildSettingConst {
 public:
  // Throws SettingsError: which file is missing or damaged.
  void Read(const std::filesystem::path& folder);
  void Apply(EnvironmentSettings settings);
  bool IsReady() const { return !_settings.ServerName.empty(); }

  const EnvironmentSettings& Plain() const { return _settings; }
  const std::string& ProtocolHttp() const { return Twin(_settings.ProtocolHttp, _settings.ReviewProtocolHttp); }
  const std::string& ServerName() const { return Twin(_settings.ServerName, _settings.ReviewServerName); }
  int PortHttp() const { return Twin(_settings.PortHttp, _settings.ReviewPortHttp); }
  const std::string& ApiBaseName() const { return _settings.ApiBaseName; }
  const std::string& AppConsumerKey() const { return Twin(_settings.AppConsumerKey, _settings.ReviewAppConsumerKey); }
  const std::string& AppConsumerSecret() const {
    return Twin(_settings.AppConsumerSecret, _settings.ReviewAppConsumerSecret);
  }
  const std::string& ApplicationStoreURL() const { return _settings.GoogleStoreUrl; }
  std::string GetAssetBundleBaseUrl() const;
  std::string GetMasterDataUrl() const;
  std::string GetWebViewBaseUrl() const;
  std::string GetMatchingServerUrl() const;
  std::string GetBattleShipMatchingServerUrl() const;

  void UseReviewServer() { _review = true; }
  bool IsAppReviewVersion() const { return _review; }

  // False, and nothing changes, when a number is out of range.
  bool SetVersion(int major, int minor, int revision);
  std::string AppVersion() const;

  static constexpr float ServerTimeout = 45;  // seconds

 private:
  template <class T>
  const T& Twin(const T& own, const T& review) const {
    return _review ? review : own;
  }
  EnvironmentSettings _settings;
  bool _review = false;
  int _major = 1, _minor = 0, _revision = 0;
};

// The current App's. Throws SettingsError before they are read.
UserBuildSettingConst& Settings();
