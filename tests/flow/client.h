// A complete client without a window, with a server in the same process.
#pragma once
#include "engine/base/files.h"
#include "engine/device/random.h"
#include "engine/net/socket_client.h"
#include "engine/net/udp.h"
#include "engine/ui/player.h"
#include "game/art/game_pictures.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/master/master_data.h"
#include "server/local.h"

struct Client {
  // With folders, client and server load what was stored there before.
  explicit Client(const std::filesystem::path& data = {}, const std::filesystem::path& world = {},
                  const std::filesystem::path& media = "none", const std::string& date = DateOfScripts)
      : Game({.Source = &Pictures, .Content = ContentFolder(), .Data = data, .Draws = false, .ByHand = true}) {
    App::Scope scope(Game);
    Server = &StartInProcessServer(world);
    Server->SetDate(date);
    Server->MediaFiles = media;
    Server->Heard = [this](const std::string& call) { Asked.push_back(call); };
    Start();
  }

  // A second player on the server of the first one.
  struct OnServerOf {
    Client& First;
  };
  explicit Client(OnServerOf host)
      : Game({.Source = &Pictures, .Content = ContentFolder(), .Draws = false, .ByHand = true}) {
    const auto settings = host.First.The<UserBuildSettingConst>().Plain();
    const auto ask = host.First.The<InProcessHttp>().Ask;
    const auto socket = host.First.The<InProcessSockets>().Open;
    const auto datagrams = host.First.The<InProcessDatagrams>().Open;
    App::Scope scope(Game);
    Server = host.First.Server;
    App::Get<UserBuildSettingConst>().Apply(settings);
    App::Get<InProcessHttp>().Ask = ask;
    App::Get<InProcessSockets>().Open = socket;
    App::Get<InProcessDatagrams>().Open = datagrams;
    App::Get<Random>().Seed(8);
    Start();
  }

  static void Start();  // opens the first screen

  // Skips the splash, the notice and the opening.
  Player& ToTitle() {
    for (float waited = 0; !By.Sees("startButton") && waited < 30; waited += 0.3f) {
      if (By.Sees("skipButton")) By.Tap("skipButton");
      By.Sleep(0.3f);
    }
    return By;
  }
  // Taps the start button. A new player accepts the terms.
  Player& Begin() {
    ToTitle().Tap("startButton");
    if (By.Sees("newGameButton")) {
      By.Tap("newGameButton").Tap("agreementServiceButton").Tap("tabView.option[1]");
      By.Tap("PrivacyPolicyPopup.closeButton").Tap("AgreementServicePopup.startButton");
    }
    return By;
  }
  Player& ToHome() {
    Begin();
    return Arrive();
  }
  // Waits for the home screen after Begin. A new player enters a name; login bonus and announcements are closed.
  Player& Arrive() {
    for (float waited = 0; !By.Sees("userName") && waited < 15; waited += 0.3f) {
      By.Sleep(0.3f);
      if (By.Sees("TextInputPopup")) EnterName();
    }
    By.Wait("userName");
    return ReadGifts();
  }
  Player& ReadGifts() {
    while (By.Sees("LoginBonusReceiveEffectPopup")) By.Tap("backgroundButton");
    while (By.Sees("DailyAppealPopup")) By.Tap("nextStepButton");
    return By;
  }
  // Sets the date of the server and of this client, and closes the new day's gifts.
  Player& Today(const std::string& date) {
    Server->SetDate(date);
    {
      const App::Scope scope(Game);
      App::Get<ServerTimer>().SetServerTime(date);
    }
    By.Sleep(2);
    return ReadGifts();
  }
  // Enters the name as a new player.
  void EnterName(const std::string& name = "ホシ") {
    By.Tap("field").Type("field", name).Tap("TextInputPopup.okButton");
    By.Tap("ConfirmPopup.okButton").WaitGone("TextInputPopup");
  }

  // Returns to the title through the menu, from any screen.
  Player& Leave() {
    By.Tap("subMenuButton").Tap("titleButton").Tap("ConfirmPopup.okButton");
    return By.Wait("displayId");
  }

  // The server's record of a player. -1 is the newest player. Residents come before all players.
  Account& Account(int number = -1) {
    const auto ids = Server->World.Keys(Accounts, "1");
    return *Server->World.Edit(Accounts, ids.at(std::size_t(number < 0 ? int(ids.size()) + number : number)));
  }
  std::size_t CountAccounts() { return Server->World.Keys(Accounts, "1").size(); }

  // A service of this client's App.
  template <class T>
  T& The() {
    App::Scope scope(Game);
    return App::Get<T>();
  }

  std::vector<std::string> Asked;  // all calls to this client's own server, in order
  GamePictures Pictures;
  App Game;
  Player By{Game};
  GameServer* Server;
};
