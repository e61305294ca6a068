// Datagrams to one host and back. They may get lost, arrive twice or in another order. No call blocks.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

class UDPClient {
 public:
  static constexpr std::size_t PacketSize = 1400;  // the largest datagram

  virtual ~UDPClient() = default;
  virtual void Send(std::string data) = 0;
  virtual std::optional<std::string> Receive() = 0;  // the oldest one that is waiting
  virtual double Silence() const = 0;                // seconds since the last one arrived
};

// Sends and receives on a thread of its own, which also looks the host up. An unreachable host is silent.
std::unique_ptr<UDPClient> ConnectUdp(const std::string& host, int port);

// Replaces the network when it has a function, for a relay in the client's own process.
struct InProcessDatagrams {
  std::function<std::unique_ptr<UDPClient>(const std::string& host, int port)> Open;
};
