// On every screen and in every window: each button has a sound, held pictures show their details, and empty lists say
// that they are empty.
#include <gtest/gtest.h>

#include "engine/media/sound.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/battle/data/battle_result_model.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/core/collections.h"
#include "game/core/scene_names.h"
#include "game/deck/quest_formation.h"
#include "game/deck/show/passive_effect_popup.h"
#include "game/deck/show/quest_friend_selection_popup.h"
#include "game/flow/popups.h"
#include "game/flow/screens.h"
#include "game/gacha/gacha_screen.h"
#include "game/gui/icon_base.h"
#include "game/gui/page_tab.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_screen.h"
#include "game/guild/show/guild_entry_popups.h"
#include "game/guild/show/guild_offers.h"
#include "game/guild/show/guild_player_popups.h"
#include "game/guild/show/guild_ranking_popups.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/show/league_view.h"
#include "game/quest/quest_screens.h"
#include "game/quest/show/ranking_popups.h"
#include "server/guilds.h"
#include "tests/flow/client.h"

namespace {

// Screens that are no place to stay in: films, fights, the way into the game, and pages for developers.
constexpr std::string_view Passages[] = {"Top",       "Download",  "InGame",     "LeagueResult",
                                         "Adventure", "InGameAdv", "WidgetPage", "StagingPage"};

// Pictures that only show a character, without details.
constexpr std::string_view OnlyFaces[] = {"ProfileView.icon",
                                          "FriendCell.icon",
                                          "LeagueRankingListItem.icon",
                                          "LimitBreakDetailPopup.card",
                                          "PassiveEffectView.icon",
                                          "ItemDetailPopup.itemIcon",
                                          "FavoriteCharacterPopup.before",
                                          "FavoriteCharacterPopup.after",
                                          "libCharacter.characterDetail",
                                          "characterIconListView.CharacterIcon",
                                          "ExhibitionBattleConfirmPopup.enemies",
                                          "player.icon",
                                          "GuildOfferCell.characterIcon",
                                          "GuildOfferCell.enemyIcon",
                                          "GuildRankingCell.icon",
                                          "GuildRankingResultPopup.topUserCharacterIcon",
                                          "GuildRequestConfirmPopup.icon"};

class Everywhere : public testing::Test {
 protected:
  Everywhere() {
    There.Server->Level = 50;
    There.Server->WonStory = 101;
    There.Server->SetDate("20260418190000");  // a date with open leagues and a ship event
    There.ToHome().Sleep(4);
    CloseAll();
    const App::Scope rules(There.Server->Rules());
    World& world = There.Server->World;
    Enter(world, *world.Edit(Guilds, world.Keys(Guilds).front()), There.Account());
  }
  void CloseAll() {
    while (App::Get<PopupManager>().IsPopupOpened()) {
      App::Get<PopupManager>().CloseAndDestroyAllPopup();
      By.Settle();
    }
  }
  Node& Front() {
    PopupWindowBase* top = App::Get<PopupManager>().Top();
    return top ? static_cast<Node&>(*top) : There.Game.Root();
  }
  void Show(SceneName screen) {
    CloseAll();
    FrontScene() == screen ? Reload() : Go(screen);
    By.Sleep(3);
    CloseAll();
    EXPECT_EQ(FrontScene(), screen);
  }
  void Show(std::string_view popup) {
    CloseAll();
    if (FrontScene() != SceneNames::Mypage) Show(SceneNames::Mypage);
    OpenPopup(popup);
    By.Settle();
  }

