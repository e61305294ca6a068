// Pages outside the game, opened in the browser: the official site, social media, the store.
#pragma once
#include <string>

#include "game/enums/setting_enums.h"

namespace OpenUrlUtils {

// The link that the master data have for it, else the official page, else nothing.
std::string GetURL(SettingEnums::UserUrlSettingType type);
void OpenURL(SettingEnums::UserUrlSettingType type);
// With the server's time at its end, no copy of an older page is shown.
void OpenURL(std::string url, bool isAddTimeStamp);

}  // namespace OpenUrlUtils
