#include "game/flow/monkey.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/device/random.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "game/battle/battle_screen.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/flow/reading.h"
#include "game/flow/scene_manager.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"
#include "game/player/user_manager.h"
#include "game/tutorial/show/tutorial_view_manager.h"

namespace {

constexpr float Minute = 60;
constexpr int MostSteps = 2000;  // of GoHome, about half a second each: enough for a new player's whole first day

constexpr std::pair<int, int> Windows[] = {{1334, 750}, {1000, 750}, {1720, 720},
                                           {700, 1200}, {667, 375},  {1920, 1080}};
constexpr const char* Words[] = {"星", "ホシ", "1", "a@b.example", "\xFF", "とても長い名前をつけたがる人", " "};

// The buttons that GoHome presses, the most urgent first.
constexpr std::string_view Ways[] = {"retireButton",     "okButton",      "retryButton",   "reloadButton",
                                     "closeButton",      "skipButton",    "receiveButton", "nextStepButton",
                                     "backgroundButton", "buttonExecute", "newGameButton"};

constexpr std::string_view MenuEntries[] = {"characterButton", "customButton",       "collectionButton", "gachaButton",
                                            "shopButton",      "missionButton",      "presentButton",    "friendButton",
                                            "guildButton",     "exchangeShopButton", "questButton",      "battleButton",
                                            "attentionButton", "profileButton"};

// Cards that show their details when held.
void FindPictures(const Node& in, std::vector<Point>& places) {
  if (!in.IsShown()) return;
  const auto* icon = dynamic_cast<const CharacterIcon*>(&in);
  if (icon && icon->HasDetail()) places.push_back(icon->BoxOnScreen().Center());
  for (const Node* child : in.Children()) FindPictures(*child, places);
}

std::string Where() {
  const auto& popups = App::Get<PopupManager>();
  const PopupWindowBase* top = popups.Top();
  return Format("{0}, popup {1}, input {2}, {3}", std::string(ToString(FrontScene())),
                top ? std::string(top->ClassName()) : std::string(popups.IsPopupOpened() ? "closing" : "none"),
                std::string(App::Get<InputGuards>().IsOpen() ? "on" : "off"),
                std::string(App::Get<TutorialViewManager>().IsGuiding() ? "guided" : "free"));
}

}  // namespace

Monkey::Monkey(App& app, unsigned seed) : _app(app), _player(app), _random(seed) {
  _player.Rest = 0;  // the wilder the better
  const App::Scope scope(app);
  App::Get<Random>().Seed(seed);
  _player.Patience = 5;
}

void Monkey::Play(float seconds) {
  for (float past = 0; past < seconds; past += Minute) {
    const double until = _app.Now() + std::min(Minute, seconds - past);
    while (_app.Now() < until) Act();
    GoHome();
  }
}

// Picks a random place. Small parts are rarely hit by chance, so it prefers those among several places.
Point Monkey::Place() {
  const App::Scope scope(_app);
  const Rect all = _app.Root().Box();
  const auto size = [&](Point at) {
    const Node* node = TouchRouter::At(at);
    const Rect box = node ? node->Box() : all;
    return box.W * box.H;
  };
  Point best{float(UpTo(int(all.W))), float(UpTo(int(all.H)))};
  for (int more = UpTo(8); more > 0; --more) {
    const Point at{float(UpTo(int(all.W))), float(UpTo(int(all.H)))};
    if (size(at) < size(best)) best = at;
  }
  return best;
}

void Monkey::Act() {
  const auto press = [this](const InputEvent& input) {
    const App::Scope scope(_app);
    App::Get<Keyboard>().Hear(input);
  };
  const int what = UpTo(100);
  const Point way{float(UpTo(800) - 400), float(UpTo(800) - 400)};
  if (what < 60)
    Touch({Place()}, {}, UpTo(4));
  else if (what < 70)
    Touch({Place()}, way, 3 + UpTo(15));
  else if (what < 73)
    Touch({Place()}, {}, 45);
  else if (what < 75)
    HoldPicture();
  else if (what < 76)
    UseMenu();
  else if (what < 78)
    Touch({Place(), Place()}, way, UpTo(10));
  else if (what < 83)
    press(KeyEvent{KeyEvent::Back});
  else if (what < 90)
    press(KeyEvent{KeyEvent::Kind(UpTo(KeyEvent::Copy + 1)), UpTo(4) == 0});
  else if (what < 95)
    press(TypedText{Words[UpTo(std::size(Words))], UpTo(4) == 0});
  else if (what < 97)
    std::apply([this](int width, int height) { _app.Resize(width, height); }, Windows[UpTo(std::size(Windows))]);
  else if (what == 99 && Sometimes)
    Sometimes();
  else
    _player.Sleep(float(UpTo(6)));
  _player.Sleep(float(UpTo(10)) / 10);
}

