#include "server/secrets.h"

namespace {

struct SigningSecrets {
  RECORD((std::string, AppConsumerKey, "appConsumerKey"), (std::string, AppConsumerSecret, "appConsumerSecret"),
         (std::string, StoreSecret, "storeSecret"))
};
constexpr Kind<SigningSecrets> Signing{"signing"};

SigningSecrets SecretsIn(const EnvironmentSettings& settings) {
  return {settings.AppConsumerKey, settings.AppConsumerSecret, settings.StoreSecret};
}

// The keys that sign requests. Worlds from older servers do not contain them; then they are in the settings.
SigningSecrets FirstSecrets(const EnvironmentSettings& settings, const std::filesystem::path& folder) {
  if (folder.empty() || !HasSettings(folder)) return SecretsIn(settings);
  try {
    SigningSecrets before = SecretsIn(ReadSettings(folder));
    if (before.StoreSecret.empty()) before.StoreSecret = settings.StoreSecret;
    return before;
  } catch (const SettingsError&) {
    throw SettingsError("The settings in " + folder.string() +
                        " are damaged, and the players here need their secrets. Another machine may have a copy of the "
                        "files environment.*; without one, delete them to begin anew.");
  }
}

}  // namespace

EnvironmentSettings WithSecretsOf(World& world, EnvironmentSettings settings, const std::filesystem::path& folder) {
  std::shared_ptr<const SigningSecrets> secrets = world.Read(Signing, "");
  if (!secrets) secrets = world.Add(Signing, "", FirstSecrets(settings, folder));
  settings.AppConsumerKey = secrets->AppConsumerKey;
  settings.AppConsumerSecret = secrets->AppConsumerSecret;
  settings.StoreSecret = secrets->StoreSecret;
  if (!world.Store()) throw SettingsError("What signs the players' requests cannot be stored.");
  if (!folder.empty()) StoreSettings(settings, folder);
  return settings;
}
