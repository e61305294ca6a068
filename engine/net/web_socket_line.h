// An open WebSocket, for the client and for the server. Include this only in .cpp files: it needs Boost.
#pragma once
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <memory>

#include "engine/net/socket_packet.h"

// Stays alive while a read or write is running. All functions are called on the socket's thread.
class WebSocketLine : public std::enable_shared_from_this<WebSocketLine> {
 public:
  explicit WebSocketLine(boost::asio::ip::tcp::socket socket, SocketLine back = {})
      : Back(std::move(back)), Stream(std::move(socket)) {
    Stream.read_message_max(MostBytes);
  }

  // Pings the other end when it is silent, and ends the connection when no answer comes.
  void Watch() {
    Stream.set_option(boost::beast::websocket::stream_base::timeout{std::chrono::seconds(10),
                                                                    std::chrono::seconds(SilentSeconds), true});
  }

  void Begin() {
    _isOpen = true;
    if (_closing) return Shut();
    Write();
    Read();
  }
  void Send(SocketFrame frame) {
    if (_closing || _out.size() >= MostWaiting) return;
    _out.push_back(std::move(frame));
    if (_isOpen && _out.size() == 1) Write();
  }
  // Called by this end: closes the connection after sending what is queued.
  void Close() {
    if (std::exchange(_closing, true)) return;
    Back = {};
    if (!_isOpen)
      boost::beast::get_lowest_layer(Stream).cancel();
    else if (_out.empty())
      Shut();
  }
  // The connection has ended or could not be opened.
  void End() {
    _isOpen = false;
    if (Back.Close) std::exchange(Back, {}).Close();
  }

  SocketLine Back;  // receives the frames and the end
  boost::beast::websocket::stream<boost::beast::tcp_stream> Stream;

 private:
  using Error = boost::system::error_code;
  static constexpr std::size_t MostBytes = 1 << 20, MostWaiting = 1000;
  static constexpr int SilentSeconds = 10;

  void Read() {
    Stream.async_read(_buffer, [self = shared_from_this()](Error error, std::size_t) {
      if (error) return self->End();
      SocketFrame frame{boost::beast::buffers_to_string(self->_buffer.data()), self->Stream.got_binary()};
      self->_buffer.consume(self->_buffer.size());
      // A copy: the callback may close this line.
      if (const auto hear = self->Back.Send) hear(std::move(frame));
      self->Read();
    });
  }
  void Write() {
    if (_out.empty()) return;
    Stream.binary(_out.front().IsBinary);
    Stream.async_write(boost::asio::buffer(_out.front().Data), [self = shared_from_this()](Error error, std::size_t) {
      if (error) return self->End();
      self->_out.pop_front();
      if (self->_out.empty() && self->_closing) return self->Shut();
      self->Write();
    });
  }
  void Shut() {
    Stream.async_close(boost::beast::websocket::close_code::normal, [self = shared_from_this()](Error) {});
  }

  boost::beast::flat_buffer _buffer;
  std::deque<SocketFrame> _out;
  bool _isOpen = false, _closing = false;
};
