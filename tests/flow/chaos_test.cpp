// Misuse, damage and random input.
#include <gtest/gtest.h>

#include <random>

#include "engine/base/format.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/layout.h"
#include "engine/scene/touch_router.h"
#include "game/core/scene_names.h"
#include "game/flow/monkey.h"
#include "game/flow/popups.h"
#include "game/gui/popup_manager.h"
#include "tests/flow/client.h"

namespace {

TEST(ChaosSafety, TenThousandRandomTouchesAndKeys) {
  Client client;
  App::Scope scope(client.Game);
  client.By.Settle();
  Go(SceneNames::WidgetPage);
  client.By.Wait("confirm");
  std::mt19937 random(1);
  const auto upTo = [&](int most) { return int(random() % unsigned(most)); };
  Point finger{};
  bool down = false;
  for (int i = 0; i < 10000; ++i) {
    const int what = upTo(20);
    if (what < 12) {
      const auto kind = down ? (upTo(3) ? PointerEvent::Move : PointerEvent::Up) : PointerEvent::Down;
      finger = upTo(4) ? Point{float(upTo(1334)), float(upTo(750))} : finger;
      down = kind != PointerEvent::Up;
      App::Get<TouchRouter>().Hear({.What = kind, .At = finger});
    } else if (what < 16) {
      App::Get<Keyboard>().Hear(KeyEvent{KeyEvent::Kind(upTo(KeyEvent::Copy + 1)), upTo(4) == 0});
    } else if (what < 18) {
      App::Get<Keyboard>().Hear(TypedText{upTo(2) ? "星" : "a\xFF"});
    }
    if (upTo(3) == 0) client.Game.Step(float(upTo(200)) / 1000);
    if (i % 1000 == 0) OpenPopup("ConfirmPopup");
  }
  if (down) App::Get<TouchRouter>().Hear({.What = PointerEvent::Up, .At = finger});
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  client.By.Settle();
  Go(SceneNames::WidgetPage);
  client.By.Sleep(2);
  const std::string before = client.By.Read("counter");
  client.By.Tap("confirm").Tap("okButton").WaitGone("ConfirmPopup");
  EXPECT_NE(client.By.Read("counter"), before) << "a tap still counts";
}

void TapSomewhere(Client& client, std::mt19937& random) {
  const Point at{float(random() % 1334), float(random() % 750)};
  auto& touches = App::Get<TouchRouter>();
  touches.Hear({.What = PointerEvent::Down, .At = at});
  client.By.Sleep(0.05f);
  touches.Hear({.What = PointerEvent::Up, .At = at});
}

// Whatever the server does wrong once or twice, during the start or later, the player gets to the home screen.
TEST(ChaosSafety, NoMisbehavingServerLocksAPlayerOut) {
  const char* calls[] = {"title/appVersion/get", "master/title/get",   "auth/getPhoneAccessToken",
                         "user/login",           "master/getVersions", "character/getUserData",
                         "m_item.bytes",         "Sound/sound.csv",    "*"};
  const char* whats[] = {
      "lost",      "cut=5",     "delay=60",  "http=302",  "http=401",  "http=403",         "http=500",
      "http=503",  "body=",     "body=x",    "body=\x80", "body=\xc0", "body=maintenance", "body=forcereboot",
      "code=3000", "code=4001", "code=5000", "code=5100", "code=6000", "code=10012",       "code=99999"};
  Client client;
  client.ToHome();
  App::Scope scope(client.Game);
  std::mt19937 random(1);
  Monkey careful(client.Game, 1);
  for (int game = 0; game < 100; ++game) {
    const std::string call = calls[random() % std::size(calls)];
    const std::string what = Format("{0},times={1}", whats[random() % std::size(whats)], 1 + random() % 2);
    if (game % 2) client.Leave();
    client.Server->Mishaps[call] = Mishap::From(what);
    for (int taps = game % 2 ? 0 : 20; taps > 0; --taps) {
      TapSomewhere(client, random);
      client.By.Sleep(0.3f);
    }
    ASSERT_NO_THROW(careful.GoHome()) << call << ": " << what;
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

// All screens and popups match their layouts.
TEST(Layouts, HaveNoFault) {
  Client client;
  App::Scope scope(client.Game);
  client.ToHome();
  for (const std::string_view popup : PopupNames()) {
    if (popup == "CacheClear") continue;  // leads to another screen
    OpenPopup(popup);
    client.By.Sleep(0.2f);  // some call the server first
    App::Get<PopupManager>().CloseAndDestroyAllPopup();
  }
  EXPECT_EQ(App::Get<::Layouts>().Faults(), std::vector<std::string>());
}

}  // namespace
