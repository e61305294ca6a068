// Connects the relay to a UDP port of this machine.
#pragma once
#include <memory>

#include "engine/net/udp.h"
#include "server/online/relay.h"

class UdpRelay {
 public:
  // Port 0 takes a free one. `address` is one of this machine's addresses, or "0.0.0.0" for all of them.
  UdpRelay(int port, Relay& relay, const std::string& address = "127.0.0.1");
  ~UdpRelay();
  int Port() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};

// Connects clients to a relay in their own process. Delays follow the client's clock:
//   App::Get<InProcessDatagrams>().Open = LinesTo(relay);
std::function<std::unique_ptr<UDPClient>(const std::string&, int)> LinesTo(Relay& relay);
