#include "game/flow/surroundings.h"

#include "game/assets/sound_manager.h"
#include "game/core/constants.h"
#include "game/core/stage.h"
#include "game/core/upward.h"
#include "game/flow/scene_manager.h"
#include "game/home/background_manager.h"
#include "game/home/show/global_menu_view.h"
#include "game/player/customize_manager.h"
#include "game/tutorial/show/tutorial_view_manager.h"

namespace {

struct HeaderMenu {
  GlobalMenuView& Menu = App::Get<Stage>().Header.Add<GlobalMenuView>();
};

void PlayMusic(std::string_view music) {
  if (music == SameMusic) return;
  if (music == BGM_DOWNLOAD)
    return App::Get<SoundManager>().PlayBuiltInBgm(
        std::string(music));  // before the download only the built-in music exists
  const CustomizeItemModel* chosen = App::Get<CustomizeManager>().GetSettingItemBy(MiscEnums::CustomizeType::BGM);
  App::Get<SoundManager>().PlayBgm(music != PlayersMusic ? std::string(music) : chosen ? chosen->AssetName : "BGM_1");
}

}  // namespace

void Surround(const ScreenFacts& facts) {
  const BaseSceneView* view = App::Get<GameSceneManager>().CurrentScene();
  const std::string title = view ? view->Title() : "";
  const TutorialEnums::FunctionType function =
      view && view->Explains() != TutorialEnums::FunctionType::None ? view->Explains() : facts.Explains;
  App::Get<HeaderMenu>().Menu.Follow({facts.Name, title.empty() ? std::string(facts.Title) : title,
                                      facts.Header && (!view || view->ShowsHeader()), facts.TitleAndButton, function});
  App::Get<TutorialViewManager>().ShowFunctionTutorial(function);
  if (!facts.KeepsBackground) App::Get<BackgroundManager>().SetDefaultBackGroundByCustomize();
  PlayMusic(view && !view->Music().empty() ? view->Music() : facts.Music);
}

void UpdateHeader() {
  const ScreenFacts* facts = FactsOf(App::Get<GameSceneManager>().CurrentSceneName());
  if (facts) Surround(*facts);
}
