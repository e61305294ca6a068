#include "engine/net/udp.h"

#include <array>
#include <boost/asio/ip/udp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/log.h"
#include "engine/scene/app.h"

namespace asio = boost::asio;
using asio::ip::udp;
using boost::system::error_code;

namespace {

constexpr std::size_t MostWaiting = 256;  // when full, the oldest datagrams are dropped

class Line : public UDPClient {
 public:
  Line(const std::string& host, int port) : _resolver(_context), _socket(_context), _pause(_context) {
    _resolver.async_resolve(udp::v4(), host, std::to_string(port), [this](error_code error, const auto& found) {
      if (!error) _socket.connect(*found.begin(), error);
      if (error) return Log::Warn("no line for datagrams: {0}", error.message());
      _isOpen = true;
      Read();
    });
    _thread = std::thread([this] { _context.run(); });
  }
  ~Line() override {
    _context.stop();
    _thread.join();
  }

  void Send(std::string data) override {
    asio::post(_context, [this, data = std::move(data)] {
      error_code lost;  // ignored: datagrams may get lost anyway
      if (_isOpen) _socket.send(asio::buffer(data), 0, lost);
    });
  }
  std::optional<std::string> Receive() override {
    const std::lock_guard lock(_lock);
    if (_received.empty()) return std::nullopt;
    std::string oldest = std::move(_received.front());
    _received.pop_front();
    return oldest;
  }
  double Silence() const override {
    const std::lock_guard lock(_lock);
    return std::chrono::duration<double>(Clock::now() - _heard).count();
  }

 private:
  using Clock = std::chrono::steady_clock;
  void Read() {
    _socket.async_receive(asio::buffer(_buffer), [this](error_code error, std::size_t size) {
      if (error) return ReadLater();
      if (size > 0) Keep(std::string(_buffer.data(), size));
      Read();
    });
  }
  // Reading fails while the other end does not listen yet, so it is tried again.
  void ReadLater() {
    _pause.expires_after(std::chrono::milliseconds(50));
    _pause.async_wait([this](error_code error) {
      if (!error) Read();
    });
  }
  void Keep(std::string data) {
    const std::lock_guard lock(_lock);
    if (_received.size() == MostWaiting) _received.pop_front();
    _received.push_back(std::move(data));
    _heard = Clock::now();
  }

  asio::io_context _context{1};
  udp::resolver _resolver;
  udp::socket _socket;
  asio::steady_timer _pause;
  std::array<char, PacketSize> _buffer;
  bool _isOpen = false;
  mutable std::mutex _lock;
  Clock::time_point _heard = Clock::now();
  std::deque<std::string> _received;
  std::thread _thread;
};

}  // namespace

std::unique_ptr<UDPClient> ConnectUdp(const std::string& host, int port) {
  const auto& open = App::Get<InProcessDatagrams>().Open;
  return open ? open(host, port) : std::make_unique<Line>(host, port);
}
