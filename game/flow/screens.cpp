#include "game/flow/screens.h"

#include <algorithm>

#include "game/battle/result/in_game_result_view.h"
#include "game/battle/show/in_game_scene.h"
#include "game/character/character_detail_view.h"
#include "game/character/character_list_view.h"
#include "game/gui/widget_page.h"
#include "game/home/mypage_view.h"
#include "game/quest/quest_story_view.h"
#include "game/rewards/logbo_view.h"
#include "game/title/download_view.h"
#include "game/title/top_view.h"

namespace {

template <class View>
BaseSceneView& Make(Node& layer) {
  return layer.Add<View>();
}

constexpr ScreenFacts Screens[] = {
    {.Name = SceneNames::Top, .Make = &Make<TopView>, .Covers = false, .Music = SameMusic, .Header = false},
    {.Name = SceneNames::Download, .Make = &Make<DownloadView>, .Covers = false, .Music = "BGM_23", .Header = false},
    {.Name = SceneNames::Mypage, .Make = &Make<MypageView>, .Covers = false, .TitleAndButton = false},
    {.Name = SceneNames::QuestStory, .Make = &Make<QuestStoryView>, .Covers = false},
    {.Name = SceneNames::InGame, .Make = &Make<InGameScene>, .Covers = false, .Music = SameMusic, .Header = false},
    {.Name = SceneNames::InGameResult,
     .Make = &Make<InGameResultView>,
     .Covers = false,
     .Music = "BGM_20",
     .Header = false},
    {.Name = SceneNames::CharacterList, .Make = &Make<CharacterListView>},
    {.Name = SceneNames::CharacterDetail, .Make = &Make<CharacterDetailView>},
    {.Name = SceneNames::Logbo, .Make = &Make<LogboView>},
    {.Name = SceneNames::WidgetPage, .Make = &Make<WidgetPage>, .Header = false},
};

}  // namespace

const ScreenFacts* FactsOf(SceneNames scene) {
  const auto found = std::ranges::find(Screens, scene, &ScreenFacts::Name);
  return found == std::end(Screens) ? nullptr : &*found;
}
