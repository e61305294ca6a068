// A WebSocket, carried by a thread of its own.
#pragma once
#include "engine/net/socket_packet.h"

// Connects to "http://host:port/path". What arrives, and the end, is told to `back` on that thread.
SocketLine OpenWebSocket(const std::string& url, SocketLine back);
