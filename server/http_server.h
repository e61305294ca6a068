// A small HTTP server for one machine. It can misbehave on purpose.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

struct ServerRequest {
  std::string Method, Path;                 // the path without its query
  std::string Url;                          // as the client wrote it
  std::map<std::string, std::string> Headers;  // names in small letters
  std::map<std::string, std::string> Form;     // of the body or the query
};

struct ServerReply {
  int Status = 200;
  std::string Body;
  std::map<std::string, std::string> Headers;
  float Delay = 0;      // seconds before it answers
  int CutAfter = -1;    // so many bytes of the body, then the line is dead
  bool Lost = false;    // the request was carried out, but the answer never arrives
};

using Handler = std::function<ServerReply(const ServerRequest&)>;

// Reads the fields of "a=1&b=2".
std::map<std::string, std::string> ReadForm(std::string_view text);

class HttpServer {
 public:
  // Listens on this machine only. Port 0 takes a free one. The handler is called from several threads.
  HttpServer(int port, Handler handler);
  ~HttpServer();
  int Port() const;

  struct Inside;

 private:
  std::shared_ptr<Inside> _inside;
};
