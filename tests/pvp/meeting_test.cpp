// The search for an opponent, and the room in which two players meet.
#include <gtest/gtest.h>

#include "game/core/server_timer.h"
#include "game/pvp/npc_match.h"
#include "game/pvp/online/matching_socket.h"
#include "game/pvp/online/rt_socket.h"
#include "game/quest/quest_rules.h"
#include "server/online/matches.h"
#include "server/online/sides.h"
#include "tests/pvp/two.h"

namespace {

using MiscEnums::LeagueType;

constexpr const char* Saturday = "20260404200000";

// Both players have completed the first story, which opens the A league. On this Saturday the seventh battleship event
// is open.
struct Fighters : Two {
  Fighters() {
    A.Server->SetDate(Saturday);
    for (Client* one : {&A, &B}) {
      const App::Scope scope(one->Game);
      App::Get<ServerTimer>().SetServerTime(Saturday);
    }
    const App::Scope scope(A.Server->Rules());
    for (int player = 0; player < int(A.CountAccounts()); ++player) {
      for (const QuestEpModel* episode : EpisodesOf(101))
        A.Account(player).Quests.push_back(
            std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode->QuestEpId, .ClearCount = 1}));
    }
  }
};

struct Search : Manager {
  MatchingAnswer Answer;
  bool IsOver = false;
  Task<> For(LeagueType league, int ship) {
    Answer = co_await StartMatching(league, ship);
    IsOver = true;
  }
};
Search& Look(Client& client, LeagueType league, int ship = 0) {
  auto& search = client.The<Search>();
  const App::Scope scope(client.Game);
  search.EndTasks();
  search.IsOver = false;
  search.Run(search.For(league, ship));
  return search;
}

std::shared_ptr<RTSocket> Enter(Client& client, const PvpMatchingResponse& room, int deck = 1) {
  const App::Scope scope(client.Game);
  return std::make_shared<RTSocket>(room, deck);
}

TEST(Meeting, PlayersOfOneLeagueAreBroughtTogether) {
  Fighters two;
  Search &first = Look(two.A, LeagueType::ALeague), &other = Look(two.B, LeagueType::SLeague);
  ASSERT_TRUE(two.Until([&] { return other.IsOver; }));
  EXPECT_EQ(other.Answer.Is, MatchingAnswer::Lost) << "the S league is not open to them yet";
  Look(two.B, LeagueType::None, 6);
  ASSERT_TRUE(two.Until([&] { return other.IsOver; }));
  EXPECT_EQ(other.Answer.Is, MatchingAnswer::Lost) << "that ship has sailed";
  Look(two.B, LeagueType::None, 7);
  two.Sleep(1);
  EXPECT_FALSE(first.IsOver || other.IsOver) << "one of them sails";
  Look(two.B, LeagueType::ALeague);
  ASSERT_TRUE(two.Until([&] { return first.IsOver && other.IsOver; }));
  EXPECT_EQ(first.Answer.Is, MatchingAnswer::Matched);
  EXPECT_EQ(first.Answer.Room.RoomId, other.Answer.Room.RoomId);

  const auto a = Enter(two.A, first.Answer.Room), b = Enter(two.B, first.Answer.Room);
  ASSERT_TRUE(two.Until([&] { return a->State.Get() == RTState::Joined && b->State.Get() == RTState::Joined; }));
  EXPECT_EQ(a->PlayerId + b->PlayerId, 1);
  EXPECT_EQ(a->Opponent, b->Player) << "both are told the same";
  EXPECT_EQ(a->SocketId.size(), 20);
  {
    const App::Scope scope(two.A.Game);
    b->Player.Setup();
  }
}

TEST(Meeting, WhoFindsNobodyGetsATicketForAResident) {
  Fighters two;
  Search& search = Look(two.A, LeagueType::ALeague);
  ASSERT_TRUE(two.Until([&] { return search.IsOver; }));
  ASSERT_EQ(search.Answer.Is, MatchingAnswer::Timeout);
  EXPECT_EQ(search.Answer.Iv.size(), 16);
  const auto ticket = two.A.Server->World.Read(Tickets, two.A.Account(0).UserId);
  ASSERT_TRUE(ticket);
  EXPECT_EQ(ticket->League, LeagueType::ALeague);
}

TEST(MeetingSafety, ForeignersAndNonsenseChangeNothingInARoom) {
  Fighters two;
  Client stranger(Client::OnServerOf{two.A});
  stranger.ToHome();
  Search &first = Look(two.A, LeagueType::ALeague), &other = Look(two.B, LeagueType::ALeague);
  ASSERT_TRUE(two.Until([&] { return first.IsOver && other.IsOver; }));
  const auto a = Enter(two.A, first.Answer.Room), foreign = Enter(stranger, first.Answer.Room);
  for (int i = 0; i < 30; ++i) two.Step(), stranger.Game.Step(1 / 30.0f);
  EXPECT_EQ(foreign->Lost.Get(), Room::Loss::Line) << "nobody has matched it into this room";
  EXPECT_EQ(a->State.Get(), RTState::Connected) << "still waiting for the other one";

  const auto b = Enter(two.B, first.Answer.Room);
  ASSERT_TRUE(two.Until([&] { return a->State.Get() == RTState::Joined; }));
  {
    const App::Scope scope(two.A.Game);
    a->Select({"no", "such", "cards"});
    a->Action(std::string(5000, 'x'));
    a->End({"me", "me", "me"});
    a->Ready();
  }
  two.Sleep(1);
  EXPECT_EQ(b->State.Get(), RTState::Joined);
  EXPECT_FALSE(two.A.Server->World.Read(Matches, first.Answer.Room.RoomId)->IsOver);
}

}  // namespace
