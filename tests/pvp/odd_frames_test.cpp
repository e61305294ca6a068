// Manipulated clients: the server decides a match correctly, whatever a player's machine sends or leaves out.
#include <gtest/gtest.h>

#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/net/login.h"
#include "game/player/user_manager.h"
#include "game/pvp/online/input_data.h"
#include "game/pvp/online/matching_socket.h"
#include "game/pvp/pvp_participants.h"
#include "game/quest/quest_rules.h"
#include "server/credits.h"
#include "server/leagues.h"
#include "server/online/matches.h"
#include "server/online/online_server.h"
#include "tests/pvp/two.h"

namespace {

using MiscEnums::LeagueType;

constexpr const char* Wednesday = "20260401190000";  // the leagues are open
constexpr int LongestMatch = 20000;                  // steps

// Speaks the protocol of a player's machine.
class Machine {
 public:
  explicit Machine(Client& client) : UserCd(client.The<UserManager>().GetUser().UserId()) {
    const App::Scope scope(client.Game);
    const std::string address = Settings().GetMatchingServerUrl();
    _line = App::Get<InProcessSockets>().Open(
        {.Url = address + "/socket.io/?EIO=4&transport=websocket", .Headers = SignedFor(address)},
        {.Send = [this](const SocketFrame& frame) { Hear(frame); }, .Close = [] {}});
    _datagrams = App::Get<InProcessDatagrams>().Open("", 0);
    Say("40");
  }
  Machine(const Machine&) = delete;
  ~Machine() { Hang(); }
  void Say(std::string frame) { _line.Send({std::move(frame)}); }
  void Tell(const SocketEvent& event) {
    for (SocketFrame& frame : Write(event)) _line.Send(std::move(frame));
  }
  void Hang() { _line.Close(), HasHungUp = true; }
  // Reports this player as the winner of all rounds.
  void TellTheEnd(const std::string& winner) { Tell({"end", {ToJson(ToJson(std::vector(3, winner)))}}); }
  // Sends commands for the next steps. Without steps it sends a datagram without commands.
  void Fight(CmdType command, int steps) {
    InputData data{.SocketId = _id};
    for (int i = 0; i < steps; ++i) data.Data.push_back({++_step, command, 1});
    if (steps == 0) data.Flag = 1;
    _datagrams->Send(Encode(data));
  }
  // Sends the command for the next step over the room's connection, in a ping or in the answer to one.
  void Ping(std::int32_t flag) { Tell(WithBytes("action", Encode(PingPong{flag, {{++_step, CmdType::None, 1}}}))); }
  // Sends it in a datagram that has no room for the commands which the relay repeats.
  void FillDatagram() {
    std::vector<GestureData> data = {{++_step, CmdType::None, 1}};
    data.resize(InputData::MostCommands, {1, CmdType::None, 1});
    _datagrams->Send(Encode(InputData{_id, 0, data}));
  }
  const SocketEvent* Heard(const std::string& name) const {
    const auto found = _heard.find(name);
    return found == _heard.end() ? nullptr : &found->second;
  }

  const std::string UserCd;
  bool HasHungUp = false;

 private:
  void Hear(const SocketFrame& frame) {
    const SocketMessage message = _reader.Read(frame);
    if (message.Is == SocketMessage::Joined) _id = message.Id;
    if (message.Is == SocketMessage::Event) _heard[message.Payload.Name] = message.Payload;
  }

