#include "engine/ui/player.h"

#include <charconv>
#include <chrono>
#include <thread>

#include "engine/draw/picture.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/list.h"

PlayerError::PlayerError(const std::string& why, const std::source_location& step)
    : runtime_error(std::string(step.file_name()) + ":" + std::to_string(step.line()) + ": " + why), Why(why) {}

namespace {
struct Step {
  std::string_view Name;
  int Index = -1;
};

// Splits off the first name of a path such as "a.b[2].c".
Step Next(std::string_view& path) {
  const std::size_t end = std::min(path.find('.'), path.size());
  Step step{path.substr(0, end)};
  path.remove_prefix(std::min(end + 1, path.size()));
  const std::size_t open = step.Name.find('[');
  if (open == step.Name.npos) return step;
  std::from_chars(step.Name.data() + open + 1, step.Name.data() + step.Name.size(), step.Index);
  step.Name = step.Name.substr(0, open);
  return step;
}

bool Matches(const Node& node, std::string_view name) {
  if (name.starts_with('@')) return node.Mark() > 0 && std::to_string(node.Mark()) == name.substr(1);
  return node.Name() == name || node.ClassName() == name || node.Reads() == name;
}

bool IsWithin(const Node* node, const Node* outer) {
  while (node && node != outer) node = node->Parent();
  return node;
}

void ReadInto(std::string& words, const Node& node) {
  constexpr std::size_t Enough = 100;
  if (words.size() > Enough || !node.IsVisible()) return;
  const std::string read = node.Reads();
  if (read.find('/') == read.npos && !read.empty()) words += " " + read;  // skips the addresses of pictures
  for (const Node* child : node.Children()) ReadInto(words, *child);
}

// The frontmost visible node with this name. With an index, the n-th one in layout order.
Node* Search(Node& in, const Step& step, int& index) {
  const auto& children = in.Children();
  const bool counts = step.Index >= 0;
  for (std::size_t i = 0; i < children.size(); ++i) {
    Node& child = *children[counts ? i : children.size() - 1 - i];
    if (!child.IsVisible()) continue;
    if (Matches(child, step.Name)) {
      if (auto* list = dynamic_cast<List*>(&child); list && counts) {
        list->ShowRow(std::size_t(step.Index));
        return list->CellAt(std::size_t(step.Index));
      }
      if (!counts || index-- == 0) return &child;
    }
    if (Node* found = Search(child, step, index)) return found;
  }
  return nullptr;
}
}  // namespace

Node* Player::Find(std::string_view part) {
  App::Scope scope(_app);
  Node* node = &_app.Root();
  for (std::string_view path = part; node && !path.empty();) {
    const ::Step step = Next(path);
    int index = step.Index;
    node = Search(*node, step, index);
  }
  return node;
}

void Player::Step() {
  const float haste = _app.Options().ByHand ? Haste : 1;
  if (haste > 0) std::this_thread::sleep_for(std::chrono::duration<float>(App::FrameByHand / haste));
  if (_app.Options().ByHand && _app.GetWindow()) {  // on a slow machine, too, each frame has all its pictures
    App::Scope scope(_app);
    App::Get<Pictures>().Finish();
  }
  _app.Step(App::FrameByHand);
  App::Scope scope(_app);
  if (const auto& others = App::Get<PlayerStepHook>(); others.Do) others.Do();
}

void Player::Until(const std::function<bool()>& condition, const std::function<std::string()>& what,
                   const Sought& part) {
  for (float past = 0; !condition(); past += App::FrameByHand) {
    if (past > Patience) throw PlayerError(what() + "; in front is " + InFront(), part.Step);
    Step();
  }
}

// The frontmost window or screen and the first words in it, for error messages.
std::string Player::InFront() {
  const App::Scope scope(_app);
  const Point middle = _app.Root().Box().Center();
  const auto& layers = _app.Root().Children();
  for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
    const auto& views = (*layer)->Children();
    for (auto view = views.rbegin(); view != views.rend(); ++view) {
      std::string words;
      if ((*view)->IsVisible() && (*view)->BoxOnScreen().Contains(middle)) ReadInto(words, **view);
      if (!words.empty()) return (*view)->Name() + ":" + words;
    }
  }
  return "nothing";
}

// Input has to stay on for longer than two quick taps are apart: the game ignores the second one of these.
Player& Player::Settle() {
  const App::Scope scope(_app);
  float calm = 0;
  for (float past = 0; past < Rest && calm < TouchRouter::QuickSeconds; past += App::FrameByHand) {
    Step();
    calm = App::Get<InputGuards>().IsOpen() ? calm + App::FrameByHand : 0;
  }
  return *this;
}

// Waits until a finger can touch the part, and returns its centre.
Point Player::Reach(const Sought& part) {
  Point place;
  std::string why;
  const auto reachable = [&] {
    App::Scope scope(_app);
    const Node* node = Find(part.Part);
    why = node ? "" : "it is not to be seen";
    if (!node) return false;
    place = node->BoxOnScreen().Center();
    const Node* touched = TouchRouter::At(place);
    if (!App::Get<InputGuards>().IsOpen())
      why = "input is off";
    else if (!touched)
      why = "it takes no touch";
    else if (!IsWithin(touched, node) && !IsWithin(node, touched))
      why = touched->Name() + " lies over it";
    else if (!App::Get<TouchRouter>().IsMeant(place))
      why = "something else was just tapped there";
    return why.empty();
  };
  Until(reachable, [&] { return "cannot touch " + std::string(part.Part) + ": " + why; }, part);
  return place;
}

void Player::Touch(PointerEvent::Kind what, Point at) {
  App::Scope scope(_app);
  App::Get<TouchRouter>().Hear({what, at});
}

Player& Player::Tap(Sought part) { return Hold(part, 0); }

Player& Player::Hold(Sought part, float seconds) {
  const Point at = Reach(part);
  Touch(PointerEvent::Down, at);
  Sleep(seconds);
  Touch(PointerEvent::Up, at);
  Step();
  return Settle();
}

Player& Player::Drag(Sought part, Point way, float seconds) {
  const Point from = Reach(part);
  Touch(PointerEvent::Down, from);
  const int steps = std::max(2, int(seconds / App::FrameByHand));
  for (int i = 1; i <= steps; ++i) {
    Touch(PointerEvent::Move, from + way * (float(i) / float(steps)));
    Step();
  }
  Touch(PointerEvent::Up, from + way);
  Step();
  return Settle();
}

Player& Player::Type(Sought part, std::string text) {
  Tap(part);
  App::Scope scope(_app);
  App::Get<Keyboard>().Hear(TypedText{std::move(text)});
  Step();
  return Settle();
}

Player& Player::Wait(Sought part) {
  Until([&] { return Sees(part.Part); }, [&] { return std::string(part.Part) + " does not appear"; }, part);
  return Settle();
}

Player& Player::WaitGone(Sought part) {
  Until([&] { return !Sees(part.Part); }, [&] { return std::string(part.Part) + " stays"; }, part);
  return Settle();
}

Player& Player::Sleep(float seconds) {
  for (float past = 0; past < seconds; past += App::FrameByHand) Step();
  return *this;
}

Player& Player::Press(KeyEvent::Kind key) {
  App::Scope scope(_app);
  App::Get<Keyboard>().Hear(KeyEvent{key});
  Step();
  return Settle();
}

std::string Player::Read(Sought part) {
  if (!Sees(part.Part)) Wait(part);
  return Find(part.Part)->Reads();
}

bool Player::Sees(std::string_view part) { return Find(part); }
