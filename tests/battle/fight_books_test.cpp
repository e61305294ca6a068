// For each kind of fight, the costs, the shown results, the server's records and the texts agree.
#include <gtest/gtest.h>

#include "engine/scene/touch_router.h"
#include "game/battle/data/battle_manager.h"
#include "game/battle/data/battle_result_model.h"
#include "game/battle/show/in_game_scene.h"
#include "game/character/card_make.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/deck/formation_selection.h"
#include "game/flow/scene_manager.h"
#include "game/guild/guild_manager.h"
#include "game/master/skill_rows.h"
#include "game/player/user_manager.h"
#include "server/reliefs.h"
#include "server/titles.h"
#include "tests/flow/kept.h"

namespace {

using Card = std::shared_ptr<UserCharacterModel>;

constexpr int Medal = 4002, Scroll = 1002, Manual = 1003, RiceBall = 1004, Mark = 1008;
// In 花火大会の準備, cards of ドンベエ, コマ and ヒバナ give 20 % more medals each.
constexpr int Donbee = 10311, Koma = 10412, Hibana = 10723, Shizuku = 10112, Nagisa = 11413;
constexpr int Sheet = 2, Panel = 7;  // needs two wins

struct FightBooks : testing::Test {
  FightBooks() {
    There.Server->Level = 30;
    There.Server->SetDate("20260405120000");
    There.ToHome();
    {
      const App::Scope rules(There.Server->Rules());
      Account& me = There.Account();
      me.Characters.clear();
      for (const int id : {Shizuku, Donbee, Koma, 10213, 10511, 10612, 10812, 11512, 11312})
        me.Characters.push_back(Make(id));
      for (const int id : {Scroll, Manual, RiceBall, Mark})
        me.Items.push_back(std::make_shared<UserItemModel>(
            UserItemModel{.ObjectCd = "i" + std::to_string(id), .ItemId = id, .Count = 5}));
      JoinGuild(me);
    }
    There.Leave();
    There.ToHome();
  }
  static Card Make(int id) {
    auto card = std::make_shared<UserCharacterModel>(CreateCharacter({.CardId = id, .Level = 20}));
    card->ObjectCd = "c" + std::to_string(id);
    card->LimitBreak = Sheet - 1;
    return card;
  }
  // Joins a guild in which another member asks for help.
  void JoinGuild(Account& me) {
    World& world = There.Server->World;
    const std::string key = world.Keys(Guilds).front();
    const auto guild = world.Edit(Guilds, key);
    Mate = guild->Members.front().UserCd;
    guild->Members.push_back(guild->Members.front());
    guild->Members.back().UserCd = me.UserId;
    me.Info.GuildId = guild->Facts.Id;
    const auto mate = world.Edit(Accounts, Mate);
    const Card card = mate->Characters.emplace_back(Make(Hibana));
    CallForHelp(world, *guild, Mate, *card, *card->GetLimitBreak(Sheet, Panel), Now());
  }
  // Adds a card that a resident lends.
  BattleStartModel WithHelper(BattleStartModel start, int id) {
    if (id == 0) return start;
    const auto owner = There.Server->World.Edit(Accounts, There.Server->World.Keys(Accounts, "0").back());
    owner->Characters.push_back(Make(id));
    owner->Info.favoriteCharacterCd = owner->Characters.back()->ObjectCd;
    start.LentCharacter = std::make_shared<UserCharacterModel>(*owner->Characters.back());
    start.Lender = {owner->UserId, QuestEnums::PlayerStatus::Guest};
    return start;
  }
  // Fills the team: the wanted cards first, then any others that are allowed.
  void Muster(BattleStartModel& start, const std::vector<int>& wanted) {
    FormationSelection selection(start.EpisodeId);
    const auto add = [&](const Card& card) {
      const bool isLent = card == start.LentCharacter;
      if (selection.IsReady() || selection.WhyNot(card.get(), isLent)) return;
      selection.Add(card.get());
      start.Characters.push_back(card);
    };
    if (start.LentCharacter) add(start.LentCharacter);
    const auto& mine = *The<UserManager>().GetUser().Characters;
    for (const int id : wanted) add(FindBy(mine, &UserCharacterModel::CharacterCardId, id));
    for (const Card& card : mine)
      if (card->CharacterCardId != Donbee && card->CharacterCardId != Koma) add(card);
  }
  template <class T>
  T& The() {
    return App::Get<T>();
  }

