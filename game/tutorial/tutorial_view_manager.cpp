#include "game/tutorial/tutorial_view_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/gate.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/button.h"
#include "game/character/training_manager.h"
#include "game/core/attribution_analyzer.h"
#include "game/core/stage.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/player/user_manager.h"

struct FunctionLesson {
  TutorialEnums::FunctionType Function;
  TutorialConst::Flags Flag;
  int First, Last;  // texts
};

namespace {

constexpr float SettleSeconds = 0.25f, LeadSeconds = 1.5f;

const UserModel& User() { return App::Get<UserManager>().GetUser(); }
int SavedStep() { return User().TutorialStep(); }

// The popup in front, else the screen. Nothing while one of them comes or goes.
std::string_view Here() {
  const auto& popups = App::Get<PopupManager>();
  if (!App::Get<Gate>().IsOpen()) return "";
  if (const PopupWindowBase* top = popups.Top()) return top->ClassName();
  return popups.IsPopupOpened() || IsOpen(SceneNames::InGameAdv) ? "" : ToString(FrontScene());
}

bool IsInSight(const Node& node) {
  const Node& root = App::Current().Root();
  const auto* button = dynamic_cast<const Button*>(&node);
  const Point middle = node.BoxOnScreen().Center();
  if ((button && !button->IsEnabled()) || !Rect{0, 0, root.Box().W, root.Box().H}.Contains(middle)) return false;
  const Node* touched = TouchRouter::At(middle);  // something else may lie over it
  while (touched && touched != &node) touched = touched->Parent();
  return touched || !button;
}

// The first such part that can be seen, of the layer in front.
Node* Marked(const Node& in, int mark) {
  for (Node* child : in.Children()) {
    if (!child->IsVisible()) continue;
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
  _view.Done.Listen(&_view, [this] { _isRead = true; });
}

Task<> TutorialViewManager::LoadUserData() {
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
    const std::string_view place = Here();
    co_await Seconds(SettleSeconds);                      // motions end
    if (SavedStep() < Lessons().front().Saved) continue;  // the fight comes first, and leads by itself
    const bool stays = !place.empty() && place == Here();
    if (stays) co_await KeepUp();
    _view.LetThrough();  // what lies below her is in sight
    if (const Lesson* lesson = stays ? Next(place) : nullptr)
      co_await Teach(lesson);
    else
      _view.Clear();
  }
  AttributionAnalyzer::TrackTutorialCompleteEvent();
  Reload();  // home as it is from now on, with the day's gifts
}

// Who is away and who is back tells how far the player is, also after a break.
Task<> TutorialViewManager::KeepUp() {
  const bool isAway = !App::Get<TrainingManager>().Models().empty();
  auto& user = App::Get<UserManager>();
  using namespace TutorialConst;
  if (SavedStep() == Formed && isAway) co_await user.RequestUpdateTutorial(TrainingStart);
  if (SavedStep() == TrainingStart && !isAway) co_await user.RequestUpdateTutorial(TrainingEnd);
}

const Lesson* TutorialViewManager::Next(std::string_view place) {
  const Lesson* lastWay = nullptr;
  for (const Lesson& lesson : Lessons()) {
    const auto isHidden = [](int mark) { return mark > 0 && !Marked(mark); };
    if (lesson.Saved != SavedStep() || lesson.Place != place || isHidden(lesson.Mark) || isHidden(lesson.Needs))
      continue;
    if (!_known.contains(&lesson)) return &lesson;
    if (lesson.Does == Lesson::Press || lesson.Does == Lesson::Choose) lastWay = &lesson;
  }
  return lastWay;  // who comes back is shown the way once more
}

Task<> TutorialViewManager::Teach(const Lesson* lesson) {
  const bool asks = lesson->Does == Lesson::Press || lesson->Does == Lesson::Choose;
  SetUnmask(Marked(lesson->Mark), asks ? Gesture::Tap : Gesture::None);
  if (lesson->Text > 0) ShowText(lesson->Text, !asks);
  const std::string_view place = lesson->Place;
  co_await Until([this, place] { return _isRead || Here() != place; });
  // What she said stays until she says more. A dialog of the line would lie below it.
  if (asks || lesson->Saves > 0 || !_isRead) _view.Clear();
  if (!_isRead) co_return;
  if (lesson->Saves > 0 && !co_await App::Get<UserManager>().RequestUpdateTutorial(lesson->Saves)) co_return;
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

bool TutorialViewManager::Hears(KeyEvent::Kind key) {
  if (!IsGuiding()) return false;
  _view.Press(key);
  return true;
}

void TutorialViewManager::ShowFunctionTutorial(FunctionType type) {
  const auto function = std::ranges::find(Functions, type, &FunctionLesson::Function);
  const bool isNew = function != std::end(Functions) && User().IsFinishedTutorial() &&
                     !User().IsFinishedFunctionTutorial(function->Flag);
  if (isNew && !_explaining.Running()) _explaining = Explain(function);
}

Task<> TutorialViewManager::Explain(const FunctionLesson* function) {
  if (!co_await App::Get<UserManager>().RequestUpdateFunctionTutorial(function->Flag)) co_return;
  co_await Until([this] { return !Here().empty() && !IsGuiding(); });
  do {
    for (int text = function->First; text <= function->Last; text += 10) {
      if (!co_await Say(text)) co_return;
    }
  } while (
      co_await Ask("チュートリアル完了", "チュートリアルが完了しました\nもう一度確認しますか？", "もう一度", "閉じる"));
}
