#include "game/flow/scene_manager.h"

#include <algorithm>
#include <optional>

#include "engine/base/log.h"
#include "engine/scene/closing.h"
#include "engine/scene/keyboard.h"
#include "game/assets/sound_manager.h"
#include "game/core/handover.h"
#include "game/core/record_changes.h"
#include "game/core/scene_names.h"
#include "game/core/stage.h"
#include "game/core/upward.h"
#include "game/flow/surroundings.h"
#include "game/gui/leave_guard.h"
#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"
#include "game/home/show/global_menu_view.h"
#include "game/net/api_client.h"
#include "game/player/outbox.h"
#include "game/quest/quest_screens.h"
#include "game/tutorial/show/tutorial_view_manager.h"

namespace {

constexpr double DrawnWithin = 1;  // the longest wait for a new screen's pictures, in seconds

// The menus of the home screen. Some screens keep them open for the way back.
struct Menu {
  Key<int> Open;
  int Flag;
};
constexpr Menu Menus[] = {{QuestMenu, KeepsQuestMenu}, {BattleMenu, KeepsBattleMenu}, {CharacterMenu, KeepsCardMenu}};

void DropMenusExcept(int kept) {
  for (const Menu& menu : Menus) {
    if (!(kept & menu.Flag)) menu.Open.Drop();
  }
}

// Whether something that the server does not know yet is lost when the program ends now. A fight has its own question.
bool HasToDeliver() {
  return App::Get<ApiClient>().HasToDeliver() || (MayInterrupt() && App::Get<Outbox>().HasToDeliver());
}

}  // namespace

struct GameSceneManager::ScreenChange {
  explicit ScreenChange(GameSceneManager& manager) : _manager(manager) {
    _manager._loading = true;
    App::Get<SoundManager>().Hush();  // before the next screen's voice begins
  }
  ~ScreenChange() { _manager._loading = false; }
  GameSceneManager& _manager;
  InputBlock _block;
  SceneLoading _overlay;
};

GameSceneManager::GameSceneManager() {
  App::Get<Keyboard>().Back.Listen(this, [this] {
    const auto& popups = App::Get<PopupManager>();
    if (App::Get<TutorialViewManager>().Hears(KeyEvent::Back)) return;
    if (popups.IsPopupOpened()) {
      if (PopupWindowBase* top = popups.Top()) top->Dismiss();
      return;
    }
    if (App::Get<GlobalMenu>().IsOpen) return UpdateHeader();  // closes the menu
    const ScreenFacts* facts = FactsOf(CurrentSceneName());
    const bool hasArrow = facts && facts->Header && facts->TitleAndButton;
    if (hasArrow && !_loading) App::Get<SoundManager>().PlaySe(SeType::CANCEL);
    Run(BackScene());
  });
  App::Get<Keyboard>().Enter.Listen(this, [this] {
    if (App::Get<TutorialViewManager>().Hears(KeyEvent::Enter)) return;
    if (PopupWindowBase* top = App::Get<PopupManager>().Top()) return top->Confirm();
    if (CurrentScene() && !_loading && !_overlaid) CurrentScene()->ConfirmScene();
  });
  // A second attempt to close the window, while the question is open, closes it.
  App::Get<Closing>().Listen(this, [this](bool& closes) {
    const bool hasToAsk = App::Get<LeaveGuards>().IsHeld() || HasToDeliver();
    if (!hasToAsk || _closing.Running()) return;
    closes = false;
    _closing = Close();
  });
  Changed.Listen(this, Surround);
}

Task<> GameSceneManager::Close() {
  if (HasToDeliver() && !co_await AskToLose()) co_return;
  if (co_await App::Get<LeaveGuards>().MayLeave()) App::Current().Quit();
}

bool GameSceneManager::IsOpen(SceneName scene) const {
  if (scene == SceneNames::InGameAdv) return bool(_overlaid);
  return std::ranges::any_of(_stack, [&](const Screen& screen) { return screen.Facts->Name == scene; });
}

// Shows the front screen.
void GameSceneManager::Front() {
  if (_stack.empty() || !_stack.back().View) return;
  _stack.back().View->Show();
  RecordChanged();  // a covered screen was not updated
  Changed.Raise(*_stack.back().Facts);
}

void GameSceneManager::Leave() {
  if (CurrentScene()) CurrentScene()->Destroy();
  _stack.pop_back();
}

// A new view, ready to be shown. One that never gets ready (its server call was refused for good) does not stay behind.
Task<Ref<BaseSceneView>> GameSceneManager::Make(const ScreenFacts* facts, std::any given) {
  struct Half {
    Ref<BaseSceneView> View;
    ~Half() {
      if (View) View->Destroy();
    }
  } half{facts->Make(App::Get<Stage>().Screens)};
  half.View->Hide();
  half.View->Give(std::move(given));
  co_await half.View->Initialize();
  co_return std::exchange(half.View, {});
}

// A screen that only shows details (IsLook) keeps the open popups for the way back. Any other screen closes them.
void GameSceneManager::PutPopupsAside(const ScreenFacts& next) {
  auto& popups = App::Get<PopupManager>();
  if (!next.IsLook) return popups.DestroyPutAside();
  if (CurrentSceneName() != next.Name) return popups.ToggleCurrentPopupActiveSelf(false);
  while (popups.IsPopupOpened())
    popups.CloseAndDestroyCurrentOpenedPopup();  // they belong to the card that was shown before
}

