// Choosing character, clothes, landscape and music for the home screen.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/media/sound.h"
#include "engine/scene/layout.h"
#include "game/core/collections.h"
#include "game/core/stage.h"
#include "game/flow/scene_manager.h"
#include "game/flow/script.h"
#include "game/player/customize_manager.h"
#include "tests/flow/client.h"

namespace {

TEST(CustomizeTour, CanBePlayed) {
  Client client;
  client.The<InProcessServer>().SetDate = [&](const std::string& date) { client.Server->SetDate(date); };
  PlayScript(client.Game, ContentFolder().parent_path() / "tests/tours/13-customize.txt", "");
  App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

constexpr int NightShrine = 4, KomaParade = 7, Meeting = 11;

struct CustomizeTest : testing::Test {
  CustomizeTest() {
    There.Begin();
    There.Arrive();
    for (const int id : {NightShrine, KomaParade, Meeting}) Own(id);
    There.Leave();
    There.ToHome().Tap("customButton").Wait("costumeButton");
  }
  void Own(int id) {
    There.Account().CustomizeItems.push_back(
        std::make_shared<UserCustomizeItem>(UserCustomizeItem{.CustomizeItemId = id, .IsNew = true}));
  }
  void Choose(const char* kind, int row) { There.By.Tap(kind).Tap(Format("list[{0}].changeButton", row)); }
  const UserCustomizeModel& Stored() { return *There.Account().Info.Customize; }
  Client There;
  App::Scope Scope{There.Game};
};

TEST_F(CustomizeTest, AChoiceShowsAtOnceAndAtHome) {
  const auto& home = App::Get<CustomizeManager>();
  const auto landscape = [] { return App::Get<Stage>().Background.Children().front()->Reads(); };
  Choose("backgroundButton", 1);
  EXPECT_EQ(landscape(), "scene/night/shrine/7");
  There.By.Back();
  Choose("bgmButton", 1);
  There.By.Back();
  // The new character wears the first of her costumes that the player owns.
  Choose("naviCharaButton", 1);
  EXPECT_EQ(home.GetSettingNaviCharaId(), 4);
  There.By.Back().Tap("costumeButton");
  EXPECT_EQ(There.By.Read("wearer"), "鈴鳴コマ");
  EXPECT_TRUE(There.By.Sees("list[0].maskParent"));
  EXPECT_TRUE(There.By.Sees("list[1].checkImage"));
  There.By.Back().Back().Wait("userName");
  EXPECT_EQ(landscape(), "scene/night/shrine/7");
  EXPECT_EQ(App::Get<SoundDevice>().Music.CurrentCue(), "BGM_4");
  EXPECT_EQ(Stored().Costume, KomaParade);
  EXPECT_EQ(Stored().NaviChara, 4);
  EXPECT_EQ(Stored().BGM, Meeting);
}

TEST_F(CustomizeTest, ARefusedChoiceLeavesWhatWasThere) {
  auto& items = There.Account().CustomizeItems;
  std::erase_if(items, [](const auto& item) { return item->CustomizeItemId == NightShrine; });
  Choose("backgroundButton", 1);
  There.By.Wait("カスタマイズアイテムがありません。").Tap("MessagePopup.closeButton");
  EXPECT_TRUE(There.By.Sees("list[0].checkImage"));
  There.By.Back();
  Choose("bgmButton", 1);  // a later choice does not send the refused one again
  EXPECT_TRUE(There.By.Sees("list[1].checkImage"));
  EXPECT_EQ(Stored().Background, 2);
  EXPECT_EQ(Stored().BGM, Meeting);
}

TEST_F(CustomizeTest, NewThingsAreMarkedUntilTheirListWasSeen) {
  const auto isNew = [&](int id) {
    return FindBy(There.Account().CustomizeItems, &UserCustomizeItem::CustomizeItemId, id)->IsNew;
  };
  EXPECT_TRUE(There.By.Sees("naviCharaButtonBadge"));
  EXPECT_FALSE(There.By.Sees("costumeButtonBadge")) << "the navigator has no new one";
  There.By.Tap("backgroundButton");
  EXPECT_TRUE(There.By.Sees("list[1].badge"));
  There.By.Back();
  EXPECT_FALSE(There.By.Sees("backgroundButtonBadge"));
  EXPECT_TRUE(There.By.Sees("bgmButtonBadge"));
  EXPECT_FALSE(isNew(NightShrine));
  EXPECT_TRUE(isNew(Meeting));
  There.By.Tap("bgmButton").Tap("subMenuButton").Tap("homeButton");
  EXPECT_FALSE(isNew(Meeting)) << "whichever way the player leaves";
}

}  // namespace
