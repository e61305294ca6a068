// A small HTTP server for one machine. It can misbehave on purpose.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct ServerRequest {
  std::string Method, Path;                    // the path without its query
  std::string Url;                             // as the client wrote it, without the query
  std::map<std::string, std::string> Headers;  // names in small letters
  std::map<std::string, std::string> Form;     // of the body or the query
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

class HttpServer {
 public:
  // Listens on this machine only. Port 0 takes a free one. The handler is called on one thread, one request at a time,
  // and never again once the server has gone.
  HttpServer(int port, Handler handler);
  ~HttpServer();
  int Port() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};
