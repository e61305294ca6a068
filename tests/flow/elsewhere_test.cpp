// Changes behind the player's back: a screen that comes to the front again shows the current state, a choice goes to
// the screen that asked last, and a question is closed when its subject is gone.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/gauge.h"
#include "engine/ui/list.h"
#include "game/battle/data/battle_result_model.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/character/show/strength_view.h"
#include "game/core/record_changes.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/deck/quest_formation.h"
#include "game/flow/reading.h"
#include "game/flow/scene_manager.h"
#include "game/flow/start.h"
#include "game/gacha/gacha_screen.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_screen.h"
#include "game/master/player_rows.h"
#include "game/master/reward_rows.h"
#include "game/player/show/user_config_popup.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/show/start_match.h"
#include "game/quest/quest_rules.h"
#include "game/quest/quest_screens.h"
#include "server/gifts.h"
#include "tests/flow/client.h"

namespace {

struct Elsewhere : testing::Test {
  explicit Elsewhere(int level = 30) {
    There.Server->Level = level;
    There.ToHome();
  }
  // Gives the player something, as the answer to some other call would.
  void Give(const Contents& gifts) {
    const std::map<std::string, std::string> form;
    CallContext context{*There.Server, There.Account(), form};
    UserResponse news;
    for (const ContentContextModel& gift : gifts) ::Give(context, gift, news);
    Complete(context, news);
    UpdateUserData(news);
  }
  Player& Open(SceneName screen) {
    Go(screen);
    By.Sleep(2.5f);
    while (App::Get<PopupManager>().IsPopupOpened()) By.Back();
    return By;
  }
  // The main menu is available on every screen. The menu of cards opens from it.
  Player& UseMenu(std::string_view entry) { return By.Tap("subMenuButton").Tap(entry); }
  Player& ToCards(std::string_view entry) {
    UseMenu("characterButton").Tap("CharacterMenuPopup." + std::string(entry));
    return By.Sleep(2);
  }
  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
};

// Cards, books, tickets, money and a landscape arrive while a window covers the screen.
TEST_F(Elsewhere, EveryScreenShowsChangesMadeUnderAWindow) {
  // A different landscape each time, as long as there are some.
  std::vector<int> landscapes;
  for (const CustomizeItemModel& item : CustomizeItemModels) {
    if (item.CustomizeType == MiscEnums::CustomizeType::Background) landscapes.push_back(item.CustomizeItemId);
  }
  for (const SceneName screen : std::initializer_list<SceneName>{
           SceneNames::Mypage, SceneNames::CharacterList, SceneNames::CharacterStrength, SceneNames::CharacterTraining,
           SceneNames::CharacterDetail, SceneNames::DeckFormation, SceneNames::QuestFormation, SceneNames::Profile,
           SceneNames::Customize, SceneNames::Gacha, SceneNames::Friend, SceneNames::Guild, SceneNames::League,
           SceneNames::EventQuest, SceneNames::MiscQuests, SceneNames::QuestStory, SceneNames::LimitBreakQuest,
           SceneNames::Exhibition, SceneNames::Logbo}) {
    Open(screen);
    Reload();  // so that nothing is marked as new
    By.Sleep(2);
    App::Get<PopupManager>().Run(Tell("お知らせ", "灯りがともりました。"));
    By.Settle();
    Give({{ContentType::Card, 10124, 1},
          {ContentType::Item, 6002, 3},
          {ContentType::Item, 5001, 2},
          {ContentType::Item, ItemConst::MarkaId, 777},
          {ContentType::Item, ItemConst::FreeGemId, 50}});
    if (!landscapes.empty()) {
      Give({{ContentType::Customized, landscapes.back(), 1}});
      landscapes.pop_back();
    }
    By.Tap("MessagePopup.closeButton");
    EXPECT_EQ(DifferenceToNew(There.Game), "") << ToString(screen);
  }
}

// After a look at one of many cards, the list is still at the same place.
TEST_F(Elsewhere, ListsOfCardsKeepTheirPlace) {
  Give({{ContentType::Card, 10124, 90}});
  constexpr std::pair<SceneName, const char*> lists[] = {{SceneNames::CharacterList, "characterItemListView"},
                                                         {SceneNames::LimitBreakQuest, "characters"}};
  for (const auto& [screen, name] : lists) {
    Open(screen).Tap(Format("{0}[70]", name)).Wait("CharacterStrengthView");
    By.Back().Sleep(2);
    EXPECT_GT(static_cast<List*>(By.Find(name))->Page(), 30) << name;
  }
}

// 修行 asks for a card. From the card's details the player opens 修行 again, and then goes back step by step.
TEST_F(Elsewhere, AListForgetsItsPurposeWhenItsScreenHasGone) {
  Open(SceneNames::CharacterTraining).Tap("list[0].cardSelectButton").Wait("startButton");
  By.Tap("characterItemListView[1]").Hold("characterItemListView[1]").Wait("trainingButton");
  By.Tap("trainingButton").Wait("CharacterTrainingView").Back().Wait("CharacterDetailView");
  By.Back().Wait("CharacterListView");
  EXPECT_FALSE(By.Sees("startButton"));
  EXPECT_EQ(By.Read("sceneTitleText"), "育成");
  By.Tap("characterItemListView[1]").Wait("CharacterStrengthView");
}

// The player returns to the list while a team is being saved over a slow connection.
TEST_F(Elsewhere, AScreenThatHasGoneGetsNoAnswerFromTheList) {
  Open(SceneNames::DeckFormation).Tap("bulkChangeButton").Wait("confirmationButton");
  ToCards("deckButton").Tap("resetButton").Tap("ConfirmPopup.okButton");
  for (const char* call : {"title/maintenance/update", "deck/update"})
    There.Server->Mishaps[call] = Mishap::From("delay=1");
  There.Game.StepUntil([this, before = There.Asked.size()] { return There.Asked.size() > before; }, 5);
  By.Back().Wait("CharacterListView").Sleep(4);
  EXPECT_FALSE(By.Sees("confirmationButton"));
}

TEST_F(Elsewhere, AChosenCardGoesToTheScreenThatAskedLast) {
  const auto team = [] { return ToJson(App::Get<UserManager>().GetUser().Decks); };
  Open(SceneNames::DeckFormation);
  const std::string before = team();
  By.Tap("characters[1].selectButton").Wait("characterItemListView[7]");
  ToCards("trainingButton").Tap("list[0].cardSelectButton").Wait("startButton");
  By.Tap("characterItemListView[7]");
  EXPECT_TRUE(By.Sees("TrainingFooter.nextLevel"));
  ToCards("deckButton");
  EXPECT_EQ(team(), before);
}

// The exchange is open, and the player looks at a card from there. Going straight back, the window is still open. After
// visiting other screens it is closed and can be opened again.
TEST_F(Elsewhere, WindowsStayOpenOnlyWhenThePlayerComesStraightBack) {
  const auto look = [this] {
    By.Tap("ExchangeShopPopup.exchangeShopElementView[0].great.detailButton").Wait("ItemDetailSmallPopup");
    By.Hold("ItemDetailSmallPopup.contentIcon").Wait("CharacterDetailView");
  };
  By.Tap("exchangeShopButton").Wait("ExchangeShopPopup");
  look();
  By.Back().Wait("ItemDetailSmallPopup").Tap("ItemDetailSmallPopup.closeButton");
  look();
  UseMenu("exchangeShopButton").Wait("ExchangeShopPopup");  // through the main menu over the details
  look();                                                   // another card
  By.Back().Wait("ItemDetailSmallPopup");
  EXPECT_EQ(FrontScene(), SceneNames::Mypage);
  By.Tap("ItemDetailSmallPopup.closeButton");
  look();
  UseMenu("homeButton").Wait("userName");
  EXPECT_FALSE(App::Get<PopupManager>().IsPopupOpened());
  By.Tap("exchangeShopButton").Wait("ExchangeShopPopup");
}

// A question about using up a card is open. The player opens that card's details and grows another card from there.
TEST_F(Elsewhere, AQuestionStaysWithItsScreen) {
  Open(SceneNames::Profile);
  ToCards("fortifyButton").Tap("characterItemListView[0]").Wait("autoButton");
  By.Tap("autoButton").Tap("cardFortifyButton").Wait("SkillFortifyByCardConfirmPopup");
  By.Hold("SkillFortifyByCardConfirmPopup.list[0]").Wait("CharacterDetailView");
  ToCards("fortifyButton").Tap("characterItemListView[0]").Wait("autoButton");
  for (int i = 0; i < 3; ++i) {
    By.Back().Sleep(2);
    EXPECT_FALSE(App::Get<PopupManager>().IsPopupOpened()) << i;
  }
}

TEST_F(Elsewhere, ACardThatIsGoneCanOnlyBeLookedAt) {
  Open(SceneNames::CharacterList).Hold("characterItemListView[1]").Wait("strengthButton");
  By.Tap("strengthButton").Wait("CharacterStrengthView").Tap("left").Tap("tab.option[1]");
  By.Tap("autoButton").Tap("cardFortifyButton").Wait("SkillFortifyByCardConfirmPopup");
  By.Tap("SkillFortifyByCardConfirmPopup.okButton").Wait("MessagePopup");
  By.Tap("MessagePopup.closeButton").Back().Wait("CharacterDetailView");
  for (const char* button : {"lockButton", "strengthButton", "trainingButton"}) EXPECT_FALSE(By.Sees(button)) << button;
}

// Looking at a fighter's details before a quest does not lose the chosen fighters.
TEST_F(Elsewhere, FightersStayChosen) {
  Open(SceneNames::QuestFormation);
  for (const int member : {2, 0, 2, 0}) By.Tap(Format("characters[{0}].selectButton", member));
  By.Hold("characters[2].selectButton").Wait("CharacterDetailView").Back().Wait("sortieButton");
  EXPECT_EQ(By.Read("characters[2].orderNumber"), "4") << "behind those who stood ready";
  EXPECT_EQ(By.Read("characters[0].orderNumber"), "5");
}

// The home screen opens the menu through which the player left it, not menus that were opened on the way.
TEST_F(Elsewhere, MenusOpenAgainWhereTheyWereOpened) {
  const auto openAtHome = [this] {
    By.Wait("userName").Sleep(1.5f);
    const PopupWindowBase* top = App::Get<PopupManager>().Top();
    return top ? std::string(top->ClassName()) : "";
  };
  By.Tap("characterButton").Tap("CharacterMenuPopup.deckButton").Wait("DeckFormationView").Back();
  EXPECT_EQ(openAtHome(), "CharacterMenuPopup");
  By.Back().Tap("friendButton").Wait("FriendView");
  ToCards("deckButton").Back().Wait("FriendView").Back();
  EXPECT_EQ(openAtHome(), "");
}

// A menu entry for the screen in front only closes the menu. A link to something on that screen goes there.
TEST_F(Elsewhere, LinksToTheScreenInFrontCloseTheMenuOrLeadOn) {
  Open(SceneNames::Profile);
  UseMenu("profileButton");
  EXPECT_FALSE(By.Sees("homeButton"));
  Open(SceneNames::EventQuest);
  ASSERT_TRUE(By.Sees("seriesList[0]"));
  const auto running = std::ranges::find_if(QuestSeriesMap, [](const QuestSeriesModel& series) {
    using enum QuestEnums::QuestPattern;
    const auto pattern = DefineQuestPatternFrom(series.QuestSeriesId);
    return (pattern == Event || pattern == Descendent || pattern == Challenge) && IsOnSchedule(series);
  });
  ASSERT_NE(running, QuestSeriesMap.end());
  TransitTo(TransitionEnums::TransitionTo::EventQuest, running->QuestSeriesId);
  By.Sleep(2);
  EXPECT_TRUE(By.Sees("storyList"));
  By.Tap("backButton");  // the second of two quick taps must not go back once more
  const Point back = By.Find("backButton")->BoxOnScreen().Center();
  for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, back});
  By.Settle();
  EXPECT_EQ(FrontScene(), SceneNames::EventQuest);
}

