#include "game/pvp/show/league_top_modal.h"

#include <utility>

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/core/handover.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/popup_samples.h"
#include "game/master/consts.h"
#include "game/player/league_ranks.h"
#include "game/player/maintenance_utils.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/pvp_manager.h"
#include "game/rewards/campaigns.h"

using MiscEnums::LeagueType;

void LeagueTopButton::Lock(std::string why) {
  mask.Show(!why.empty());
  for (Node* told : std::initializer_list<Node*>{&status, &season, &term}) told->Show(why.empty());
  Enable(why.empty());
  condition.Set(std::move(why));
}

void LeagueTopButton::Fill(LeagueType league, const UserLeagueModel* record) {
  campaign.Show(!CampaignsOf(league).empty());
  grade.SetGrade(record ? record->Score : 0, league);
  const ConstStringModel* opens = ConstStringMap.Find(league == LeagueType::SLeague ? "league_s" : "league_a");
  if (!opens || opens->Value.empty()) return Lock("Coming Soon");
  if (!CanLeagueLiberate(league == LeagueType::SLeague)) return Lock(ConvertToDayAndTime(opens->Value) + "\n解放予定");
  const LeagueOpenStatus now = GetLeagueOpenStatus(league);
  Lock(now == LeagueOpenStatus::NotRelease ? GetLeagueOpenConditionText(league) : "");
  const LeagueRankModel& rank = GetLeagueRankBy(league, record ? record->Score : 0);
  status.Set(record ? GetLeagueRankText(rank.RankName, rank.RankHierarchy) : "未参加");
  const bool isOpen = now == LeagueOpenStatus::Opened;
  season.Set(isOpen ? "シーズン" : "集計中");
  term.Set((isOpen ? GetCloseTimeString() : GetOpenTime()) + "まで");
}

void LeagueTopModal::Created() {
  Options.OpeningSe = SeType::POPUP;
  aLeagueButton.OnClick([this] { Enter(SceneNames::League({LeagueType::ALeague})); });
  sLeagueButton.OnClick([this] { Enter(SceneNames::League({LeagueType::SLeague})); });
  exhibitionButton.OnClick([this] { Enter(SceneNames::Exhibition); });
  battleShipButton.OnClick([this] { Enter(SceneNames::BattleShip); });
}

void LeagueTopModal::ShowRecord() {
  const auto& pvp = App::Get<PvpManager>();
  aLeagueButton.Fill(LeagueType::ALeague, pvp.GetUserLeagueBy(LeagueType::ALeague));
  sLeagueButton.Fill(LeagueType::SLeague, pvp.GetUserLeagueBy(LeagueType::SLeague));
  const BattleShipModel* ship = GetOpenedBattleShip();
  battleShipMask.Show(!ship);
  const BattleShipModel* next = ship ? nullptr : GetNextBattleShip();
  battleShipOpens.Set(next ? "次の出航は " + ConvertToDayAndTime(next->ReleaseAt) : "次の出航をお待ちください");
  battleShipButton.Enable(ship != nullptr);
  inTerm.Show(ship && IsInTerm(ship->BattleShipId));
  outOfTerm.Show(ship && !IsInTerm(ship->BattleShipId));
  battleShipTerm.Set(!ship ? ""
                     : TermsLeft(ship->BattleShipId).empty()
                         ? NextTermText()
                         : Format("開催期間: {0}まで", ConvertToDisplayDateTime(ship->CloseAt)));
  if (!ship) return battleShipPlace.Set("");
  if (std::exchange(_shipId, ship->BattleShipId) != ship->BattleShipId) Run(TellPlace(ship->BattleShipId));
}

Task<> LeagueTopModal::TellPlace(int battleShipId) {
  const int place = co_await App::Get<PvpManager>().RequestBattleShipRank(battleShipId);
  battleShipPlace.Set(Format("現在 {0}位", place > 0 ? std::to_string(place) : "---"));
}

// A league replaces the other one on the same screen. The mark opens this modal again on the way back home.
void LeagueTopModal::Enter(Destination to) {
  const bool isThere = FrontScene() == to.Scene;
  if (!isThere) BattleMenu.Set(1);
  if (!isThere || to.Given.has_value()) Go(std::move(to));
  Close();
}

Task<> OpenLeagueTop() {
  if (CheckMaintenanceIfNeeded(PartialMaintenanceType::Battle)) co_await Open<LeagueTopModal>();
}

extern constexpr PopupSamples LeagueTopSamples = {PlayerSample<LeagueTopModal>};
