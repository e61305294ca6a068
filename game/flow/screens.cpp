#include "game/flow/screens.h"

#include "game/battle/show/in_game_scene.h"
#include "game/battle/show/result/in_game_result_view.h"
#include "game/battle/show/result/league_result_view.h"
#include "game/battle/show/staging/staging_page.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/character/show/character_detail_view.h"
#include "game/character/show/character_list_view.h"
#include "game/character/show/strength_view.h"
#include "game/character/show/training_view.h"
#include "game/core/collections.h"
#include "game/core/constants.h"
#include "game/core/scene_names.h"
#include "game/deck/quest_formation.h"
#include "game/deck/show/deck_formation_view.h"
#include "game/deck/show/formation_view.h"
#include "game/gacha/gacha_screen.h"
#include "game/gacha/show/gacha_view.h"
#include "game/gui/widget_page.h"
#include "game/guild/guild_screen.h"
#include "game/guild/show/guild_view.h"
#include "game/home/show/mypage_view.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/show/battle_ship_view.h"
#include "game/pvp/show/exhibition_view.h"
#include "game/pvp/show/league_view.h"
#include "game/quest/quest_screens.h"
#include "game/quest/show/adventure_view.h"
#include "game/quest/show/limit_break_quest_view.h"
#include "game/quest/show/quest_episode_view.h"
#include "game/quest/show/quest_story_view.h"
#include "game/quest/show/side_quests_view.h"
#include "game/rewards/show/logbo_view.h"
#include "game/social/show/customize_view.h"
#include "game/social/show/friend_view.h"
#include "game/social/show/profile_view.h"
#include "game/title/download_screen.h"
#include "game/title/show/download_view.h"
#include "game/title/show/top_view.h"

