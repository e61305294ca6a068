#include "server/online/online_server.h"

#include "engine/base/crypto.h"
#include "engine/device/random.h"

namespace {

constexpr int PingSeconds = 25, PingPatience = 20;
constexpr std::ptrdiff_t MostOfPlayer = 8, MostGuests = 300;  // connections; each takes one of the server's few files

struct Hello {
  RECORD((std::string, Id, "sid"), (std::vector<std::string>, Upgrades, "upgrades"),
         (int, PingInterval, "pingInterval"), (int, PingTimeout, "pingTimeout"))
};
struct Welcome {
  RECORD((std::string, Id, "sid"))
};

}  // namespace

// An exception must not end the server.
bool OnlineServer::Carry(const std::function<void()>& act) {
  const App::Scope scope(_server.Rules());
  return TryChange(_server.World, act);
}

// When all connections are taken, the oldest one ends that is neither used for a search nor for a match.
bool OnlineServer::HasRoomFor(const std::string& player) {
  if (std::ranges::count(_guests, player, [](const GuestPtr& one) { return one->UserCd; }) >= MostOfPlayer)
    return false;
  if (std::ssize(_guests) < MostGuests) return true;
  const auto idle =
      std::ranges::find_if(_guests, [this](const GuestPtr& one) { return !Matchmaker.Has(one) && !Rooms.Has(one); });
  if (idle == _guests.end()) return false;
  const GuestPtr guest = *idle;
  _guests.erase(idle);
  guest->To.Close();
  return true;
}

SocketLine OnlineServer::Open(const ServerRequest& request, SocketLine to) {
  std::optional<std::string> signer;
  Carry([&] { signer = _server.SignedInPlayer(request); });
  if (!signer || !HasRoomFor(*signer)) {
    to.Close();
    return {};
  }
  const auto guest = std::make_shared<Guest>(ToHex(RandomBytes(10)), *signer, std::move(to));
  _guests.push_back(guest);
  guest->To.Send(
      {"0" + ToJson(Hello{.Id = guest->Id, .PingInterval = PingSeconds * 1000, .PingTimeout = PingPatience * 1000})});
  return {.Send = [this, guest](SocketFrame frame) { Hear(guest, frame); }, .Close = [this, guest] { Leave(guest); }};
}

// These take the guest by value, because closing the connection destroys the function that holds it.
void OnlineServer::Hear(GuestPtr guest, const SocketFrame& frame) {
  if (std::ranges::count(_guests, guest) == 0) return;
  const SocketMessage message = guest->Reader.Read(frame);
  if (frame.Data == "40") guest->To.Send({"40" + ToJson(Welcome{guest->Id})});
  if (message.Is == SocketMessage::Closed) return guest->To.Close(), Leave(guest);
  if (message.Is != SocketMessage::Event) return;
  const bool isDone = Carry([&] {
    Matchmaker.Hear(guest, message.Payload);
    Rooms.Hear(guest, message.Payload);
  });
  if (!isDone) guest->Tell({"failedApiRequest"});
}

void OnlineServer::Leave(GuestPtr guest) {
  if (std::erase(_guests, guest) == 0) return;
  Carry([&] {
    Matchmaker.Leave(guest);
    Rooms.Leave(guest);
  });
}

void OnlineServer::Pass(float seconds) {
  Carry([&] {
    Matchmaker.Pass(seconds);
    Rooms.Pass(seconds);
  });
  if ((_toPing += seconds) < PingSeconds) return;
  _toPing = 0;
  for (const GuestPtr& guest : _guests) guest->To.Send({"2"});
}
