// Something changes while a screen or a window waits below: what is in view then is what the player has, an answer goes
// to who asked last, and a question dies with its subject.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/gauge.h"
#include "engine/ui/list.h"
#include "game/battle/data/battle_result_model.h"
#include "game/battle/show/battle_mode.h"
#include "game/battle/show/modes/in_game_pvp_controller.h"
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
#include "game/player/item_manager.h"
#include "game/player/show/user_config_popup.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/pvp_battle_start_model.h"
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
  // As an answer does that brings something.
  void Give(const Contents& gifts) {
    const std::map<std::string, std::string> form;
    CallContext context{*There.Server, There.Account(), form};
    UserResponse news;
    for (const ContentContextModel& gift : gifts) ::Give(context, gift, news);
    UpdateUserData(news);
  }
  Player& Open(SceneName screen) {
    Go(screen);
    By.Sleep(2.5f);
    while (App::Get<PopupManager>().IsPopupOpened()) By.Back();
    return By;
  }
  // By the menu that lies over every screen, and through the cards' own menu.
  Player& UseMenu(std::string_view entry) { return By.Tap("subMenuButton").Tap(entry); }
  Player& ToCards(std::string_view entry) {
    UseMenu("characterButton").Tap("CharacterMenuPopup." + std::string(entry));
    return By.Sleep(2);
  }
  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
};

// A window lies over the screen while cards, books, tickets, money and a landscape come.
TEST_F(Elsewhere, EveryScreenShowsWhatCameOverIt) {
  // Another landscape each time, as long as there are some.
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
    Reload();  // what is new there has been seen
    By.Sleep(2);
    App::Get<PopupManager>().Run(Tell("お知らせ", "灯りがともりました。"));
    By.Sleep(0.5f);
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

// Who looks after one of many cards finds the list where it was.
TEST_F(Elsewhere, ListsOfCardsKeepTheReadersPlace) {
  Give({{ContentType::Card, 10124, 90}});
  constexpr std::pair<SceneName, const char*> lists[] = {{SceneNames::CharacterList, "characterItemListView"},
                                                         {SceneNames::LimitBreakQuest, "characters"}};
  for (const auto& [screen, name] : lists) {
    Open(screen).Tap(Format("{0}[70]", name)).Wait("CharacterStrengthView");
    By.Back().Sleep(2);
    EXPECT_GT(static_cast<List*>(By.Find(name))->Page(), 30) << name;
  }
}

// 修行 asks for a card; from its details the player goes to 修行 anew, and then all the way back.
TEST_F(Elsewhere, AListWhoseAskerHasGoneIsThePlayersOwn) {
  Open(SceneNames::CharacterTraining).Tap("list[0].cardSelectButton").Wait("startButton");
  By.Tap("characterItemListView[1]").Hold("characterItemListView[1]").Wait("trainingButton");
  By.Tap("trainingButton").Wait("CharacterTrainingView").Back().Wait("CharacterDetailView");
  By.Back().Wait("CharacterListView");
  EXPECT_FALSE(By.Sees("startButton"));
  EXPECT_EQ(By.Read("sceneTitleText"), "育成");
  By.Tap("characterItemListView[1]").Wait("CharacterStrengthView");
}

// The player comes back to it while a team is being saved over a slow line.
TEST_F(Elsewhere, NobodyWhoHasGoneCanBeAnsweredInTheList) {
  Open(SceneNames::DeckFormation).Tap("bulkChangeButton").Wait("confirmationButton");
  ToCards("deckButton").Tap("resetButton").Tap("ConfirmPopup.okButton");
  for (const char* call : {"title/maintenance/update", "deck/update"})
    There.Server->Mishaps[call] = Mishap::From("delay=1");
  There.Game.StepUntil([this, before = There.Asked.size()] { return There.Asked.size() > before; }, 5);
  By.Back().Wait("CharacterListView").Sleep(4);
  EXPECT_FALSE(By.Sees("confirmationButton"));
}

TEST_F(Elsewhere, ACardGoesToWhoAskedLast) {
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

// The exchange is open, a card in it is looked at. Straight back it is still there; who has gone on finds it closed,
// and can open it again.
TEST_F(Elsewhere, WindowsWaitOnlyForWhoComesStraightBack) {
  const auto look = [this] {
    By.Tap("ExchangeShopPopup.exchangeShopElementView[0].great.detailButton").Wait("ItemDetailSmallPopup");
    By.Hold("ItemDetailSmallPopup.contentIcon").Wait("CharacterDetailView");
  };
  By.Tap("exchangeShopButton").Wait("ExchangeShopPopup");
  look();
  By.Back().Wait("ItemDetailSmallPopup").Tap("ItemDetailSmallPopup.closeButton");
  look();
  UseMenu("exchangeShopButton").Wait("ExchangeShopPopup");  // from the details' own menu
  look();                                                   // at another card
  By.Back().Wait("ItemDetailSmallPopup");
  EXPECT_EQ(FrontScene(), SceneNames::Mypage);
  By.Tap("ItemDetailSmallPopup.closeButton");
  look();
  UseMenu("homeButton").Wait("userName");
  EXPECT_FALSE(App::Get<PopupManager>().IsPopupOpened());
  By.Tap("exchangeShopButton").Wait("ExchangeShopPopup");
}

// A twin is about to be used up; it is held, and the player grows another card.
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

// Who looks at a fighter before a quest finds the others still chosen.
TEST_F(Elsewhere, FightersStayChosen) {
  Open(SceneNames::QuestFormation);
  for (const int member : {2, 0, 2, 0}) By.Tap(Format("characters[{0}].selectButton", member));
  By.Hold("characters[2].selectButton").Wait("CharacterDetailView").Back().Wait("sortieButton");
  EXPECT_EQ(By.Read("characters[2].orderNumber"), "4") << "behind those who stood ready";
  EXPECT_EQ(By.Read("characters[0].orderNumber"), "5");
}

// Home opens the menu by which the player has left it, not those that were opened on the way.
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

// An entry that leads to the screen in front closes the menu; a link that names something there leads to it.
TEST_F(Elsewhere, WaysToTheScreenInFrontLeadSomewhere) {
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
  By.Tap("backButton");  // two quick taps go back once
  const Point back = By.Find("backButton")->BoxOnScreen().Center();
  for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, back});
  By.Sleep(1);
  EXPECT_EQ(FrontScene(), SceneNames::EventQuest);
}