// As the guild's screen does when the player is no longer a member.
TEST_F(Elsewhere, AScreenMayLeadBackAsSoonAsItIsShown) {
  Go(SceneNames::Guild);
  There.Game.StepUntil([] { return FrontScene() == SceneNames::Guild; });
  Back();
  By.Settle();
  EXPECT_EQ(FrontScene(), SceneNames::Mypage);
}

// A match without fighters leads back as soon as its screen appears.
TEST_F(Elsewhere, AScreenMayLeadOnAtOnce) {
  Open(SceneNames::League);
  StartMatch({.PvpBattleType = MiscEnums::PvpBattleType::Online});
  By.Sleep(3);
  EXPECT_EQ(FrontScene(), SceneNames::League);
}

// A quick tap on 次へ shows the whole result, with all notices.
TEST_F(Elsewhere, AResultShowsAllItsNoticesBeforeItCloses) {
  BattleResultModel result;
  result.Start.EpisodeId = 1001;
  result.SecretCharacterCardId = SecretCardMap.All().begin()->SecretCardId;
  Go(SceneNames::InGameResult(result));
  By.Wait("nextButton").Tap("nextButton").Wait("SecretCardPopup");
}

// Further experience is stored until the limit break. Without a next level, the gauge is full.
TEST_F(Elsewhere, ACardAtItsLimitHasAFullGauge) {
  const auto card = App::Get<UserManager>().GetUser().Characters->front();
  const auto& levels = CardLevelGroupMap.OrFirst(card->CharacterSeriesAppearanceMaster().CardLevelGroupId);
  card->Level = card->UserMaxLevel();
  for (const int next : {0, 1}) {  // exactly at the level's start, and above it
    const int before = levels[std::size_t(card->Level + next) - 1].Exp + 1;
    card->Exp = before + 10;
    BattleResultModel result;
    result.Start.EpisodeId = 1001;
    result.ResultCharacters = {{card, before, card->Level}};
    Go(SceneNames::InGameResult(result));
    By.Wait("resultCharacters[0].gauge").Sleep(5);
    EXPECT_EQ(dynamic_cast<Gauge&>(*By.Find("resultCharacters[0].gauge")).Value(), 1) << next;
    Go(SceneNames::Mypage);
    By.WaitGone("resultCharacters[0].gauge");
  }
}

