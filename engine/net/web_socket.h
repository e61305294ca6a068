// WebSockets for the client, on a thread of their own.
#pragma once
#include "engine/net/http.h"
#include "engine/net/socket_packet.h"

// Connects with this request. Calls `back` on that thread for each frame and at the end.
SocketLine OpenWebSocket(const HttpRequest& request, SocketLine back);
