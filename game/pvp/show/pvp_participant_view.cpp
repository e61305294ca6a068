#include "game/pvp/show/pvp_participant_view.h"

#include "engine/base/format.h"
#include "game/master/consts.h"
#include "game/master/picture_addresses.h"

void PvpParticipantView::SetParticipant(const PvpParticipants& participant) {
  const UserLeagueModel league = participant.League.value_or(UserLeagueModel());
  const bool isRanked = league.LeagueType != MiscEnums::LeagueType::None;
  grade.Show(isRanked);
  duel.Show(!isRanked);
  if (isRanked) grade.SetGrade(league.Score, league.LeagueType);
  userName.Set(participant.UserName);
  achievementName.Set(participant.AchievementName);
  level.Set(std::to_string(participant.Level));
  guildName.Show(CanGuildLiberate());
  guildName.Set(participant.GuildName.empty() ? "未所属" : participant.GuildName);
  ranking.Set(participant.Rank < 1 ? "--位" : Format("{0}位", participant.Rank));
  record.Show(isRanked);  // of the league
  record.Set(Markup("<size=140%><color=#2a2450>{0}</color></size> 勝 <size=140%><color=#2a2450>{1}</color></size> 敗",
                    league.WinCount, league.LoseCount));
  for (std::size_t i = 0; i < characters.size(); ++i) {
    const bool isThere = i < participant.OrganizableCharacters.size();
    characters[i].Show(isThere);
    if (isThere) characters[i].SetCharacter(participant.OrganizableCharacters[i], false);
  }
  Show();
}

void FavoriteView::SetCharacter(const UserCharacterModel& card) {
  rarity.Load(RarityAddress(card.Rarity()));
  attribute.Load(AttributeAddress(card.Attribute()));
  nickName.Set(card.NickName());
  characterName.Set(card.Name());
  Show();
}
