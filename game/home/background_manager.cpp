#include "game/home/background_manager.h"

#include <algorithm>

#include "game/core/stage.h"
#include "game/social/customize_manager.h"

BackgroundManager::BackgroundManager() : _image(App::Get<Stage>().Background.Add<Image>()) {}

void BackgroundManager::SetBackground(SceneNames scene) {
  using enum SceneNames;
  constexpr SceneNames keep[] = {Undefined, Top, QuestStory, QuestEpisode, Gacha, League};
  if (std::ranges::find(keep, scene) != std::end(keep)) return;
  const auto* chosen = App::Get<CustomizeManager>().GetSettingItemBy(MiscEnums::CustomizeType::Background);
  SetBackground(chosen ? chosen->AssetName : "");
}