  SocketLine _line;
  std::unique_ptr<UDPClient> _datagrams;
  SocketReader _reader;
  std::map<std::string, SocketEvent> _heard;
  std::string _id;
  std::int32_t _step = 0;
};

struct OddFramesSafety : testing::Test {
  OddFramesSafety() {
    const App::Scope scope(There.A.Server->Rules());
    for (int player : {0, 1}) {
      for (const QuestEpModel* episode : EpisodesOf(101))
        PlayerOf(player).Quests.push_back(
            std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode->QuestEpId, .ClearCount = 1}));
    }
  }
  // Sets all clocks to the same time.
  void BeginEvening() {
    There.A.Server->SetDate(Wednesday);
    for (Client* one : {&There.A, &There.B}) {
      const App::Scope scope(one->Game);
      App::Get<ServerTimer>().SetServerTime(Wednesday);
    }
  }
  Account& PlayerOf(int number) { return There.A.Account(number); }
  UserLeagueModel RecordOf(int number) {
    const auto& leagues = PlayerOf(number).Info.Leagues;
    return leagues && !leagues->empty() ? leagues->front() : UserLeagueModel();
  }

  static void LookForEachOther(std::array<Machine*, 2> both) {
    for (Machine* one : both)
      one->Tell({"matchingAsync", {R"({"leagueType":1,"battleShipId":0,"userCd":")" + one->UserCd + "\"}"}});
  }
  // Brings both players into a fight.
  void Meet(std::array<Machine*, 2> both) {
    LookForEachOther(both);
    ASSERT_TRUE(both[0]->Heard("matched"));
    const std::string room = *both[0]->Heard("matched")->Text(1);
    for (Machine* one : both)
      one->Tell({"join", {R"({"deckId":1,"roomId":")" + room + R"(","userCd":")" + one->UserCd + "\"}"}});
    ASSERT_TRUE(both[0]->Heard("organize"));
    auto sides = ParticipantsFromRoom(both[0]->Heard("organize")->Arguments[0]);
    for (PvpParticipants& side : sides) {
      side.Setup();
      std::vector<std::string> chosen;
      for (std::size_t i = 0; i < FightersOfSide; ++i) chosen.push_back(side.OrganizableCharacters.at(i)->ObjectCd);
      both[side.UserCd == both[0]->UserCd ? 0 : 1]->Tell({"select", {ToJson(ToJson(chosen))}});
    }
    for (Machine* one : both) one->Tell({"ready"});
    ASSERT_TRUE(both[0]->Heard("battleStart"));
  }

  // One player is there and waits for the other one, whose machine may still send datagrams without commands.
  void Wait(Machine& one, float seconds, Machine* other = nullptr) {
    for (float past = 0; past < seconds; past += 0.2f) {
      if (other) other->Fight(CmdType::None, 0);
      one.Fight(CmdType::None, 0);
      There.Sleep(0.2f);
    }
  }

  Two There;
};

TEST_F(OddFramesSafety, WhoLosesHasLostWhateverItsMachineSays) {
  const App::Scope scope(There.A.Server->Rules());
  Machine *loser = nullptr, *winner = nullptr;
  bool isWhole = false;  // the fight came to its end
  // The loser does nothing, and the winner attacks.
  const auto fight = [&](int steps) {
    constexpr int AtOnce = 3;
    isWhole = steps == LongestMatch;
    for (int step = 0; step < steps; step += AtOnce) {
      loser->Fight(CmdType::None, AtOnce);
      winner->Fight(step % 60 < 30 ? CmdType::FlickRight : CmdType::TapRight, AtOnce);
      if (step % 30 == 0) There.Step();
    }
  };
  // The loser sends no commands, so the winner's machine waits.
  const auto wait = [&](float seconds, bool isThere) {
    winner->Fight(CmdType::TapRight, 4);
    Wait(*winner, seconds, isThere ? loser : nullptr);
  };
  // The loser tells most of its commands only to the room, and few to the other player.
  const auto whisper = [&](std::int32_t flag) {
    winner->Fight(CmdType::TapRight, 4);
    for (int time = 0; time < 6; ++time) {
      for (int step = 0; step < 8; ++step) loser->Ping(flag);
      Wait(*winner, 8);
      loser->Fight(CmdType::None, 0);
      winner->Fight(CmdType::TapRight, 8);
    }
  };
  const struct {
    const char* What;
    std::function<void()> Do;
  } ways[] = {
      {"leaves with a word", [&] { loser->Say("41"), wait(3, false); }},
      {"leaves with another one", [&] { loser->Say("1"), wait(3, false); }},
      {"hangs up", [&] { loser->Hang(), wait(3, false); }},
      {"says that it has won, and fights on",
       [&] {
         loser->TellTheEnd(loser->UserCd);
         There.Sleep(5);
         fight(LongestMatch);
         winner->TellTheEnd(winner->UserCd);
       }},
      {"says that it has won, and nothing more",
       [&] {
         loser->TellTheEnd(loser->UserCd);
         wait(30, false);
         winner->TellTheEnd(winner->UserCd);
       }},
      {"says nothing any more", [&] { wait(40, false); }},
      {"is there and does nothing", [&] { wait(40, true); }},
      {"hides its commands in answers to pings, which the other one does not read", [&] { whisper(PingPong::Pong); }},
      {"tells them to the room, while the other one has lost the connection to it",
       [&] { winner->Hang(), whisper(PingPong::Ping); }},
      {"fills its datagrams, so that the other one can read none",
       [&] {
         winner->Fight(CmdType::TapRight, 4);
         for (int time = 0; time < 200; ++time) loser->FillDatagram(), Wait(*winner, 0.2f);
       }},
      {"fights on at a step a second, until the other one has had enough",
       [&] {
         for (int second = 0; second < 60; ++second) {
           loser->Fight(CmdType::None, 1);
           winner->Fight(CmdType::TapRight, second == 0 ? 5 : 1);
           There.Sleep(1);
         }
         winner->Hang();
       }},
      {"does not tell that it has lost",
       [&] {
         fight(LongestMatch);
         winner->TellTheEnd(winner->UserCd);
       }},
      {"claims the fight that it has lost",
       [&] {
         fight(LongestMatch);
         winner->TellTheEnd(winner->UserCd);
         loser->TellTheEnd(loser->UserCd);
       }},
      {"claims it, and the winner's line breaks",
       [&] {
         fight(LongestMatch);
         loser->TellTheEnd(loser->UserCd);
         winner->Hang();
       }},
  };
  for (const auto& way : ways) {
    SCOPED_TRACE(way.What);
    BeginEvening();
    Machine one(There.A), other(There.B);
    loser = &one, winner = &other;
    for (int player : {0, 1}) GiveBackCredits(PlayerOf(player), 1);
    const int lost = RecordOf(0).LoseCount, won = RecordOf(1).WinCount, perfect = RecordOf(1).PerfectWinCount;
    Meet({loser, winner});
    fight(300);
    way.Do();
    There.Sleep(20);
    EXPECT_TRUE(winner->Heard("battleEnd") || winner->Heard("memberDisconnect") || winner->HasHungUp)
        << "it is not left waiting";
    There.Sleep(130);  // neither asks for the result
    EXPECT_EQ(RecordOf(0).LoseCount, lost + 1);
    EXPECT_EQ(RecordOf(1).WinCount, won + 1);
    EXPECT_EQ(RecordOf(1).PerfectWinCount, perfect + isWhole) << "only a whole fight can be one";
    EXPECT_EQ(RecordOf(0).WinCount + RecordOf(1).LoseCount, 0);
  }
}

