// The same action plays the same sound, in whichever way it is done.
#include <gtest/gtest.h>

#include "engine/media/sound.h"
#include "game/character/card_question.h"
#include "game/flow/popups.h"
#include "tests/flow/client.h"

namespace {

// By tap, by key, and by holding a picture.
TEST(Ways, SoundAlike) {
  Client client;
  client.ToHome();
  const App::Scope scope(client.Game);
  const auto& effects = App::Get<SoundDevice>().Effects;
  Go(SceneNames::CharacterList);
  client.By.Wait("CharacterListView").Hold("characterItemListView[1]").Wait("CharacterDetailView");
  EXPECT_EQ(effects.CurrentCue(), "SE_COM_SELECT");
  client.By.Back();
  EXPECT_EQ(effects.CurrentCue(), "SE_COM_CANCEL");
}

TEST(PageTabs, SoundAlike) {
  Client client;
  client.ToHome();
  const App::Scope scope(client.Game);
  const std::pair<const char*, const char*> tabs[] = {{"ShopPopup", "ShopPopup.tabs[1]"},
                                                      {"LibraryPopup", "LibraryPopup.tabs[2]"},
                                                      {"MissionPopup", "MissionPopup.ウィークリー"},
                                                      {"ExchangeShopPopup", "exchangeShopGroupTabView[2].button"},
                                                      {"LeagueRewardPopup", "LeagueRewardPopup.tabs.option[1]"}};
  for (const auto& [popup, tab] : tabs) {
    ASSERT_TRUE(OpenPopup(popup));
    client.By.Tap(tab);
    EXPECT_EQ(App::Get<SoundDevice>().Effects.CurrentCue(), "SE_COM_TAB") << popup;
    client.By.Settle().Back().WaitGone(popup);
  }
}

}  // namespace
