#include "server/http_server.h"

#include <algorithm>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <list>
#include <map>
#include <sstream>
#include <thread>

#include "engine/base/boot_time.h"
#include "engine/base/crypto.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/net/web_socket_line.h"

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;
using boost::system::error_code;

namespace {

ServerRequest Convert(const http::request<http::string_body>& from) {
  ServerRequest request;
  const std::string target(from.target());
  const std::size_t query = std::min(target.find('?'), target.size());
  request.Method = std::string(from.method_string());
  request.Path = target.substr(0, query);
  for (const auto& field : from)
    request.Headers[ToLower(std::string(field.name_string()))] = std::string(field.value());
  std::string host = request.Headers["host"];
  if (!host.contains(':')) host += ":80";  // clients do not send the usual port, but sign the address with it
  request.Url = "http://" + host + request.Path;
  request.Form = ReadForm(request.Method == "POST" ? from.body() : target.substr(std::min(query + 1, target.size())));
  return request;
}

// A connection, which may carry several requests. It exists as long as an operation is pending on it.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  // Connections that wait for their client, the oldest first. If there are too many, one is closed, so that idle
  // clients cannot block others.
  using Waiting = std::list<Connection*>;
  static constexpr std::size_t MostWaiting = 200, UsualRequest = 1 << 14, LargestBody = 1 << 18;

  Connection(tcp::socket socket, const Handler& handler, SocketHost* host, Waiting& waiting)
      : _socket(std::move(socket)), _timer(_socket.get_executor()), _handler(handler), _host(host), _waiting(waiting) {
    error_code gone;
    _from = _socket.remote_endpoint(gone).address().to_string();
    _buffer.reserve(UsualRequest);  // in one piece: each further one waits until all other clients had their turn
  }

  void Read() {
    _reply = {};
    _parser.emplace();
    _parser->body_limit(LargestBody);
    const auto place = AddToWaiting();
    http::async_read(_socket, _buffer, *_parser, [self = shared_from_this(), place](error_code error, std::size_t) {
      self->_waiting.erase(place);
      self->_request = self->_parser->release();
      if (error) return;
      const bool isWebSocket = boost::beast::websocket::is_upgrade(self->_request);
      isWebSocket && self->_host ? self->Upgrade() : self->Answer();
    });
  }

 private:
  Waiting::iterator AddToWaiting() {
    if (_waiting.size() >= MostWaiting) CloseOne();
    return _waiting.insert(_waiting.end(), this);
  }

