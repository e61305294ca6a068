#include "game/core/local_notifications.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/device/store.h"
#include "game/core/server_timer.h"

namespace {

struct Written : Notifications {
  std::string Now;
  void Schedule(const std::string& text, std::chrono::seconds fromNow) override {
    Now += text + std::to_string(fromNow.count()) + " ";
  }
  void CancelAll() override { Now.clear(); }
};

TEST(LocalNotifications, ReachTheDeviceWhileTheGameIsInTheBackground) {
  App app({.Draws = false, .ByHand = true});  // seconds are counted
  App::Scope scope(app);
  const auto device = std::make_shared<Written>();
  app.Provide<Notifications>(device);
  App::Get<ServerTimer>().SetServerTime("20240110120000");
  auto& reminders = App::Get<LocalNotificationManager>();
  reminders.RegisterCreditMax(60);
  reminders.RegisterCreditMax(90);  // the last call counts
  reminders.RegisterTrainingFinish(1, "20240110120030");
  reminders.RegisterTrainingFinish(2, "20240110120040");
  reminders.RegisterTrainingFinish(3, "20240110120000");  // over already
  reminders.UnregisterTrainingFinish(2);
  EXPECT_EQ(device->Now, "");

  app.Minimised().Raise(true);
  EXPECT_EQ(device->Now, "クレジットが全回復したよ！90 修行完了！30 ");
  app.Minimised().Raise(false);
  EXPECT_EQ(device->Now, "");

  reminders.SetNotificationFlag(LocalNotificationType::CreditMax, false);
  EXPECT_EQ(App::Get<SaveStore>().GetText("ES_LocalNotification"), R"({"flags":"TrainingFinish"})");
  reminders.EndTasks();
  reminders.Reset();
  reminders.RegisterTrainingFinish(4, "20240110120030");  // for another account
  LocalNotificationManager atTheNextStart;
  atTheNextStart.RegisterCreditMax(90);
  app.Minimised().Raise(true);
  EXPECT_EQ(device->Now, "修行完了！30 ");
}

}  // namespace
