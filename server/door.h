// The server in the client's own process.
#pragma once
#include "engine/net/http.h"
#include "engine/net/socket_client.h"
#include "server/http_server.h"

// Calls the handler in place of the network, with the same requests and the same mishaps:
//   App::Get<HttpDoor>().Ask = DoorTo(handler);
std::function<HttpDoor::Answer(const HttpRequest&)> DoorTo(Handler handler);

// The same for those who stay connected:
//   App::Get<SocketDoor>().Open = DoorTo(host);
std::function<SocketLine(const HttpRequest&, SocketLine)> DoorTo(SocketHost& host);