  // Closes the oldest connection of the address that has the most.
  void CloseOne() {
    std::map<std::string_view, int> counts;
    for (const Connection* one : _waiting) ++counts[one->_from];
    const auto most = std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.second; })->first;
    error_code gone;
    (*std::ranges::find(_waiting, most, &Connection::_from))->_socket.close(gone);
  }

  void Upgrade() {
    const auto line = std::make_shared<WebSocketLine>(std::move(_socket));
    line->Watch();
    line->Stream.async_accept(_request, [self = shared_from_this(), line](error_code error) {
      if (error) return;
      const auto held = [line = std::weak_ptr(line)](auto act) {
        if (const auto open = line.lock()) act(*open);
      };
      line->Back = self->_host->Open(
          Convert(self->_request),
          {.Send = [held](SocketFrame frame) { held([&](WebSocketLine& open) { open.Send(std::move(frame)); }); },
           .Close = [held] { held([](WebSocketLine& open) { open.Close(); }); }});
      line->Begin();
    });
  }

  void Answer() {
    try {
      ServerRequest request = Convert(_request);
      request.From = _from;
      _reply = _handler(request);
    } catch (const std::exception& error) {
      Log::Error("{0} failed: {1}", std::string(_request.target()), error.what());
      _reply = {.Status = 500};
    }
    Wait(std::chrono::milliseconds(int(_reply.Delay * 1000)), &Connection::Write);
  }

  void Write() {
    if (_reply.Lost) return;
    http::response<http::empty_body> response(http::status(_reply.Status), 11);
    for (const auto& [name, value] : _reply.Headers) response.set(name, value);
    response.keep_alive(_request.keep_alive());
    response.content_length(_reply.Content().size());
    std::ostringstream head;
    head << response.base();
    _head = head.str();
    const int part = std::max(_reply.CutAfter, _reply.StallAfter);
    const std::array<asio::const_buffer, 2> text{
        asio::buffer(_head), asio::buffer(_reply.Content(), part >= 0 ? std::size_t(part) : _reply.Content().size())};
    const auto place = AddToWaiting();
    asio::async_write(_socket, text, [self = shared_from_this(), place](error_code error, std::size_t) {
      self->_waiting.erase(place);
      if (self->_reply.StallAfter >= 0) return self->Wait(std::chrono::hours(1), &Connection::Read);
      if (!error && self->_reply.CutAfter < 0 && self->_request.keep_alive()) self->Read();
    });
  }

  void Wait(std::chrono::milliseconds time, void (Connection::*next)()) {
    _timer.expires_after(time);
    _timer.async_wait([self = shared_from_this(), next](error_code error) {
      if (!error) (*self.*next)();
    });
  }

  tcp::socket _socket;
  asio::steady_timer _timer;
  const Handler& _handler;
  SocketHost* const _host;
  Waiting& _waiting;
  boost::beast::flat_buffer _buffer;
  std::optional<http::request_parser<http::string_body>> _parser;
  http::request<http::string_body> _request;
  ServerReply _reply;
  std::string _from, _head;
};

}  // namespace

std::map<std::string, std::string> ReadForm(std::string_view text) {
  std::map<std::string, std::string> form;
  while (!text.empty()) {
    const std::string_view pair = text.substr(0, text.find('&'));
    text.remove_prefix(std::min(pair.size() + 1, text.size()));
    const std::size_t equals = std::min(pair.find('='), pair.size());
    form[PercentDecode(pair.substr(0, equals))] = PercentDecode(pair.substr(std::min(equals + 1, pair.size())));
  }
  return form;
}

struct HttpServer::Inside {
  Inside(int port, Handler handler, SocketHost* host, const std::string& address)
      : Answer(std::move(handler)),
        Host(host),
        Acceptor(Context, {asio::ip::make_address_v4(address), std::uint16_t(port)}),
        Timer(Context),
        Pause(Context) {
    Accept();
    if (Host) Tick();
    Thread = std::thread([this] { Context.run(); });
  }
  ~Inside() {
    Context.stop();
    Thread.join();
  }
  void Accept() {
    Acceptor.async_accept([this](error_code error, tcp::socket socket) {
      if (error) return AcceptLater();
      std::make_shared<Connection>(std::move(socket), Answer, Host, Waiting)->Read();
      Accept();
    });
  }
  // The system has no free socket: tries again a little later.
  void AcceptLater() {
    Pause.expires_after(std::chrono::milliseconds(100));
    Pause.async_wait([this](error_code) { Accept(); });
  }
  void Tick() {
    Timer.expires_after(std::chrono::milliseconds(100));
    Timer.async_wait([this](error_code) {
      const double now = SecondsSinceBoot();
      Host->Pass(float(now - std::exchange(LastPass, now)));
      Tick();
    });
  }

  const Handler Answer;
  SocketHost* const Host;
  Connection::Waiting Waiting;
  asio::io_context Context{1};
  tcp::acceptor Acceptor;
  asio::steady_timer Timer, Pause;
  double LastPass = SecondsSinceBoot();
  std::thread Thread;
};

HttpServer::HttpServer(int port, Handler handler, SocketHost* host, const std::string& address)
    : _inside(std::make_unique<Inside>(port, std::move(handler), host, address)) {}
HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return _inside->Acceptor.local_endpoint().port(); }
