// A small HTTP server that can simulate faults.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/net/socket_packet.h"

struct ServerRequest {
  std::string Method, Path;                    // the path without its query
  std::string Url;                             // as the client sent it, without the query
  std::map<std::string, std::string> Headers;  // names in lower case
  std::map<std::string, std::string> Form;     // from the body or the query
  std::string From = {};                       // the client's address
};

struct ServerReply {
  int Status = 200;
  std::string Body;
  std::map<std::string, std::string> Headers = {};
  // Replaces the body where many may ask for the same, so that all unfinished answers share one copy.
  std::shared_ptr<const std::string> Shared = {};
  float Delay = 0;      // seconds before the answer
  bool Lost = false;    // the request is carried out, but the answer is not sent
  int CutAfter = -1;    // closes the connection after so many bytes of the body
  int StallAfter = -1;  // stops sending after so many bytes but keeps the connection

  const std::string& Content() const { return Shared ? *Shared : Body; }
};

using Handler = std::function<ServerReply(const ServerRequest&)>;

// Parses "a=1&b=2".
std::map<std::string, std::string> ReadForm(std::string_view text);

// Handles WebSocket connections.
class SocketHost {
 public:
  virtual ~SocketHost() = default;
  // A client has connected. Send frames into `to`; the server sends the client's frames into the returned line.
  virtual SocketLine Open(const ServerRequest& request, SocketLine to) = 0;
  // Called several times a second, with the real time since the last call.
  virtual void Pass(float seconds) = 0;
};

class HttpServer {
 public:
  // Port 0 picks a free one. `address` is one of this machine's addresses, or "0.0.0.0" for all of them. Handler and
  // host are called on one thread, one request at a time, and never after the destructor.
  HttpServer(int port, Handler handler, SocketHost* host = nullptr, const std::string& address = "127.0.0.1");
  ~HttpServer();
  int Port() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};
