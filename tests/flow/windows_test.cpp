// Popups over popups and changes of screens, several in the same frame.
#include <gtest/gtest.h>

#include <random>

#include "engine/base/format.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/keyboard.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/core/scene_names.h"
#include "game/core/stage.h"
#include "game/flow/monkey.h"
#include "game/flow/popups.h"
#include "game/gacha/gacha_screen.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_mask.h"
#include "game/guild/guild_screen.h"
#include "game/pvp/league_screen.h"
#include "game/quest/quest_screens.h"
#include "tests/flow/client.h"
#include "tests/seed.h"

namespace {

constexpr SceneName Screens[] = {SceneNames::Mypage,  SceneNames::CharacterList,   SceneNames::CharacterDetail,
                                 SceneNames::Gacha,   SceneNames::DeckFormation,   SceneNames::League,
                                 SceneNames::Profile, SceneNames::LimitBreakQuest, SceneNames::Guild};
constexpr std::string_view Windows[] = {"ConfirmPopup", "ShopPopup",       "MissionPopup",       "ItemDetailPopup",
                                        "LibraryPopup", "PresentBoxPopup", "CharacterMenuPopup", "DailyAppealPopup",
                                        "RoomIdPopup",  "TextInputPopup",  "LightTutorialPopup", "GuildSearchPopup"};

// The first inconsistency among the popups when everything has come to rest, or an empty text.
std::string Fault() {
  const auto& popups = App::Get<PopupManager>();
  const PopupWindowBase* top = popups.Top();
  if (!App::Get<InputGuards>().IsOpen()) return "input is off";
  if (popups.IsPopupOpened() && !top) return "a window closes for ever";
  if (top && (!top->IsVisible() || std::abs(top->Motion.Scale.X - 1) > 0.01f)) return "the front window is not there";
  bool isBehind = true;
  for (const Node* one : App::Get<Stage>().Popups.Children()) {
    if (dynamic_cast<const PopupMask*>(one)) {
      isBehind = false;
      if (one->IsShown() != popups.IsPopupOpened()) return "the mask stands alone, or is missing";
    } else if (one->IsShown() && one != top && std::abs(one->Motion.Scale.X) > 0.01f) {
      const std::string name(one->ClassName());
      if (!top) return name + " was left behind";
      if (!isBehind) return name + " lies in front of the mask";
      if (!static_cast<const PopupWindowBase*>(one)->Options.KeepsDisplay) return name + " is covered and still seen";
    }
  }
  return "";
}

TEST(Windows, LieOverEachOtherInOrder) {
  SCOPED_TRACE(Format("seed {0}", Seed()));
  Client client;
  client.Server->WonStory = 101;
  client.ToHome();
  const App::Scope scope(client.Game);
  std::mt19937 random(Seed());
  const auto upTo = [&](int most) { return int(random() % unsigned(most)); };
  auto& popups = App::Get<PopupManager>();
  Monkey careful(client.Game, Seed());
  for (int round = 0; round < 300; ++round) {
    if (round % 5 == 0) careful.GoHome();
    std::string story;
    for (int acts = 2 + upTo(5); acts > 0; --acts) {
      const int what = upTo(10);
      story += Format("{0} ", what);
      if (what < 2)
        popups.Run(Tell("お知らせ", "灯りがともりました。"));  // opened by the game itself at any time
      else if (what < 3)
        popups.Run(ShowError(3000));
      else if (what < 6)
        App::Get<Keyboard>().Hear(KeyEvent{what < 5 ? KeyEvent::Back : KeyEvent::Enter});
      else if (App::Get<InputGuards>().IsOpen() && FrontScene() != SceneNames::Top && FrontScene() != SceneName())
        what < 8 ? void(OpenPopup(Windows[upTo(std::size(Windows))])) : Go(Screens[upTo(std::size(Screens))]);
      client.By.Sleep(float(upTo(12)) / 30);
    }
    std::string fault = "new";
    for (int tries = 0; tries < 10 && !fault.empty(); ++tries) client.By.Sleep(1), fault = Fault();
    ASSERT_EQ(fault, "") << "round " << round << ": " << story;
  }
}

// If it were hidden with the screen, everything that waits for its answer would wait for ever.
TEST(Windows, StayOpenWhenTheScreenBelowChanges) {
  Client client;
  client.Server->WonStory = 101;
  client.ToHome();
  const App::Scope scope(client.Game);
  Monkey careful(client.Game, 1);
  for (int frames = 0; frames < 12; ++frames) {
    careful.GoHome();
    Go(SceneNames::CharacterDetail);
    client.By.Sleep(float(frames) / 30);
    App::Get<PopupManager>().Run(Tell("お知らせ", "灯りがともりました。"));
    client.By.Sleep(2);
    EXPECT_TRUE(App::Get<PopupManager>().IsPopupOpened()) << frames;
  }
}

}  // namespace
