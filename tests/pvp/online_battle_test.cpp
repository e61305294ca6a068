// Matches on the screen: two programs that fight each other, and all the ways in which a match can end.
#include <gtest/gtest.h>

#include "engine/net/udp.h"
#include "game/battle/fight/other_side.h"
#include "game/battle/modes/in_game_pvp_controller.h"
#include "game/battle/show/in_game_scene.h"
#include "game/character/card_make.h"
#include "game/flow/scene_manager.h"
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

// A room in this process. Both of its players must be here, or the test plays the other one.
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
    if (!Other) State = RTState::BattleStarted;
    if (Other && Other->IsReady) State = Other->State = RTState::BattleStarted;
  }
  void Action(std::string ping) override {
    if (Other) Other->ActionEnd.Raise(ping);
  }
  void End(const std::vector<std::string>& winners) override {
    Winners = winners;
    if (!Other && Lost.Get() != Loss::Line) State = RTState::BattleEnded;
    if (Other && !Other->Winners.empty()) State = Other->State = RTState::BattleEnded;
  }
  void Close() override { IsClosed = true; }

  TestRoom* Other = nullptr;
  std::vector<std::string> Winners;
  bool IsReady = false, IsClosed = false;
};

// At the other end of the line: somebody who never strikes, and goes when the fight is over.
class Sparring : public UDPClient {
 public:
  explicit Sparring(const bool& isSilent) : _isSilent(isSilent) {}
  void Send(std::string data) override {
    if (_isSilent) return;
    if (data.size() == InputData::HeadSize) return _answers.push_back("load complete");
    const InputData input = DecodeInput(data).value();
    _link.Hear(input);
    if (input.Flag != 0) _link.Suspend();
    if (_link.HasRoom()) _link.Give(CmdType::None, true);
    _link.Take();
    _answers.push_back(Encode(_link.Outgoing()));
  }
  std::optional<std::string> Receive() override {
    if (_answers.empty()) return std::nullopt;
    std::string answer = _answers.front();
    _answers.pop_front();
    return answer;
  }

 private:
  const bool& _isSilent;
  Lockstep _link{1};
  std::deque<std::string> _answers;
};

void Begin(Client& client, const std::shared_ptr<Room>& room, MiscEnums::LeagueType league) {
  App::Scope scope(client.Game);
  PvpBattleStartModel match{.UserCd = room->PlayerUserCd, .LeagueType = league, .PvpMode = MiscEnums::PvpMode::League};
  const auto first = Team({10015, 30013, 10015}, 40), second = Team({30013, 10015, 30013}, 38);
  match.PlayerCharacters = room->PlayerId == 0 ? first : second;
  match.OpponentCharacters = room->PlayerId == 0 ? second : first;
  match.Room = room;
  PvpBattleStart.Set(match);
  InGameMode.Set(&BattleMode::Make<InGamePvpController>);
  Go(SceneNames::InGame);
}

InGameScene* SceneOf(Client& client) {
  return dynamic_cast<InGameScene*>(client.The<GameSceneManager>().CurrentScene());
}

// The battle as the room's first player sees it.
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
    clients[i].The<DatagramDoor>().Open = lines;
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

// Whatever happens, the player learns of it, comes home, and the next match can begin.
TEST(OnlineBattle, EveryEndLeadsHome) {
  enum Moment { Loading, Fighting, Decided };
  enum Cause { Nothing, OpponentLeaves, OwnLineBreaks, NobodyIsHeard };
  enum Told { NoResult, OwnWin, RealResult };
  const std::string opponent = "対戦相手との通信が切断されました", server = "サーバーとの通信が切断されました";
  const struct {
    Moment When;
    Cause Why;
    std::string Says;
    Told Result;
  } ends[] = {
      {Loading, OpponentLeaves, opponent, NoResult},
      {Loading, OwnLineBreaks, server, NoResult},
      {Loading, NobodyIsHeard, opponent, NoResult},
      {Fighting, OpponentLeaves, opponent, OwnWin},
      {Fighting, OwnLineBreaks, server, NoResult},
      {Fighting, NobodyIsHeard, opponent, OwnWin},
      {Decided, Nothing, "", RealResult},
      {Decided, OpponentLeaves, "", RealResult},
      {Decided, OwnLineBreaks, "", RealResult},
      {Decided, NobodyIsHeard, "", RealResult},
  };
  Client client;
  client.ToHome();
  bool isSilent = false;
  client.The<DatagramDoor>().Open = [&](const std::string&, int) { return std::make_unique<Sparring>(isSilent); };
  for (const auto& end : ends) {
    SCOPED_TRACE(testing::Message() << "at " << end.When << " because of " << end.Why);
    const auto room = std::make_shared<TestRoom>(0);
    isSilent = end.When == Loading;
    Begin(client, room, MiscEnums::LeagueType::ALeague);
    const auto reaches = [&](BattleState state) {
      const InGameScene* scene = SceneOf(client);
      return scene && scene->State.Get() == state;
    };
    if (end.When == Loading) client.By.Sleep(3);
    if (end.When == Fighting) ASSERT_TRUE(client.Game.StepUntil([&] { return reaches(BattleState::Play); }, 60));
    if (end.When == Decided) ASSERT_TRUE(client.Game.StepUntil([&] { return reaches(BattleState::Conclusion); }, 700));
    isSilent |= end.Why == NobodyIsHeard;
    if (end.Why == OpponentLeaves) room->Lost = Room::Loss::Opponent;
    if (end.Why == OwnLineBreaks) room->Lost = Room::Loss::Line;
    client.By.Patience = 90;
    if (!end.Says.empty()) EXPECT_EQ(client.By.Read("MessagePopup.message"), end.Says);
    if (!end.Says.empty()) client.By.Tap("MessagePopup.closeButton");
    client.By.Wait("userName");
    EXPECT_TRUE(room->IsClosed);
    EXPECT_EQ(room->Winners,
              end.Result == NoResult ? std::vector<std::string>() : std::vector<std::string>(3, "first"));
  }
}

}  // namespace
