// A WebSocket, carried by a thread of its own.
#pragma once
#include "engine/net/http.h"
#include "engine/net/socket_packet.h"

// Connects with this request. What arrives, and the end, is told to `back` on that thread.
SocketLine OpenWebSocket(const HttpRequest& request, SocketLine back);
