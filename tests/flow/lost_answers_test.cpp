// For every change that a player can make, the answer is lost. The change has happened once, and is visible afterwards.
#include "engine/ui/button.h"
#include "game/battle/data/battle_manager.h"
#include "game/character/character_manager.h"
#include "game/deck/deck_manager.h"
#include "game/flow/script.h"
#include "game/gacha/gacha_manager.h"
#include "game/gui/popup_manager.h"
#include "game/master/rarity.h"
#include "game/player/outbox.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/pvp_manager.h"
#include "game/shop/shop_manager.h"
#include "game/social/friend_manager.h"
#include "server/leagues.h"
#include "tests/flow/kept.h"
#include "tests/folder.h"

namespace {

using enum MiscEnums::LeagueType;

struct LostAnswers : testing::Test {
  LostAnswers() : There(Device.Path, Disk.Path) {
    There.Server->Level = 60;
    There.Server->WonStory = 101;
    There.Server->SetDate("20260415190000");
    There.ToHome().Sleep(4);
    GiveEverything();
    CloseAll(There);
  }
  template <class T>
  static void Ask(Task<T> request) {
    App::Get<PopupManager>().Run(std::move(request));
  }
  std::string Card(int number) const {
    const auto& cards = *App::Get<UserManager>().GetUser().Characters;
    return cards.at(std::size_t(number < 0 ? number + int(cards.size()) : number))->ObjectCd;
  }
  std::string Resident(int number) { return There.Server->World.Keys(Accounts).at(std::size_t(number)); }

  // The battle against the first opponent of a card, with the first team.
  BattleStartModel LimitBreak() const {
    const UserModel& user = App::Get<UserManager>().GetUser();
    const auto card = user.GetCharacter(Card(1));
    const int sheet = card->LimitBreak + 1;
    const LimitBreakModel* panel = card->GetLimitBreak(sheet, 1);
    return {.EpisodeId = panel->QuestEpId,
            .DeckId = 1,
            .Characters = user.MembersOf(*user.Decks.front()),
            .LimitBreak = LimitBreakContext{card->ObjectCd, panel->LimitBreakId, sheet, 1}};
  }
  void WinBattle(BattleStartModel start) {
    By.Sleep(30);
    Ask(App::Get<BattleManager>().EndBattle(std::move(start), BattleResultStatus::Win, {}, {}));
  }
  void WinMatch(MiscEnums::LeagueType league, int ship = 0) {
    const std::string me = There.Account().UserId;
    {
      const App::Scope rules(There.Server->Rules());
      LeagueBook& book = LeagueBookOf(There.Server->World, me);
      book.Season = SeasonAt(Now());
      book.Match = {.RoomId = "room", .League = league, .BattleShipId = ship, .Since = ServerDate()};
    }
    By.Sleep(30);
    Ask(App::Get<PvpManager>().GetResult({.UserCd = me, .BattleShipId = ship, .LeagueType = league, .RoomId = "room"},
                                         {me, me, ""}));
  }

  std::string State() { return Dump(There.Account()); }
  // The last call that has changed the player's record.
  std::string LastChange() { return There.Server->World.Read(LastAnswers, There.Account().UserId)->Call; }
  // The state after the program was killed while it waited, and the server right after it had answered.
  void ExpectItAfterAKill() {
    constexpr auto all = std::filesystem::copy_options::recursive;
    const Folder device, disk;
    std::filesystem::copy(Device.Path, device.Path, all);
    std::filesystem::copy(Disk.Path, disk.Path, all);
    Client again(device.Path, disk.Path);
    again.Today(There.The<ServerTimer>().ToString());
    again.ToHome().Sleep(4);
    ExpectWhatTheServerKeeps(again, -1);
    const Account &now = again.Account(), &then = There.Account();
    EXPECT_EQ(now.Info.Gold(), then.Info.Gold());
    EXPECT_EQ(now.Info.TotalGem(), then.Info.TotalGem());
    EXPECT_EQ(List(now.Characters, &UserCharacterModel::ObjectCd),
              List(then.Characters, &UserCharacterModel::ObjectCd));
    EXPECT_EQ(List(now.Items, &UserItemModel::ItemId), List(then.Items, &UserItemModel::ItemId));
    CloseAll(again);
  }

  Folder Device, Disk;
  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;

