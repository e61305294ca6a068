#include "game/gui/open_url_utils.h"

#include "engine/device/device.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/master/title_rows.h"

std::string OpenUrlUtils::GetURL(SettingEnums::UserUrlSettingType type) {
  const UrlSettingsModel* row = UrlSettingsMap.Find(type);
  if (!row) row = UrlSettingsMap.Find(SettingEnums::UserUrlSettingType::OFFICIAL_PAGE);
  if (!row) return "";
  // The game's own site is where its server is.
  return row->Url.empty() || row->Url.contains("://") ? row->Url
                                                      : Settings().GetWebViewBaseUrl() + row->Url + "/index.html";
}

void OpenUrlUtils::OpenURL(SettingEnums::UserUrlSettingType type) { OpenURL(GetURL(type), false); }

void OpenUrlUtils::OpenURL(std::string url, bool isAddTimeStamp) {
  if (url.empty()) return;
  if (isAddTimeStamp) url += (url.contains('?') ? "&t=" : "?t=") + App::Get<ServerTimer>().ToString();
  App::Get<Browser>().Open(url);
}