namespace {

template <class View>
BaseSceneView& Make(Node& layer) {
  return layer.Add<View>();
}

using enum Stacking;
using TutorialEnums::FunctionType;

constexpr ScreenFacts Screens[] = {
    {.Name = SceneNames::Top,
     .Make = &Make<TopView>,
     .Stacks = Alone,
     .Music = SameMusic,
     .KeepsBackground = true,
     .Header = false},
    {.Name = SceneNames::Download,
     .Make = &Make<DownloadView>,
     .Stacks = Alone,
     .Music = BGM_DOWNLOAD,
     .KeepsBackground = true,
     .Header = false},
    {.Name = SceneNames::Mypage,
     .Make = &Make<MypageView>,
     .Stacks = Alone,
     .Menus = KeepsQuestMenu | KeepsCardMenu,
     .TitleAndButton = false},
    {.Name = SceneNames::QuestStory,
     .Make = &Make<QuestStoryView>,
     .Title = "話選択",
     .Menus = KeepsQuestMenu,
     .Music = BGM_QUEST_EPISODE,
     .KeepsBackground = true},
    {.Name = SceneNames::QuestEpisode,
     .Make = &Make<QuestEpisodeView>,
     .Title = "エピソード選択",
     .Menus = KeepsQuestMenu,
     .Music = BGM_QUEST_EPISODE,
     .KeepsBackground = true},
    {.Name = SceneNames::EventQuest,
     .Make = &Make<EventQuestView>,
     .Title = "イベント",
     .Menus = KeepsQuestMenu,
     .KeepsBackground = true},
    {.Name = SceneNames::MiscQuests,
     .Make = &Make<MiscQuestsView>,
     .Title = "フリークエスト",
     .Menus = KeepsQuestMenu,
     .KeepsBackground = true},
    {.Name = SceneNames::LimitBreakQuest,
     .Make = &Make<LimitBreakQuestView>,
     .Title = "KALTOR突破",
     .Menus = KeepsQuestMenu},
    {.Name = SceneNames::InGame,
     .Make = &Make<InGameScene>,
     .Stacks = Battle,
     .Menus = KeepsBattleMenu,
     .Music = SameMusic,
     .KeepsBackground = true,
     .Header = false},
    {.Name = SceneNames::InGameResult,
     .Make = &Make<InGameResultView>,
     .Stacks = Battle,
     .Menus = KeepsBattleMenu,
     .Music = BGM_WIN,
     .Header = false},
    {.Name = SceneNames::LeagueResult,
     .Make = &Make<LeagueResultView>,
     .Stacks = Battle,
     .Menus = KeepsBattleMenu,
     .Header = false},
    {.Name = SceneNames::League,
     .Make = &Make<LeagueView>,
     .Title = "蒼穹闘技祭",
     .Menus = KeepsBattleMenu,
     .Music = BGM_LEAGUE_TOP,
     .KeepsBackground = true},
    {.Name = SceneNames::BattleShip,
     .Make = &Make<BattleShipView>,
     .Title = "バトルシップ",
     .Menus = KeepsBattleMenu,
     .Music = BGM_BATTLESHIP_TOP,
     .KeepsBackground = true},
    {.Name = SceneNames::Adventure,
     .Make = &Make<AdventureView>,
     .Menus = KeepsMenus,
     .Music = SameMusic,
     .Header = false},
    {.Name = SceneNames::InGameAdv, .Make = &Make<AdventureView>, .Stacks = Overlay, .Header = false},
    {.Name = SceneNames::CharacterList, .Make = &Make<CharacterListView>, .Title = "育成", .Menus = KeepsMenus},
    {.Name = SceneNames::CharacterTraining, .Make = &Make<CharacterTrainingView>, .Title = "修行", .Menus = KeepsMenus},
    {.Name = SceneNames::CharacterStrength, .Make = &Make<CharacterStrengthView>, .Title = "育成", .Menus = KeepsMenus},
    {.Name = SceneNames::CharacterDetail,
     .Make = &Make<CharacterDetailView>,
     .Title = "カード詳細",
     .Menus = KeepsMenus,
     .IsLook = true},
    {.Name = SceneNames::QuestFormation,
     .Make = &Make<FormationView>,
     .Title = "編成",
     .Menus = KeepsQuestMenu,
     .Music = BGM_QUEST_EPISODE},
    {.Name = SceneNames::DeckFormation,
     .Make = &Make<DeckFormationView>,
     .Title = "編成",
     .Menus = KeepsMenus,
     .Explains = FunctionType::DeckFormation},
    {.Name = SceneNames::Customize,
     .Make = &Make<CustomizeView>,
     .Title = "カスタマイズ",
     .Explains = FunctionType::Customize},
    {.Name = SceneNames::Gacha,
     .Make = &Make<GachaView>,
     .Title = "ガチャ",
     .Music = BGM_GACHA,
     .KeepsBackground = true},
    {.Name = SceneNames::Friend,
     .Make = &Make<FriendView>,
     .Title = "仲間",
     .KeepsBackground = true,
     .Explains = FunctionType::Friend},
    {.Name = SceneNames::Guild,
     .Make = &Make<GuildView>,
     .Title = "同盟",
     .KeepsBackground = true,
     .Explains = FunctionType::Guild},
    {.Name = SceneNames::Profile, .Make = &Make<ProfileView>, .Title = "プロフィール", .KeepsBackground = true},
    {.Name = SceneNames::Exhibition,
     .Make = &Make<ExhibitionView>,
     .Title = "エキシビション",
     .Menus = KeepsBattleMenu,
     .KeepsBackground = true,
     .Explains = FunctionType::Exhibition},
    {.Name = SceneNames::Logbo, .Make = &Make<LogboView>, .Title = "ログインボーナス"},
    {.Name = SceneNames::WidgetPage, .Make = &Make<WidgetPage>, .Header = false},
    {.Name = SceneNames::StagingPage, .Make = &Make<StagingPage>, .Music = SameMusic},
};

constexpr bool AreNamedOnce() {
  for (const ScreenFacts& a : Screens) {
    for (const ScreenFacts& b : Screens) {
      if (&a != &b && (a.Name == b.Name || a.Name.Name == b.Name.Name)) return false;
    }
  }
  return true;
}
static_assert(AreNamedOnce(), "two screens share a number or a name");

}  // namespace

const ScreenFacts* FactsOf(SceneName scene) { return FindBy(Screens, &ScreenFacts::Name, scene); }
const ScreenFacts* ScreenNamed(std::string_view name) {
  const auto found = std::ranges::find(Screens, name, [](const ScreenFacts& facts) { return facts.Name.Name; });
  return found == std::end(Screens) ? nullptr : found;
}
