#include "game/pvp/show/league_view.h"

#include <algorithm>

#include "game/assets/sound_manager.h"
#include "game/collection/show/exchange_shop_popup.h"
#include "game/core/constants.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/deck/deck_manager.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/net/call.h"
#include "game/player/league_ranks.h"
#include "game/player/notice_manager.h"
#include "game/player/show/information_popup.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/pvp_manager.h"
#include "game/pvp/pvp_result.h"
#include "game/pvp/show/match_entry.h"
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
  matchingButton.OnClick([this] { return Match(); });
  App::Get<NoticeManager>().Missions.Listen(this, [this](int count) { missionButton.Badge().SetCount(count); });
  Every(1, [this] { ShowClose(); });
  co_await Load();
}

TutorialEnums::FunctionType LeagueView::Explains() const {
  return IsS() ? TutorialEnums::FunctionType::SLeague : TutorialEnums::FunctionType::ALeague;
}

// A match that was left counts first. Without an answer, what the screen showed before stays.
Task<> LeagueView::Load() {
  _season = SeasonAt(App::Get<ServerTimer>().GetServerTimeNow());
  if (const auto ended = co_await App::Get<PvpManager>().RequestResumeEndBattle()) _hasWonLeft = ended->IsWin;
  Take(co_await App::Get<PvpManager>().GetTop(_league));
}

void LeagueView::Take(const std::optional<PvpTopResponse>& top) {
  if (top) _top = *top;
  if (top && top->PreviousScore >= 0) _lastSeason = top->PreviousScore;
  rankings.SetRankings(_top, _league);
  ShowRecord();
  ShowClose();
}

void LeagueView::FirstShown() {
  BattleMenu.Set(1);
  Run(TellNews());
}

// Who comes back from a match or another screen finds everything as it is now.
void LeagueView::Shown() {
  BattleMenu.Set(1);
  Run(Refresh());
}

Task<> LeagueView::Refresh() {
  co_await Busy(Load());
  co_await TellNews();
}

// Another season has begun.
Task<> LeagueView::LookAgain() {
  const auto top = co_await App::Get<PvpManager>().GetTop(_league, Caller::Game);
  if (!top) co_return;
  _season = SeasonAt(App::Get<ServerTimer>().GetServerTimeNow());
  Take(top);
  co_await TellNews();
}

void LeagueView::ShowRecord() {
  const bool isOver = _season != SeasonAt(App::Get<ServerTimer>().GetServerTimeNow());
  if (isOver && !matching.IsShown()) {
    if (!_looking.Running()) _looking = LookAgain();
    return;
  }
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
  // Who keeps the name stays; nobody falls below the first one.
  const int name = GetScoreOfName(_league, own.Score);
  const int missing = name == 0 ? 0 : name + rank.NextSeasonDecreasePoint - own.Score;
  stayMark.Show(missing <= 0);
  stay.Set(missing <= 0 ? "残留ライン到達" : Format("残留まであと{0}", missing));
  stay.SetColor(missing <= 0 ? Color::Hex(0x18896A) : Color::Hex(0xD8432F));
  record.Fill(own, GetRankingText(_top.UserOverallRank, _league));
  campaignButton.Badge().Say("!", !CampaignsOf(_league).empty());
  const auto deck = App::Get<UserManager>().GetUser().GetLeagueDeck(_league);
  const auto first = deck && !deck->Slots.empty() ? deck->Slots.front().UserCharacter : nullptr;
  leader.Show(first != nullptr);
  if (first) leader.Load(first->CharacterCardMaster->CharacterAppearanceId);
  if (first && leader.Reads() != "win") leader.Play("win");  // once
}

// Between two seasons nobody fights.
void LeagueView::ShowClose() {
  seasonClose.Set(IsCounting() ? Format("集計中 {0}まで", GetOpenTime().substr(11))
                               : "シーズン終了 " + TimeUntil(GetCloseDateTime()));
}

Task<> LeagueView::TellNews() {
  if (const auto hasWon = std::exchange(_hasWonLeft, {})) co_await TellLeftMatch(*hasWon);
  co_await TellSeason();
}

// What the last season has made of the player, told once, and not over what the player is about.
Task<> LeagueView::TellSeason() {
  if (_lastSeason < 0) co_return;
  co_await Seconds(1);
  co_await Until([this] { return IsVisible() && !matching.IsShown() && !App::Get<PopupManager>().IsPopupOpened(); });
  const int before = std::exchange(_lastSeason, -1);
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

Task<> LeagueView::Match() {
  if (!co_await IsOpenForMatches(_league)) co_return;
  const auto deck = App::Get<DeckManager>().GetDeck(App::Get<DeckManager>().GetDeckIdForLeague(_league));
  if (!co_await MayEnterMatch(deck, _league)) co_return;
  top.Hide();
  const bool hasPlace = GetRankingText(_top.UserOverallRank, _league) == std::to_string(_top.UserOverallRank);
  const bool hasBegun = co_await matching.Open(_league, hasPlace ? _top.UserOverallRank : 0);
  top.Show();
  if (hasBegun) co_return;
  App::Get<SoundManager>().PlayBgm(std::string(BGM_LEAGUE_TOP));
  co_await Busy(Load());
  _hasWonLeft.reset();  // who has left the choice was asked, and knows
}

bool LeagueView::BackScene() {
  if (matching.IsShown()) return matching.Leave(), true;
  return false;
}

extern constexpr ScreenFacts LeagueScreen{.Name = SceneNames::League,
                                          .Make = &MakeScreen<LeagueView>,
                                          .Title = "蒼穹闘技祭",
                                          .Menus = KeepsBattleMenu,
                                          .Music = BGM_LEAGUE_TOP,
                                          .KeepsBackground = true};