  void GiveEverything() {
    const std::map<std::string, std::string> form;
    CallContext context{*There.Server, There.Account(), form};
    UserResponse news;
    for (const ItemModel& item : ItemMap) Give(context, {ContentType::Item, item.ItemId, 100000}, news);
    Give(context, {ContentType::Card, context.Player.Characters[1]->CharacterCardId, 3}, news);
    Give(context, {ContentType::Customized, 5, 1}, news);
    SpendCredits(context.Player, 3);
    Complete(context, news);
    UpdateUserData(news);
  }
  static void CloseAll(Client& client) {
    const App::Scope scope(client.Game);
    while (App::Get<PopupManager>().IsPopupOpened()) {
      App::Get<PopupManager>().CloseAndDestroyAllPopup();
      client.By.Settle();
    }
  }
};

struct Change {
  const char* Call;
  void (*Make)(LostAnswers& by);
};
using By = LostAnswers&;
template <class Manager>
Manager& The() {
  return App::Get<Manager>();
}
// In this order, as some need others: a card must exist to be sold, and a guild to be left.
const Change Changes[] = {
    {"user/name/update", [](By by) { by.Ask(The<UserManager>().RequestUpdateName("ツキ")); }},
    {"user/message/update", [](By by) { by.Ask(The<UserManager>().RequestUpdateGreetingMessage("ただいま")); }},
    {"user/recoveryCreditByGem", [](By by) { by.Ask(The<UserManager>().RequestRecoveryCreditByGem(1)); }},
    {"user/recoveryCreditByItem",
     [](By by) { by.Ask(The<UserManager>().RequestRecoveryCreditByItem(ItemConst::CreditRecovery, 1)); }},
    {"user/recoveryCreditByCmWatch", [](By by) { by.Ask(The<UserManager>().RequestRecoveryCreditByCmWatch()); }},
    {"user/playByZeroCredit",
     [](By by) { by.Ask(The<UserManager>().RequestPlayByZero(ItemConst::PlaySubscription, 1)); }},

    {"character/changeFavoriteCharacter",
     [](By by) { by.Ask(The<CharacterManager>().ChangeFavoriteCharacterBy(by.Card(2))); }},
    {"character/changeProtect", [](By by) { by.Ask(The<CharacterManager>().ChangeCharacterProtected(by.Card(3))); }},
    {"character/sell", [](By by) { by.Ask(The<CharacterManager>().RequestCharacterSell({by.Card(-1)})); }},
    {"character/skillFortifyByCharacter",
     [](By by) { by.Ask(The<CharacterManager>().SkillFortifiedByCharacter(by.Card(1), {by.Card(-1)})); }},
    {"character/skillFortifyByItem",
     [](By by) {
       const auto card = The<UserManager>().GetUser().GetCharacter(by.Card(0));
       const int book = FactsOf(card->Rarity()).SkillFortifyItem;
       by.Ask(The<CharacterManager>().SkillFortifiedByItem(card->ObjectCd, book, 1));
     }},
    {"character/training/start", [](By by) { by.Ask(The<TrainingManager>().Start(1, by.Card(5))); }},
    {"character/training/end", [](By by) { by.Ask(The<TrainingManager>().End(1, ItemConst::FreeGemId)); }},
    {"deck/update",
     [](By by) {
       The<DeckManager>().ChangeName(1, "灯り");
       by.Ask(The<Outbox>().SendTeams());
     }},

    {"battle/start", [](By by) { by.Ask(The<BattleManager>().StartBattle(1001, The<DeckManager>().Decks().front())); }},
    {"battle/forfeit", [](By by) { by.Ask(The<BattleManager>().Forfeit()); }},
    {"battle/continue", [](By by) { by.Ask(The<BattleManager>().RequestContinue(1001)); }},
    {"battle/end", [](By by) { by.WinBattle({.EpisodeId = 1001}); }},
    {"battle/limitBreakBattleStart", [](By by) { by.Ask(The<BattleManager>().StartBattle(by.LimitBreak())); }},
    {"battle/limitBreakBattleEnd", [](By by) { by.WinBattle(by.LimitBreak()); }},
    {"pvp/league/battleEnd", [](By by) { by.WinMatch(ALeague); }},
    {"pvp/battleShip/battleEnd", [](By by) { by.WinMatch(None, 8); }},

    {"present/receive",
     [](By by) { by.Ask(The<PresentManager>().RequestReceive({by.There.Account().Presents.front()->Id})); }},
    {"mission/receive",
     [](By by) {
       by.Ask(The<MissionManager>().LoadUserDataOnDemand());
       by.By.Settle();
       const int mission = The<MissionManager>().Missions().FilterReceivableMissionIds().at(0);
       by.Ask(The<MissionManager>().ReceiveMissionReward({mission}));
     }},
    {"gacha/play", [](By by) { by.Ask(The<GachaManager>().Play(2, 21)); }},
    {"exchange/exchange", [](By by) { by.Ask(The<ExchangeManager>().Exchange(4000001, 40001, 1)); }},
    {"exchange/addCardFrame",
     [](By by) { by.Ask(The<ExchangeManager>().AddCardFrame(*ExchangeShopProductListMap.Find(3000001))); }},
    {"customize/update",
     [](By by) { by.Ask(The<CustomizeManager>().RequestUpdateUserCustomize(MiscEnums::CustomizeType::Costume, 5)); }},
    {"library/updateAchievement", [](By by) { by.Ask(The<LibraryCollectionManager>().UpdateAchievementId(2)); }},
    {"shop/ads",
     [](By by) {
       const auto free = std::ranges::find(ShopMap, PurchaseTypes::WatchAds, PurchaseTypeOf);
       by.Ask(The<ShopManager>().RequestPurchaseForAds(free->ShopId));
     }},

    {"friend/apply", [](By by) { by.Ask(The<FriendManager>().Apply({by.Resident(3), by.Resident(4)}, false)); }},
    {"friend/cancel", [](By by) { by.Ask(The<FriendManager>().Cancel({by.Resident(3)})); }},
    {"guild/create", [](By by) { by.Ask(The<GuildManager>().RequestCreate("夜回り", false, 1)); }},
    {"guild/edit", [](By by) { by.Ask(The<GuildManager>().RequestEdit({.Name = "朝回り"})); }},
    {"guild/draft/invite/send", [](By by) { by.Ask(The<GuildManager>().RequestSendDraftInvite(by.Resident(5))); }},
    {"guild/chat/post", [](By by) { by.Ask(The<GuildManager>().RequestPostChat("こんばんは")); }},
    {"guild/dissolve", [](By by) { by.Ask(The<GuildManager>().RequestDissolve()); }},
};

TEST_F(LostAnswers, ChangesHappenOnceAndAreVisible) {
  for (const Change& change : Changes) {
    SCOPED_TRACE(change.Call);
    const std::string before = LastChange();
    There.Server->Mishaps[change.Call] = Mishap::From("lost,times=1");
    change.Make(*this);
    By.Wait("ConnectionErrorPopup");
    const std::string once = LastChange(), state = State();
    EXPECT_NE(once, before);
    ExpectItAfterAKill();
    By.Tap("ConnectionErrorPopup.retryButton").Sleep(2);
    EXPECT_EQ(LastChange(), once);
    EXPECT_EQ(State(), state);
    CloseAll(There);
    ExpectWhatTheServerKeeps(There, -1);
    if (HasFailure()) return;
  }
}

// The answer to each change is lost once, and the player tries again. The tours must go on as if nothing had happened.
TEST(LossyTours, PlayToTheEndWhenAnswersAreLost) {
  constexpr std::string_view Others[] = {"open Top", "open InGame",
                                         "open ConnectionErrorPopup"};  // these have time limits
  int played = 0, lost = 0;
  for (const auto& tour : std::filesystem::directory_iterator(ContentFolder().parent_path() / "tests/tours")) {
    const std::string text = *ReadFile(tour);
    if (std::ranges::any_of(Others, [&](std::string_view other) { return text.contains(other); })) continue;
    Client client;
    GameServer& server = *client.Server;
    client.The<InProcessServer>() = {.BeginAt = [&](int step) { server.TutorialStep = step; },
                                     .BeginWithLevel = [&](int level) { server.Level = level; },
                                     .BeginWithStory = [&](int story) { server.WonStory = story; },
                                     .SetDate = [&](const std::string& date) { server.SetDate(date); }};
    std::string known;
    auto& door = client.The<InProcessHttp>();
    door.Ask = [&, ask = door.Ask](const HttpRequest& request) {
      auto answer = ask(request);
      const auto last = client.CountAccounts() == 0 ? nullptr : server.World.Read(LastAnswers, client.Account().UserId);
      if (!last || last->Call == std::exchange(known, last->Call)) return answer;
      ++lost;
      return InProcessHttp::Answer();
    };
    client.The<PlayerStepHook>().Do = [&] {
      const App::Scope scope(client.Game);
      const bool isAsked = client.By.Sees("ConnectionErrorPopup.retryButton");
      if (isAsked) static_cast<Button*>(client.By.Find("ConnectionErrorPopup.retryButton"))->Tap();
    };
    EXPECT_NO_THROW(PlayScript(client.Game, tour, "")) << tour;
    client.The<PlayerStepHook>().Do = nullptr;
    ++played;
  }
  EXPECT_GT(played, 10);
  EXPECT_GT(lost, 100);
}

}  // namespace
