#include "game/net/headers.h"

#include "engine/device/machine.h"
#include "game/core/settings.h"

std::vector<std::pair<std::string, std::string>> ClientHeaders(const std::string& masterVersion) {
  return {{"X-ORBEL-APP-VERSION", Settings().AppVersion()},
          {"X-ORBEL-APP-PLATFORM", "ANDROID"},
          {"X-ORBEL-MASTER-PLATFORM", masterVersion},
          {"WHICH-ANDROID", "android"}};
}

std::string UserAgent() {
  static const Machine machine = ThisMachine();
  return machine.System + " " + machine.Version + " " + machine.Model;
}