  static void Look(Node& in, const std::function<void(Node&)>& see) {
    if (!in.IsVisible()) return;
    see(in);
    for (Node* child : std::vector(in.Children())) Look(*child, see);
  }
  // The name of a part with the class around it: "GuildRankingCell.icon".
  static std::string NameOf(const Node& node) {
    const Node* in = node.Parent();
    while (in->Parent() && std::string_view("Row Column Stack Grid Buttons contentIcon").contains(in->Name()))
      in = in->Parent();
    return in->Name() + "." + node.Name();
  }
  static bool IsInReach(const Node& node) {
    const Node* touched = TouchRouter::At(node.BoxOnScreen().Center());
    while (touched && touched != &node) touched = touched->Parent();
    return touched;
  }
  void Touch(Point at, float seconds) {
    App::Get<TouchRouter>().Hear({.What = PointerEvent::Down, .At = at});
    By.Sleep(seconds);
    App::Get<TouchRouter>().Hear({.What = PointerEvent::Up, .At = at});
    By.Settle();
  }
  // Opens each screen and window with each of its tabs. `visit` gets its name and a function that opens it again.
  void EachPlace(const std::function<void(std::string_view, const std::function<void()>&)>& visit) {
    const auto visitAll = [&](auto place, std::string_view name) {
      Show(place);
      std::vector<Point> tabs;
      Look(Front(), [&](Node& node) {
        const bool isTab = dynamic_cast<PageTab*>(&node) || (dynamic_cast<Toggle*>(&node) && node.Name() == "option");
        if (isTab && IsInReach(node)) tabs.push_back(node.BoxOnScreen().Center());
      });
      visit(name, [&] { Show(place); });
      for (const Point tab : tabs) visit(name, [&] { Show(place), Touch(tab, 0.1f); });
    };
    for (const SceneName screen : AllScreens()) {
      if (std::ranges::count(Passages, ToString(screen)) == 0) visitAll(screen, ToString(screen));
    }
    for (const std::string_view popup : PopupNames()) visitAll(popup, popup);
  }
  // Touches the first part of each name.
  template <class T>
  void TouchAll(float seconds, bool (*counts)(const T&), const std::function<void(const std::string&)>& judge) {
    std::set<std::string> done;
    EachPlace([&](std::string_view, const std::function<void()>& show) {
      show();
      std::map<std::string, Point> found;
      Look(Front(), [&](Node& node) {
        const T* one = dynamic_cast<T*>(&node);
        if (one && counts(*one) && IsInReach(node)) found.emplace(NameOf(node), node.BoxOnScreen().Center());
      });
      for (const auto& [name, at] : found) {
        if (!done.insert(name).second) continue;
        _front = &Front(), _screen = FrontScene();
        App::Get<SoundDevice>().Effects.Play("", "silence");
        Touch(at, seconds);
        judge(name);
        show();
      }
    });
    EXPECT_GT(done.size(), 40u);
  }
  bool HasOpened() { return &Front() != _front || FrontScene() != _screen; }

  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
  const Node* _front = nullptr;
  SceneName _screen{};
};

TEST_F(Everywhere, EveryTapPlaysASound) {
  const auto counts = [](const Button& button) {
    const auto* toggle = dynamic_cast<const Toggle*>(&button);
    const bool leaves = button.Name() == "titleButton", speaks = button.Parent()->Name() == "naviChara";
    const bool opens = dynamic_cast<const Dropdown*>(&button);
    return button.IsEnabled() && !leaves && !speaks && (toggle ? !toggle->On : opens || button.HasClick());
  };
  TouchAll<Button>(0.1f, counts, [](const std::string& name) {
    EXPECT_NE(App::Get<SoundDevice>().Effects.CurrentCue(), "silence") << name;
  });
}

TEST_F(Everywhere, HeldPicturesShowTheirDetails) {
  TouchAll<IconBase>(
      0.9f, [](const IconBase& icon) { return !const_cast<IconBase&>(icon).Face().Address().empty(); },
      [this](const std::string& name) {
        const bool isFace = std::ranges::count(OnlyFaces, name) > 0;
        EXPECT_NE(HasOpened(), isFace) << name;
      });
}

TEST_F(Everywhere, EmptyListsSaySo) {
  Account& me = There.Account();
  me.Presents.clear(), me.Items.clear();
  There.Leave();
  There.ToHome().Sleep(4);
  std::size_t empty = 0;
  const auto judge = [&](std::string_view place) {
    Node& front = Front();
    EXPECT_TRUE(&front == &There.Game.Root() || front.Box().H <= There.Game.Root().Box().H) << place;
    Look(front, [&](Node& node) {
      const auto* list = dynamic_cast<const List*>(&node);
      if (!list || list->Count() > 0) return;
      const Rect box = list->BoxOnScreen();
      bool isTold = false;
      Look(front, [&](Node& said) {
        isTold |= dynamic_cast<Text*>(&said) && !said.Reads().empty() && box.Contains(said.BoxOnScreen().Center());
      });
      EXPECT_TRUE(isTold) << place << ": " << NameOf(node);
      ++empty;
    });
  };
  EachPlace([&](std::string_view place, const std::function<void()>& show) { show(), judge(place); });
  const auto judgeNew = [&](auto opening) {
    App::Get<PopupManager>().Run(std::move(opening));
    By.Settle();
    judge(Front().ClassName());
    CloseAll();
  };
  CloseAll();
  judgeNew(Open<PassiveEffectPopup>(std::vector<UpdatedCharacterStatusContext>()));
  judgeNew(Open<QuestClearRankingPopup>(QuestRankingModel()));
  judgeNew(Open<QuestFriendSelectionPopup>(std::vector<QuestFriendModel>(),
                                           [](const UserCharacterModel&) { return false; }));
  judgeNew(Open<GuildSearchResultPopup>(std::vector<GuildModel>()));
  judgeNew(Open<GuildSearchPlayerResultPopup>(UserCaches()));
  judgeNew(Open<UserDraftListPopup>(GuildDraftListForUserResponse()));
  judgeNew(Open<GuildOfferListPopup>(std::vector<GuildOfferModel>()));
  judgeNew(Open<GuildRankingPopup>(std::vector<GuildRankingResponse>()));
  EXPECT_GT(empty, 12u);
}

}  // namespace
