// The bytes of a match's messages, and the relay that passes them on.
#include <gtest/gtest.h>

#include <thread>

#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "game/pvp/online/lockstep.h"
#include "server/online/udp_relay.h"
#include "tests/flow/client.h"

namespace {

const std::string Id = "abcdefghijklmnopqrst", OtherId = "ABCDEFGHIJKLMNOPQRST";
const std::string IdBytes = ToHex(Id);
std::string Bytes(const std::string& hex) {
  std::string bytes;
  for (std::size_t i = 0; i < hex.size(); i += 2) bytes += char(std::stoi(hex.substr(i, 2), nullptr, 16));
  return bytes;
}

TEST(DatagramsSafety, AreWrittenAndReadByteForByte) {
  const std::pair<InputData, std::string> inputs[] = {
      {{Id}, IdBytes + "0000000000000000"},
      {{Id, 3, {{5, CmdType::Skill, 1}}},
       IdBytes + "00000003"
                 "00000001"
                 "0000000500070001"},
      {{"short", 1, {{65536, CmdType::None, -1}, {-2, CmdType::Overdrive, 0}}},
       "73686f7274000000000000000000000000000000"
       "00000001"
       "00000002"
       "000100000000ffff"
       "fffffffe00080000"},
  };
  for (const auto& [data, hex] : inputs) {
    EXPECT_EQ(ToHex(Encode(data)), hex);
    EXPECT_EQ(DecodeInput(Bytes(hex)), data);
  }
  const PingPong ping{PingPong::Ping, {{1, CmdType::TapRight, 1}}}, pong{PingPong::Pong, {}};
  EXPECT_EQ(ToHex(Encode(ping)),
            "00000001"
            "00000001"
            "0000000100010001");
  EXPECT_EQ(ToHex(Encode(pong)), "0000000200000000");
  EXPECT_EQ(DecodePing(Encode(ping)), ping);
  EXPECT_EQ(DecodePing(Encode(pong)), pong);
}

TEST(DatagramsSafety, DamagedOnesAreRefusedOrReadAsFarAsTheyAreWhole) {
  const std::string head = IdBytes + "00000000", gesture = "0000000100010001";
  std::string many;
  for (int i = 0; i < 129; ++i) many += gesture;
  const std::pair<std::string, int> cases[] = {
      {"", -1},
      {IdBytes + "000000000000", -1},
      {head + "ffffffff" + gesture, 0},  // the head still counts
      {head + "00000081" + many, 0},
      {head + "00000080" + many, 128},
      {head + "00000003" + gesture + gesture + "00000002", 2},
      {head + "00000001" + "0000000100090001", 0},  // unknown command
  };
  for (const auto& [hex, count] : cases) {
    const auto data = DecodeInput(Bytes(hex));
    EXPECT_EQ(data ? int(data->Data.size()) : -1, count) << hex.substr(0, 80);
  }
}

// The first command for each step counts, and one side alone cannot end a fight.
TEST(DatagramsSafety, ForgedOnesChangeNothing) {
  Lockstep one(0);
  one.Give(CmdType::Skill, true);
  one.Hear(InputData{.Flag = 3, .Data = {{7, CmdType::Overdrive}, {-1, CmdType::Skill}, {100000, CmdType::Skill}}});
  EXPECT_FALSE(one.Take()) << "the first step is missing";
  one.Hear(InputData{.Data = {{1, CmdType::TapRight}, {1, CmdType::Skill}}});
  one.Hear(InputData{.Data = {{1, CmdType::Overdrive}}});
  const auto both = one.Take();
  ASSERT_TRUE(both) << "not suspended";
  EXPECT_EQ((*both)[0].Cmd, CmdType::Skill);
  EXPECT_EQ((*both)[1].Cmd, CmdType::TapRight);
  EXPECT_EQ(one.Outgoing().Flag, 0);
}

TEST(DatagramsSafety, TheRelayHearsOnlyPlayersOfItsMatches) {
  Relay relay;
  relay.Open("room", {Id, OtherId});
  const std::string hello = Encode(InputData{Id}), otherHello = Encode(InputData{OtherId});
  EXPECT_EQ(relay.Take(1, hello).at(0).Data, "waiting") << "the other is not there yet";
  EXPECT_EQ(relay.Take(2, otherHello).size(), 2u);
  EXPECT_EQ(relay.Take(1, hello).at(1).Data, "load complete");
  const auto passed = relay.Take(1, Encode(InputData{Id, 1, {{1, CmdType::Skill, 1}}}));
  ASSERT_EQ(passed.size(), 1u);
  EXPECT_EQ(passed[0].To, 2u);
  EXPECT_EQ(DecodeInput(passed[0].Data), (InputData{"", 1, {{1, CmdType::Skill, 1}}})) << "without the sender's id";
  const std::string stranger = Encode(InputData{std::string(20, 'x'), 1, {{1, CmdType::Skill, 1}}});
  for (const std::string& datagram : {std::string(), std::string("load complete"), stranger, stranger.substr(0, 27)})
    EXPECT_TRUE(relay.Take(3, datagram).empty());
  const Log::Capture log;
  relay.Take(3, Bytes(ToHex(stranger.substr(0, 24)) + "ffffffff"));
  EXPECT_EQ(log.Text(), "") << "strangers fill no log";
  relay.Close("room");
  EXPECT_TRUE(relay.Take(1, hello).empty());
}

// The server judges a match by the first command for each step, so the other player must get the same one.
TEST(DatagramsSafety, TheRelayTellsTheOtherWhatCounts) {
  Relay relay;
  relay.Open("room", {Id, OtherId});
  relay.Take(2, Encode(InputData{OtherId}));
  std::vector<GestureData> overTheRoom = {{1, CmdType::Skill}, {3, CmdType::Overdrive}};
  relay.Hear(Id, overTheRoom);
  const std::vector<GestureData> forged = {{1}, {2, CmdType::FlickLeft}, {3}};
  const std::vector<GestureData> counts = {{1, CmdType::Skill}, {2, CmdType::FlickLeft}, {3, CmdType::Overdrive}};
  const auto passed = relay.Take(1, Encode(InputData{Id, 1, forged}));
  ASSERT_EQ(passed.size(), 1u);
  EXPECT_EQ(DecodeInput(passed[0].Data)->Data, counts);
  overTheRoom = forged;
  relay.Hear(Id, overTheRoom);
  EXPECT_EQ(overTheRoom, counts);
}

// Else a player could seem to fight on, while the other one waits for the commands and seems to have left.
TEST(DatagramsSafety, TheServerCountsNothingThatTheOtherLacks) {
  Relay relay;
  relay.Open("room", {Id, OtherId});
  relay.Take(2, Encode(InputData{OtherId}));
  std::vector<GestureData> early = {{1, CmdType::None, 1}, {2, CmdType::None, 1}, {5, CmdType::None, 1}};
  relay.Hear(Id, early);  // a machine is at most four steps ahead of the other player's
  EXPECT_EQ(early.size(), 2u);
  EXPECT_EQ(relay.ReceivedFrom(Id).Commands.size(), 2u);
  for (const std::int32_t flag : {0, 1})  // datagrams without commands
    EXPECT_EQ(DecodeInput(relay.Take(1, Encode(InputData{Id, flag})).at(0).Data)->Data, early);
}

// Uses real sockets with their threads, and two addresses of the same machine.
TEST(DatagramsSafety, GoFromPlayerToPlayerThroughSockets) {
  Client client;
  App::Scope scope(client.Game);
  App::Get<InProcessDatagrams>().Open = {};
  Relay relay;
  relay.Open("room", {Id, OtherId});
  const UdpRelay door(0, relay, "0.0.0.0");
  const auto first = ConnectUdp("localhost", door.Port()), second = ConnectUdp("127.0.0.2", door.Port());
  const auto comes = [](UDPClient& to, const std::function<void()>& send) -> std::string {
    for (int i = 0; i < 500; ++i) {
      if (i % 50 == 0) send();
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      if (const auto data = to.Receive(); data && *data != "waiting") return *data;
    }
    return "nothing";
  };
  const auto greet = [&] { first->Send(Encode(InputData{Id})), second->Send(Encode(InputData{OtherId})); };
  EXPECT_EQ(comes(*first, greet), "load complete");
  while (second->Receive()) {
  }
  const InputData told{Id, 0, {{1, CmdType::FlickLeft, 1}}};
  const auto heard = comes(*second, [&] { first->Send(Encode(told)); });
  EXPECT_TRUE(heard == "load complete" || DecodeInput(heard)->Data == told.Data);
  const auto nobody = ConnectUdp("localhost", 9);
  nobody->Send("nobody is there");
  EXPECT_EQ(nobody->Receive(), std::nullopt);
}

}  // namespace
