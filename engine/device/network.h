// Whether this machine has a way to others. App::Get finds it; a test Provides its own.
#pragma once

class Network {
 public:
  virtual ~Network() = default;
  virtual bool IsReachable() const;
};