// All fingers go down, move the same way, and go up in reverse order.
void Monkey::Touch(std::vector<Point> from, Point way, int frames) {
  const auto hear = [&](PointerEvent::Kind what, float share) {
    const App::Scope scope(_app);
    for (std::size_t i = 0; i < from.size(); ++i) {
      const int finger = int(what == PointerEvent::Up ? from.size() - 1 - i : i);
      App::Get<TouchRouter>().Hear({.What = what, .At = from[std::size_t(finger)] + way * share, .Pointer = finger});
    }
  };
  const App::Scope scope(_app);
  const Node* touched = TouchRouter::At(from[0]);
  Log::Debug("{0} fingers on {1}, {2} frames", int(from.size()), touched ? touched->Name() : "nothing", frames);
  hear(PointerEvent::Down, 0);
  for (int i = 1; i <= frames; ++i) {
    _player.Sleep(App::FrameByHand);
    hear(PointerEvent::Move, float(i) / float(frames));
  }
  hear(PointerEvent::Up, frames > 0 ? 1 : 0);
}

void Monkey::HoldPicture() {
  std::vector<Point> places;
  {
    const App::Scope scope(_app);
    FindPictures(_app.Root(), places);
    std::erase_if(places, [](Point at) {
      const Node* touched = TouchRouter::At(at);
      while (touched && !dynamic_cast<const CharacterIcon*>(touched)) touched = touched->Parent();
      return !touched;  // something covers it
    });
  }
  if (!places.empty()) Touch({places[std::size_t(UpTo(int(places.size())))]}, {}, 45);
}

void Monkey::UseMenu() {
  const std::string_view entry = MenuEntries[UpTo(std::size(MenuEntries))];
  if (!_player.Sees("subMenuButton") || !FrontPopup().empty()) return;
  try {
    if (!_player.Sees(entry)) _player.Tap("subMenuButton").Sleep(0.3f);
    if (_player.Sees(entry)) _player.Tap(entry);
  } catch (const PlayerError&) {  // the screen was just changing
  }
}

bool Monkey::IsInFront(SceneName screen) const {
  const App::Scope scope(_app);
  return FrontScene() == screen && !App::Get<PopupManager>().IsPopupOpened() && App::Get<InputGuards>().IsOpen() &&
         !App::Get<TutorialViewManager>().IsGuiding();
}

std::string Monkey::Visit(SceneName screen, float seconds, std::function<void()> meanwhile) {
  Ref<BaseSceneView> below;
  {
    const App::Scope scope(_app);
    Go(screen);
  }
  const auto arrive = [&] {  // some screens open a popup first
    for (int i = 0; i < 20 && !IsInFront(screen); ++i) {
      _player.Sleep(1);
      if (!FrontPopup().empty()) _player.Back();
    }
  };
  arrive();
  {
    const App::Scope scope(_app);
    Reload();  // badges for new things are shown only once
  }
  _player.Sleep(1);
  arrive();
  const auto isOpen = [&] {
    const App::Scope scope(_app);
    return bool(below);
  };
  if (IsInFront(screen)) {
    const App::Scope scope(_app);
    below = App::Get<GameSceneManager>().CurrentScene();
  }
  for (const double until = _app.Now() + seconds; isOpen() && _app.Now() < until; _player.Sleep(0.5f)) {
    if (IsInFront(screen)) {
      UpTo(2) ? HoldPicture() : UseMenu();
      continue;
    }
    if (meanwhile) std::exchange(meanwhile, nullptr)();
    Act();
  }
  for (int steps = 0; isOpen() && !IsInFront(screen) && steps < MostSteps; ++steps) {
    StepHome();
    _player.Sleep(0.5f);
  }
  if (!isOpen()) return "";
  if (IsInFront(screen)) {  // a link may have limited the screen to one event; opened again it shows all
    const App::Scope scope(_app);
    below->BackScene();
  }
  const auto minute = [this] { return std::chrono::floor<std::chrono::minutes>(Time()); };
  const auto began = minute();
  _player.Sleep(1.5f);
  const std::string difference = isOpen() && IsInFront(screen) ? DifferenceToNew(_app) : "";
  return minute() == began
             ? difference
             : "";  // at a full minute a day, a campaign or a call for help can end between the two readings
}

