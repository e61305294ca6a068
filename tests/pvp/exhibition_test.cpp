// Exhibition matches between two friends and against the computer, from the home screen to the next match.
#include <gtest/gtest.h>

#include "engine/scene/closing.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/scene_names.h"
#include "game/flow/scene_manager.h"
#include "server/online/matches.h"
#include "tests/pvp/two.h"

namespace {

void OpenExhibition(Client& client) {
  {
    const App::Scope scope(client.Game);
    Go(SceneNames::Exhibition);
  }
  client.By.Wait("roomBattleButton");
}

// Returns the room's number.
std::string MakeRoom(Client& client) {
  client.By.Tap("roomBattleButton").Tap("getRoomIdButton");
  const std::string number = client.By.Read("RoomIdPopup.roomId");
  client.By.Tap("connectButton").Tap("receiveButton").Wait("PvpMatchingView");
  EXPECT_EQ(client.By.Read("roomNumber"), number);
  return number;
}

// The first player makes a room, and the second one types its number.
void MeetByNumber(Two& two) {
  Player &a = two.A.By, &b = two.B.By;
  const std::string number = MakeRoom(two.A);
  b.Tap("roomBattleButton").Tap("roomIdInput").Type("roomIdInput", number).Tap("getRoomIdButton");
  ASSERT_TRUE(two.Until([&] { return a.Sees("PvpFormationView") && b.Sees("PvpFormationView"); }));
}

void ChooseThree(Client& client, std::initializer_list<int> places) {
  for (const int place : places)
    client.By.Tap("PvpFormationView.characters[" + std::to_string(place) + "].selectButton");
  client.By.Tap("readyButton");
}

const InGameScene* SceneOf(Client& client) {
  return dynamic_cast<InGameScene*>(client.The<GameSceneManager>().CurrentScene());
}
bool Fights(Client& client) {
  const InGameScene* scene = SceneOf(client);
  return scene && scene->State.Get() == BattleState::Play;
}

void Strike(Client& client, Point at = {1200, 600}) {
  const App::Scope scope(client.Game);
  auto& touches = App::Get<TouchRouter>();
  touches.Hear({.What = PointerEvent::Down, .At = at});
  touches.Hear({.What = PointerEvent::Up, .At = at});
}

TEST(Exhibition, TwoPlayersFightAndMeetAgain) {
  Two two;
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  const auto owned = [&] { return ToJson(two.A.Account(0).Items) + ToJson(*two.A.Account(0).Info.UserCreditSet); };
  const std::string before = owned();
  MeetByNumber(two);
  ChooseThree(two.A, {0, 1, 2});
  ChooseThree(two.B, {4, 3, 0});
  ASSERT_TRUE(two.Until([&] { return Fights(two.A) && Fights(two.B); }, 60));
  const auto &seenByA = SceneOf(two.A)->Now().Start->Teams, &seenByB = SceneOf(two.B)->Now().Start->Teams;
  for (const std::size_t round : {0, 1, 2}) {
    EXPECT_EQ(seenByA[0][round].MaxHp, seenByB[1][round].MaxHp);
    EXPECT_EQ(seenByA[1][round].MaxHp, seenByB[0][round].MaxHp);
  }
  int frame = 0;
  const auto isBack = [](Client& client) { return client.By.Sees("roomBattleButton"); };
  EXPECT_TRUE(two.Until(
      [&] {
        if (++frame % 10 == 0) Strike(two.A);
        return isBack(two.A) && isBack(two.B);
      },
      700));
  EXPECT_EQ(owned(), before) << "nothing is at stake";
  two.Sleep(1);
  MeetByNumber(two);
}

// Wherever a player leaves or loses the connection, both are told, return to the screen before, and can begin the next
// match.
TEST(Exhibition, AfterOneLeavesBothCanPlayAgain) {
  enum Moment { Waiting, Choosing, Chosen };
  enum Cause { GoesBack, LosesTheLine };
  const struct {
    Moment When;
    Cause Why;
  } ends[] = {{Waiting, GoesBack},      {Waiting, LosesTheLine}, {Choosing, GoesBack},
              {Choosing, LosesTheLine}, {Chosen, GoesBack},      {Chosen, LosesTheLine}};
  Two two;
  std::function<void()> cut;
  auto& door = two.A.The<InProcessSockets>();
  door.Open = [&cut, open = door.Open](const HttpRequest& request, SocketLine back) {
    const SocketLine line = open(request, back);
    cut = [line, back] { line.Close(), back.Close(); };
    return line;
  };
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  const auto isTold = [](Client& client, std::string_view what) {
    EXPECT_EQ(client.By.Read("MessagePopup.message"), what);
    client.By.Tap("MessagePopup.closeButton");
  };
  for (const auto& end : ends) {
    SCOPED_TRACE(testing::Message() << "at " << end.When << " because of " << end.Why);
    if (end.When == Waiting)
      MakeRoom(two.A);
    else
      MeetByNumber(two);
    if (end.When == Chosen) ChooseThree(two.A, {0, 1, 2});
    if (end.Why == GoesBack) {
      end.When == Choosing ? two.A.By.Tap("PvpFormationView.leaveButton") : two.A.By.Back();
      if (end.When != Waiting) two.A.By.Tap("ConfirmPopup.okButton");
    } else {
      cut();
      isTold(two.A, "サーバーとの通信が切断されました");
    }
    if (end.When != Waiting) isTold(two.B, "対戦相手との通信が切断されました");
    for (Client* one : {&two.A, &two.B}) one->By.Wait("roomBattleButton");
  }
}

TEST(Exhibition, AFriendWhoLeavesTheFightIsMissedSoon) {
  Two two;
  SocketLine line;
  auto& door = two.B.The<InProcessSockets>();
  door.Open = [&line, open = door.Open](const HttpRequest& request, SocketLine back) {
    return line = open(request, std::move(back));
  };
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  MeetByNumber(two);
  for (Client* one : {&two.A, &two.B}) ChooseThree(*one, {0, 1, 2});
  ASSERT_TRUE(two.Until([&] { return Fights(two.A) && Fights(two.B); }, 60));
  line.Close();  // B's program ends here
  two.A.By.Sleep(3);
  ASSERT_TRUE(two.A.By.Sees("MessagePopup"));
  EXPECT_EQ(two.A.By.Read("MessagePopup.message"), "対戦相手との通信が切断されました");
  two.A.By.Tap("MessagePopup.closeButton").Wait("roomBattleButton");
}

// The friend may enter the room before the player who made it.
TEST(Exhibition, AGuestMayBeEarly) {
  Two two;
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  Player &a = two.A.By, &b = two.B.By;
  a.Tap("roomBattleButton").Tap("getRoomIdButton");
  const std::string number = a.Read("RoomIdPopup.roomId");
  const auto enter = [&] {
    b.Wait("roomBattleButton").Tap("roomBattleButton");
    b.Type("roomIdInput", number).Tap("getRoomIdButton").Wait("PvpMatchingView");
  };
  enter();
  b.Tap("leaveButton");
  a.Tap("connectButton").Tap("receiveButton").Wait("PvpMatchingView");
  EXPECT_FALSE(a.Sees("MessagePopup")) << "it is still open";
  enter();
  EXPECT_TRUE(two.Until([&] { return a.Sees("PvpFormationView") && b.Sees("PvpFormationView"); }));
}

TEST(Exhibition, TwoWhoHaveBothMadeARoomMeetInTheOneWhoseNumberIsTyped) {
  Two two;
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  const std::string number = MakeRoom(two.A);
  Player& b = two.B.By;
  b.Tap("roomBattleButton").Tap("getRoomIdButton");
  const std::string own = b.Read("RoomIdPopup.roomId");
  b.Type("roomIdInput", number).Tap("connectButton").Tap("receiveButton");
  EXPECT_TRUE(two.Until([&] { return two.A.By.Sees("PvpFormationView") && b.Sees("PvpFormationView"); }));
  EXPECT_EQ(two.A.Server->World.Read(RoomNumbers, own), nullptr) << "nobody waits there for anybody";
}

// The first player may still watch the advertisement, or already wait in the room, when the second one types.
TEST(Exhibition, TwoWhoSwapTheirNumbersMeet) {
  Two two;
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  Player &a = two.A.By, &b = two.B.By;
  for (const bool isThere : {false, true}) {
    for (Player* one : {&a, &b}) one->Tap("roomBattleButton").Tap("getRoomIdButton");
    const std::string numbers[] = {a.Read("RoomIdPopup.roomId"), b.Read("RoomIdPopup.roomId")};
    a.Type("roomIdInput", numbers[1]).Tap("connectButton").Wait("receiveButton");
    if (isThere) a.Tap("receiveButton").Wait("PvpMatchingView");
    b.Type("roomIdInput", numbers[0]).Tap("connectButton").Wait("receiveButton").Tap("receiveButton");
    if (!isThere) a.Tap("receiveButton");
    EXPECT_TRUE(two.Until([&] { return a.Sees("PvpFormationView") && b.Sees("PvpFormationView"); })) << isThere;
    a.Tap("PvpFormationView.leaveButton").Tap("ConfirmPopup.okButton").Wait("roomBattleButton");
    b.Tap("MessagePopup.closeButton").Wait("roomBattleButton");
  }
}

// The guest may already wait in the room, or still watch the advertisement.
TEST(Exhibition, AGuestHearsThatNobodyComes) {
  Two two;
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  Player &a = two.A.By, &b = two.B.By;
  for (const bool isThere : {true, false}) {
    a.Tap("roomBattleButton").Tap("getRoomIdButton");
    b.Tap("roomBattleButton").Type("roomIdInput", a.Read("RoomIdPopup.roomId"));
    if (isThere)
      b.Tap("getRoomIdButton").Wait("PvpMatchingView");
    else
      b.Tap("connectButton").Wait("receiveButton");
    a.Tap("RoomIdPopup.closeButton");
    if (!isThere) b.Tap("receiveButton");
    EXPECT_EQ(b.Read("MessagePopup.message"), "対戦相手との通信が切断されました") << isThere;
    b.Tap("MessagePopup.closeButton").Wait("roomBattleButton");
  }
}

// When the server refuses a room, the player reads why and stays on the screen.
TEST(Exhibition, IsNotLeftForAnError) {
  Client client;
  client.ToHome();
  OpenExhibition(client);
  client.By.Tap("roomBattleButton");
  const std::pair<const char*, const char*> errors[] = {{"code=25001,times=1", "現在、蒼穹闘技祭の開催期間外です。"},
                                                        {"code=26002,times=1", "ルームが見つかりません"}};
  for (const auto& [mishap, told] : errors) {
    client.Server->Mishaps["pvp/exhibition/getRoom"] = Mishap::From(mishap);
    client.By.Tap("getRoomIdButton");
    EXPECT_EQ(client.By.Read("MessagePopup.message"), told);
    client.By.Tap("MessagePopup.closeButton");
  }
  client.By.Type("roomIdInput", "123456").Tap("connectButton");
  EXPECT_EQ(client.By.Read("MessagePopup.message"), "ルームが見つかりません") << "before the advertisement";
  client.By.Tap("MessagePopup.closeButton");
  EXPECT_TRUE(client.By.Sees("RoomIdPopup.getRoomIdButton"));
}

// The fighters appear under the button that was tapped.
TEST(Exhibition, ADoubleClickChoosesNobody) {
  Client client;
  client.ToHome();
  OpenExhibition(client);
  for (int click = 0; click < 2; ++click) {
    Strike(client, {990, 500});
    client.By.Sleep(0.15f);
  }
  client.By.Wait("ExhibitionFormationView");
  EXPECT_FALSE(client.By.Sees("ExhibitionFormationView.characters[3].orderNumber"));
}

// Matches of one and of three fighters.
TEST(Exhibition, WhoGivesUpHasWonNoneOfThreeRounds) {
  Client client;
  client.ToHome();
  OpenExhibition(client);
  std::string told;
  auto& door = client.The<InProcessHttp>();
  door.Ask = [&told, ask = door.Ask](const HttpRequest& request) {
    for (const auto& [name, value] : request.Form) told = name == "battleResults" ? value : told;
    return ask(request);
  };
  client.By.Tap("npcBattleButton").Tap("ExhibitionFormationView.characters[1].selectButton");
  client.By.Tap("readyButton").Tap("battleButton").Tap("okButton").Wait("はじめ！");
  client.By.Sleep(2);
  {
    const App::Scope scope(client.Game);
    App::Get<Keyboard>().Hear(KeyEvent{KeyEvent::Away});  // the fight pauses while another window has the focus
  }
  client.By.Tap("okButton");
  client.By.Patience = 60;
  client.By.Wait("npcBattleButton");
  EXPECT_EQ(told, R"(["","",""])");
}

TEST(Exhibition, WaitsForTheAnswerToAQuestionThatIsOlder) {
  Client client;
  client.ToHome();
  OpenExhibition(client);
  const App::Scope scope(client.Game);
  client.By.Tap("npcBattleButton").Tap("ExhibitionFormationView.characters[1].selectButton");
  client.By.Tap("readyButton").Tap("battleButton");
  client.By.Rest = 0;
  client.By.Tap("okButton");
  ASSERT_TRUE(client.Game.StepUntil([] { return !App::Get<Closing>().Attempt(); }, 60));
  EXPECT_FALSE(IsOpen(SceneNames::InGame)) << "it is loaded meanwhile";
  client.By.Sleep(8);
  const auto& scene = static_cast<InGameScene&>(*App::Get<GameSceneManager>().CurrentScene());
  EXPECT_EQ(scene.Now().Step, 0);
  client.By.Tap("ConfirmPopup.closeButton").Wait("はじめ！");
}

}  // namespace
