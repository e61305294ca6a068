// Whether this machine has a network connection. Tests replace it with App::Provide.
#pragma once

class Network {
 public:
  virtual ~Network() = default;
  virtual bool IsReachable() const;
};
