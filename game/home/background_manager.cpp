#include "game/home/background_manager.h"

#include "game/core/stage.h"
#include "game/player/customize_manager.h"

BackgroundManager::BackgroundManager() : _image(App::Get<Stage>().Background.Add<Image>()) {}

void BackgroundManager::SetDefaultBackGroundByCustomize() {
  const auto* chosen = App::Get<CustomizeManager>().GetSettingItemBy(MiscEnums::CustomizeType::Background);
  SetBackground(chosen ? chosen->AssetName : "");
}
