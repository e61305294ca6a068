#include "server/http_server.h"

#include <algorithm>
#include <atomic>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <thread>

#include "engine/base/crypto.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using asio::ip::tcp;

struct HttpServer::Inside {
  Inside(int port, Handler handler)
      : Answer(std::move(handler)), Acceptor(Context, tcp::endpoint(asio::ip::address_v4::loopback(), std::uint16_t(port))) {}
  Handler Answer;
  asio::io_context Context;
  tcp::acceptor Acceptor;
  std::atomic<bool> Over = false;
  std::thread Listener;
};

namespace {

std::string Small(std::string_view text) {
  std::string small(text);
  std::ranges::transform(small, small.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return small;
}

ServerRequest Convert(const http::request<http::string_body>& from) {
  ServerRequest request;
  const std::string target(from.target());
  const std::size_t query = std::min(target.find('?'), target.size());
  request.Method = std::string(from.method_string());
  request.Path = target.substr(0, query);
  for (const auto& field : from) {
    request.Headers[Small({field.name_string().data(), field.name_string().size()})] = std::string(field.value());
  }
  request.Url = "http://" + request.Headers["host"] + request.Path;
  request.Form = ReadForm(from.method() == http::verb::post ? from.body() : target.substr(std::min(query + 1, target.size())));
  return request;
}

// One connection, request after request.
void Serve(tcp::socket socket, const std::shared_ptr<HttpServer::Inside>& inside);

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

namespace {

void Serve(tcp::socket socket, const std::shared_ptr<HttpServer::Inside>& inside) {
  beast::error_code error;
  beast::flat_buffer buffer;
  while (!inside->Over) {
    http::request<http::string_body> request;
    http::read(socket, buffer, request, error);
    if (error) break;
    const ServerReply reply = inside->Answer(Convert(request));
    for (float past = 0; past < reply.Delay && !inside->Over; past += 0.01f) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    if (reply.Lost) break;
    http::response<http::string_body> response(http::status(reply.Status), 11);
    response.keep_alive(request.keep_alive());
    for (const auto& [name, value] : reply.Headers) response.set(name, value);
    response.body() = reply.Body;
    response.prepare_payload();
    if (reply.CutAfter >= 0) {
      response.body().resize(std::min(response.body().size(), std::size_t(reply.CutAfter)));
      http::serializer<false, http::string_body> serializer(response);
      http::write_header(socket, serializer, error);
      asio::write(socket, asio::buffer(response.body()), error);
      break;
    }
    http::write(socket, response, error);
    if (error || !response.keep_alive()) break;
  }
  socket.shutdown(tcp::socket::shutdown_both, error);
}

}  // namespace

HttpServer::HttpServer(int port, Handler handler) : _inside(std::make_shared<Inside>(port, std::move(handler))) {
  _inside->Listener = std::thread([inside = _inside] {
    while (!inside->Over) {
      beast::error_code error;
      tcp::socket socket(inside->Context);
      inside->Acceptor.accept(socket, error);
      if (!error && !inside->Over) std::thread([inside, socket = std::move(socket)]() mutable { Serve(std::move(socket), inside); }).detach();
    }
  });
}

HttpServer::~HttpServer() {
  _inside->Over = true;
  beast::error_code error;
  tcp::socket knock(_inside->Context);  // ends the wait for the next connection
  knock.connect(_inside->Acceptor.local_endpoint(), error);
  _inside->Listener.join();
}

int HttpServer::Port() const { return _inside->Acceptor.local_endpoint().port(); }
