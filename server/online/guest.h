// A player who is connected. The signature of the first request tells who it is.
#pragma once
#include <memory>

#include "engine/net/socket_packet.h"

struct Guest {
  std::string Id;  // of the connection, 20 letters
  std::string UserCd;
  SocketLine To = {};
  SocketReader Reader = {};

  void Tell(const SocketEvent& event) const {
    for (SocketFrame& frame : Write(event)) To.Send(std::move(frame));
  }
};
using GuestPtr = std::shared_ptr<Guest>;
