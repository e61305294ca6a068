// Connects the relay to a UDP port of this machine.
#pragma once
#include <memory>

#include "engine/net/udp.h"
#include "server/online/relay.h"

class UdpRelay {
 public:
  // Port 0 picks a free one. `isOpen`: accepts datagrams from other machines, too.
  UdpRelay(int port, Relay& relay, bool isOpen = false);
  ~UdpRelay();
  int Port() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};

// Connects clients to a relay in their own process. Delays follow the client's clock:
//   App::Get<InProcessDatagrams>().Open = LinesTo(relay);
std::function<std::unique_ptr<UDPClient>(const std::string&, int)> LinesTo(Relay& relay);
