// The screen on which the fighters for an episode are chosen. It also starts the battle.
#pragma once
#include <optional>
#include <string>

#include "game/core/scene_names.h"
#include "game/core/screen.h"
#include "game/enums/quest_enums.h"

// The card whose limit a battle helps to break, and the panel of its sheet.
struct LimitBreakContext {
  std::string FortifyCharacterCd;
  int LimitBreakId = 0, LimitBreakSheet = 0, PanelNum = 0, Difficulty = 0;
  std::string GuildPlayerCd = {};  // the card's owner, when a guild member has asked for help
  bool IsForMate() const { return !GuildPlayerCd.empty(); }
};

struct FormationContext {
  int EpisodeId = 1001;
  QuestEnums::QuestBattleType Type = QuestEnums::QuestBattleType::Quest;
  std::optional<LimitBreakContext> LimitBreak = {};
};

namespace SceneNames {
inline constexpr Screen<FormationContext> QuestFormation{12, "QuestFormation"};
}
