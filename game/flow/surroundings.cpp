#include "game/flow/surroundings.h"

#include <algorithm>

#include "game/assets/sound_manager.h"
#include "game/core/stage.h"
#include "game/core/upward.h"
#include "game/flow/scene_manager.h"
#include "game/home/background_manager.h"
#include "game/home/global_menu_view.h"
#include "game/social/customize_manager.h"

namespace {

// How the screens are called in the header.
struct Title {
  SceneNames Scene;
  const char* Text;
};
constexpr Title Titles[] = {{SceneNames::Logbo, "ログインボーナス"},
                            {SceneNames::Customize, "カスタマイズ"},
                            {SceneNames::MiscQuests, "フリークエスト"},
                            {SceneNames::LimitBreakQuest, "限界突破"},
                            {SceneNames::QuestStory, "クエスト"},
                            {SceneNames::QuestEpisode, "クエスト"},
                            {SceneNames::QuestFormation, "出撃準備"},
                            {SceneNames::EventQuest, "イベントクエスト"},
                            {SceneNames::Friend, "仲間"},
                            {SceneNames::Shop, "ショップ"},
                            {SceneNames::Guild, "同盟"},
                            {SceneNames::DeckFormation, "チーム編成"},
                            {SceneNames::Profile, "プロフィール"},
                            {SceneNames::CharacterList, "カード一覧"},
                            {SceneNames::CharacterDetail, "カード詳細"},
                            {SceneNames::CharacterStrength, "強化"},
                            {SceneNames::CharacterSell, "ポイント変換"},
                            {SceneNames::CharacterTraining, "修行"},
                            {SceneNames::Gacha, "ガチャ"},
                            {SceneNames::League, "リーグ"},
                            {SceneNames::Exhibition, "エキシビション"},
                            {SceneNames::BattleShip, "バトルシップ"}};

std::string TitleOf(SceneNames scene) {
  const BaseSceneView* view = App::Get<GameSceneManager>().CurrentScene();
  if (view && !view->Title().empty()) return view->Title();
  const auto title = std::ranges::find(Titles, scene, &Title::Scene);
  return title == std::end(Titles) ? "" : title->Text;
}

struct Furniture {
  GlobalMenuView& Menu = App::Get<Stage>().Header.Add<GlobalMenuView>();
};

void PlayMusic(std::string_view music) {
  if (music == SameMusic) return;
  const CustomizeItemModel* chosen = App::Get<CustomizeManager>().GetSettingItemBy(MiscEnums::CustomizeType::BGM);
  App::Get<SoundManager>().PlayBgm(music != PlayersMusic ? std::string(music) : chosen ? chosen->AssetName : "BGM_1");
}

}  // namespace

void Surround(const ScreenFacts& facts) {
  App::Get<Furniture>().Menu.Follow({facts.Name, TitleOf(facts.Name), facts.Header, facts.TitleAndButton});
  App::Get<BackgroundManager>().SetBackground(facts.Name);
  PlayMusic(facts.Music);
}

void UpdateHeader() {
  const ScreenFacts* facts = FactsOf(App::Get<GameSceneManager>().CurrentSceneName());
  if (facts) Surround(*facts);
}
