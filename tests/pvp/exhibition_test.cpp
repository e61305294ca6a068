// Two players who know each other fight an exhibition match, from the home screen to the next one.
#include <gtest/gtest.h>

#include "engine/scene/touch_router.h"
#include "game/battle/show/in_game_scene.h"
#include "game/flow/scene_manager.h"
#include "tests/pvp/two.h"

namespace {

void OpenExhibition(Client& client) {
  {
    const App::Scope scope(client.Game);
    Go(SceneNames::Exhibition);
  }
  client.By.Wait("roomBattleButton").Sleep(0.5f);
}

// One has a room made, and the other one enters its number.
void MeetByNumber(Two& two) {
  Player &a = two.A.By, &b = two.B.By;
  a.Tap("roomBattleButton").Sleep(0.5f).Tap("getRoomIdButton").Sleep(0.5f);
  const std::string number = a.Read("RoomIdPopup.roomId");
  a.Tap("connectButton").Tap("receiveButton").Wait("PvpMatchingView");
  EXPECT_EQ(a.Read("roomNumber"), number);
  b.Tap("roomBattleButton").Sleep(0.5f).Tap("roomIdInput").Type("roomIdInput", number).Tap("getRoomIdButton");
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

void Strike(Client& client) {
  const App::Scope scope(client.Game);
  auto& touches = App::Get<TouchRouter>();
  const Point at{1200, 600};
  touches.Hear({.What = PointerEvent::Down, .At = at});
  touches.Hear({.What = PointerEvent::Up, .At = at});
}

TEST(Exhibition, TwoPlayersFightAndMeetAgain) {
  Two two;
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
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
  two.Sleep(1);
  MeetByNumber(two);
}

// Wherever somebody leaves, the other one is told, is back on the screen before, and the next match can begin.
TEST(Exhibition, WhoeverLeavesNobodyIsStuck) {
  Two two;
  for (Client* one : {&two.A, &two.B}) OpenExhibition(*one);
  enum Moment { Choosing, Waiting, Loading };
  for (const Moment moment : {Choosing, Waiting, Loading}) {
    SCOPED_TRACE(moment);
    MeetByNumber(two);
    if (moment >= Waiting) ChooseThree(two.A, {0, 1, 2});
    if (moment == Loading) {
      ChooseThree(two.B, {0, 1, 2});
      ASSERT_TRUE(two.Until([&] { return SceneOf(two.B) != nullptr; }));
    }
    two.A.By.Back();
  }
}

}  // namespace
