#include "engine/base/boot_time.h"

#include <ctime>

double SecondsSinceBoot() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}