  BattleResultModel Win(BattleStartModel start) {
    struct Asker : Manager {
      Task<> Fight(BattleStartModel start, std::optional<BattleResultModel>* result) {
        const auto started = co_await App::Get<BattleManager>().StartBattle(std::move(start));
        if (!started) co_return;
        co_await Seconds(12);  // nobody wins sooner
        *result = co_await App::Get<BattleManager>().EndBattle(*started, BattleResultStatus::Win, {}, {});
      }
    };
    std::optional<BattleResultModel> result;
    The<Asker>().Run(The<Asker>().Fight(std::move(start), &result));
    By.Sleep(14);
    if (By.Sees("MessagePopup")) ADD_FAILURE() << By.Read("MessagePopup.message");
    return result.value_or(BattleResultModel());
  }

  Client There;
  Player& By = There.By;
  App::Scope Scope{There.Game};
  std::string Mate;
};

// The tag skills that are active in this team.
std::set<int> TagsOf(const std::vector<Card>& fighters) {
  std::map<int, int> carriers;
  for (const Card& card : fighters)
    for (const TagModel* tag : card->TagModels()) ++carriers[tag->TagId];
  std::set<int> tags;
  for (const auto& [id, count] : carriers)
    if (count >= TagMap.OrFirst(id).TriggerTargetNum) tags.insert(id);
  return tags;
}

TEST_F(FightBooks, Agree) {
  enum Kind { Quest, OwnCard, MatesCard };
  struct Case {
    const char* Name;
    Kind Is;
    std::vector<int> Wanted;
    int Helper;
    std::vector<int> Items;
    int Medals, PlayerExp, CardExp;
    const char *Label = "", *Wins = "";
    int Episode = 4001;
  };
  int fights = 0;
  std::set<int> known;
  for (const Case& one : std::vector<Case>{
           {"one who brings more", Quest, {Koma}, 0, {}, 18, 60, 300, "1.2倍"},
           {"only the companion does", Quest, {}, Hibana, {Scroll}, 18, 90, 300, "1.2倍"},
           {"three do", Quest, {Donbee, Koma}, Hibana, {Manual, RiceBall}, 24, 60, 450, "1.6倍"},
           {"nobody does", Quest, {}, Nagisa, {}, 15, 60, 300, ""},
           {"in the story", Quest, {Koma}, Nagisa, {Scroll}, 0, 66, 180, "", "", 1001},
           {"on the stairs", Quest, {Koma}, Nagisa, {Manual}, 0, 140, 1350, "", "", 6511},
           {"for a card, with a mark",
            OwnCard,
            {Donbee},
            Nagisa,
            {Mark, Scroll},
            0,
            174,
            720,
            "",
            "この相手に 2 / 2勝"},
           {"for a mate's card, with a mark", MatesCard, {}, 0, {Mark}, 0, 116, 720, "", "この相手に 2 / 2勝"}}) {
    SCOPED_TRACE(one.Name);
    const Account before = There.Account();
    const auto has = [](const Account& player, int item) {
      const auto held = FindBy(player.Items, &UserItemModel::ItemId, item);
      return held ? held->Count : 0;
    };
    std::map<int, int> had;
    for (const int item : {Medal, Scroll, Manual, RiceBall, Mark}) had[item] = has(before, item);
    BattleStartModel start{.EpisodeId = one.Episode, .DeckId = 1};
    const Card mine = The<UserManager>().GetUser().GetCharacter("c" + std::to_string(Shizuku));
    if (one.Is != Quest) {
      Card target = mine;
      if (one.Is == MatesCard) {
        The<GuildManager>().Run(The<GuildManager>().GetNewerChatMessage());
        By.Sleep(1);
        ASSERT_FALSE(The<GuildManager>().GuildOffers().empty());
        target = The<GuildManager>().GuildOffers().front().UserCharacterModel;
      }
      const LimitBreakModel& row = *target->GetLimitBreak(Sheet, Panel);
      start.EpisodeId = row.QuestEpId;
      start.LimitBreak = LimitBreakContext{
          target->ObjectCd, row.LimitBreakId, Sheet, Panel, row.QuestDifficulty, one.Is == MatesCard ? Mate : ""};
    }
    start = WithHelper(std::move(start), one.Helper);
    Muster(start, one.Wanted);
    for (const int id : one.Items)
      start.UsedItems.push_back(FindBy(*The<UserManager>().GetUser().Items, &UserItemModel::ItemId, id));
    const Card grows = start.Characters.back();
    const int exp = grows->Exp, playerExp = There.Account().Info.Exp();
    for (const int tag : TagsOf(start.Characters)) known.insert(tag);

    const BattleResultModel result = Win(start);
    ++fights;
    const Account& now = There.Account();
    EXPECT_EQ(now.Info.Exp() - playerExp, one.PlayerExp);
    EXPECT_EQ(The<UserManager>().GetUser().GetCharacter(grows->ObjectCd)->Exp - exp, one.CardExp);
    EXPECT_EQ(has(now, Medal) - had[Medal], one.Medals);
    for (const int item : {Scroll, Manual, RiceBall, Mark})
      EXPECT_EQ(had[item] - has(now, item), std::ranges::count(one.Items, item)) << item;
    const auto deeds = There.Server->World.Read(DeedsOfPlayers, now.UserId);
    EXPECT_EQ(deeds ? deeds->Wins : 0, fights) << "titles count every win";
    std::set<int> noted;
    for (const auto& tag : now.Library.LibraryTagSkills) noted.insert(tag.TagSkillId);
    EXPECT_EQ(noted, known) << "what worked is in the collection";

    Go(SceneNames::InGameResult(result));
    By.Wait("InGameResultView").Sleep(5);
    EXPECT_EQ(By.Read("addExp"), "+" + std::to_string(one.PlayerExp));
    if (*one.Wins) EXPECT_EQ(By.Read("limitBreak.wins"), one.Wins);
    if (one.Is == MatesCard) EXPECT_EQ(By.Read("noRewards"), "同盟の点数が増えました");
    if (one.Medals > 0) {
      EXPECT_EQ(By.Read("items[0].icon.numText"), "x" + std::to_string(one.Medals));
      EXPECT_EQ(By.Sees("items[0].campaign") ? By.Read("items[0].campaign") : "", one.Label);
    }
    Go(SceneNames::Mypage);
    By.Wait("userName");
  }
}

TEST_F(FightBooks, AWonCardWithoutRoomWaitsInThePresentBox) {
  BattleStartModel start{.EpisodeId = 2011, .DeckId = 1};  // the first win surely brings a card
  Muster(start, {});
  There.Account().Info.LimitCount->Character = int(There.Account().Characters.size());
  Win(start);
  const auto& presents = There.Account().Presents;
  EXPECT_EQ(std::ranges::count(presents, ContentType::Card, &PresentModel::ContentType), 1);
}

// Another fight was started from a card's details, and lost. The button of the open result still repeats its own fight.
TEST_F(FightBooks, AResultLeadsToItsOwnFightAgain) {
  const auto begin = [&](int episode) {
    BattleStartModel start{.EpisodeId = episode, .DeckId = 1};
    Muster(start, {});
    return start;
  };
  const BattleResultModel result = Win(begin(1001));
  Win(begin(4001));
  Go(SceneNames::InGameResult(result));
  By.Wait("retryButton").Sleep(6).Tap("retryButton").Wait("InGameScene");
  EXPECT_EQ(There.Account().Episode, 1001);
}

TEST_F(FightBooks, AnEventMayEndWhileItsResultIsOpen) {
  BattleStartModel start{.EpisodeId = 4001, .DeckId = 1};
  Muster(start, {});
  Go(SceneNames::InGameResult(Win(start)));
  By.Wait("retryButton").Sleep(6);
  There.Today("20260415235900").Tap("retryButton").Wait("CreditConfirmPopup");
  There.Today("20260416000001").Tap("CreditConfirmPopup.confirmButton").Wait("MessagePopup");
  EXPECT_EQ(By.Read("MessagePopup.message"), "このイベントは終了しているので参加できません。");
}

// Matches: the fighters have the values that were shown when they were chosen, also in the week of the leagues' event,
// and the result shows what the server has recorded.
struct MatchBooks : testing::Test {
  MatchBooks() {
    There.Server->WonStory = 101;
    There.Server->SetDate("20260207190000");  // a date with doubled medals and a ship event
    There.ToHome().Wait("MessagePopup").Tap("MessagePopup.closeButton").Sleep(4);
    There.ReadGifts();
    for (const Card& card : There.Account().Characters) card->LimitBreak = 3, card->Level = 60;
    There.Leave();
    There.ToHome().Sleep(2);
  }
  // Chooses these cards, and compares the shown values with those in the fight.
  void Choose(const std::string& view, std::initializer_list<int> places) {
    By.Wait(view);
    std::vector<std::string> shown, fought;
    for (const int place : places) By.Tap(Format("{0}.characters[{1}].selectButton", view, place));
    for (const int place : places) {
      const std::string who = Format("{0}.characters[{1}].", view, place);
      shown.push_back(By.Read(who + "hp") + " " + By.Read(who + "attack") + " " + By.Read(who + "defense"));
    }
    By.Tap(view + ".readyButton");
    if (By.Sees("battleButton")) By.Tap("battleButton").Tap("okButton");
    By.Wait("ROUND 1/3");
    const App::Scope scope(There.Game);
    const auto* scene = dynamic_cast<const InGameScene*>(App::Get<GameSceneManager>().CurrentScene());
    ASSERT_TRUE(scene);
    for (const FighterData& one : scene->Now().Start->Teams[0])
      fought.push_back(ToCurrencyString(one.MaxHp) + " " + ToCurrencyString(one.Attack) + " " +
                       ToCurrencyString(one.Defense));
    EXPECT_EQ(fought, shown);
  }
  // On the ship, cards fight without the player.
  void Win(const char* next) {
    for (int i = 0; i < 3000 && !By.Sees(next); ++i) {
      const App::Scope scope(There.Game);
      for (const auto what : {PointerEvent::Down, PointerEvent::Up})
        App::Get<TouchRouter>().Hear({.What = what, .At = {1200, 600}});
      By.Sleep(0.2f);
    }
    By.Sleep(0.5f);
  }
  Client There;
  Player& By = There.By;
};

TEST_F(MatchBooks, Agree) {
  struct Case {
    const char *Button, *Screen;
    int Credits;
    const char *Gain, *Items = "", *Label = "";
  };
  for (const Case& one : {Case{"aLeagueButton", "LeagueView", 1, "+12", "x16", "2.0倍"},
                          {"battleShipButton", "BattleShipView", 1, "+100", "x10"},
                          {"exhibitionButton", "ExhibitionView", 0, ""}}) {
    SCOPED_TRACE(one.Screen);
    const int credits = There.Account().Info.UserCreditSet->Unused;
    const std::string items = ToJson(There.Account().Items);
    if (!By.Sees("LeagueTopModal")) By.Tap("battleButton");
    By.Tap(one.Button).Wait(one.Screen).Sleep(2);
    if (one.Credits > 0) {
      By.Tap("matchingButton").Tap("CreditConfirmPopup.confirmButton");
      Choose("PvpFormationView", {0, 2, 3});
      Win("LeagueResultView.nextButton");
      EXPECT_EQ(By.Read("gain"), one.Gain);
      EXPECT_EQ(By.Sees("items[0]") ? By.Read("items[0].icon.numText") : "", one.Items);
      EXPECT_EQ(By.Sees("items[0].campaign") ? By.Read("items[0].campaign") : "", one.Label);
      By.Tap("nextButton").Wait(one.Screen).Back();
    } else {
      By.Tap("npcBattleButton").Tap("count.option[1]");
      Choose("ExhibitionFormationView", {4, 0, 2});
      Win("npcBattleButton");
    }
    const Account& now = There.Account();
    EXPECT_EQ(credits - now.Info.UserCreditSet->Unused, one.Credits);
    EXPECT_EQ(ToJson(now.Items) == items, *one.Items == 0);
    const int score =
        now.Info.BattleShips.empty() ? now.Info.Leagues->front().Score : now.Info.BattleShips.front().Score;
    if (one.Credits > 0) EXPECT_EQ("+" + std::to_string(score), one.Gain);
  }
}

TEST_F(FightBooks, ACardThatStaysAtHomeLearnsOfItsWin) {
  const Card mine = The<UserManager>().GetUser().GetCharacter("c" + std::to_string(Shizuku));
  const LimitBreakModel& row = *mine->GetLimitBreak(Sheet, Panel);
  BattleStartModel start{.EpisodeId = row.QuestEpId, .DeckId = 1};
  start.LimitBreak = LimitBreakContext{mine->ObjectCd, row.LimitBreakId, Sheet, Panel, row.QuestDifficulty, ""};
  FormationSelection selection(start.EpisodeId);
  for (const Card& card : *The<UserManager>().GetUser().Characters) {
    if (card == mine || selection.IsReady() || selection.WhyNot(card.get(), false)) continue;
    selection.Add(card.get());
    start.Characters.push_back(card);
  }
  Win(start);
  ExpectWhatTheServerKeeps(There, -1);
}

// もう一度 must not spend more items.
TEST_F(FightBooks, OnceMoreTakesNoItems) {
  BattleStartModel start{.EpisodeId = 4001, .DeckId = 1};
  Muster(start, {});
  const auto scrolls = [&] { return FindBy(There.Account().Items, &UserItemModel::ItemId, Scroll)->Count; };
  start.UsedItems.push_back(FindBy(*The<UserManager>().GetUser().Items, &UserItemModel::ItemId, Scroll));
  Win(start);
  const int left = scrolls();
  The<BattleManager>().Run(The<BattleManager>().RetryBattle(start));
  By.Sleep(1);
  EXPECT_EQ(scrolls(), left);
}

TEST_F(FightBooks, ExperienceAtTheLimitWaitsForABreak) {
  BattleStartModel start{.EpisodeId = 1001, .DeckId = 1};
  Muster(start, {});
  BattleResultModel result = Win(start);
  result.ResultCharacters[0].BeforeLevel = result.ResultCharacters[0].Character->UserMaxLevel();
  Go(SceneNames::InGameResult(result));
  By.Wait("InGameResultView");
  EXPECT_TRUE(By.Read("resultCharacters[0].exp").starts_with("突破待ち +"));
  EXPECT_TRUE(By.Read("resultCharacters[1].exp").starts_with("EXP +"));
}

TEST_F(FightBooks, AResultEndsAlikeForWhoTapsAndWhoWaits) {
  BattleStartModel start{.EpisodeId = 1001, .DeckId = 1};
  Muster(start, {});
  BattleResultModel result = Win(start);
  result.AddUserExp = 200;  // it brings a level
  result.ResultCharacters.clear();
  const auto shown = [&](bool taps) {
    Go(SceneNames::InGameResult(result));
    By.Wait("InGameResultView");
    taps ? By.Tap("nextButton").Sleep(2) : By.Sleep(8);
    EXPECT_FALSE(By.Sees("levelUp"));
    const std::string all = By.Read("rank") + " " + By.Read("restExp");
    Go(SceneNames::Mypage);
    By.Wait("userName");
    return all;
  };
  const std::string waited = shown(false);
  EXPECT_EQ(shown(true), waited);
}

}  // namespace