// The program is closed while a team or a setting is being changed.
TEST_F(Elsewhere, WhatWasChosenIsSavedWhenTheProgramEnds) {
  Open(SceneNames::DeckFormation).Tap("resetButton").Tap("ConfirmPopup.okButton");
  SaveAtEnd(There.Game);
  EXPECT_EQ(There.Account().Decks.at(0)->Slots.at(1).CharacterCd, "");
  App::Get<PopupManager>().Run(::Open<UserConfigPopup>());
  By.Wait("envVoiceDownload").Tap("envVoiceDownload");
  const auto& config = There.Account().Config;
  const bool before = config.IsVoiceDownload;
  SaveAtEnd(There.Game);
  EXPECT_NE(config.IsVoiceDownload, before);
}

// The home screen's badge counts a finished mission without opening the list of missions.
TEST_F(Elsewhere, AMissionThatIsDoneIsCountedAtOnce) {
  const std::string before = By.Sees("missionButton.badge") ? By.Read("missionButton.badge") : "0";
  Open(SceneNames::CharacterTraining).Tap("list[0].cardSelectButton").Wait("startButton");
  By.Tap("characterItemListView[1]").Tap("startButton").Tap("decisionButton").Wait("remainTime");
  UseMenu("homeButton").Wait("userName");
  EXPECT_EQ(By.Read("missionButton.badge"), std::to_string(std::stoi(before) + 1));
}

struct Counting : RecordView {
  void ShowRecord() override { ++Times; }
  int Times = 0;
};

// Filling a list again would remove the picture that the player is holding.
TEST(RecordViews, AreNotRebuiltWhileAFingerIsDown) {
  Client there;
  const App::Scope scope(there.Game);
  auto& view = there.Game.Root().Add<Counting>();
  there.By.Sleep(2);
  view.Times = 0;
  auto& touches = App::Get<TouchRouter>();
  touches.Hear({.What = PointerEvent::Down, .At = {5, 5}});
  RecordChanged();
  there.By.Sleep(0.1f);
  EXPECT_EQ(view.Times, 0);
  touches.Hear({.What = PointerEvent::Up, .At = {5, 5}});
  there.By.Sleep(0.1f);
  EXPECT_EQ(view.Times, 1);
  touches.Hear({.What = PointerEvent::Down, .At = {5, 5}});
  RecordChanged();
  App::Get<Keyboard>().Hear(KeyEvent{KeyEvent::Away});
  there.By.Sleep(0.1f);
  EXPECT_EQ(view.Times, 2) << "nobody tells when a finger leaves another window";
}

}  // namespace
