#include "server/online/online_server.h"

#include "engine/base/crypto.h"
#include "engine/device/random.h"

namespace {

constexpr int PingSeconds = 25, PingPatience = 20;
constexpr int MostLines = 8, MostGuests = 300;  // of one player; of all: each takes one of the server's few files

struct Hello {
  RECORD((std::string, Id, "sid"), (std::vector<std::string>, Upgrades, "upgrades"),
         (int, PingInterval, "pingInterval"), (int, PingTimeout, "pingTimeout"))
};
struct Welcome {
  RECORD((std::string, Id, "sid"))
};

}  // namespace

SocketLine OnlineServer::Open(const ServerRequest& request, SocketLine to) {
  const App::Scope scope(_server.Rules());
  const auto signer = _server.Signer(request);
  const auto lines = std::ranges::count(_guests, signer.value_or(""), [](const auto& one) { return one->UserCd; });
  if (!signer || signer->empty() || lines >= MostLines || std::ssize(_guests) >= MostGuests) {
    to.Close();
    return {};
  }
  const auto guest = std::make_shared<Guest>(ToHex(RandomBytes(10)), *signer, std::move(to));
  _guests.insert(guest);
  guest->To.Send(
      {"0" + ToJson(Hello{.Id = guest->Id, .PingInterval = PingSeconds * 1000, .PingTimeout = PingPatience * 1000})});
  return {.Send = [this, guest](SocketFrame frame) { Hear(guest, frame); }, .Close = [this, guest] { Leave(guest); }};
}

// They hold the guest themselves: what is said here may end the line that leads to it.
void OnlineServer::Hear(GuestPtr guest, const SocketFrame& frame) {
  if (!_guests.contains(guest)) return;
  const App::Scope scope(_server.Rules());
  const SocketMessage message = guest->Reader.Read(frame);
  if (frame.Data == "40") guest->To.Send({"40" + ToJson(Welcome{guest->Id})});
  if (message.Is == SocketMessage::Closed) return guest->To.Close(), Leave(guest);
  if (message.Is != SocketMessage::Event) return;
  Matchmaker.Hear(guest, message.Payload);
  Rooms.Hear(guest, message.Payload);
  _server.World.Store();
}

void OnlineServer::Leave(GuestPtr guest) {
  if (_guests.erase(guest) == 0) return;
  const App::Scope scope(_server.Rules());
  Matchmaker.Leave(guest);
  Rooms.Leave(guest);
  _server.World.Store();
}

void OnlineServer::Pass(float seconds) {
  const App::Scope scope(_server.Rules());
  Matchmaker.Pass(seconds);
  Rooms.Pass(seconds);
  _server.World.Store();
  if ((_toPing += seconds) < PingSeconds) return;
  _toPing = 0;
  for (const GuestPtr& guest : _guests) guest->To.Send({"2"});
}
