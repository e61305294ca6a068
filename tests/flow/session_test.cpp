// The way from the title to the home screen, and all errors that can happen on it.
#include <gtest/gtest.h>

#include <ctime>

#include "engine/base/log.h"
#include "engine/device/store.h"
#include "engine/scene/input_guards.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/core/stage.h"
#include "game/flow/popups.h"
#include "game/flow/screens.h"
#include "game/flow/script.h"
#include "game/gui/popup_manager.h"
#include "game/net/api_client.h"
#include "game/net/login.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_screens.h"
#include "game/title/download_screen.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/full_disk.h"

namespace {

TEST(Session, FindsTheAccountOfTheLastRunAndShowsNoSecret) {
  const Folder data, world;
  const Log::Capture log;
  std::string id;
  {
    Client client(data.Path, world.Path);
    client.ToHome();
    id = client.The<UserManager>().GetUser().Info->DisplayId();
  }
  Client client(data.Path, world.Path);
  client.ToHome();
  EXPECT_EQ(client.The<UserManager>().GetUser().Info->DisplayId(), id);
  ASSERT_EQ(client.CountAccounts(), 1u);

  const Account& account = client.Account(0);
  const std::string text = log.Text();
  for (const std::string& secret :
       {account.RequestToken, account.RequestSecret, account.AccessToken, account.AccessSecret, account.UserToken}) {
    EXPECT_EQ(text.find(secret), text.npos);
  }
  EXPECT_EQ(text.find("oauth_signature"), text.npos);
}

TEST(Session, ReturnToTitleForgetsTheAccount) {
  Client client;
  client.ToHome();
  client.Leave();
  EXPECT_FALSE(client.The<UserManager>().GetUser().Info);
  // Another player uses this device.
  {
    App::Scope scope(client.Game);
    App::Get<SaveStore>().Clear();
    App::Get<Preferences>().Clear();
    App::Get<AuthManager>().Reset();
  }
  client.ToHome();
  EXPECT_EQ(client.CountAccounts(), 2u);
  EXPECT_EQ(client.The<UserManager>().GetUser().Info->userId, client.Account(1).UserId);
  // During the return to the title, the old screen's menus must not react.
  const App::Scope scope(client.Game);
  ReturnToTitle();
  for (; FrontScene() != SceneNames::Top; client.By.Sleep(App::FrameByHand))
    EXPECT_FALSE(App::Get<InputGuards>().IsOpen());
  client.By.Wait("attention");  // the notice is shown to known players, too
}

// An error happens once. The player reads about it, closes the dialog, and gets to the home screen.
struct Trouble {
  const char *Call, *What, *Dialog, *Button;
  bool ToTitle;
};
class SessionTrouble : public testing::TestWithParam<Trouble> {};
TEST_P(SessionTrouble, LeavesAWayOn) {
  const Trouble& trouble = GetParam();
  Client client;
  client.Server->Mishaps[trouble.Call] = Mishap::From(trouble.What);
  const bool isBeforeStart = std::string_view(trouble.Call).find("title/") != std::string_view::npos;
  if (!isBeforeStart) client.Begin();
  client.By.Wait(trouble.Dialog).Sleep(isBeforeStart ? 5 : 0.5f);  // the splash ends in the meantime
  client.Server->Mishaps.clear();
  client.By.Tap(trouble.Button);
  if (trouble.ToTitle) client.By.Wait("splash");
  if (trouble.ToTitle || isBeforeStart) client.Begin();
  client.Arrive();
}
INSTANTIATE_TEST_SUITE_P(
    All, SessionTrouble,
    testing::Values(Trouble{"user/login", "lost", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"user/login", "lost", "ConnectionErrorPopup", "rebootButton", true},
                    Trouble{"user/login", "http=403", "MessagePopup", "closeButton", true},
                    Trouble{"user/login", "http=302", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"user/login", "code=10012", "MessagePopup", "closeButton", true},
                    Trouble{"user/login", "http=507", "空き容量不足", "okButton", false},
                    Trouble{"user/login", "http=503", "MessagePopup", "closeButton", true},
                    Trouble{"user/login", "body=<html>Sign in</html>", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"title/appVersion/get", "http=401", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"title/appVersion/get", "http=503", "MessagePopup", "closeButton", true},
                    Trouble{"title/appVersion/get", "code=5000", "MessagePopup", "closeButton", true},
                    Trouble{"title/appVersion/get", "code=10001", "MessagePopup", "closeButton", true},
                    Trouble{"title/appVersion/get", "body=<html>", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"master/title/get", "http=500", "MessagePopup", "closeButton", true},
                    Trouble{"master/title/get", "body=<html>", "ConnectionErrorPopup", "rebootButton", true},
                    Trouble{"auth/getPhoneAccessToken", "http=401", "ConfirmPopup", "okButton", true},
                    Trouble{"auth/getPhoneAccessToken", "http=401", "ConfirmPopup", "closeButton", true},
                    Trouble{"auth/getPhoneAccessToken", "lost", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"auth/getPhoneAccessToken", "http=500", "ConnectionErrorPopup", "rebootButton", true},
                    Trouble{"auth/getPhoneAccessToken", "http=302", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"auth/getPhoneAccessToken", "http=503", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"auth/getPhoneRequestToken", "body=<html>", "ConnectionErrorPopup", "retryButton", false},
                    Trouble{"auth/getPhoneRequestToken", "http=507", "空き容量不足", "okButton", false},
                    Trouble{"auth/getPhoneAccessToken", "body=maintenance", "MessagePopup", "closeButton", true},
                    Trouble{"m_item.bytes", "http=500", "ConfirmPopup", "okButton", false},
                    Trouble{"m_item.bytes", "http=500", "ConfirmPopup", "closeButton", true},
                    Trouble{"character/getUserData", "code=10012", "MessagePopup", "closeButton", true},
                    Trouble{"item/getUserData", "lost,times=2", "ConnectionErrorPopup", "retryButton", false}));

// Only answers of the server itself mean that an account is lost or banned. A proxy may refuse calls with the same
// status.
TEST(Session, ARefusalByAProxyDoesNotAffectTheAccount) {
  Client client;
  const App::Scope scope(client.Game);
  client.ToHome();
  for (const char* refusal : {"http=401,times=20", "http=403,times=20"}) {
    client.Leave();
    client.ToTitle();
    App::Get<AuthManager>().Store().ClearAccess();  // as when the token has expired after a day
    client.Server->Mishaps["*"] = Mishap::From(refusal);
    client.By.Tap("startButton").Wait("ConnectionErrorPopup");
    client.Server->Mishaps.clear();
    client.By.Tap("retryButton");
    client.Arrive();
  }
  for (const char* refusal : {"http=401,times=1", "http=403,times=1"}) {  // right after signing in
    client.Leave().Sleep(20);
    client.Server->Mishaps["auth/getPhoneAccessToken"] = Mishap::From(refusal);
    client.ToHome();
  }
  for (const char* refusal : {"http=401,times=1", "http=403,times=1"}) {  // and while playing
    client.Server->Mishaps["*"] = Mishap::From(refusal);
    client.By.Tap("presentButton").Wait("PresentBoxPopup").Back().WaitGone("PresentBoxPopup");
  }
  for (const char* refusal : {"http=401,times=20", "http=403,times=20"}) {
    client.Server->Mishaps["*"] = Mishap::From(refusal);
    client.By.Tap("presentButton").Wait("ConnectionErrorPopup");
    client.Server->Mishaps.clear();
    client.By.Tap("retryButton").Wait("PresentBoxPopup").Back().WaitGone("PresentBoxPopup");
  }
}

// Every twentieth file is lost. Each try adds some more tables.
TEST(Session, TablesAreLoadedInSeveralTriesOverABadConnection) {
  Client client;
  auto& door = client.The<InProcessHttp>();
  int files = 0, tries = 0;
  door.Ask = [&, ask = door.Ask](const HttpRequest& request) {
    const bool isLost = request.Url.ends_with(".bytes") && ++files % 20 == 0;
    return isLost ? InProcessHttp::Answer() : ask(request);
  };
  client.Begin();
  for (; client.By.Sees("ConfirmPopup") && tries < 10; ++tries) client.By.Tap("okButton");
  client.Arrive();
  EXPECT_GT(tries, 1);
}

// A new account must not begin when this device cannot store it.
TEST(Session, ANewPlayerWaitsForRoomOnTheDisk) {
  const Folder data;
  Client client(data.Path);
  client.ToTitle();
  auto full = std::make_unique<FullDisk>();
  client.Begin().Wait("空き容量不足").Tap("okButton").Tap("closeButton").Wait("splash");
  EXPECT_EQ(client.CountAccounts(), 0u);
  client.Begin().Wait("空き容量不足");
  full = nullptr;
  client.By.Tap("okButton");
  client.Arrive();
  const std::string id = client.Account(0).UserId;
  App next({.Data = data.Path, .Draws = false});
  const App::Scope scope(next);
  const EnvironmentSettings& settings = client.Server->Settings();
  EXPECT_EQ(AuthStore(settings.AppConsumerKey, settings.AppConsumerSecret).UserId(), id);
}

// A player who starts again gets all notices and lessons again, even if this device has shown them before.
TEST(Session, AServerThatLostItsPlayersOffersANewStart) {
  Client client;
  client.Server->Level = 50;
  client.Server->WonStory = 101;
  client.ToHome().Wait("機能解放").Tap("MessagePopup.closeButton").Sleep(2);
  const std::string id = client.Account(0).UserId;
  client.Server->World.Remove(Accounts, id);
  client.Leave();
  const App::Scope scope(client.Game);
  App::Get<Preferences>().SetInt("HEAVY_ATTACK_KNOWN", 1);
  client.Begin().Wait("ConfirmPopup").Tap("okButton").Wait("splash");
  client.ToHome().Wait("機能解放");
  EXPECT_FALSE(App::Get<Preferences>().Has("HEAVY_ATTACK_KNOWN"));
  EXPECT_EQ(App::Get<AuthManager>().Store().IdsAside(), std::vector<std::string>{id});
}

// The server's old data are back: both accounts can be played, one after the other.
TEST(Session, AnAccountThatWasSetAsideCanBeTakenBack) {
  Client client;
  client.ToHome();
  const Account first = client.Account(0);
  client.Server->World.Remove(Accounts, first.UserId);
  client.Leave();
  client.Begin().Wait("ConfirmPopup").Tap("okButton").Wait("splash");
  client.ToHome();
  const App::Scope scope(client.Game);
  const std::string second = App::Get<AuthManager>().Store().UserId();
  client.Server->World.Add(Accounts, first.UserId, first);
  for (const std::string& id : {first.UserId, second}) {
    client.Leave();
    client.ToTitle().Tap("menuButton").Tap("earlierButton").Tap("ConfirmPopup.okButton");
    client.ToHome();
    EXPECT_EQ(App::Get<AuthManager>().Store().UserId(), id);
  }
}

TEST(Session, ADeviceThatLostItsKeysAsksBeforeANewStart) {
  Client client;
  client.ToHome();
  client.Leave();
  {
    const App::Scope scope(client.Game);
    App::Get<Preferences>().Clear();
  }
  client.Begin().Wait("ConfirmPopup").Tap("closeButton").Wait("splash");
  EXPECT_EQ(client.CountAccounts(), 1u);
  client.Begin().Wait("ConfirmPopup").Tap("okButton").Wait("splash");
  client.ToHome();
  EXPECT_EQ(client.CountAccounts(), 2u);
}

TEST(Session, MaintenanceEndsWithATapOnRefresh) {
  Client client;
  client.Server->Maintenance = MaintenanceModel{.FromDate = "20260401100000"};
  client.By.Wait("MaintenancePopup");
  client.By.Tap("reloadButton").Wait("MaintenancePopup");
  client.Server->Maintenance.reset();
  client.By.Tap("reloadButton").Wait("メンテナンス終了のお知らせ").Tap("closeButton").Wait("splash");
  client.ToTitle();
  client.Server->Maintenance = MaintenanceModel();
  client.Begin().Wait("MessagePopup").Tap("closeButton").Wait("MaintenancePopup");  // the login fails because of it
  client.Server->Maintenance.reset();
  client.By.Tap("reloadButton").Wait("メンテナンス終了のお知らせ").Tap("closeButton").Wait("splash");
  client.ToHome();
}

// The server closes at some call of the start, and opens again without a notice.
TEST(Session, MaintenanceThatEndsWithoutANoticeLeadsToTheTitle) {
  std::set<std::string> calls;
  {
    Client client;
    client.Server->Heard = [&](const std::string& call) {
      const bool isFile = std::isupper(call[0]) || call.find('/') == call.npos;
      if (!isFile && !call.starts_with("auth/")) calls.insert(call);  // answers of these calls cannot carry a notice
    };
    client.ToHome();
  }
  const std::string notice = ToMessagePack(BaseDataModel{.Maintenance = MaintenanceModel()});
  for (const std::string& call : calls) {
    for (const float delay : {0.0f, 6.0f}) {
      if (delay > 0 && !call.starts_with("title/")) continue;
      SCOPED_TRACE(Format("{0} after {1} s", call, delay));
      Client client;
      client.Server->Mishaps = {{call, {.Code = 5000, .Body = notice, .Delay = delay, .Times = 1}},
                                {"title/maintenance/update", {.Code = 5000, .Times = 1}}};
      client.By.Settle();
      try {
        if (!client.By.Sees("MaintenancePopup")) client.ToHome();
      } catch (const PlayerError&) {  // the notice covers the button
      }
      client.By.Tap("MaintenancePopup.reloadButton")
          .Wait("メンテナンス終了のお知らせ")
          .Tap("closeButton")
          .Wait("splash");
      EXPECT_TRUE(client.ToTitle().Sees("startButton"));
    }
  }
}

TEST(Session, AnOldVersionLeadsToTheStoreOnly) {
  Client client;
  client.Server->Mishaps["title/appVersion/get"] = Mishap::From("code=4000");
  client.By.Wait("AppVersionPopup");
}

// From every screen and popup, while it loads and when it is open.
TEST(Session, EverythingLeadsBackToTheTitle) {
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  std::vector<std::string> names;
  for (const std::string_view popup : PopupNames()) names.emplace_back(popup);
  for (const SceneName screen : AllScreens()) names.emplace_back(ToString(screen));
  ASSERT_EQ(std::set(names.begin(), names.end()).size(), names.size()) << "two screens or popups share a name";
  for (const std::string& name : names) {
    for (const float seconds : {0.1f, 0.4f, 3.0f}) {
      ASSERT_TRUE(OpenByName(name));
      client.By.Sleep(seconds);
      ReturnToTitle();
      client.By.Sleep(5);
      EXPECT_TRUE(client.ToTitle().Sees("startButton")) << name << " after " << seconds;
      EXPECT_EQ(App::Get<Stage>().Screens.Children().size(), 1u) << name << " after " << seconds;
      EXPECT_FALSE(App::Get<PopupManager>().IsPopupOpened()) << name;
      EXPECT_FALSE(App::Get<UserManager>().GetUser().Info) << name;
    }
  }
  client.By.Sleep(60);  // too many logins in a short time are refused
  client.ToHome();
}

TEST(Session, AVersionUnderReviewPlaysOnTheReviewServer) {
  Client client;
  client.Server->Mishaps["title/appVersion/get"] = Mishap::From("code=4001");
  client.ToHome();
  EXPECT_TRUE(client.The<UserBuildSettingConst>().IsAppReviewVersion());
}

// A manager that is missing there would keep the old account's data.
TEST(Session, EveryManagerWithDataOfThePlayerIsInTheList) {
  const auto game = ContentFolder().parent_path() / "game";
  const std::string list = *ReadFile(game / "flow/user_data.cpp");
  for (const auto& file : std::filesystem::recursive_directory_iterator(game)) {
    if (file.path().extension() != ".h") continue;
    const std::string text = *ReadFile(file.path());
    const std::size_t end = text.find(" : public FeatureManager");
    if (end == text.npos) continue;
    const std::size_t start = text.rfind(' ', end - 1) + 1;
    const std::string name = text.substr(start, end - start);
    EXPECT_NE(list.find(name), list.npos) << name;
  }
}

// Requests are sent one after another, and answers that arrive after a reset are dropped.
TEST(Session, RequestsKeepTheirOrder) {
  Client client;
  client.ToHome();
  client.Asked.clear();
  client.Server->Mishaps["user/name/update"] = Mishap::From("delay=2,times=1");
  auto& user = client.The<UserManager>();
  {
    App::Scope scope(client.Game);
    user.Run(user.RequestUpdateName("一番"));
    user.Run(user.RequestUpdateGreetingMessage("二番"));
  }
  client.By.Settle();
  EXPECT_EQ(client.Asked, std::vector<std::string>{"user/name/update"});
  client.By.Sleep(2);
  EXPECT_EQ(client.Asked.size(), 2u);
  client.Server->Mishaps["*"] = Mishap::From("delay=2");
  {
    App::Scope scope(client.Game);
    user.Run(user.RequestUpdateName("三番"));
    ReturnToTitle();
  }
  client.By.Sleep(4);
  EXPECT_FALSE(user.GetUser().Info);
}

TEST(Session, TheServerRefusesWhatIsNotSignedAsItShould) {
  Client client;
  client.ToHome();
  auto& auth = client.The<AuthManager>();
  const auto ask = [&](std::string header) {
    const ServerRequest request{.Method = "POST",
                                .Path = "/api/item/getUserData",
                                .Url = "http://localhost:80/api/item/getUserData",
                                .Headers = {{"authorization", std::move(header)}},
                                .Form = {{"dummy", "dummy"}}};
    return client.Server->Answer(request).Status;
  };
  App::Scope scope(client.Game);
  const auto sign = [&] { return auth.Sign("POST", "http://localhost:80/api/item/getUserData", {{"dummy", "dummy"}}); };
  const std::string good = sign();
  EXPECT_EQ(ask(good), 200);
  EXPECT_EQ(ask(good), 401) << "a repeated nonce";
  EXPECT_EQ(ask(auth.Sign("POST", "http://localhost:80/api/item/getUserData", {{"dummy", "other"}})), 401);
  App::Get<ServerTimer>().SetServerTime("20200101000000");
  EXPECT_EQ(ask(sign()), 401) << "an old time";
}

// Computed by: openssl dgst -sha1 -hmac "secret&token%20secret" -binary | base64
TEST(Signature, IsThatOfTheStandard) {
  EXPECT_EQ(Signature("secret", "token secret", "POST", "http://localhost:80/api/user/login",
                      {{"a b", "x&y"}, {"oauth_nonce", "123"}}),
            "j8YJjjok7X4FAQiP5pFscGFNH5c=");
}

}  // namespace

TEST(Session, AHeldTapSkipsNothingThatCameMeanwhile) {
  Client client;
  client.By.Sleep(1).Hold("skipButton", 4);  // from the splash into the notice
  EXPECT_TRUE(client.By.Sees("attention"));
}
