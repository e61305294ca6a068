// A small HTTP server for one machine. It can misbehave on purpose.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/net/socket_packet.h"

struct ServerRequest {
  std::string Method, Path;                    // the path without its query
  std::string Url;                             // as the client wrote it, without the query
  std::map<std::string, std::string> Headers;  // names in small letters
  std::map<std::string, std::string> Form;     // of the body or the query
  std::string From = {};                       // the address of the machine that asks
};

struct ServerReply {
  int Status = 200;
  std::string Body;
  std::map<std::string, std::string> Headers;
  float Delay = 0;      // seconds before it answers
  bool Lost = false;    // the request was carried out, but the answer never arrives
  int CutAfter = -1;    // so many bytes of the body, then the line is dead
  int StallAfter = -1;  // so many bytes of the body, then nothing more
};

using Handler = std::function<ServerReply(const ServerRequest&)>;

// Reads the fields of "a=1&b=2".
std::map<std::string, std::string> ReadForm(std::string_view text);

// Whom those visit who stay connected, over a WebSocket.
class SocketHost {
 public:
  virtual ~SocketHost() = default;
  // Somebody has come with this request: `to` leads to them, and they are given the way back.
  virtual SocketLine Open(const ServerRequest& request, SocketLine to) = 0;
  virtual void Pass(float seconds) = 0;  // time passes, several times a second
};

class HttpServer {
 public:
  // Listens on this machine only, unless it is `open`. Port 0 takes a free one. Handler and host are called on one
  // thread, one request at a time, and never again once the server has gone.
  HttpServer(int port, Handler handler, SocketHost* host = nullptr, bool isOpen = false);
  ~HttpServer();
  int Port() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};
