#include "game/title/title_manager.h"

#include "engine/base/format.h"
#include "engine/device/random.h"
#include "game/core/settings.h"
#include "game/net/api_client.h"
#include "game/net/base_data_model.h"
#include "game/title/inquiry_errors.h"

namespace {
constexpr Call<BaseDataModel> GetAppVersion{"title", "appVersion/get", {}, Unsigned};
constexpr Call<BaseDataModel> SendEmail{"title", "sendEmail", TitleErrors, Unsigned, Caller::MustArrive};
constexpr Call<BaseDataModel> UpdateMaintenance{"title", "maintenance/update", {}, Unsigned | Quiet | Parallel};
}  // namespace

Task<bool> TitleManager::CheckAppVersion() {
  const auto answer = co_await Send(GetAppVersion);
  if (answer && answer->AppVersion) {
    const AppVersionResponseModel& version = *answer->AppVersion;
    Settings().SetVersion(version.Major, version.Minor, version.Revision);
  }
  co_return bool(answer);
}

Task<> TitleManager::CheckMaintenance() { co_await Send(UpdateMaintenance); }

Task<bool> TitleManager::RequestSendEmail(std::string subject, std::string address, std::string text) {
  co_return bool(co_await Send(SendEmail, {{"subject", subject}, {"email_address", address}, {"text", text}}));
}

int GetTitleVoiceCharacterIdAtRandom(const TitleModel& title) {
  std::string list = title.VoiceSoundEventSuffixes;
  std::erase_if(list, [](char letter) { return letter == '[' || letter == ']' || letter == '"'; });
  std::vector<int> ids;
  for (const std::string& id : Split(list, ',')) ids.push_back(std::atoi(id.c_str()));
  return PickAtRandom(ids);
}
