#include "game/core/push_notification_manager.h"

#include "engine/device/device.h"
#include "engine/device/store.h"
#include "engine/scene/app.h"
#include "game/core/settings.h"

void PushNotificationManager::Initialize() {
  _deviceId = App::Get<PushService>().DeviceId(Settings().Plain().PushAppId);
  if (!_deviceId.empty()) App::Get<SaveStore>().SetText("set", "ES_DeviceTokenSet");
}
