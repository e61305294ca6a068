#include "game/gui/enemy_icon.h"

#include "game/master/picture_addresses.h"

void EnemyIcon::SetEnemy(const EnemyIconContext& context, std::function<void(int, bool)> onQuestAction) {
  OnClick([onQuestAction, episode = context.QuestEpId, isCleared = context.IsCleared] {
    if (onQuestAction) onQuestAction(episode, isCleared);
  });
  cleared.Show(context.IsCleared);
  noContinue.Show(context.IsContinued);
  frame.Show(!context.CanGuildRequest);
  level.Set(Format("Lv.{0}", context.Level));
  lockObj.Show(!context.LevelControl.empty());
  lockedText.Set(context.LevelControl);
  gauge.Show(context.Progress.has_value());
  gaugeText.Show(context.Progress.has_value());
  if (context.Progress) {
    const auto [wins, needed] = *context.Progress;
    gauge.SetValue(float(wins), float(needed));
    if (wins >= needed)
      gaugeText.Set("CLEAR");
    else
      gaugeText.Set(Markup("{0}<size=62%>/{1}</size>", needed - wins, needed));  // the wins that are still missing
  }
  SetDifficulty(context.Difficulty);
  playerName.Hide();
  LoadIconImage(GetCharacterIconAddress(context.EnemyAppearanceId, CharacterEnums::Rarity::N));
}

void EnemyIcon::SetEnemy(std::string player, const EnemyIconContext& context,
                         std::function<void(int, bool)> onQuestAction) {
  SetEnemy(context, std::move(onQuestAction));
  playerName.Set(std::move(player));
  playerName.Show();
}

void EnemyIcon::SetEnemy(const EnemyModel& enemy, int difficulty) {
  SetDifficulty(difficulty);
  LoadIconImage(GetCharacterIconAddress(enemy.CardAppearanceId, CharacterEnums::Rarity::N));
}

void EnemyIcon::SetDifficulty(int difficulty) {
  difficultyIcon.Show(difficulty > 0);
  difficultyIcon.Load(Format("grade/{0}", difficulty));
}