DateTime Monkey::Time() const {
  const App::Scope scope(_app);
  return App::Get<ServerTimer>().GetServerTimeNow();
}

bool Monkey::IsFree() const {
  const App::Scope scope(_app);
  return App::Get<UserManager>().GetUser().IsFinishedTutorial();
}

bool Monkey::IsHome() {
  const App::Scope scope(_app);
  return FrontScene() == SceneNames::Mypage && !App::Get<PopupManager>().IsPopupOpened() &&
         App::Get<InputGuards>().IsOpen() && !App::Get<TutorialViewManager>().IsGuiding() && IsFree();
}

void Monkey::GoHome() {
  {
    const App::Scope scope(_app);
    App::Get<Keyboard>().Hear(
        TypedText{"", true});  // ends a composition in the input method, which would take the keys
  }
  const auto isSettled = [this] { return IsHome() && (_player.Sleep(1), IsHome()); };
  int steps = 0;
  for (; !isSettled(); ++steps) {
    if (steps == MostSteps) {
      const App::Scope scope(_app);
      throw PlayerError("there is no way home from " + Where() + "; " + _why);
    }
    _player.Sleep(0.5f);
    StepHome();
  }
  try {
    _player.Tap("subMenuButton").Tap("profileButton").Wait("ProfileView");
    _player.Tap("subMenuButton").Tap("homeButton").Wait("MypageView");
  } catch (const PlayerError&) {
    if (FrontPopup().empty()) throw;
    GoHome();  // a new day has begun and shows its gifts
  }
}

// In a fight the tutorial asks for one of four gestures.
bool Monkey::FollowGuide() {
  const App::Scope scope(_app);
  if (!App::Get<TutorialViewManager>().IsGuiding()) return false;
  if (Node* hand = FrontScene() == SceneNames::InGame ? _player.Find("TutorialView.opening") : nullptr) {
    constexpr Point ways[] = {{}, {}, {200, 0}, {-200, 0}};
    const int way = UpTo(4);
    Touch({hand->BoxOnScreen().Center()}, ways[way], way == 0 ? 2 : way == 1 ? 30 : 6);
  }
  _player.Enter();
  return true;
}

std::string Monkey::FrontPopup() const {
  const App::Scope scope(_app);
  const PopupWindowBase* top = App::Get<PopupManager>().Top();
  return top ? std::string(top->ClassName()) : "";
}

// The game starts only after both texts were opened.
void Monkey::Agree() {
  _player.Tap("agreementServiceButton").Tap("tabView.option[1]").Tap("PrivacyPolicyPopup.closeButton");
  _player.Sleep(0.5f).Tap("AgreementServicePopup.startButton");
}

// Replaces the text in the field.
void Monkey::WriteName() {
  _player.Tap("TextInputPopup.field");
  const App::Scope scope(_app);
  App::Get<Keyboard>().Hear(KeyEvent{KeyEvent::All});
  App::Get<Keyboard>().Hear(TypedText{"ホシ"});
}

void Monkey::StepHome() {
  if (FollowGuide() || (!IsFree() && UpTo(8))) return;  // the tutorial needs a moment to go on
  const bool mustWin = !IsFree() && _player.Sees("InGamePvpUI");
  const std::string front = FrontPopup(), in = front.empty() ? "" : front + ".";
  const bool keepsAccount = _player.Sees("データが見つかりません");
  const auto way = std::ranges::find_if(Ways, [&](std::string_view name) {
    return !front.empty() && !(mustWin && name == "retireButton") && (name != "okButton" || !keepsAccount) &&
           _player.Sees(in + std::string(name));
  });
  try {
    if (front == "AgreementServicePopup") return Agree();
    if (front == "TextInputPopup" && _player.Sees(in + "closeButton")) return void(_player.Tap(in + "closeButton"));
    if (front == "TextInputPopup") WriteName();
    if (mustWin && front.empty())
      _player.Tap(UpTo(8) ? "rightArea" : "autoButton");
    else if (way != std::end(Ways) && UpTo(4))  // not always: some dialogs open again until one answers "no"
      _player.Tap(in + std::string(*way));
    else if (front.empty() && _player.Sees("TopView.startButton"))
      _player.Tap("TopView.startButton");
    else if (!front.empty() && UpTo(2))
      _player.Enter();  // the window needs a choice
    else
      _player.Back();
  } catch (const PlayerError& error) {  // just gone, or something lies over it
    _why = error.Why;
    _player.Back();
  }
}
