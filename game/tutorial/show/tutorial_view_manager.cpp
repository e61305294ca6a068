#include "game/tutorial/show/tutorial_view_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/button.h"
#include "game/battle/battle_screen.h"
#include "game/character/training_manager.h"
#include "game/core/attribution_analyzer.h"
#include "game/core/record_changes.h"
#include "game/core/scene_names.h"
#include "game/core/stage.h"
#include "game/core/upward.h"
#include "game/gui/loading.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_screens.h"
#include "game/tutorial/show/tutorial_again_popup.h"

struct FunctionLesson {
  TutorialEnums::FunctionType Function;
  TutorialConst::Flags Flag;
  int First, Last;  // ids in m_tutorial
};

namespace {

constexpr float SettleSeconds = 0.25f, LeadSeconds = 1.5f;

const UserModel& User() { return App::Get<UserManager>().GetUser(); }
int SavedStep() { return User().TutorialStep(); }

// The name of the popup in front, else of the screen. Empty while one of them opens or closes.
std::string_view Here() {
  const auto& popups = App::Get<PopupManager>();
  if (!App::Get<InputGuards>().IsOpen()) return "";
  if (const PopupWindowBase* top = popups.Top()) return top->ClassName();
  if (popups.IsPopupOpened()) return "";
  return IsOpen(SceneNames::InGameAdv) ? SceneNames::InGameAdv.Name : FrontScene().Name;
}

// Whether the node is within the window, and enabled if it is a button.
bool IsThere(const Node& node) {
  const Rect window = App::Current().Root().Box();
  const auto* button = dynamic_cast<const Button*>(&node);
  return node.IsVisible() && (!button || button->IsEnabled()) && window.Contains(node.BoxOnScreen().Center());
}

bool IsInSight(const Node& node) {
  if (!IsThere(node)) return false;
  const Node* touched = TouchRouter::At(node.BoxOnScreen().Center());  // another node may cover it
  while (touched && touched != &node) touched = touched->Parent();
  return touched || !dynamic_cast<const Button*>(&node);
}

// Finds the first visible part with this mark, in the front layer first.
Node* Marked(const Node& in, int mark) {
  for (Node* child : in.Children()) {
    if (!child->IsShown()) continue;
    if (child->Mark() == mark && IsInSight(*child)) return child;
    if (Node* found = Marked(*child, mark)) return found;
  }
  return nullptr;
}

Node* Marked(int mark) {
  const auto& layers = App::Current().Root().Children();
  for (auto layer = layers.rbegin(); mark > 0 && layer != layers.rend(); ++layer) {
    if (Node* found = Marked(**layer, mark)) return found;
  }
  return nullptr;
}

using TutorialEnums::FunctionType;
using enum TutorialConst::Flags;
constexpr FunctionLesson Functions[] = {
    {FunctionType::LimitBreak, LimitBreak, 450, 480},
    {FunctionType::SkillFortify, SkillFortify, 490, 540},
    {FunctionType::PointExchange, PointExchange, 550, 560},
    {FunctionType::ALeague, LeagueA, 570, 600},
    {FunctionType::SLeague, LeagueS, 610, 620},
    {FunctionType::Guild, Guild, 630, 640},
    {FunctionType::Customize, Customize, 650, 670},
};

}  // namespace

TutorialViewManager::TutorialViewManager() : _view(App::Get<Stage>().Guide.Add<TutorialView>()) {
  auto& cover = App::Get<Stage>().Guide.Add<TutorialCover>();
  cover.Waits = [this] { return LooksRound(); };
  cover.Set("size", "100% 100%");
  cover.ToBack();
  _view.Done.Listen(this, [this] { _isRead = true; });
}

Task<> TutorialViewManager::LoadUserData(Caller) {
  _known.clear();
  if (!User().IsFinishedTutorial()) _guiding = Guide();
  co_return;
}

void TutorialViewManager::Reset() {
  _guiding.End();
  _explaining.End();
  _view.Clear();
}

Task<> TutorialViewManager::Guide() {
  while (!User().IsFinishedTutorial()) {
    _free = "";
    const std::string_view place = Here();
    co_await Seconds(SettleSeconds);  // until animations have ended
    if (!Leads()) continue;
    if (place.empty() || place != Here()) {
      _view.Clear();
      continue;
    }
    co_await KeepUp();
    _view.LetThrough();  // the masks must not hide the parts that Next looks for
    _free = place;
    if (const Lesson* lesson = Next(place)) {
      co_await Teach(lesson);
      continue;
    }
    _view.Clear();
    const int step = SavedStep();
    co_await Until([this, place, step] { return Here() != place || SavedStep() != step || Next(place); });
  }
  AttributionAnalyzer::TrackTutorialCompleteEvent();
  RecordChanged();  // unlocks the rest of the menu
  Reload();         // the home screen now opens with the login bonus
}

// Whether the lessons have begun. The fight before them has texts of its own.
bool TutorialViewManager::Leads() const {
  return _guiding.Running() && !User().IsFinishedTutorial() && SavedStep() >= Lessons().front().Saved;
}

