// The ranking of the guilds, the rewards for points, and the result of the player's guild.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_manager.h"
#include "game/icons/character_icon.h"
#include "game/icons/contentable_icon.h"

class GuildRankingCell : public Node {
  PARTS(Image, rankImage)  // a medal for the first three
  PARTS(Text, rankText, leaderNameText, leaderLevelText, guildNameText, pointText)
  PARTS(CharacterIcon, icon)

 public:
  void Fill(const GuildRankingResponse& row, bool isOwn);
};

class GuildRankingPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, message)

 public:
  void Fill(std::vector<GuildRankingResponse> ranking);
};

class GuildRankingRewardCell : public Node {
  PARTS(Text, rankingPointText)
  PARTS(Many<ContentableIcon>, icons)

 public:
  void Fill(int point, int reached);
};

class GuildRankingRewardPopup : public PopupWindowBase {
  PARTS(List, list)

 public:
  void Fill();
};

class GuildRankingResultPopup : public PopupWindowBase {
  PARTS(Text, totalPointText, topUserNameLabel, topUserLevelLabel, topUserRankingPointLabel)
  PARTS(CharacterIcon, topUserCharacterIcon)
  PARTS(List, prizes)

 public:
  void Fill(GuildRankingResultResponse result);
};
