#include "game/pvp/show/league_view.h"

#include <algorithm>

#include "game/collection/show/exchange_shop_popup.h"
#include "game/core/display_texts.h"
#include "game/core/handover.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/deck/deck_manager.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/player/league_ranks.h"
#include "game/player/notice_manager.h"
#include "game/player/show/information_popup.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/pvp_manager.h"
#include "game/rewards/campaigns.h"
#include "game/rewards/show/campaign_popups.h"
#include "game/rewards/show/mission_popup.h"

using MiscEnums::LeagueType;

namespace {

constexpr int MissionsOfA = 45000, MissionsOfS = 45001;

// "3日前", "1時間前", "59分前"
std::string TimeUntil(DateTime date) {
  const double minutes =
      std::chrono::duration<double, std::ratio<60>>(date - App::Get<ServerTimer>().GetServerTimeNow()).count();
  constexpr int hour = 60, day = 24 * hour;
  if (minutes > day) return Format("{0}日前", int(minutes / day));
  if (minutes > hour) return Format("{0}時間前", int(minutes / hour));
  return Format("{0}分前", std::max(0, int(minutes)));
}

}  // namespace

Task<> LeagueView::Initialize() {
  _league = Given(SceneNames::League).League;
  exchangeButton.OnClick([] { return OpenExchangeShop(GetMyLeagueExchangeShopId()); });
  missionButton.OnClick([this] { return Open<MissionPopup>(IsS() ? MissionsOfS : MissionsOfA); });
  rewardsButton.OnClick([this] { return Open<LeagueRewardPopup>(RewardsOf(_league)); });
  rankingButton.OnClick([this] { return ShowPreviousSeason(); });
  helpButton.OnClick([] { return Open<InformationPopup>("蒼穹闘技祭", "league"); });
  campaignButton.OnClick([] { return Open<OpenCampaignPopup>(); });
  formationButton.OnClick([this] { Form(); });
  App::Get<NoticeManager>().Missions.Listen(this, [this](int count) { missionButton.Badge().SetCount(count); });
  Every(1, [this] { ShowClose(); });
  co_await ContestView::Initialize();
}

TutorialEnums::FunctionType LeagueView::Explains() const {
  return IsS() ? TutorialEnums::FunctionType::SLeague : TutorialEnums::FunctionType::ALeague;
}

int LeagueView::RoundNow() const { return SeasonAt(App::Get<ServerTimer>().GetServerTimeNow()); }

Task<std::optional<PvpTopResponse>> LeagueView::RequestTop(int, Caller by) {
  auto top = co_await App::Get<PvpManager>().GetTop(_league, by);
  if (top && top->PreviousScore >= 0) _lastScore = top->PreviousScore;
  co_return top;
}

std::shared_ptr<UserDeckModel> LeagueView::Team() const {
  return App::Get<UserManager>().GetUser().GetLeagueDeck(_league);
}

void LeagueView::ShowStanding() {
  const auto& pvp = App::Get<PvpManager>();
  const UserLeagueModel* held = pvp.GetUserLeagueBy(_league);
  const UserLeagueModel own = held ? *held : UserLeagueModel{.LeagueType = _league};
  const LeagueRankModel& rank = GetLeagueRankBy(_league, own.Score);
  grade.SetGrade(rank);
  leagueName.Set(rank.RankName + "リーグ");
  score.Set(ToCurrencyString(own.Score));
  toPromotion.Set(GetToNextRankText(_league, own.Score));
  gauge.SetValue(GetShareOfRank(_league, own.Score));
  afterReset.SetGrade(std::max(own.Score - rank.NextSeasonDecreasePoint, 0), _league);
  // The points that are missing to keep the rank's name after the season. The first name cannot be lost.
  const int name = GetScoreOfName(_league, own.Score);
  const int missing = name == 0 ? 0 : name + rank.NextSeasonDecreasePoint - own.Score;
  stayMark.Show(missing <= 0);
  stay.Set(missing <= 0 ? "残留ライン到達" : Format("残留まであと{0}", missing));
  stay.SetColor(missing <= 0 ? Color::Hex(0x18896A) : Color::Hex(0xD8432F));
  record.Fill(own, GetRankingText(_top.UserOverallRank, _league));
  campaignButton.Badge().Say("!", !CampaignsOf(_league).empty());
  ShowLeader("win");
  ShowClose();
}

// There are no matches while the server counts the season that has ended.
void LeagueView::ShowClose() {
  seasonClose.Set(IsCounting() ? Format("集計中 {0}まで", GetOpenTime().substr(11))
                               : "シーズン終了 " + TimeUntil(GetCloseDateTime()));
}

Task<> LeagueView::TellNews() {
  co_await ContestView::TellNews();
  co_await TellSeason();
}

// Tells the result of the last season once, when nothing else is open.
Task<> LeagueView::TellSeason() {
  if (_lastScore < 0) co_return;
  co_await Seconds(1);
  co_await Until([this] { return IsVisible() && top.IsShown() && !App::Get<PopupManager>().IsPopupOpened(); });
  const int before = std::exchange(_lastScore, -1);
  if (before < 0) co_return;
  const UserLeagueModel* own = App::Get<PvpManager>().GetUserLeagueBy(_league);
  co_await Open<LeagueSeasonResultPopup>(before, own ? own->Score : 0, _league);
}

Task<> LeagueView::ShowPreviousSeason() {
  const auto season = co_await Busy(App::Get<PvpManager>().GetPreviousSeason(_league));
  if (season && season->TopRanking.empty()) co_return co_await Tell("確認", "ランキングデータがありません");
  if (season) co_await Open<LeagueRankingPopup>(*season, _league);
}

void LeagueView::Form() {
  DeckIndex.Set(std::max(App::Get<DeckManager>().GetDeckIdForLeague(_league) - 1, 0));
  Go(SceneNames::DeckFormation);
}

Task<bool> LeagueView::FindOpponent() {
  const int place = _top.UserOverallRank;
  co_return co_await matching.Open(_league, place <= LastPlaceTold(_league) ? place : 0);
}

extern constexpr ScreenFacts LeagueScreen{.Name = SceneNames::League,
                                          .Make = &MakeScreen<LeagueView>,
                                          .Title = "蒼穹闘技祭",
                                          .Menus = KeepsBattleMenu,
                                          .Music = BGM_LEAGUE_TOP,
                                          .KeepsBackground = true};