// Whether touches wait for the next lesson. The TutorialView lies above the cover.
bool TutorialViewManager::LooksRound() const { return Leads() && !_view.IsShown() && _free && Here() != *_free; }

// Saves the steps of the training by what the server knows of it, also when the program was closed in between.
Task<> TutorialViewManager::KeepUp() {
  const bool isAway = !App::Get<TrainingManager>().Models().empty();
  using namespace TutorialConst;
  if (SavedStep() == Formed && isAway) co_await Save(TrainingStart);
  if (SavedStep() == TrainingStart && !isAway) co_await Save(TrainingEnd);
}

// An error dialog of this call lies below the cover, so the cover lets touches through meanwhile.
Task<bool> TutorialViewManager::Save(int step) {
  _free.reset();
  const bool isSaved = co_await Busy(App::Get<UserManager>().RequestUpdateTutorial(step));
  _free = "";
  co_return isSaved;
}

const Lesson* TutorialViewManager::Next(std::string_view place) const {
  const Lesson* lastWay = nullptr;
  for (const Lesson& lesson : Lessons()) {
    const auto isHidden = [](int mark) { return mark > 0 && !Marked(mark); };
    if (lesson.Saved != SavedStep() || lesson.Place != place || isHidden(lesson.Mark) || isHidden(lesson.Needs))
      continue;
    if (!_known.contains(&lesson)) return &lesson;
    if (lesson.Does == Lesson::Press || lesson.Does == Lesson::Choose) lastWay = &lesson;
  }
  return lastWay;  // after a detour the player is shown the way again
}

Task<> TutorialViewManager::Teach(const Lesson* lesson) {
  const bool asks = lesson->Does == Lesson::Press || lesson->Does == Lesson::Choose;
  SetUnmask(Marked(lesson->Mark), asks ? Gesture::Tap : Gesture::None);
  if (lesson->IsBright) _view.Lighten();
  _free = "";
  lesson->Text > 0 ? ShowText(lesson->Text, !asks) : _view.Hush();
  const std::string_view place = lesson->Place;
  // The target may disappear: a list is filled again at midnight, or the player scrolls it away.
  const auto isGone = [this, asks] { return asks && (!_view.Target() || !IsThere(*_view.Target())); };
  co_await Until([this, place, isGone] { return _isRead || Here() != place || isGone(); });
  // A text that was read stays until the next one. Before a call it goes, since an error dialog would lie below it.
  if (asks || lesson->Saves > 0 || !_isRead) _view.Clear();
  if (!_isRead) co_return;
  if (lesson->Saves > 0 && !co_await Save(lesson->Saves)) co_return;
  _known.insert(lesson);
  if (lesson->Does != Lesson::Press) co_return;
  const double until = App::Current().Now() + LeadSeconds;
  co_await Until([place, until] { return Here() != place || App::Current().Now() > until; });
}

void TutorialViewManager::SetUnmask(Node* target, Gesture gesture) {
  _isRead = false;
  _view.IsInFight = FrontScene() == SceneNames::InGame;
  _view.SetUnmask(target, gesture);
}

void TutorialViewManager::ShowText(int text, bool waits, bool atBottom) {
  if (const TutorialModel* row = TutorialMap.Find(text)) return _view.Say(*row, waits, atBottom);
  Log::Warn("There is no text {0} of the tutorial.", text);
  _isRead |= waits;
}

Task<bool> TutorialViewManager::Say(int text, bool atBottom) {
  const std::string_view place = Here();
  SetUnmask(nullptr, Gesture::None);
  ShowText(text, true, atBottom);
  co_await Until([this, place] { return _isRead || Here() != place; });
  _view.Clear();
  co_return _isRead;
}

void TutorialViewManager::Point(int text, Node* target, Gesture gesture) {
  SetUnmask(target, gesture);
  ShowText(text, false);
}

bool TutorialViewManager::Hears(KeyEvent::Kind key) { return LooksRound() || (IsGuiding() && _view.Press(key)); }

void TutorialViewManager::ShowFunctionTutorial(FunctionType type) {
  const auto function = std::ranges::find(Functions, type, &FunctionLesson::Function);
  const bool isNew = function != std::end(Functions) && User().IsFinishedTutorial() &&
                     !User().IsFinishedFunctionTutorial(function->Flag);
  if (isNew && !_explaining.Running()) _explaining = Explain(function);
}

Task<> TutorialViewManager::Explained() {
  co_await Until([this] { return !_explaining.Running(); });
}

Task<> TutorialViewManager::Explain(const FunctionLesson* function) {
  if (!co_await App::Get<UserManager>().RequestUpdateFunctionTutorial(function->Flag)) co_return;
  co_await Until([this] { return !Here().empty() && !IsGuiding(); });
  do {
    for (int text = function->First; text <= function->Last; text += 10) {
      if (!co_await Say(text, true)) co_return;  // the doll would cover the function that is explained
    }
  } while (co_await Open<TutorialAgainPopup>());
}