// As a guild does that has let the player go.
TEST_F(Elsewhere, AScreenMayLeadOnAsSoonAsItIsShown) {
  Go(SceneNames::Guild);
  There.Game.StepUntil([] { return FrontScene() == SceneNames::Guild; });
  Back();
  By.Sleep(1);
  EXPECT_EQ(FrontScene(), SceneNames::Mypage);
}

// A quick tap on 次へ shows the whole result, and what was found is told all the same.
// A match that has no fighters leads back as soon as it is seen.
TEST_F(Elsewhere, AScreenMayLeadOnAtOnce) {
  Open(SceneNames::League);
  PvpBattleStart.Set({});
  InGameMode.Set(&BattleMode::Make<InGamePvpController>);
  Go(SceneNames::InGame);
  By.Sleep(3);
  EXPECT_EQ(FrontScene(), SceneNames::League);
}

TEST_F(Elsewhere, NobodyLeavesAResultBeforeItIsTold) {
  BattleResultModel result;
  result.Start.EpisodeId = 1001;
  result.SecretCharacterCardId = SecretCardMap.All().begin()->SecretCardId;
  BattleResult.Set(result);
  Go(SceneNames::InGameResult);
  By.Wait("nextButton").Tap("nextButton").Wait("SecretCardPopup");
}

// What it learns is stored until it breaks through: there is no next level to run to.
TEST_F(Elsewhere, ACardAtItsLimitHasAFullGauge) {
  const auto card = App::Get<UserManager>().GetUser().Characters->front();
  const auto& levels = CardLevelGroupMap.OrFirst(card->CharacterSeriesAppearanceMaster().CardLevelGroupId);
  card->Level = card->UserMaxLevel();
  for (const int next : {0, 1}) {  // it has just come there; a next one would just have begun
    const int before = levels[std::size_t(card->Level + next) - 1].Exp + 1;
    card->Exp = before + 10;
    BattleResultModel result;
    result.Start.EpisodeId = 1001;
    result.ResultCharacters = {{card, before, card->Level}};
    BattleResult.Set(result);
    Go(SceneNames::InGameResult);
    By.Wait("resultCharacters[0].gauge").Sleep(5);
    EXPECT_EQ(dynamic_cast<Gauge&>(*By.Find("resultCharacters[0].gauge")).Value(), 1) << next;
    Go(SceneNames::Mypage);
    By.WaitGone("resultCharacters[0].gauge");
  }
}

// The window is closed while a team is being changed, or a setting.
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

// What has just been done counts on the home screen without a look at the missions.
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

// A list that is filled anew would lose the picture that somebody holds.
TEST(RecordViews, MakeNothingAnewUnderAFinger) {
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
