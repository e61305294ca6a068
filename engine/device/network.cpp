#include "engine/device/network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

// Any address but the machine's own will do: the server tells soon enough whether the rest of the way is open.
bool Network::IsReachable() const {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return true;  // nobody knows better
  bool isReachable = false;
  for (const ifaddrs* one = all; one; one = one->ifa_next) {
    const bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    const int family = one->ifa_addr ? one->ifa_addr->sa_family : AF_UNSPEC;
    isReachable |= isUp && (family == AF_INET || family == AF_INET6);
  }
  freeifaddrs(all);
  return isReachable;
}
