// Reminders for the time in which the game is in the background: the credits are full, a training is over. They are
// collected here, and passed to the device when the window is minimised.
#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/base/date.h"
#include "engine/scene/app.h"

enum class LocalNotificationType : int { None = 0, CreditMax = 1, TrainingFinish = 2, Default = 3 };

class LocalNotificationManager : public Manager {
 public:
  LocalNotificationManager();

  // Whether the player wants reminders of this kind. Remembered on this device.
  void SetNotificationFlag(LocalNotificationType type, bool isOn);

  void RegisterCreditMax(int secondsToMax);
  void RegisterTrainingFinish(int trainingAreaId, std::string_view completeDate);
  void UnregisterTrainingFinish(int trainingAreaId) { _reserved.erase({TrainingFinish, trainingAreaId}); }

  void RegisterAllToDevice();  // those that the player wants, if their time has not passed
  void UnregisterFromDevice();
  void Reset() override { _reserved.clear(); }

 private:
  using enum LocalNotificationType;
  struct Reminder {
    std::string Message;
    DateTime FireTime;
  };
  bool IsOn(LocalNotificationType type) const { return (_wanted & int(type)) == int(type); }
  std::map<std::pair<LocalNotificationType, int>, Reminder> _reserved;  // by kind and id
  int _wanted;
};
