// Simulates a full disk while it exists: no file can grow above `most` bytes. Works for every user and on every file
// system.
#pragma once
#include <sys/resource.h>

#include <csignal>

class FullDisk {
 public:
  explicit FullDisk(rlim_t most = 0) {
    getrlimit(RLIMIT_FSIZE, &_before);
    const rlimit full{.rlim_cur = most, .rlim_max = _before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
  }
  FullDisk(const FullDisk&) = delete;
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &_before);
    std::signal(SIGXFSZ, _signal);
  }

 private:
  void (*const _signal)(int) = std::signal(SIGXFSZ, SIG_IGN);
  rlimit _before{};
};
