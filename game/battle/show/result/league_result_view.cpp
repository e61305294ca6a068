#include "game/battle/show/result/league_result_view.h"

#include <algorithm>
#include <cmath>

#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/screen_facts.h"
#include "game/home/liberation_controller.h"
#include "game/master/reward_rows.h"
#include "game/player/league_ranks.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/league_screen.h"

using MiscEnums::LeagueType;

Task<> LeagueResultView::Initialize() {
  nextButton.OnClick([this] { BackScene(); });
  button.OnClick([this] { rankChange.Hide(), winner.Show(); });
  nextButton.Hide(), rankChange.Hide(), noRewards.Hide(), headline.Hide(), confetti.Hide();
  const PvpGetBattleResultResponse& match = Given(SceneNames::LeagueResult);
  _isWin = match.IsWin;
  if (match.League) {
    _league = match.League->LeagueType;
    _before = match.PrevLeague.value_or(UserLeagueModel()).Score, _after = match.League->Score;
  } else if (match.BattleShip) {
    _before = match.PrevBattleShip.value_or(UserBattleShip()).Score, _after = match.BattleShip->Score;
  }
  const bool hasRanks = _league != LeagueType::None;
  scene.Load(_isWin ? "league/won" : "league/lost");
  result.Set(_isWin ? "勝利！" : match.BattleResults.empty() ? "無効試合" : "敗北");
  if (!_isWin) result.SetColor(Color::Hex(0xCFDCFF)), winner.Set("at", "0 -84");  // room for the cape of who sits
  scoreName.Set(hasRanks ? "リーグスコア" : "バトルポイント");
  gain.Set(Format(_after >= _before ? "+{0}" : "{0}", _after - _before));
  gain.Back(_after > _before ? "league/gain" : "league/loss");
  league.Show(hasRanks);
  ShowScore(_before);
  ShowTeam(match);
  FillRewards(match.Rewards, match.Campaigns);
  guildPointResult.Show(match.AddGuildPoint > 0);
  guildPoint.Set(Markup("+{0}<size=70%> pt.</size>", match.AddGuildPoint));
  if (hasRanks) {
    prevLeagueIcon.SetGrade(_before, _league);
    const LeagueRankModel& now = GetLeagueRankBy(_league, _after);
    updatedLeagueIcon.SetGrade(now);
    rankName.Set(now.RankName + "リーグ");
    change.Set(_after > _before ? "昇格！" : "降格");
    if (_after < _before) ribbon.Load("league/ribbon"), change.SetColor(Color::Hex(0xCFDCFF));
    auto& liberation = App::Get<LiberationController>();
    liberation.Run(liberation.TellAfterLeague(now.LeagueRankId));
  }
  co_return;
}

// Shows the fighters, in front the first one whose round ended as the match did.
void LeagueResultView::ShowTeam(const PvpGetBattleResultResponse& match) {
  const auto& team = match.Fighters;
  const auto look = [&](std::size_t i) { return team[i]->CharacterCardMaster().CharacterAppearanceId; };
  const std::string self = App::Get<UserManager>().GetUser().UserId();
  const auto round = std::ranges::find_if(match.BattleResults,
                                          [&](const std::string& winner) { return (winner == self) == match.IsWin; });
  const auto first = std::size_t(round - match.BattleResults.begin());
  if (!team.empty()) winner.Load(look(first < team.size() ? first : 0));
  for (std::size_t i = 0; i < dolls.size(); ++i) {
    dolls[i].Show(i < team.size());
    if (i < team.size()) dolls[i].Load(look(i));
  }
}

// Gold has a place of its own.
void LeagueResultView::FillRewards(const Contents& rewards, const Campaigns& running) {
  int money = 0;
  campaigns.Set(_isWin ? MarksOf(running) : "");
  campaign.Show(!campaigns.Reads().empty());
  for (const ContentContextModel& reward : SumUp(rewards)) {
    if (reward.ContentType == ContentType::Item && reward.ContentId == ItemConst::MarkaId)
      money += reward.Amount;
    else if (_items < items.size())
      items[_items].Fill(reward), items[_items++].Tell(running, reward);
  }
  goldBox.Show(money > 0);
  gold.Set("+" + ToCurrencyString(money));
  for (std::size_t i = 0; i < items.size(); ++i) items[i].Hide();
}

void LeagueResultView::ShowScore(int shown) {
  score.Set(ToCurrencyString(shown));
  if (_league == LeagueType::None) return;
  leagueIcon.SetGrade(shown == _after ? _after : std::max(shown, _before), _league);  // a rank is lost at the end
  gauge.SetValue(GetShareOfRank(_league, shown));
  scoreToNext.Set(GetToNextRankText(_league, shown));
}

Task<> LeagueResultView::Play() {
  App::Get<SoundManager>().PlaySe(SeType::RESULT);
  winner.Play(_isWin ? "win" : "sits");
  headline.Show();
  confetti.Show(_isWin);
  co_await headline.Tween(0.35f, Ease::OutBack, [this](float t) { headline.Motion = {.Scale = {t, t}, .Turn = -5}; });
  if (_after != _before) App::Get<SoundManager>().PlaySe(SeType::EXP);
  for (float t = 0; t < 1; t += App::Current().FrameSeconds()) {
    ShowScore(int(std::floor(std::lerp(float(_before), float(_after), t))));
    co_await Frames(1);
  }
  ShowScore(_after);
  co_await PlayRewards();
  co_await RankChange();
  nextButton.Show();
}

Task<> LeagueResultView::PlayRewards() {
  noRewards.Show(_items == 0 && !guildPointResult.IsShown() && !goldBox.IsShown());
  for (std::size_t i = 0; i < _items; ++i) {
    Run(items[i].Appear());
    co_await Seconds(0.08f);
  }
}

Task<> LeagueResultView::RankChange() {
  if (_league == LeagueType::None ||
      GetLeagueRankBy(_league, _before).LeagueRankId == GetLeagueRankBy(_league, _after).LeagueRankId)
    co_return;
  const bool rises = _after > _before;
  winner.Hide();
  rankChange.Show();
  App::Get<SoundManager>().PlaySe(rises ? SeType::LEVEL : SeType::SELECT);
  for (FighterView& doll : dolls) doll.Play(rises ? "win" : "guard");
  Run(word.Tween(0.4f, Ease::OutBack, [this](float t) { word.Motion = {.Scale = {t, t}, .Turn = -3}; }));
  co_await updatedLeagueIcon.Tween(
      0.3f, Ease::OutBack, [this](float t) { updatedLeagueIcon.Motion.Scale = Point{1, 1} * (1.6f - 0.6f * t); });
  co_await Seconds(0.7f);
}

bool LeagueResultView::BackScene() {
  if (!nextButton.IsShown()) return true;
  ReturnTo(_league == LeagueType::None ? SceneNames::BattleShip : SceneNames::League({_league}));
  return true;
}

extern constexpr ScreenFacts LeagueResultScreen{.Name = SceneNames::LeagueResult,
                                                .Make = &MakeScreen<LeagueResultView>,
                                                .Stacks = Stacking::Battle,
                                                .Menus = KeepsBattleMenu,
                                                .Header = false};