void GameSceneManager::Place(Screen screen) {
  PutPopupsAside(*screen.Facts);
  std::erase_if(_stack, [&](const Screen& one) {
    if (one.Facts != screen.Facts) return false;
    if (one.View && one.View.Get() != screen.View.Get()) one.View->Destroy();
    return true;
  });
  if (screen.Facts->Stacks == Stacking::Alone) UnloadAllScenes();
  const bool isBattle = screen.Facts->Stacks == Stacking::Battle;
  if (isBattle && !_stack.empty() && _stack.back().Facts->Stacks == Stacking::Battle) Leave();
  if (CurrentScene()) CurrentScene()->Hide();
  _stack.push_back(std::move(screen));
  if (_stack.back().View) _stack.back().View->ToFront();
}

Task<> GameSceneManager::Load(Destination to) {
  if (App::Get<LeaveGuards>().IsHeld()) co_return;
  const SceneName scene = to.Scene;
  if (!_loading && scene == CurrentSceneName() && to.Given.has_value()) co_return co_await Reload(std::move(to.Given));
  if (_loading || scene == CurrentSceneName()) {
    DropMenusExcept(0);
    if (!_loading) UpdateHeader();  // closes the menu
    co_return;
  }
  const ScreenFacts* facts = FactsOf(scene);
  if (!facts) {
    Log::Warn("There is no screen {0}.", ToString(scene));
    co_return;
  }
  std::optional<ScreenChange> change(std::in_place, *this);
  co_await App::Get<LoadingManager>().Covered();
  if (facts->Stacks == Stacking::Overlay) {
    _overlaid = co_await Make(facts, std::move(to.Given));
    if (_overlaid) _overlaid->Show();
    co_return;
  }
  const auto held = std::ranges::find(_stack, facts, &Screen::Facts);
  Ref<BaseSceneView> view = held == _stack.end() ? Ref<BaseSceneView>() : held->View;
  if (view) view->Give(to.Given);
  if (!view || !co_await view->ReInitialize()) view = co_await Make(facts, std::move(to.Given));
  DropMenusExcept(facts->Menus);
  Place({facts, view});
  Run(Reveal());
  change.reset();  // now: Front may already lead to the next screen
  Front();
}

// Blocks input until the new screen's pictures are drawn.
Task<> GameSceneManager::Reveal() {
  const InputBlock block;
  co_await Drawn(DrawnWithin);
}

Task<> GameSceneManager::StayIn(Destination to) {
  co_await Until([this] { return !_loading; });
  co_await Load(to);
  co_await Until([this, scene = to.Scene] { return !IsOpen(scene); });
}

Task<> GameSceneManager::Reload(std::any given) {
  if (_loading || _stack.empty()) co_return;
  ScreenChange change(*this);
  co_await App::Get<LoadingManager>().Covered();
  const ScreenFacts* facts = _stack.back().Facts;
  if (!given.has_value() && CurrentScene()) given = CurrentScene()->AllGiven();
  Place({facts, co_await Make(facts, std::move(given))});
  Front();
}

Task<> GameSceneManager::BackScene() {
  if (_loading || _stack.empty()) co_return;
  if (_overlaid) {
    _overlaid->BackScene();
    co_return;
  }
  if (CurrentScene() && CurrentScene()->BackScene()) co_return;
  if (_stack.size() == 1) co_return co_await Load(SceneNames::Mypage);
  ScreenChange change(*this);
  co_await App::Get<LoadingManager>().Covered();
  const bool hasLooked = _stack.back().Facts->IsLook;
  Leave();
  Front();
  if (hasLooked) App::Get<PopupManager>().ToggleCurrentPopupActiveSelf(true);
}

Task<> GameSceneManager::ReturnTo(Destination to) {
  if (_loading || App::Get<LeaveGuards>().IsHeld()) co_return;
  const SceneName scene = to.Scene;
  if (!IsOpen(scene)) {  // then it takes the place of the one in front: going back must not lead there again
    const ScreenFacts* left = _stack.empty() ? nullptr : _stack.back().Facts;
    co_await Load(std::move(to));
    const auto behind = std::ranges::find(_stack, left, &Screen::Facts);
    if (behind == _stack.end() || CurrentSceneName() != scene) co_return;
    if (behind->View) behind->View->Destroy();
    _stack.erase(behind);
    co_return;
  }
  if (scene == SceneNames::Mypage) DropMenusExcept(0);
  if (scene == CurrentSceneName()) co_return;
  ScreenChange change(*this);
  co_await App::Get<LoadingManager>().Covered();
  App::Get<PopupManager>().DestroyPutAside();
  while (CurrentSceneName() != scene) Leave();
  if (CurrentScene()) CurrentScene()->Give(std::move(to.Given));
  Front();
}

void GameSceneManager::UnloadAllScenes() {
  if (_overlaid) _overlaid->Destroy();
  while (!_stack.empty()) Leave();
}
