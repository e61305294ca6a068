// The screens that list quests, and the one that shows the scenes of the story.
#pragma once
#include <string>

#include "game/core/screen.h"

struct SeriesToShow {
  int Series = 0;  // 0: all series; in the main story the one that the player saw last
};

struct EpisodesToShow {
  int Story = 0;  // 0: the newest one of the main story
  int Won = 0;    // the episode that was just won; 0: none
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
