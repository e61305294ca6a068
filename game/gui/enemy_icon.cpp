#include "game/gui/enemy_icon.h"

#include "game/master/picture_addresses.h"

void EnemyIcon::SetEnemy(const EnemyIconContext& context, const std::string& player) {
  noContinue.Show(context.CannotContinue);
  level.Set(Format("Lv.{0}", context.Level));
  difficultyIcon.Show(context.Difficulty > 0);
  difficultyIcon.Load(Format("grade/{0}", context.Difficulty));
  playerName.Show(!player.empty());
  playerName.Set(player);
  LoadIconImage(GetCharacterIconAddress(context.EnemyAppearanceId, CharacterEnums::Rarity::N));
}
