#include "game/net/headers.h"

#include "game/core/settings.h"

std::vector<std::pair<std::string, std::string>> ClientHeaders(const std::string& masterVersion) {
  return {{"X-ORBEL-APP-VERSION", Settings().AppVersion()},
          {"X-ORBEL-APP-PLATFORM", "ANDROID"},
          {"X-ORBEL-MASTER-PLATFORM", masterVersion},
          {"WHICH-ANDROID", "android"},
          {"user-agent", "Linux PC"}};
}
