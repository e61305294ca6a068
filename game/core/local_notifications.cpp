#include "game/core/local_notifications.h"

#include <algorithm>

#include "engine/base/record.h"
#include "engine/device/device.h"
#include "engine/device/store.h"
#include "game/core/save_store_utils.h"
#include "game/core/server_timer.h"

using SaveStoreKeyConst::ES_LocalNotification;

namespace {

struct Stored {
  RECORD((std::string, Flags, "flags"))
};
constexpr std::string_view FlagNames[] = {"None", "CreditMax", "TrainingFinish", "Default"};

// All kinds are wanted until the player says otherwise.
int ReadFlags(const std::string& json) {
  const auto stored = json.empty() ? std::nullopt : FromJson<Stored>(json);
  const auto name = std::ranges::find(FlagNames, stored ? stored->Flags : FlagNames[3]);
  return name == std::end(FlagNames) ? int(LocalNotificationType::Default) : int(name - FlagNames);
}

}  // namespace

LocalNotificationManager::LocalNotificationManager()
    : _wanted(ReadFlags(App::Get<SaveStore>().GetText(ES_LocalNotification))) {
  App::Current().Minimised().Listen(
      this, [this](bool isMinimised) { isMinimised ? RegisterAllToDevice() : UnregisterFromDevice(); });
}

void LocalNotificationManager::SetNotificationFlag(LocalNotificationType type, bool isOn) {
  const int wanted = isOn ? _wanted | int(type) : _wanted & ~int(type);
  if (wanted == _wanted) return;
  _wanted = wanted;
  App::Get<SaveStore>().SetText(ES_LocalNotification, ToJson(Stored{std::string(FlagNames[wanted])}));
}

void LocalNotificationManager::RegisterCreditMax(int secondsToMax) {
  const DateTime full = App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::seconds(secondsToMax);
  _reserved[{CreditMax, 0}] = {"クレジットが全回復したよ！", full};
}

void LocalNotificationManager::RegisterTrainingFinish(int trainingAreaId, std::string_view completeDate) {
  _reserved[{TrainingFinish, trainingAreaId}] = {"修行完了！", App::Get<ServerTimer>().Parse(completeDate)};
}

void LocalNotificationManager::RegisterAllToDevice() {
  const DateTime now = App::Get<ServerTimer>().GetServerTimeNow();
  for (const auto& [kind, reminder] : _reserved) {
    if (!IsOn(kind.first) || reminder.FireTime <= now) continue;
    App::Get<Notifications>().Schedule(reminder.Message,
                                       std::chrono::duration_cast<std::chrono::seconds>(reminder.FireTime - now));
  }
}

void LocalNotificationManager::UnregisterFromDevice() { App::Get<Notifications>().CancelAll(); }
