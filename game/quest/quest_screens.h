// The lists of quests, and the stage on which the story is told.
#pragma once
#include <string>

#include "game/core/screen.h"

struct SeriesToShow {
  int Series = 0;  // none: all series, or that of the main story where the player was last
};

struct EpisodesToShow {
  int Story = 0;  // none: the newest of the main story
  int Won = 0;    // the episode from whose victory the player comes
};

struct SceneToTell {
  std::string File = "1001-before", Story = "灯籠町の夜 1話";
};

namespace SceneNames {
inline constexpr Screen<SeriesToShow> MiscQuests{"MiscQuests"}, QuestStory{"QuestStory"}, EventQuest{"EventQuest"};
inline constexpr Screen<> LimitBreakQuest{"LimitBreakQuest"};
inline constexpr Screen<EpisodesToShow> QuestEpisode{"QuestEpisode"};
inline constexpr Screen<SceneToTell> Adventure{"Adventure"}, InGameAdv{"InGameAdv"};
}  // namespace SceneNames
