// The relay at a port of this machine.
#pragma once
#include <memory>

#include "engine/net/udp.h"
#include "server/online/relay.h"

class UdpRelay {
 public:
  // Port 0 takes a free one. `open`: other machines may come, too.
  UdpRelay(int port, Relay& relay, bool isOpen = false);
  ~UdpRelay();
  int Port() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};

// Lines to a relay in the client's own process, on the client's clock:
//   App::Get<InProcessDatagrams>().Open = LinesTo(relay);
std::function<std::unique_ptr<UDPClient>(const std::string&, int)> LinesTo(Relay& relay);
