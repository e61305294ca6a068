#include "game/pvp/show/league_ranking_list.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/master/player_rows.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

using MiscEnums::LeagueType;

void PlaceView::SetRanking(int ranking) {
  medal.Show(ranking >= 1 && ranking <= 3);
  if (medal.IsShown()) medal.Load(Format("medal/{0}", ranking));
  place.Set(ranking > 3 ? ToRankingString(ranking) : "");
}

void PlaceView::SetRanking(int from, int to) {
  SetRanking(from == to ? from : 0);
  if (from != to) place.Set(Format("{0}〜{1}位", from, to));
}

void LeagueRankingListItem::SetRanking(const PvpRankingUser& user, LeagueType league) {
  place.SetRanking(user.Rank);
  const auto leader = FindBy(user.Characters, &UserCharacterModel::ObjectCd, user.FavoriteCharacterCd);
  icon.Show(leader != nullptr);
  if (leader) icon.SetCharacter(leader, false);
  userName.Set(user.UserName);
  const AchievementModel* title = AchievementMap.Find(user.AchievementId);
  achievement.Set((title ? title->AchievementName : "") + (user.GuildName.empty() ? "" : "  ・  " + user.GuildName));
  level.Set(std::to_string(user.Level));
  grade.Show(league != LeagueType::None);
  if (league != LeagueType::None) grade.SetGrade(user.Score, league);
  points.Show(league == LeagueType::None);
  points.Set(Format("{0}pt", ToCurrencyString(user.Score)));
  const bool isSelf = user.UserCd == App::Get<UserManager>().GetUser().UserId();
  Back(isSelf ? "ui/row/ready" : "ui/row");
}

void LeagueRankingListView::Created() {
  tabs.SetTexts({"総合", "同盟", "仲間"});
  for (int i = 0; i < tabs.Count(); ++i) tabs.Option(i).Set("size", "170 48");
  tabs.Index.Listen(this, [this](int tab) { ShowTab(Tab(tab)); });
}

void LeagueRankingListView::SetRankings(const PvpTopResponse& rankings, LeagueType league) {
  _rankings = rankings;
  _league = league;
  const auto& info = App::Get<UserManager>().GetUser().Info;
  const bool isInGuild = info && info->GuildId.value_or(0) > 0;
  tabs.Option(int(Tab::Guild)).Show(isInGuild);
  if (!isInGuild && tabs.Index == int(Tab::Guild)) tabs.Index = int(Tab::Total);
  ShowTab(Tab(tabs.Index.Get()));
}

void LeagueRankingListView::ShowTab(Tab tab) {
  const auto& ranking = tab == Tab::Total   ? _rankings.TopRanking
                        : tab == Tab::Guild ? _rankings.RankingInGuild
                                            : _rankings.FriendRanking;
  empty.Show(ranking.empty());
  list.Show(ranking, [this](LeagueRankingListItem& row, const PvpRankingUser& user) { row.SetRanking(user, _league); });
}

void LeagueRewardListItem::SetReward(const LeagueReward& reward) {
  place.Show(reward.RankingFrom > 0);
  place.SetRanking(reward.RankingFrom, reward.RankingTo);
  grade.Show(reward.Rank != nullptr);
  if (reward.Rank) grade.SetGrade(*reward.Rank);
  what.Set(reward.For);
  for (std::size_t i = 0; i < icons.size(); ++i) {
    const bool isGiven = i < reward.Rewards.size();
    icons[i].Show(isGiven);
    if (isGiven) icons[i].Fill(reward.Rewards[i], true);
    eventBadges[i].Show(isGiven && i < reward.IsOfEvent.size() && reward.IsOfEvent[i]);
  }
}

namespace {

template <class Row>
void Add(LeagueReward& reward, const Row& row) {
  reward.Rewards.push_back(ContentOf(row));
  if constexpr (requires { row.EventId; }) reward.IsOfEvent.push_back(row.EventId > 0);
}

// Rows for the same places are one reward, in the order in which the places first stand.
template <class Rows>
std::vector<LeagueReward> ByPlace(const Rows& rows) {
  std::vector<LeagueReward> rewards;
  for (const auto& row : rows) {
    auto found = std::ranges::find_if(rewards, [&](const LeagueReward& one) {
      return one.RankingFrom == row.RankingFrom && one.RankingTo == row.RankingTo;
    });
    if (found == rewards.end())
      found = rewards.insert(found, {.RankingFrom = row.RankingFrom, .RankingTo = row.RankingTo});
    Add(*found, row);
  }
  return rewards;
}

// A row for each rank of the league that gives something. The stars of a name that give the same are one.
template <class Table>
std::vector<LeagueReward> ByRank(const Table& table, LeagueType league) {
  std::vector<LeagueReward> rewards;
  for (const LeagueRankModel& rank : LeagueRankMap.OrFirst(league)) {
    LeagueReward reward{.Rank = &rank, .For = rank.RankName};
    for (const auto& row : table.Find(rank.LeagueRankId)) Add(reward, row);
    const bool isSame =
        !rewards.empty() && rewards.back().For == reward.For && rewards.back().Rewards == reward.Rewards;
    if (!reward.Rewards.empty() && !isSame) rewards.push_back(std::move(reward));
  }
  return rewards;
}

}  // namespace

std::vector<LeagueRewardTable> RewardsOf(LeagueType league) {
  constexpr const char* note = "シーズン終了後、プレゼントに届きます。";
  return {{"順位", note, ByPlace(LeagueRankingRewardMap.OrFirst(league))},
          {"シーズン", note, ByRank(LeagueSeasonRewardMap, league)},
          {"勝利", "", ByRank(LeagueWinRewardMap, league)}};
}

std::vector<LeagueRewardTable> RewardsOfBattleShip(int battleShipId) {
  LeagueReward win{.For = "勝利"};
  for (const auto& row : BattleShipWinRewardMap.OrFirst(battleShipId)) Add(win, row);
  std::vector<LeagueReward> points;
  for (const auto& row : BattleShipAchievementRewardMap.OrFirst(battleShipId)) {
    const std::string text = Format("{0}pt", ToCurrencyString(row.BattlePoint));
    LeagueReward* found = FindBy(points, &LeagueReward::For, text);
    Add(found ? *found : points.emplace_back(LeagueReward{.For = text}), row);
  }
  return {{"順位", "開催終了後、プレゼントに届きます。", ByPlace(BattleShipRankingRewardMap.OrFirst(battleShipId))},
          {"勝利", "", {win}},
          {"ポイント", "", std::move(points)}};
}
