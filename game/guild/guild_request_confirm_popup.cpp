#include "game/guild/guild_request_confirm_popup.h"

#include "game/character/limit_break_rules.h"

void GuildRequestConfirmPopup::Fill(UserCharacterPtr card, int sheet, int panel) {
  const LimitBreakModel* row = card->GetLimitBreak(sheet, panel);
  const EnemyModel* enemy = row ? EnemyOf(*row) : nullptr;
  icon.Show(enemy != nullptr);
  if (enemy) icon.SetEnemy(*enemy, row->QuestDifficulty);
}
