// What no careful person would do.
#include <gtest/gtest.h>

#include <random>

#include "engine/base/format.h"
#include "engine/scene/layout.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/keyboard.h"
#include "game/flow/popups.h"
#include "game/gui/popup_manager.h"
#include "tests/flow/client.h"

namespace {

TEST(ChaosSafety, TenThousandRandomTouchesAndKeys) {
  Client client;
  App::Scope scope(client.Game);
  client.By.Sleep(1);
  Go(SceneNames::WidgetPage);
  client.By.Wait("confirm");
  std::mt19937 random(1);
  const auto upTo = [&](int most) { return int(random() % unsigned(most)); };
  Point finger{};
  bool down = false;
  for (int i = 0; i < 10000; ++i) {
    WindowInput input;
    const int what = upTo(20);
    if (what < 12) {
      const auto kind = down ? (upTo(3) ? PointerEvent::Move : PointerEvent::Up) : PointerEvent::Down;
      finger = upTo(4) ? Point{float(upTo(1334)), float(upTo(750))} : finger;
      down = kind != PointerEvent::Up;
      App::Get<TouchRouter>().Hear({.What = kind, .At = finger});
    } else if (what < 16) {
      input.Keys.push_back({.What = KeyEvent::Kind(upTo(10))});
    } else if (what < 18) {
      input.Typed.push_back({.Text = upTo(2) ? "星" : "a\xFF"});
    }
    App::Get<Keyboard>().Hear(input);
    if (upTo(3) == 0) client.Game.Step(float(upTo(200)) / 1000);
    if (i % 1000 == 0) OpenPopup("ConfirmPopup");
  }
  if (down) App::Get<TouchRouter>().Hear({.What = PointerEvent::Up, .At = finger});
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  client.By.Sleep(1);
  Go(SceneNames::WidgetPage);
  client.By.Sleep(2);
  const std::string before = client.By.Read("counter");
  client.By.Tap("confirm").Sleep(0.5f).Tap("okButton").WaitGone("ConfirmPopup");
  EXPECT_NE(client.By.Read("counter"), before) << "a tap still counts";
}

// Whatever the server does once or twice on the way in, somebody who answers each dialog gets home.
TEST(ChaosSafety, NoMisbehavingServerLocksAPlayerOut) {
  const char* calls[] = {"title/appVersion/get",
                         "master/title/get",
                         "auth/getPhoneAccessToken",
                         "auth/verifySession",
                         "user/login",
                         "master/getVersions",
                         "library/getUserData",
                         "character/getUserData",
                         "loginBonus/list",
                         "mission/getUserData",
                         "banner/getUserData",
                         "m_item.bytes",
                         "Sound/sound.csv",
                         "Movies/movie.csv",
                         "*"};
  const char* whats[] = {"lost",       "cut=5",
                         "delay=60",   "http=302",
                         "http=401",   "http=403",
                         "http=404",   "http=500",
                         "http=503",   "body=",
                         "body=x",     "body=\x80",
                         "body=\xc0",  "body=maintenance",
                         "body=503",   "body=forcereboot",
                         "body=403",   "code=1001",
                         "code=3000",  "code=4001",
                         "code=5000",  "code=5100",
                         "code=6000",  "code=10012",
                         "code=10021", "code=28004",
                         "code=99999"};
  Client client;
  client.ToHome();
  std::mt19937 random(1);
  for (int game = 0; game < 60; ++game) {
    const std::string call = calls[random() % std::size(calls)];
    const std::string what = Format("{0},times={1}", whats[random() % std::size(whats)], 1 + random() % 2);
    client.Leave();
    client.Server->Mishaps[call] = Mishap::From(what);
    const auto isHome = [&] {
      App::Scope scope(client.Game);
      return client.By.Sees("userName") && !App::Get<PopupManager>().IsPopupOpened();
    };
    for (int i = 0; i < 1000 && !isHome(); ++i) {
      client.By.Sleep(0.6f);
      if (client.By.Sees("データが見つかりません")) client.By.Tap("closeButton").Sleep(0.6f);  // keeps the account
      for (const char* button : {"okButton", "retryButton", "closeButton", "backgroundButton", "startButton"}) {
        if (!client.By.Sees(button)) continue;
        try {
          client.By.Tap(button);
        } catch (const PlayerError&) {  // just gone
        }
        break;
      }
    }
    ASSERT_TRUE(isHome()) << call << ": " << what;
    client.Server->Mishaps.clear();
  }
}

TEST(ChaosSafety, DamagedLayoutsAreRefusedOrRead) {
  std::vector<std::string> layouts;
  for (const auto& entry : std::filesystem::directory_iterator(ContentFolder() / "layouts")) {
    layouts.push_back(*ReadFile(entry));
  }
  std::mt19937 random(1);
  for (int i = 0; i < 100000; ++i) {
    std::string text = layouts[random() % layouts.size()];
    for (unsigned change = 0; change <= random() % 4; ++change) {
      const std::size_t at = random() % text.size();
      if (random() % 3 == 0)
        text.erase(at, random() % 20);
      else
        text[at] = char(random());
      if (text.empty()) text = "<";
    }
    try {
      ReadLayout(text, "damaged.xml");
    } catch (const LayoutError&) {
    }
  }
}

// Every screen and popup finds its parts.
TEST(Layouts, HaveNoFault) {
  Client client;
  App::Scope scope(client.Game);
  client.ToHome();
  for (const std::string_view popup : PopupNames()) {
    if (popup == "CacheClear") continue;  // leads elsewhere
    OpenPopup(popup);
    client.By.Sleep(0.2f);  // some ask the server first
    App::Get<PopupManager>().CloseAndDestroyAllPopup();
  }
  EXPECT_EQ(App::Get<::Layouts>().Faults(), std::vector<std::string>());
}

}  // namespace
