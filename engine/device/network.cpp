#include "engine/device/network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

// True when any interface besides loopback has an address. Whether the server can be reached shows in the next call.
bool Network::IsReachable() const {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return true;  // unknown, so the call is tried
  bool isReachable = false;
  for (const ifaddrs* one = all; one; one = one->ifa_next) {
    const bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    const int family = one->ifa_addr ? one->ifa_addr->sa_family : AF_UNSPEC;
    isReachable |= isUp && (family == AF_INET || family == AF_INET6);
  }
  freeifaddrs(all);
  return isReachable;
}
