#include "game/flow/scene_manager.h"

#include <algorithm>

#include "engine/ui/keyboard.h"
#include "game/core/handover.h"
#include "game/core/stage.h"
#include "game/flow/surroundings.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"

namespace {
using enum SceneNames;

// The menus of the home screen, and the screens on which they are remembered.
struct MenuScreens {
  Key<int> Menu;
  std::initializer_list<SceneNames> Screens;
};
const MenuScreens Menus[] = {
    {QuestMenu, {MiscQuests, LimitBreakQuest, Mypage, QuestStory, QuestEpisode, QuestFormation, EventQuest}},
    {BattleMenu, {League, Exhibition}},
    {CharacterMenu, {Mypage, CharacterList, CharacterStrength, CharacterSell, CharacterTraining}},
};

void DropMenusExceptOn(SceneNames scene) {
  for (const MenuScreens& menu : Menus) {
    if (std::ranges::find(menu.Screens, scene) == menu.Screens.end()) menu.Menu.Drop();
  }
}
}  // namespace

struct GameSceneManager::Turn {
  explicit Turn(GameSceneManager& manager) : _manager(manager) { _manager._loading = true; }
  ~Turn() { _manager._loading = false; }
  GameSceneManager& _manager;
  InputBlock _block;
  SceneLoading _overlay;
};

GameSceneManager::GameSceneManager() {
  App::Get<Keyboard>().Back.Listen(this, [this] {
    if (!App::Get<PopupManager>().IsPopupOpened()) Run(BackScene());
  });
  Changed.Listen(this, Surround);
}

// Brings the front screen to the player.
void GameSceneManager::Front() {
  if (_stack.empty() || !_stack.back().View) return;
  _stack.back().View->Show();
  Changed.Raise(*_stack.back().Facts);
}

Task<> GameSceneManager::Load(SceneNames scene) {
  if (_loading || scene == CurrentSceneName()) {
    DropMenusExceptOn(Undefined);
    co_return;
  }
  const ScreenFacts* facts = FactsOf(scene);
  if (!facts) co_return co_await TellNotReady();
  Turn turn(*this);
  co_await App::Get<LoadingManager>().Covered();
  // A screen that never gets ready (its server call was refused for good) does not stay behind.
  struct Half {
    Ref<BaseSceneView> View;
    ~Half() {
      if (View) View->Destroy();
    }
  } half{facts->Make(App::Get<Stage>().Screens)};
  half.View->Hide();
  co_await half.View->Initialize();
  DropMenusExceptOn(scene);
  if (facts->Covers && !_stack.empty()) {
    if (_stack.back().View) _stack.back().View->Hide();
  } else {
    UnloadAllScenes();
  }
  _stack.push_back({facts, std::exchange(half.View, {})});
  Front();
}

Task<> GameSceneManager::BackScene() {
  if (_loading || _stack.empty()) co_return;
  if (CurrentScene() && CurrentScene()->BackScene()) co_return;
  if (_stack.size() == 1) co_return co_await Load(Mypage);
  Turn turn(*this);
  co_await App::Get<LoadingManager>().Covered();
  if (CurrentScene()) CurrentScene()->Destroy();
  _stack.pop_back();
  Front();
}

Task<> GameSceneManager::ReturnToMyPageScene() {
  if (_loading) co_return;
  DropMenusExceptOn(Undefined);
  const bool covered = !_stack.empty() && _stack.front().Facts->Name == Mypage;
  if (!covered) co_return co_await Load(Mypage);
  if (_stack.size() == 1) co_return;
  Turn turn(*this);
  co_await App::Get<LoadingManager>().Covered();
  for (; _stack.size() > 1; _stack.pop_back()) {
    if (CurrentScene()) CurrentScene()->Destroy();
  }
  Front();
}

void GameSceneManager::UnloadAllScenes() {
  for (const Screen& screen : std::exchange(_stack, {})) {
    if (screen.View) screen.View->Destroy();
  }
}
