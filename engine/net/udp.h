// Datagrams to and from one host. They may get lost, arrive twice or in another order. No call blocks.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

class UDPClient {
 public:
  static constexpr std::size_t PacketSize = 1400;  // bytes that one datagram carries at most

  virtual ~UDPClient() = default;
  virtual void Send(std::string data) = 0;
  virtual std::optional<std::string> Receive() = 0;  // the oldest that was received and not read yet
  virtual double Silence() const = 0;                // seconds since the last datagram
};

// Opens a line with its own thread, which also resolves the host's name. An unreachable host is the same as a silent
// one.
std::unique_ptr<UDPClient> ConnectUdp(const std::string& host, int port);

// When set, opens lines instead of the network: to a relay in the client's own process.
struct InProcessDatagrams {
  std::function<std::unique_ptr<UDPClient>(const std::string& host, int port)> Open;
};
