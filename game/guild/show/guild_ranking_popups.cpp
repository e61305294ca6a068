#include "game/guild/show/guild_ranking_popups.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/gui/popup_samples.h"
#include "game/player/sample_data.h"

static GuildManager& Guilds() { return App::Get<GuildManager>(); }

static void ShowCard(CharacterIcon& icon, const GuildPlayer& player) {
  icon.Show(player.UserCharacter != nullptr);
  if (player.UserCharacter) icon.SetCharacter(player.UserCharacter, false);
}

void GuildRankingCell::Fill(const GuildRankingResponse& row, bool isOwn) {
  constexpr int Medals = 3;
  const bool hasMedal = row.Rank <= Medals;
  rankImage.Show(hasMedal);
  if (hasMedal) rankImage.Load(Format("medal/{0}", row.Rank));
  rankText.Show(!hasMedal);
  rankText.Set(Format("{0}位", row.Rank));
  const GuildPlayer leader = row.LeaderUser ? Guilds().PlayerOf(*row.LeaderUser) : GuildPlayer();
  ShowCard(icon, leader);
  leaderNameText.Set(leader.PlayerName);
  leaderLevelText.Set(Format("Lv.{0}", leader.Level));
  guildNameText.Set(row.GuildName);
  pointText.Set(Markup("{0:#,0}<size=75%> pt.</size>", row.Score));
  Back(isOwn ? "ui/row/ready" : "ui/row");
}

void GuildRankingPopup::Fill(std::vector<GuildRankingResponse> ranking) {
  const int own = Guilds().MyGuild() ? Guilds().MyGuild()->Id : 0;
  message.Show(ranking.empty());
  list.List::Show(std::move(ranking), [own](GuildRankingCell& cell, const GuildRankingResponse& row) {
    cell.Fill(row, own > 0 && row.GuildId == own);
  });
}

void GuildRankingRewardCell::Fill(int point, int reached) {
  rankingPointText.Set(Markup("{0:#,0}<size=60%> pt.</size>", point));
  const auto rewards = GuildAchievementRewardMap.Find(point);
  auto reward = rewards.begin();
  for (ContentableIcon& icon : icons) {
    icon.Show(reward != rewards.end());
    if (reward != rewards.end()) icon.Fill(ContentOf(*reward++), true);
  }
  Back(point <= reached ? "ui/row/ready" : "ui/row");
}

void GuildRankingRewardPopup::Fill() {
  const int reached = Guilds().MyGuild() ? Guilds().MyGuild()->Score : 0;
  list.List::Show(Distinct(GuildAchievementRewardMap.All(), &GuildAchievementRewardModel::GuildPoint),
                  [reached](GuildRankingRewardCell& cell, const GuildAchievementRewardModel& row) {
                    cell.Fill(row.GuildPoint, reached);
                  });
}

void GuildRankingResultPopup::Fill(GuildRankingResultResponse result) {
  totalPointText.Set(Markup("{0:#,0}<size=60%> pt.</size>", result.Score));
  const GuildPlayer top = result.TopUser ? Guilds().PlayerOf(*result.TopUser) : GuildPlayer();
  ShowCard(topUserCharacterIcon, top);
  topUserNameLabel.Set(top.PlayerName);
  topUserLevelLabel.Set(Format("プレイヤーLv.{0}", top.Level));
  topUserRankingPointLabel.Set(Markup("{0:#,0}<size=60%> pt.</size>", result.TopUserScore));
  constexpr int MostInRow = 5, Prize = 88, Around = 8;
  const int columns = std::clamp(int(result.Prizes.size()), 1, MostInRow);  // few stand in the middle
  prizes.Set("columns", std::to_string(columns));
  prizes.Set("size", Format("{0} 100", Around + columns * Prize));
  prizes.Node::Show(!result.Prizes.empty());
  prizes.List::Show(std::move(result.Prizes),
                    [](ContentableIcon& icon, const ContentContextModel& prize) { icon.Fill(prize, true); });
}

extern constexpr PopupSamples GuildRankingSamples = {
    {"GuildRankingPopup",
     [](PopupManager& by) {
       constexpr const char* names[] = {"灯籠町夜警団", "汁物の会", "負けたらおごる会", "氷室で昼寝"};
       std::vector<GuildRankingResponse> ranking(std::size(names));
       for (std::size_t i = 0; i < ranking.size(); ++i) {
         ranking[i].GuildName = names[i];
         ranking[i].Rank = int(i) + 1;
         ranking[i].Score = 12480 - int(i) * 1373;
         ranking[i].LeaderUser = SampleUsers()[i % SampleUsers().size()];
       }
       by.Run(by.Open<GuildRankingPopup>(ranking));
     },
     true},
    PlayerSample<GuildRankingRewardPopup>,
    {"GuildRankingResultPopup",
     [](PopupManager& by) {
       GuildRankingResultResponse result;
       result.Score = 8420, result.TopUser = SampleUsers()[0], result.TopUserScore = 1240;
       result.Prizes = SampleContents();
       by.Run(by.Open<GuildRankingResultPopup>(result));
     },
     true}};