TEST_F(OddFramesSafety, RoomsThatNobodyEntersAreForgotten) {
  const App::Scope scope(There.A.Server->Rules());
  BeginEvening();
  Machine one(There.A), other(There.B);
  for (int i = 0; i < 20; ++i) LookForEachOther({&one, &other});
  EXPECT_EQ(There.A.Server->World.Keys(Matches).size(), 20u);
  There.Sleep(30);
  EXPECT_EQ(There.A.Server->World.Keys(Matches).size(), 0u);
}

// One machine with many accounts takes all connections and does nothing with them.
TEST_F(OddFramesSafety, IdleConnectionsKeepNobodyFromAMatch) {
  const App::Scope scope(There.A.Server->Rules());
  BeginEvening();
  std::vector<SocketLine> idle;
  {
    const App::Scope other(There.A.Game);
    const std::string address = Settings().GetMatchingServerUrl();
    const auto open = [&](const std::string& id, std::int64_t expires) {
      There.A.Server->World.Add(Accounts, id,
                                Account{.UserId = id, .AccessToken = id, .AccessSecret = id, .Expires = expires});
      App::Get<AuthManager>().SignAs(id, id, id);
      return App::Get<InProcessSockets>().Open(
          {.Url = address + "/socket.io/?EIO=4&transport=websocket", .Headers = SignedFor(address)},
          {.Send = [](const SocketFrame&) {}, .Close = [] {}});
    };
    EXPECT_FALSE(open("expired", 0).Send);
    for (int line = 0; line < 300; ++line) {
      idle.push_back(open("idle" + std::to_string(line / 8), std::numeric_limits<std::int64_t>::max()));
      ASSERT_TRUE(idle.back().Send);
    }
    App::Get<AuthManager>().SignAsSelf();
  }
  Machine one(There.A), other(There.B);
  Meet({&one, &other});
}

// A match whose result was not fetched is counted when its player begins the next one.
TEST_F(OddFramesSafety, ALossIsNotForgottenForTheNextMatch) {
  const App::Scope scope(There.A.Server->Rules());
  BeginEvening();
  for (int match = 1; match <= 2; ++match) {
    Machine one(There.A), other(There.B);
    for (int player : {0, 1}) GiveBackCredits(PlayerOf(player), 1);
    Meet({&one, &other});
    EXPECT_EQ(RecordOf(0).LoseCount, match - 1);
    one.Hang();
    Wait(other, 3);
  }
}

// The server was restarted after the fight, before its loser returned.
TEST_F(OddFramesSafety, ALossIsNotForgottenByAServerThatBeginsAgain) {
  const App::Scope scope(There.A.Server->Rules());
  BeginEvening();
  Machine one(There.A), other(There.B);
  Meet({&one, &other});
  one.Hang();
  Wait(other, 3);
  OnlineServer again(*There.A.Server);
  again.Pass(130);
  EXPECT_EQ(RecordOf(0).LoseCount, 1);
  EXPECT_EQ(RecordOf(1).WinCount, 1);
}

}  // namespace
