#include "engine/net/web_socket.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/websocket.hpp>
#include <thread>

#include "engine/net/web_socket_line.h"
#include "engine/scene/app.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
using boost::system::error_code;

namespace {

constexpr auto ConnectTime = std::chrono::seconds(10);

struct Place {
  std::string Host, Port, Path;
};
Place PlaceOf(const std::string& url) {
  const std::size_t protocol = url.find("://"), start = protocol == url.npos ? 0 : protocol + 3;
  const std::size_t path = std::min(url.find('/', start), url.size());
  const std::string host = url.substr(start, path - start);
  const std::size_t colon = std::min(host.rfind(':'), host.size());
  return {host.substr(0, colon), colon < host.size() ? host.substr(colon + 1) : "80", url.substr(path)};
}

// The thread for all WebSockets of one App.
class Sockets {
 public:
  Sockets() : _work(asio::make_work_guard(Context)), _thread([this] { Context.run(); }) {}
  ~Sockets() {
    Context.stop();
    _thread.join();
  }
  asio::io_context Context{1};

 private:
  asio::executor_work_guard<asio::io_context::executor_type> _work;
  std::thread _thread;
};

// Connects to the server: resolves its name, opens the TCP connection, then does the WebSocket handshake.
class Caller : public std::enable_shared_from_this<Caller> {
 public:
  Caller(asio::io_context& context, const HttpRequest& request, SocketLine back)
      : _line(std::make_shared<WebSocketLine>(asio::ip::tcp::socket(context), std::move(back))),
        _resolver(context),
        _place(PlaceOf(request.Url)),
        _headers(request.Headers) {}

  void Resolve() {
    // The server has no IPv6. Where a firewall swallows that, trying it first would take all the time.
    const auto kind = asio::ip::tcp::v4();
    _resolver.async_resolve(kind, _place.Host, _place.Port, [self = shared_from_this()](error_code error, auto found) {
      if (error) return self->_line->End();
      auto& stream = beast::get_lowest_layer(self->_line->Stream);
      stream.expires_after(ConnectTime);
      stream.async_connect(found, [self](error_code error, auto) { error ? self->_line->End() : self->Shake(); });
    });
  }
  const std::shared_ptr<WebSocketLine>& Line() const { return _line; }

 private:
  void Shake() {
    beast::get_lowest_layer(_line->Stream).expires_never();
    _line->Watch();
    _line->Stream.set_option(beast::websocket::stream_base::decorator([headers = _headers](auto& request) {
      for (const auto& [name, value] : headers) request.set(name, value);
    }));
    _line->Stream.async_handshake(
        _place.Host + ":" + _place.Port, _place.Path,
        [self = shared_from_this()](error_code error) { error ? self->_line->End() : self->_line->Begin(); });
  }

  std::shared_ptr<WebSocketLine> _line;
  asio::ip::tcp::resolver _resolver;
  Place _place;
  std::vector<std::pair<std::string, std::string>> _headers;
};

}  // namespace

SocketLine OpenWebSocket(const HttpRequest& request, SocketLine back) {
  struct Shared {
    std::shared_ptr<Sockets> All = std::make_shared<Sockets>();
  };
  const auto& sockets = App::Get<Shared>().All;
  const auto caller = std::make_shared<Caller>(sockets->Context, request, std::move(back));
  asio::post(sockets->Context, [caller] { caller->Resolve(); });
  // The caller may keep the returned line longer than the sockets live.
  const auto onThread = [sockets = std::weak_ptr(sockets), line = std::weak_ptr(caller->Line())](auto act) {
    if (const auto all = sockets.lock()) {
      asio::post(all->Context, [line, act = std::move(act)]() mutable {
        if (const auto held = line.lock()) act(*held);
      });
    }
  };
  return {.Send =
              [onThread](SocketFrame frame) {
                onThread([frame = std::move(frame)](WebSocketLine& line) { line.Send(frame); });
              },
          .Close = [onThread] { onThread([](WebSocketLine& line) { line.Close(); }); }};
}
