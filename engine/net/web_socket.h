// A WebSocket connection with its own thread.
#pragma once
#include "engine/net/http.h"
#include "engine/net/socket_packet.h"

// Connects with this request. Calls `back` on the socket's thread for each received frame and for the end.
SocketLine OpenWebSocket(const HttpRequest& request, SocketLine back);
