// Datagrams to one host and back. They may get lost, come twice or in another order; nothing here ever waits.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

class UDPClient {
 public:
  static constexpr std::size_t PacketSize = 1400;  // the most that one carries

  virtual ~UDPClient() = default;
  virtual void Send(std::string data) = 0;
  virtual std::optional<std::string> Receive() = 0;  // the oldest that has come
  virtual double Silence() const = 0;                // seconds since the last one came
};

// A line with a thread of its own, which also looks the host up. Who can't be reached is silent.
std::unique_ptr<UDPClient> ConnectUdp(const std::string& host, int port);

// Opens lines in place of the network when it has a function: to a relay in the client's own process.
struct InProcessDatagrams {
  std::function<std::unique_ptr<UDPClient>(const std::string& host, int port)> Open;
};
