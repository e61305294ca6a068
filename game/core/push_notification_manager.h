// Messages of the game's makers.
#pragma once
#include <string>

class PushNotificationManager {
 public:
  // At every start: the service may have given this device another id.
  void Initialize();
  const std::string& GetDeviceId() const { return _deviceId; }  // empty: no message will come

 private:
  std::string _deviceId;
};
