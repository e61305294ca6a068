// The server in the client's own process.
#pragma once
#include "engine/net/http.h"
#include "server/http_server.h"

// Calls the handler in place of the network, with the same requests and the same mishaps:
//   App::Get<HttpDoor>().Ask = DoorTo(handler);
std::function<HttpDoor::Answer(const HttpRequest&)> DoorTo(Handler handler);
