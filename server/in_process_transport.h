// Connects a client to a server in the same process.
#pragma once
#include "engine/net/http.h"
#include "engine/net/socket_client.h"
#include "server/http_server.h"

// Calls the handler instead of the network. Simulated faults work as over HTTP:
//   App::Get<InProcessHttp>().Ask = TransportTo(handler);
std::function<InProcessHttp::Answer(const HttpRequest&)> TransportTo(Handler handler);

// The same for WebSockets:
//   App::Get<InProcessSockets>().Open = TransportTo(host);
std::function<SocketLine(const HttpRequest&, SocketLine)> TransportTo(SocketHost& host);
