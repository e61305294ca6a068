#include "game/title/show/system_popups.h"

#include "engine/base/format.h"
#include "engine/device/device.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/gui/popup_samples.h"
#include "game/title/show/inquiry_popups.h"

namespace {

constexpr const char* Emergency =
    "現在、緊急メンテナンス作業を実施しております\n\n詳細な状況は、確認でき次第\n公式Twitterなどで、追ってお知らせしま"
    "す。\n\n"
    "お客様にはご迷惑をおかけしますが、\nご理解とご協力のほどお願いいたします。";
constexpr const char* Unlimited =
    "現在、メンテナンス作業を実施しております\n\n※メンテナンス時間は\n状況により延長となる場合がございます。\n\n"
    "お客様にはご迷惑をおかけしますが、\nご理解とご協力のほどお願いいたします。\n\n詳細は公式Twitterをご確認ください。";
constexpr const char* Limited =
    "現在、メンテナンス作業を実施しております\n\n期間　{0}"
    "\n\n※メンテナンス時間は\n状況により変更となる場合がございます。\n\n"
    "お客様にはご迷惑をおかけしますが、\nご理解とご協力のほどお願いいたします。\n\n詳細は公式Twitterをご確認ください。";

}  // namespace

std::string MaintenanceText(const MaintenanceModel& model) {
  const auto date = [](const std::string& text) {
    return FormatDate(App::Get<ServerTimer>().Parse(text), "yyyy年MM月dd日 HH:mm");
  };
  const bool begins = !model.FromDate.empty(), ends = !model.ToDate.empty();
  if (model.Level == ApplicationEnum::MaintenanceLevel::Emergency) return Emergency;
  if (!begins && !ends) return Unlimited;
  if (!ends) return date(model.FromDate) + " 〜 現在未定";
  return Format(Limited, (begins ? date(model.FromDate) : "") + " 〜 " + date(model.ToDate));
}

void MaintenancePopup::Created() {
  Options = {.KeepsDisplay = true, .TapCloses = false};
  reloadButton.OnClick([this] { Close(); });
}

void MaintenancePopup::Fill(MaintenanceModel model) {
  const bool isEmergency = model.Level == ApplicationEnum::MaintenanceLevel::Emergency;
  title.Set(isEmergency ? "ただいま緊急メンテナンス中です" : "ただいまメンテナンス中です");
  maintenance.Set(MaintenanceText(model));
}

void AppVersionPopup::Created() {
  Options = {.KeepsDisplay = true, .TapCloses = false};
  toStore.OnClick([] { App::Get<Browser>().Open(Settings().ApplicationStoreURL()); });
}

void ConnectionErrorPopup::Created() {
  Options.TapCloses = false;
  retryButton.OnClick([this] { Reply(true); });
  rebootButton.OnClick([this] { Reply(false); });
}

void AccountBanPopup::Created() {
  Options = {.KeepsDisplay = true, .TapCloses = false};
  button.OnClick([] { return Open<InquiryPopup>(InquiryType::Report); });
}

extern constexpr PopupSamples SystemSamples = {
    {"MaintenancePopup",
     [](PopupManager& by) {
       by.Run(by.Open<MaintenancePopup>(MaintenanceModel{.FromDate = "20260401100000", .ToDate = "20260401150000"}));
     }},
    Sample<AppVersionPopup>,
    Sample<ConnectionErrorPopup>,
    Sample<AccountBanPopup>};
