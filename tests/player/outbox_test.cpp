// The player's choices reach the server, whatever happens to the connection and the program, and older answers do not
// revert them.
#include <gtest/gtest.h>

#include <random>

#include "engine/base/format.h"
#include "engine/scene/closing.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/deck/deck_manager.h"
#include "game/flow/monkey.h"
#include "game/flow/start.h"
#include "game/gui/popup_manager.h"
#include "game/net/login.h"
#include "game/player/notice_manager.h"
#include "game/player/show/user_config_popup.h"
#include "game/player/user_manager.h"
#include "game/quest/show/quest_ways.h"
#include "game/rewards/present_manager.h"
#include "game/social/friend_manager.h"
#include "server/gifts.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/full_disk.h"
#include "tests/seed.h"

namespace {

struct KilledProgram : testing::Test {
  KilledProgram() {
    Client client(Device.Path, Disk.Path);
    client.ToHome();
    const App::Scope scope(client.Game);
    client.By.Tap("friendButton").Tap("pendingTabButton").Tap("自動承認:OFF");
    App::Get<DeckManager>().ChangeName(1, "chosen");
    ConfigModel config = App::Get<UserManager>().Config();
    config.AdvTextSpeed = 2;
    App::Get<UserManager>().ChangeConfig(config);
    client.By.Sleep(0.1f);
    EXPECT_NE(client.Account().Decks.at(0)->DeckName, "chosen");
  }
  const Folder Device, Disk;
};

TEST_F(KilledProgram, ItsLastChoicesReachTheServerWithTheNextLogin) {
  Client again(Device.Path, Disk.Path);
  again.ToHome();
  const App::Scope scope(again.Game);
  EXPECT_EQ(again.Account().Decks.at(0)->DeckName, "chosen");
  EXPECT_EQ(App::Get<DeckManager>().GetDeck(1)->DeckName, "chosen");
  EXPECT_EQ(again.Account().Config.AdvTextSpeed, 2);
  EXPECT_EQ(App::Get<UserManager>().Config().AdvTextSpeed, 2);
  // Their answers come before the login has brought the player's record, and are not taken for it.
  EXPECT_EQ(App::Get<UserManager>().GetUser().Info->FunctionTutorialStep, TutorialConst::AllFlags);
}

// Without its fields the server would take the settings for zeros, and the game would be silent.
TEST_F(KilledProgram, DamagedChoicesAreNotSent) {
  for (const auto& file : std::filesystem::directory_iterator(Device.Path)) {
    if (file.path().filename().string().starts_with("unsent-")) WriteFile(file.path(), "damaged");
  }
  Client again(Device.Path, Disk.Path);
  const int volume = again.Account().Config.BgmVolume;
  again.ToHome().Sleep(4);
  EXPECT_EQ(again.Account().Config.BgmVolume, volume);
  EXPECT_EQ(std::ranges::count(again.Asked, "deck/update"), 0);
}

// Choices that cannot be sent do not block the login. They are sent as soon as the server accepts them.
TEST_F(KilledProgram, ItsLastChoicesWaitForAServerInTrouble) {
  Client again(Device.Path, Disk.Path);
  for (const char* call : {"deck/update", "user/config/update"})
    again.Server->Mishaps[call] = Mishap::From("http=500,times=2");
  again.ToHome().Sleep(35);
  const App::Scope scope(again.Game);
  EXPECT_EQ(again.Account().Decks.at(0)->DeckName, "chosen");
  EXPECT_EQ(App::Get<DeckManager>().GetDeck(1)->DeckName, "chosen");
  EXPECT_EQ(App::Get<UserManager>().Config().AdvTextSpeed, 2);
}

// Each value is sent whole, so a new choice would take an older one back that the screen does not show.
TEST_F(KilledProgram, ItsLastChoicesAreShownAlsoBeforeTheServerKnowsThem) {
  Client again(Device.Path, Disk.Path);
  for (const char* call : {"deck/update", "user/config/update", "friend/autoApproval/update"})
    again.Server->Mishaps[call] = Mishap::From("http=500");
  again.ToHome();
  const App::Scope scope(again.Game);
  again.By.Tap("friendButton").Tap("pendingTabButton").Wait("自動承認:ON");
  App::Get<DeckManager>().ChangeName(2, "later");
  ConfigModel config = App::Get<UserManager>().Config();
  config.GameQuality = 1;
  App::Get<UserManager>().ChangeConfig(config);
  again.Server->Mishaps.clear();
  again.By.Sleep(20);
  EXPECT_EQ(again.Account().Decks.at(0)->DeckName, "chosen");
  EXPECT_EQ(again.Account().Decks.at(1)->DeckName, "later");
  EXPECT_EQ(again.Account().Config.AdvTextSpeed, 2);
  EXPECT_EQ(again.Account().Config.GameQuality, 1);
}

// The player reads the reason for each of them, and then sees the values of the server.
TEST_F(KilledProgram, RefusedChoicesLockNobodyOut) {
  Client again(Device.Path, Disk.Path);
  again.Server->Mishaps["deck/update"] = Mishap::From("code=29002,times=1");
  again.Server->Mishaps["user/config/update"] = Mishap::From("code=10012,times=1");
  again.Begin();
  for (const char* why : {"キャラクタ不整合", "データ不整合"}) again.By.Wait(why).Tap("MessagePopup.closeButton");
  again.By.Wait("splash");
  again.ToHome().Sleep(20);
  const App::Scope scope(again.Game);
  EXPECT_EQ(App::Get<PopupManager>().Top(), nullptr);
  EXPECT_NE(App::Get<DeckManager>().GetDeck(1)->DeckName, "chosen");
  EXPECT_NE(again.Account().Decks.at(0)->DeckName, "chosen");
  EXPECT_NE(again.Account().Config.AdvTextSpeed, 2);
}

// The server never answers.
TEST_F(KilledProgram, ItsLastChoicesHoldUpNobody) {
  Client again(Device.Path, Disk.Path);
  for (const char* call : {"deck/update", "user/config/update"})
    again.Server->Mishaps[call] = Mishap::From("delay=1000");
  again.ToTitle();
  const double start = again.Game.Now();
  again.ToHome();
  EXPECT_LT(again.Game.Now(), start + 15);
  const App::Scope scope(again.Game);
  again.By.Sleep(3);
  auto& user = App::Get<UserManager>();
  user.Run(user.RequestUpdateName("quick"));
  again.By.Sleep(1);
  EXPECT_EQ(again.Account().Info.UserName(), "quick");
  const double end = again.Game.Now();
  ReturnToTitle();
  again.By.Wait("splash");
  EXPECT_LT(again.Game.Now(), end + 10);
}

// The message would lead to the title, and the fight would be lost.
TEST_F(KilledProgram, RefusedChoicesEndNoFight) {
  Client again(Device.Path, Disk.Path);
  again.Server->Mishaps["deck/update"] = Mishap::From("http=500,times=2");
  again.ToHome();
  const App::Scope scope(again.Game);
  again.Server->Mishaps["deck/update"] = Mishap::From("code=29002,times=1");
  GoToFormation(1001);
  again.By.Wait("sortieButton").Tap("sortieButton");
  if (again.By.Sees("CreditConfirmPopup")) again.By.Tap("confirmButton");
  again.By.Wait("InGameScene").Sleep(30);
  EXPECT_FALSE(again.By.Sees("キャラクタ不整合"));
  Go(SceneNames::Mypage);
  again.By.Wait("キャラクタ不整合").Tap("MessagePopup.closeButton").Wait("splash");
}

// The same, but the refusal was already on its way when the fight began.
TEST(Outbox, ALateRefusalEndsNoFight) {
  Client client;
  client.ToHome().Sleep(4);
  const App::Scope scope(client.Game);
  client.Server->Mishaps["user/config/update"] = Mishap::From("code=10012,delay=8,times=1");
  GoToFormation(1001);
  client.By.Wait("sortieButton");
  ConfigModel config = App::Get<UserManager>().Config();
  config.AdvTextSpeed = 2;
  App::Get<UserManager>().ChangeConfig(config);
  client.By.Sleep(2.5f).Tap("sortieButton");
  if (client.By.Sees("CreditConfirmPopup")) client.By.Tap("confirmButton");
  client.By.Wait("InGameScene").Sleep(30);
  EXPECT_FALSE(client.By.Sees("データ不整合"));
  Go(SceneNames::Mypage);
  client.By.Wait("データ不整合").Tap("MessagePopup.closeButton").Wait("splash");
}

// The folder was copied to another device, which has been used since. After a day the access token has expired.
TEST_F(KilledProgram, ItsChoicesGiveWayToThoseOfADeviceThatSignedInSince) {
  for (const char* date : {"", "20991201120000"}) {
    SCOPED_TRACE(date);
    const Folder device, disk;
    std::filesystem::copy(Device.Path, device.Path, std::filesystem::copy_options::recursive);
    std::filesystem::copy(Disk.Path, disk.Path, std::filesystem::copy_options::recursive);
    Client again(device.Path, disk.Path);
    again.Account().AccessToken = "another";
    if (*date) again.Server->SetDate(date);
    again.Begin().Wait("お知らせ").Tap("MessagePopup.closeButton");
    again.Arrive().Sleep(4);
    EXPECT_NE(again.Account().Decks.at(0)->DeckName, "chosen");
    EXPECT_NE(again.Account().Config.AdvTextSpeed, 2);
  }
}

// Whether another device has signed in is found out before the login goes on.
TEST_F(KilledProgram, ItsChoicesGiveWayAlsoWhenTheLoginIsInterrupted) {
  Client again(Device.Path, Disk.Path);
  again.Account().AccessToken = "another";
  again.ToTitle();
  again.Server->Mishaps["*"] = Mishap::From("http=502");
  again.By.Tap("startButton").Wait("ConnectionErrorPopup");
  again.Server->Mishaps.clear();
  again.By.Tap("retryButton").Wait("お知らせ").Tap("MessagePopup.closeButton");
  again.Arrive().Sleep(4);
  EXPECT_NE(again.Account().Decks.at(0)->DeckName, "chosen");
}

// The game stayed open here for a day, while the account was played on another device.
TEST(Outbox, ATeamGivesWayToThatOfAnotherDeviceAlsoWhenTheSessionIsRenewed) {
  Client client;
  client.ToHome();
  const App::Scope scope(client.Game);
  Go(SceneNames::DeckFormation);
  client.By.Wait("deckNameLabel");
  auto& store = App::Get<AuthManager>().Store();
  store.SetAccessCredentials(store.AccessToken(), store.AccessSecret(), 1);
  client.Account().AccessToken = "another";
  App::Get<DeckManager>().ChangeName(1, "chosen");
  Back();
  client.By.Wait("お知らせ").Tap("MessagePopup.closeButton").Sleep(4);
  EXPECT_NE(client.Account().Decks.at(0)->DeckName, "chosen");
  EXPECT_NE(App::Get<DeckManager>().GetDeck(1)->DeckName, "chosen");
}

// The account was on another device in between. What was chosen there is newer.
TEST_F(KilledProgram, ItsChoicesAreForgottenWhenTheAccountWasOnAnotherDevice) {
  Client again(Device.Path, Disk.Path);
  const App::Scope scope(again.Game);
  const std::string id = again.Account().UserId;
  again.Server->Renew(id, &Account::RequestToken, &Account::RequestSecret);
  App::Get<AuthManager>().Store().SetRequestCredentials(again.Account().RequestToken, again.Account().RequestSecret);
  again.ToHome().Sleep(4);
  EXPECT_NE(again.Account().Decks.at(0)->DeckName, "chosen");
  EXPECT_NE(again.Account().Config.AdvTextSpeed, 2);
}

// The program is killed, closed, or left through the title, with any kind of connection error.
TEST(OutboxSafety, TheLastChoiceIsThereAfterTheNextLogin) {
  const Folder device, disk;
  std::mt19937 random(Seed());
  const auto upTo = [&](int most) { return int(random() % unsigned(most)); };
  std::string name;
  int speed = -1;
  std::string log = Format("seed {0}:", Seed());
  for (int life = 0; life < 12 && !testing::Test::HasFailure(); ++life) {
    Client client(device.Path, disk.Path);
    client.ToHome();
    const App::Scope scope(client.Game);
    auto& user = App::Get<UserManager>();
    if (life > 0) {
      EXPECT_EQ(client.Account().Decks.at(0)->DeckName, name) << log;
      EXPECT_EQ(App::Get<DeckManager>().GetDeck(1)->DeckName, name) << log;
      EXPECT_EQ(client.Account().Config.AdvTextSpeed, speed) << log;
      EXPECT_EQ(user.Config().AdvTextSpeed, speed) << log;
    }
    for (int steps = 1 + upTo(4); steps > 0; --steps) {
      constexpr const char* Calls[] = {"deck/update", "user/config/update", "title/maintenance/update", "*"};
      constexpr const char* Whats[] = {"lost", "delay=3", "http=500", "http=503", "body=x", "code=5000"};
      const char *call = Calls[upTo(4)], *what = Whats[upTo(6)];
      if (upTo(2)) client.Server->Mishaps[call] = Mishap::From(Format("{0},times={1}", what, 1 + upTo(4)));
      name = Format("n{0}", upTo(1000));
      App::Get<DeckManager>().ChangeName(1, name);
      ConfigModel config = user.Config();
      config.AdvTextSpeed = speed = upTo(3);
      user.ChangeConfig(config);
      log += Format(" {0}:{1} {2}/{3}", call, what, name, speed);
      client.By.Sleep(float(upTo(50)) / 10);
    }
    const int end = upTo(3);
    log += Format(" end {0};", end);
    if (end == 1) SaveAtEnd(client.Game);
    if (end == 2) ReturnToTitle(), client.By.Wait("splash");
  }
}

TEST(Outbox, AFullDiskBringsNoOlderTeamBack) {
  const Folder device, disk;
  {
    Client client(device.Path, disk.Path);
    client.ToHome();
    const App::Scope scope(client.Game);
    App::Get<DeckManager>().ChangeName(1, "first");
    client.By.Sleep(0.1f);
    std::optional<FullDisk> full(std::in_place);
    App::Get<DeckManager>().ChangeName(1, "second");
    full.reset();  // the server has room
    client.By.Sleep(4);
    EXPECT_EQ(client.Account().Decks.at(0)->DeckName, "second");
  }
  Client again(device.Path, disk.Path);
  again.ToHome().Sleep(4);
  EXPECT_EQ(again.Account().Decks.at(0)->DeckName, "second");
}

// Neither this device nor the server has room for the team when the player closes the window.
TEST(Outbox, WhatAFullDiskWouldLoseIsNotLostUnasked) {
  const Folder device, disk;
  Client client(device.Path, disk.Path);
  client.ToHome();
  const App::Scope scope(client.Game);
  std::optional<FullDisk> full(std::in_place);
  App::Get<DeckManager>().ChangeName(1, "chosen");
  EXPECT_FALSE(App::Get<Closing>().Attempt());
  client.By.Sleep(0.5f);
  EXPECT_TRUE(client.By.Sees("ConfirmPopup")) << "the next attempt would close the window";
  client.By.Tap("ConfirmPopup.closeButton");
  full.reset();
  client.By.Sleep(20);
  EXPECT_TRUE(App::Get<Closing>().Attempt()) << "the server has room again";
  EXPECT_EQ(client.Account().Decks.at(0)->DeckName, "chosen");
}

TEST(Outbox, ATeamThatTheServerCannotTakeIsAskedAboutOnce) {
  Client client;
  client.ToHome();
  const App::Scope scope(client.Game);
  client.Server->Mishaps["deck/update"] = Mishap::From("http=500");
  Go(SceneNames::DeckFormation);
  client.By.Wait("deckNameLabel");
  App::Get<DeckManager>().ChangeName(1, "chosen");
  Back();
  client.By.Wait("ConnectionErrorPopup").Tap("rebootButton").Wait("splash");
  client.ToHome();
  Go(SceneNames::DeckFormation);
  client.By.Wait("deckNameLabel");
  Back();
  client.By.Wait("userName").Sleep(2);
  EXPECT_EQ(App::Get<PopupManager>().Top(), nullptr);
}

// Otherwise the next account would start with this player's data.
TEST(Outbox, NoAnswerBringsThePlayerBackToTheTitle) {
  for (const char* what : {"delay=7,times=1", "code=29003,times=1"}) {
    SCOPED_TRACE(what);
    Client client;
    client.ToHome().Sleep(3);
    const App::Scope scope(client.Game);
    client.Server->Mishaps["deck/update"] = Mishap::From(what);
    App::Get<DeckManager>().ChangeName(1, "chosen");
    ReturnToTitle();
    if (*what == 'c') client.By.Wait("キャラクタ重複エラー").Tap("MessagePopup.closeButton");
    client.By.Wait("splash").Sleep(10);
    const UserModel& user = App::Get<UserManager>().GetUser();
    EXPECT_TRUE(!user.Info && user.Decks.empty());
  }
}

TEST(Outbox, WhatTheServerRefusesComesBack) {
  Client client;
  client.ToHome().Tap("subMenuButton").Tap("settingButton");
  const App::Scope scope(client.Game);
  const ConfigModel before = client.Account().Config;
  client.Server->Mishaps["user/config/update"] = Mishap::From("code=10001,times=1");
  client.By.Tap("UserConfigPopup.tabs.option[1]").Drag("soundBgmSlider", {300, 0});
  EXPECT_EQ(App::Get<UserManager>().BgmVolume().Get(), 1);
  client.By.Wait("MessagePopup").Tap("MessagePopup.closeButton");
  EXPECT_EQ(Dump(App::Get<UserManager>().Config()), Dump(before));
  EXPECT_EQ(App::Get<UserManager>().BgmVolume().Get(), float(before.BgmVolume) / 100);
  client.By.Sleep(5);
  EXPECT_EQ(Dump(client.Account().Config), Dump(before));
}

// Both calls were sent before the player's choice, and are answered after it.
TEST(Outbox, AnOlderAnswerTurnsNothingBack) {
  Client client;
  client.ToHome();
  const App::Scope scope(client.Game);
  auto& user = App::Get<UserManager>();
  client.Server->Mishaps["user/login"] = Mishap::From("delay=4,times=1");
  user.Run(user.RequestRecord());
  client.By.Settle();
  ConfigModel config = user.Config();
  config.AdvTextSpeed = 2;
  user.ChangeConfig(config);
  client.By.Sleep(1.5f);
  EXPECT_EQ(user.Config().AdvTextSpeed, 2);
  client.By.Sleep(3);
  EXPECT_EQ(user.Config().AdvTextSpeed, 2);
  EXPECT_EQ(client.Account().Config.AdvTextSpeed, 2);

  Monkey(client.Game, 1).GoHome();
  client.By.Tap("friendButton").Wait("FriendView").Sleep(2).Tap("pendingTabButton");
  const std::string before = client.By.Read("autoApprovalButton");
  client.Server->Mishaps["friend/getFriendData"] = Mishap::From("delay=4,times=1");
  client.Game.StepUntil([&, asked = client.Asked.size()] { return client.Asked.size() > asked; }, 60);
  client.By.Tap("autoApprovalButton").Sleep(1.5f);
  const std::string after = client.By.Read("autoApprovalButton");
  EXPECT_NE(after, before);
  client.By.Sleep(15);
  EXPECT_EQ(client.By.Read("autoApprovalButton"), after);
  EXPECT_EQ(after, client.Account().Info.Friend->EnabledAutoApproval ? "自動承認:ON" : "自動承認:OFF");
}

// Each answer holds the number of waiting presents.
TEST(Outbox, ItsOwnAnswerTurnsNothingBack) {
  Client client;
  client.ToHome().Sleep(3);
  const App::Scope scope(client.Game);
  auto& user = App::Get<UserManager>();
  const std::string present = SendPresent(client.Account(), {ContentType::Item, 2001, 500}, "")->Id;
  const int before = int(std::ranges::count(client.Account().Presents, false, &PresentModel::IsReceived));
  App::Get<DeckManager>().ChangeName(1, "chosen");
  client.Server->Mishaps["present/receive"] = Mishap::From("delay=2,times=1");
  ASSERT_TRUE(client.Game.StepUntil([&] { return client.Asked.back() == "deck/update"; }, 60));
  user.Run(App::Get<PresentManager>().RequestReceive({present}));
  client.By.Sleep(4);
  EXPECT_EQ(client.Asked.back(), "present/receive");
  EXPECT_EQ(App::Get<NoticeManager>().Presents.Get(), before - 1);
}

TEST(Outbox, ItsLateAnswerTakesNoMedalsBack) {
  Client client;
  client.ToHome().Sleep(3);
  const App::Scope scope(client.Game);
  auto& friends = App::Get<FriendManager>();
  friends.Run(friends.GetFriendData());
  client.By.Sleep(1);
  const int before = friends.FriendMedalAmount();
  client.Account().Info.Friend->Coin.DepositAmount = 30;
  client.Server->Mishaps["friend/autoApproval/update"] = Mishap::From("delay=2,times=1");
  friends.ChangeAutoApproval(true);
  ASSERT_TRUE(client.Game.StepUntil([&] { return client.Asked.back() == "friend/autoApproval/update"; }, 60));
  friends.Run(friends.GetFriendData());
  client.By.Sleep(4);
  EXPECT_EQ(client.Asked.back(), "friend/getFriendData");
  EXPECT_EQ(friends.FriendMedalAmount(), before + 30);
}

// A broken line keeps a call that the client has given up, and delivers it when it works again.
TEST(Outbox, ATeamThatArrivesLateReplacesNoNewerOne) {
  Client client;
  client.ToHome().Sleep(3);
  const App::Scope scope(client.Game);
  auto& http = App::Get<InProcessHttp>();
  std::optional<HttpRequest> late;
  http.Ask = [&late, ask = http.Ask](const HttpRequest& request) {
    if (late || !request.Url.ends_with("deck/update")) return ask(request);
    late = request;
    InProcessHttp::Answer none;
    none.Delay = request.TotalSeconds;
    none.IsTimedOut = true;
    return none;
  };
  auto& decks = App::Get<DeckManager>();
  decks.ChangeName(1, "older");
  client.By.Sleep(10);
  decks.ChangeName(1, "newer");
  client.By.Sleep(20);
  ASSERT_TRUE(late);
  EXPECT_EQ(client.Account().Decks.at(0)->DeckName, "newer");
  http.Ask(*late);
  EXPECT_EQ(client.Account().Decks.at(0)->DeckName, "newer");
}

// An answer that was long on its way sets the client's clock back.
TEST(Outbox, ATeamIsSavedAtOnceAlsoAfterALateAnswer) {
  Client client;
  client.ToHome().Sleep(3);
  const App::Scope scope(client.Game);
  for (const char* name : {"older", "newer"}) {
    App::Get<DeckManager>().ChangeName(1, name);
    client.By.Sleep(3);
    EXPECT_EQ(client.Account().Decks.at(0)->DeckName, name);
    App::Get<ServerTimer>().MoveOn(-12);
  }
}

}  // namespace
