// Two clients fight each other over a poor connection.
#include <gtest/gtest.h>

#include "engine/net/udp.h"
#include "game/battle/fight/other_side.h"
#include "game/battle/show/in_game_scene.h"
#include "game/character/card_make.h"
#include "game/flow/scene_manager.h"
#include "game/pvp/online/room.h"
#include "game/pvp/show/start_match.h"
#include "server/online/udp_relay.h"
#include "tests/flow/client.h"

namespace {

constexpr float Frame = 1.0f / 30;

std::vector<std::shared_ptr<UserCharacterModel>> Team(std::initializer_list<int> cards, int level) {
  std::vector<std::shared_ptr<UserCharacterModel>> team;
  for (const int card : cards)
    team.push_back(std::make_shared<UserCharacterModel>(
        CreateCharacter({.CardId = card, .Level = level, .SpecialAttack = 5, .OverdriveAttack = 1})));
  return team;
}

// A room that connects two clients of this test.
struct TestRoom : Room {
  explicit TestRoom(int player) {
    SocketId = std::string(20, char('a' + player));
    PlayerUserCd = player == 0 ? "first" : "second";
    OpponentUserCd = player == 0 ? "second" : "first";
    PlayerId = player;
    State = RTState::Loading;
  }
  void Ready() override {
    IsReady = true;
    if (Other->IsReady) State = Other->State = RTState::BattleStarted;
  }
  void Action(std::string ping) override { Other->ActionEnd.Raise(ping); }
  void End(const std::vector<std::string>& winners) override {
    Winners = winners;
    if (!Other->Winners.empty()) State = Other->State = RTState::BattleEnded;
  }
  void Close() override { IsClosed = true; }

  TestRoom* Other = nullptr;
  std::vector<std::string> Winners;
  bool IsReady = false, IsClosed = false;
};

void Begin(Client& client, const std::shared_ptr<Room>& room, MiscEnums::LeagueType league) {
  App::Scope scope(client.Game);
  PvpBattleStartModel match{.UserCd = room->PlayerUserCd, .LeagueType = league, .PvpMode = MiscEnums::PvpMode::League};
  const auto first = Team({10015, 30013, 10015}, 40), second = Team({30013, 10015, 30013}, 38);
  match.PlayerCharacters = room->PlayerId == 0 ? first : second;
  match.OpponentCharacters = room->PlayerId == 0 ? second : first;
  match.Room = room;
  match.PvpBattleType = MiscEnums::PvpBattleType::Online;
  StartMatch(std::move(match));
}

InGameScene* SceneOf(Client& client) {
  return dynamic_cast<InGameScene*>(client.The<GameSceneManager>().CurrentScene());
}

// The battle from the side of the room's first player.
std::uint64_t TrueDigest(const Battle& shown, int player) {
  Battle battle = shown;
  std::shared_ptr<const BattleStart> start = FromOtherSide(*battle.Start);
  if (player == 1) TurnRound(battle, start);
  return Digest(battle);
}

TEST(OnlineBattle, TwoProgramsFightTheSameBattleAndAgreeOnItsEnd) {
  Relay relay;
  relay.Line = {.Loss = 10, .Doubled = 5, .Delay = 10, .Jitter = 60};
  relay.Open("room", {std::string(20, 'a'), std::string(20, 'b')});
  const auto lines = LinesTo(relay);
  std::array<Client, 2> clients;
  std::array rooms{std::make_shared<TestRoom>(0), std::make_shared<TestRoom>(1)};
  rooms[0]->Other = rooms[1].get(), rooms[1]->Other = rooms[0].get();
  for (std::size_t i : {0, 1}) {
    clients[i].ToHome();
    clients[i].The<InProcessDatagrams>().Open = lines;
    Begin(clients[i], rooms[i], MiscEnums::LeagueType::ALeague);
  }
  std::array<std::map<int, std::uint64_t>, 2> digests;
  for (int frame = 0; frame < 30 * 700 && !(rooms[0]->IsClosed && rooms[1]->IsClosed); ++frame) {
    for (std::size_t i : {0, 1}) {
      clients[i].Game.Step(Frame);
      const InGameScene* scene = rooms[i]->State.Get() == RTState::BattleStarted ? SceneOf(clients[i]) : nullptr;
      if (scene && scene->State.Get() != BattleState::End)
        digests[i][scene->Now().Step] = TrueDigest(scene->Now(), int(i));
    }
  }
  ASSERT_EQ(rooms[0]->Winners.size(), 3u);
  EXPECT_EQ(rooms[0]->Winners, rooms[1]->Winners);
  int compared = 0;
  for (const auto& [step, digest] : digests[0]) {
    const auto other = digests[1].find(step);
    if (other == digests[1].end()) continue;
    ASSERT_EQ(digest, other->second) << "step " << step;
    ++compared;
  }
  EXPECT_GT(compared, 1000);
}

}  // namespace
