#include "server/online/udp_relay.h"

#include <array>
#include <boost/asio/ip/udp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <thread>

#include "engine/scene/app.h"

namespace asio = boost::asio;
using asio::ip::udp;
using boost::system::error_code;

namespace {

Relay::Address Number(const udp::endpoint& place) {
  return Relay::Address(place.address().to_v4().to_uint()) << 16 | place.port();
}
udp::endpoint Place(Relay::Address number) {
  return {asio::ip::address_v4(std::uint32_t(number >> 16)), std::uint16_t(number)};
}

// Everybody who has a line, by address.
struct Lines {
  struct Waiting {
    double Due;
    std::string Data;
  };
  struct End {
    const App* Owner;
    std::vector<Waiting> Arrives;
  };
  std::map<Relay::Address, End> Ends;
  Relay::Address Last = 0;
};

class LineWithin : public UDPClient {
 public:
  LineWithin(Relay& relay, std::shared_ptr<Lines> lines)
      : _relay(relay), _lines(std::move(lines)), _address(++_lines->Last) {
    _lines->Ends[_address].Owner = &App::Current();
  }
  ~LineWithin() override { _lines->Ends.erase(_address); }

  void Send(std::string data) override {
    for (Relay::Parcel& parcel : _relay.Take(_address, data)) {
      const auto end = _lines->Ends.find(parcel.To);
      if (end == _lines->Ends.end()) continue;
      const double due = end->second.Owner->Now() + parcel.After / 1000.0;
      end->second.Arrives.push_back({due, std::move(parcel.Data)});
    }
  }
  std::optional<std::string> Receive() override {
    auto& arrives = _lines->Ends[_address].Arrives;
    const auto next = std::ranges::min_element(arrives, {}, &Lines::Waiting::Due);
    if (next == arrives.end() || next->Due > App::Current().Now()) return std::nullopt;
    std::string data = std::move(next->Data);
    arrives.erase(next);
    _heard = App::Current().Now();
    return data;
  }
  double Silence() const override { return App::Current().Now() - _heard; }

 private:
  Relay& _relay;
  std::shared_ptr<Lines> _lines;
  Relay::Address _address;
  double _heard = App::Current().Now();
};

}  // namespace

struct UdpRelay::Inside {
  Inside(int port, Relay& relay, bool isOpen)
      : Passes(relay),
        Socket(Context,
               {isOpen ? asio::ip::address_v4::any() : asio::ip::address_v4::loopback(), std::uint16_t(port)}) {
    Read();
    Thread = std::thread([this] { Context.run(); });
  }
  ~Inside() {
    Context.stop();
    Thread.join();
  }
  void Read() {
    Socket.async_receive_from(asio::buffer(Buffer), From, [this](error_code error, std::size_t size) {
      if (error == asio::error::operation_aborted) return;
      // An error tells only that somebody has left.
      if (!error) {
        for (Relay::Parcel& parcel : Passes.Take(Number(From), {Buffer.data(), size})) Deliver(std::move(parcel));
      }
      Read();
    });
  }
  void Deliver(Relay::Parcel parcel) {
    if (parcel.After == 0) return Send(parcel);
    const auto timer = std::make_shared<asio::steady_timer>(Context, std::chrono::milliseconds(parcel.After));
    timer->async_wait([this, timer, parcel = std::move(parcel)](error_code) { Send(parcel); });
  }
  void Send(const Relay::Parcel& parcel) {
    error_code lost;
    Socket.send_to(asio::buffer(parcel.Data), Place(parcel.To), 0, lost);
  }

  Relay& Passes;
  asio::io_context Context{1};
  udp::socket Socket;
  udp::endpoint From;
  std::array<char, UDPClient::PacketSize> Buffer;
  std::thread Thread;
};

UdpRelay::UdpRelay(int port, Relay& relay, bool isOpen) : _inside(std::make_unique<Inside>(port, relay, isOpen)) {}
UdpRelay::~UdpRelay() = default;
int UdpRelay::Port() const { return _inside->Socket.local_endpoint().port(); }

std::function<std::unique_ptr<UDPClient>(const std::string&, int)> LinesTo(Relay& relay) {
  return [&relay, lines = std::make_shared<Lines>()](const std::string&, int) {
    return std::make_unique<LineWithin>(relay, lines);
  };
}
