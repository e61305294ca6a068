// A guild member's request for help with a panel of a limit-break sheet.
#pragma once
#include "game/card/user_character_model.h"
#include "game/net/base_data_model.h"

struct GuildOfferModel {
  RECORD((std::string, TargetUserCharacterId, "targetCharacterCd"), (int, LimitBreakId, "limit_break_id"),
         (int, LimitBreakSheet, "limit_break_sheet"), (int, EnemyPanelNum, "enemy_panel_num"),
         (std::string, TargetPlayerCd, "targetPlayerCd"), (std::string, PlayerName, "targetPlayerName"),
         (int, HaveYouPlayed, "haveYouPlayed"),  // 1 after this player has fought for it
         (std::shared_ptr<::UserCharacterModel>, UserCharacterModel, "userCharacter"))
};

struct GuildOfferListResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<GuildOfferModel>, GuildOffers, "guildOffers"))
};
