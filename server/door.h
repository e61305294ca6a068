// Connects a client to a server in the same process.
#pragma once
#include "engine/net/http.h"
#include "engine/net/socket_client.h"
#include "server/http_server.h"

// Calls the handler instead of the network. Simulated faults work as over HTTP:
//   App::Get<HttpDoor>().Ask = DoorTo(handler);
std::function<HttpDoor::Answer(const HttpRequest&)> DoorTo(Handler handler);

// The same for WebSockets:
//   App::Get<SocketDoor>().Open = DoorTo(host);
std::function<SocketLine(const HttpRequest&, SocketLine)> DoorTo(SocketHost& host);
