#include "game/home/show/global_footer_menu_view.h"

#include "game/collection/show/exchange_shop_popup.h"
#include "game/collection/show/library_popup.h"
#include "game/core/handover.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/gacha/gacha_screen.h"
#include "game/guild/guild_manager.h"
#include "game/guild/guild_screen.h"
#include "game/home/show/character_menu_popup.h"
#include "game/player/maintenance_utils.h"
#include "game/player/notice_manager.h"
#include "game/player/show/information_popup.h"
#include "game/player/user_manager.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/show/league_top_modal.h"
#include "game/quest/show/global_quest_select_popup.h"
#include "game/rewards/show/campaign_popups.h"
#include "game/rewards/show/mission_popup.h"
#include "game/rewards/show/present_popups.h"
#include "game/shop/show/shop_popup.h"
#include "game/social/friend_manager.h"

namespace {
// Marks that the menu was opened on another screen than home.
void MarkFromMenu(Key<int> menu) {
  if (FrontScene() != SceneNames::Mypage) menu.Set(1);
}
}  // namespace

// Sets the buttons' actions each time the footer is shown: a task of the last tap may still wait behind another screen,
// and would keep the button from working.
void GlobalFooterMenuView::SetEntries() {
  using enum PartialMaintenanceType;
  struct Entry {
    OrbelButton& Button;
    SceneName Scene;
    PartialMaintenanceType Needs = None;
  };
  for (const Entry& entry : {Entry{customButton, SceneNames::Customize},
                             {gachaButton, SceneNames::Gacha, Gacha},
                             {loginBonusButton, SceneNames::Logbo},
                             {friendButton, SceneNames::Friend},
                             {guildButton, SceneNames::Guild},
                             {battleShipButton, SceneNames::BattleShip, Battle}}) {
    entry.Button.OnClick([scene = entry.Scene, needs = entry.Needs] {
      if (CheckMaintenanceIfNeeded(needs)) Go(scene);
    });
  }
  attentionButton.OnClick([] { return Open<InformationPopup>(); });
  collectionButton.OnClick([] { return OpenLibrary(); });
  exchangeShopButton.OnClick([] { return OpenExchangeShop(); });
  shopButton.OnClick([] { return OpenShop(); });
  questButton.OnClick([] {
    MarkFromMenu(QuestFromMenu);
    return OpenQuestMenu();
  });
  battleButton.OnClick([] {
    MarkFromMenu(BattleFromMenu);
    return OpenLeagueTop();
  });
  characterButton.OnClick([] {
    MarkFromMenu(CharacterFromMenu);
    return Open<CharacterMenuPopup>();
  });
  missionButton.OnClick([] { return Open<MissionPopup>(-1); });
  presentButton.OnClick([] { return Open<PresentBoxPopup>(); });
  campaignButton.OnClick([] { return Open<OpenCampaignPopup>(); });
}

void GlobalFooterMenuView::Created() {
  SetEntries();
  for (OrbelButton* button : {&collectionButton, &exchangeShopButton, &shopButton})
    button->Clicked.Listen(this, [this] { Leaves.Raise(); });
  auto& notices = App::Get<NoticeManager>();
  notices.News.Listen(this, [this](int count) { attentionButton.Badge().SetCount(count); });
  notices.Missions.Listen(this, [this](int count) { missionButton.Badge().SetCount(count); });
  notices.Presents.Listen(this, [this](int count) { presentButton.Badge().SetCount(count); });
  notices.Gachas.Listen(this, [this](int count) { gachaButton.Badge().Say("N", count > 0); });
  notices.Shops.Listen(this, [this](int count) { shopButton.Badge().Say("N", count > 0); });
  notices.Friends.Listen(this, [this](int) { ShowRecord(); });
  App::Get<ExchangeManager>().ShouldBadge.Listen(this, [this](bool on) { exchangeShopButton.Badge().Say("N", on); });
  App::Get<LibraryCollectionManager>().ShouldBadge.Listen(this,
                                                          [this](bool on) { collectionButton.Badge().Say("N", on); });
}

void GlobalFooterMenuView::ShowRecord() {
  const bool isGuided = !App::Get<UserManager>().GetUser().IsFinishedTutorial();
  for (Button* later : std::initializer_list<Button*>{&customButton, &collectionButton, &exchangeShopButton,
                                                      &shopButton, &battleButton})
    later->Enable(!isGuided);
  guildMask.SetActiveMask();
  guildButton.Badge().Say("!", App::Get<GuildManager>().HasTopNotice());
  const bool hasCampaigns = !RunningCampaigns().empty();
  campaignBadge.Show(hasCampaigns);
  campaignButton.Set("face",
                     hasCampaigns ? "ui/button/campaign" : "ui/button/campaign/rest");  // bright only while one runs
  const auto givesMore = [](MiscEnums::LeagueType league) {
    return IsReleased(league) && !CampaignsOf(league).empty();
  };
  battleCampaign.Show(givesMore(MiscEnums::LeagueType::ALeague) || givesMore(MiscEnums::LeagueType::SLeague));
  friendButton.Badge().Say("!", App::Get<FriendManager>().HasDeposit() || App::Get<NoticeManager>().Friends > 0);
  const BattleShipModel* ship = GetOpenedBattleShip();
  battleShipButton.Show(ship != nullptr);
  if (!ship) return;
  const BattleShipMatchingModel* term = GetCurrentTerm(ship->BattleShipId);
  battleShipTerm.Set(term ? "バトルターム中  " + App::Get<ServerTimer>().GetRemainderString(term->CloseAt)
                          : "バトルターム外");
}
