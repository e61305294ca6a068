#include "server/online/udp_relay.h"

#include <netinet/in.h>
#include <sys/socket.h>

#include <algorithm>
#include <array>
#include <boost/asio/ip/udp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <thread>

#include "engine/scene/app.h"

namespace asio = boost::asio;
using asio::ip::udp;
using boost::system::error_code;

namespace {

// A datagram with both addresses, in the form of the system calls.
struct Letter : msghdr {
  Letter(const char* data, std::size_t size) : msghdr{}, _data{const_cast<char*>(data), size} {
    msg_name = &There;
    msg_namelen = sizeof There;
    msg_iov = &_data;
    msg_iovlen = 1;
    msg_control = _control;
    msg_controllen = sizeof _control;
    cmsghdr& kind = *CMSG_FIRSTHDR(this);
    kind.cmsg_len = CMSG_LEN(sizeof(in_pktinfo));
    kind.cmsg_level = IPPROTO_IP;
    kind.cmsg_type = IP_PKTINFO;
  }
  Letter(const Letter&) = delete;
  in_addr& Here() { return reinterpret_cast<in_pktinfo*>(CMSG_DATA(CMSG_FIRSTHDR(this)))->ipi_spec_dst; }
  sockaddr_in There{.sin_family = AF_INET};

 private:
  iovec _data;
  alignas(cmsghdr) char _control[CMSG_SPACE(sizeof(in_pktinfo))] = {};
};

// This machine may have several addresses, and a client accepts answers only from the one to which it sent. So the
// relay's number for an address contains the client's address and the index of the own one.
class Places {
 public:
  Relay::Address Number(Letter& letter) {
    const in_addr_t here = letter.Here().s_addr;
    auto own = std::ranges::find(_own, here);
    if (own == _own.end()) own = _own.insert(own, here);
    return Relay::Address(own - _own.begin()) << 48 | Relay::Address(ntohl(letter.There.sin_addr.s_addr)) << 16 |
           ntohs(letter.There.sin_port);
  }
  void Address(Letter& letter, Relay::Address number) const {
    letter.Here().s_addr = _own[number >> 48];
    letter.There.sin_addr.s_addr = htonl(std::uint32_t(number >> 16));
    letter.There.sin_port = htons(std::uint16_t(number));
  }

 private:
  std::vector<in_addr_t> _own;
};

// The clients in this process, by address.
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
    for (Relay::OutgoingDatagram& parcel : _relay.Take(_address, data)) {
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
  Inside(int port, Relay& relay, const std::string& address)
      : Passes(relay), Socket(Context, {asio::ip::make_address_v4(address), std::uint16_t(port)}) {
    const int on = 1;
    setsockopt(Socket.native_handle(), IPPROTO_IP, IP_PKTINFO, &on, sizeof on);
    Read();
    Thread = std::thread([this] { Context.run(); });
  }
  ~Inside() {
    Context.stop();
    Thread.join();
  }
  void Read() {
    Socket.async_wait(udp::socket::wait_read, [this](error_code error) {
      if (error == asio::error::operation_aborted) return;
      Letter letter(Buffer.data(), Buffer.size());
      const ssize_t size = recvmsg(Socket.native_handle(), &letter, MSG_DONTWAIT);
      // Errors are ignored: a client that has left causes them.
      if (size >= 0 && CMSG_FIRSTHDR(&letter)) {
        for (Relay::OutgoingDatagram& parcel : Passes.Take(Known.Number(letter), {Buffer.data(), std::size_t(size)}))
          Deliver(std::move(parcel));
      }
      Read();
    });
  }
  void Deliver(Relay::OutgoingDatagram parcel) {
    if (parcel.After == 0) return Send(parcel);
    const auto timer = std::make_shared<asio::steady_timer>(Context, std::chrono::milliseconds(parcel.After));
    timer->async_wait([this, timer, parcel = std::move(parcel)](error_code) { Send(parcel); });
  }
  void Send(const Relay::OutgoingDatagram& parcel) {
    Letter letter(parcel.Data.data(), parcel.Data.size());
    Known.Address(letter, parcel.To);
    sendmsg(Socket.native_handle(), &letter, MSG_DONTWAIT);  // errors are ignored, as datagrams may get lost anyway
  }

  Relay& Passes;
  asio::io_context Context{1};
  udp::socket Socket;
  Places Known;
  std::array<char, UDPClient::PacketSize> Buffer;
  std::thread Thread;
};

UdpRelay::UdpRelay(int port, Relay& relay, const std::string& address)
    : _inside(std::make_unique<Inside>(port, relay, address)) {}
UdpRelay::~UdpRelay() = default;
int UdpRelay::Port() const { return _inside->Socket.local_endpoint().port(); }

std::function<std::unique_ptr<UDPClient>(const std::string&, int)> LinesTo(Relay& relay) {
  return [&relay, lines = std::make_shared<Lines>()](const std::string&, int) {
    return std::make_unique<LineWithin>(relay, lines);
  };
}
