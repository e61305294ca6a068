#include "game/home/show/mypage_view.h"

#include "engine/device/store.h"
#include "engine/scene/input_guards.h"
#include "game/core/calendar.h"
#include "game/core/handover.h"
#include "game/core/save_store_utils.h"
#include "game/core/scene_names.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/guild/show/guild_ranking_popups.h"
#include "game/home/liberation_controller.h"
#include "game/home/show/character_menu_popup.h"
#include "game/home/show/daily_appeal_popup.h"
#include "game/home/show/global_footer_menu_view.h"
#include "game/home/show/global_menu_view.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_manager.h"
#include "game/pvp/pvp_manager.h"
#include "game/pvp/pvp_result.h"
#include "game/pvp/show/league_popups.h"
#include "game/pvp/show/league_top_modal.h"
#include "game/quest/show/global_quest_select_popup.h"
#include "game/rewards/show/campaign_popups.h"
#include "game/rewards/show/login_bonus_popup.h"
#include "game/shop/show/shop_popup.h"

Task<> MypageView::Initialize() {
  // Opens the title's menu to a player who has finished the tutorial on this device.
  if (App::Get<UserManager>().GetUser().IsFinishedTutorial()) {
    App::Get<SaveStore>().SetText(SaveStoreKeyConst::ES_PrivacyPolicy, "1");
  }
  co_return;
}

void MypageView::FirstShown() {
  Greet();
  _telling = TellNews();
}

void MypageView::Shown() {
  Greet();
  Run(FinishPendingPurchase());
  if (!_telling.Running()) _telling = TellNews();
}

void MypageView::ShowRecord() {
  if (IsShown() && _welcomedOn != App::Get<Calendar>().Today() && !_telling.Running()) _telling = TellNews();
}

// Tells all news once a day, also when a new day begins while the game is open.
Task<> MypageView::TellNews() {
  const auto& calendar = App::Get<Calendar>();
  if (_welcomedOn == calendar.Today()) {
    co_await TellWhatOpened();
    co_await TellRace();
  }
  while (_welcomedOn != calendar.Today()) {
    _welcomedOn = calendar.Today();
    co_await Welcome();
  }
}

// Purchases come first. Does not await the popups: if the player leaves home by a button in one of them, it is closed
// by force, and the rest follows when home is shown again.
Task<> MypageView::Welcome() {
  co_await Drawn();
  co_await FinishPendingPurchase();
  if (!App::Get<UserManager>().GetUser().IsFinishedTutorial()) co_return;
  auto match = App::Get<PvpManager>().RequestResumeEndBattle();  // runs beside the popups
  co_await InSight();
  Run(ShowLoginBonusesIfNeeded());
  co_await TellWhatOpened();
  co_await TellRace();
  co_await InSight();
  Run(ShowDailyAppealsIfNeeded());
  if (const auto result = co_await App::Get<GuildManager>().RequestRankingResult()) {
    co_await InSight();
    Run(Open<GuildRankingResultPopup>(*result));
  }
  // The guild's screen tells of having been accepted, home of having been expelled.
  auto& guilds = App::Get<GuildManager>();
  if (const auto notice = guilds.IsJoinedGuild() ? std::nullopt : guilds.TakeTopNotice()) {
    co_await InSight();
    Run(Tell("同盟通知", TextOf(*notice)));
  }
  if (const auto ended = co_await std::move(match)) {
    co_await InSight();
    co_await TellLeftMatch(*ended);
  }
}

// Waits until home is the front screen and no menu or popup is open.
Task<> MypageView::InSight() {
  co_await Until([this] {
    const bool isFree = !App::Get<PopupManager>().IsPopupOpened() && !App::Get<GlobalMenu>().IsOpen;
    return IsShown() && isFree && App::Get<InputGuards>().IsOpen();
  });
}

Task<> MypageView::TellWhatOpened() {
  co_await InSight();
  if (App::Get<UserManager>().GetUser().IsFinishedTutorial()) co_await App::Get<LiberationController>().TellAtHome();
}

// Tells the player's place in a battleship event that has ended.
Task<> MypageView::TellRace() {
  const int place = co_await App::Get<PvpManager>().RequestSyncBattleShip();
  if (place < 0) co_return;
  co_await InSight();
  Run(Open<BattleShipResultRankPopup>(place + 1));
}

// Opens the menu by which the player left; at most one.
void MypageView::OpenMenuAgain() {
  const bool toCards = CharacterMenu.Peek().has_value();
  const auto wasLeftBy = [](Key<int> menu, Key<int> fromElsewhere) {
    const bool isElsewhere = fromElsewhere.Take().has_value();
    return menu.Take() && !isElsewhere;
  };
  const bool battles = wasLeftBy(BattleMenu, BattleFromMenu), cards = wasLeftBy(CharacterMenu, CharacterFromMenu);
  const bool quests = wasLeftBy(QuestMenu, QuestFromMenu) && !toCards;
  if (battles) return Run(OpenLeagueTop());
  if (cards) return Run(Open<CharacterMenuPopup>(false));
  if (quests) Run(OpenQuestMenu());
}

// The player may have chosen another navigator meanwhile.
void MypageView::Greet() {
  if (CampaignsAtHome.Take()) {
    Run(Open<OpenCampaignPopup>());
  } else {
    OpenMenuAgain();
  }
  auto& collection = App::Get<LibraryCollectionManager>();
  if (App::Get<UserManager>().GetUser().IsFinishedTutorial()) collection.Run(collection.TellNewTitles());
  naviChara.LoadNaviChara();
  naviChara.PlayVoice(MiscEnums::NaviCharaVoiceType::Mypage);
}

extern constexpr ScreenFacts MypageScreen{.Name = SceneNames::Mypage,
                                          .Make = &MakeScreen<MypageView>,
                                          .Stacks = Stacking::Alone,
                                          .Menus = KeepsQuestMenu | KeepsCardMenu,
                                          .TitleAndButton = false};
