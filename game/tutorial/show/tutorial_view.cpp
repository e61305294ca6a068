#include "game/tutorial/show/tutorial_view.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/format.h"
#include "engine/ui/button.h"
#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"
#include "game/master/card_rows.h"

namespace {

constexpr float LetterSeconds = 0.03f, BeatSeconds = 1.2f;
constexpr int LineLength = 21;
constexpr float Margin = 10;  // between the button and the edge of the opening
constexpr Point FingerTip{150, 187}, HandSize{190, 215};
// The direction in which the finger points and taps.
constexpr Point Push{0.47f, 0.88f};

// Marks the words in quotes: they are labels on the screen.
std::string Highlight(const std::string& text) {
  return Replace(Replace(text, "「", "「<b><color=#d8432f>"), "」", "</color></b>」");
}

// The node's box. That of a button includes parts beyond its edge, such as a ribbon.
Rect WholeBoxOf(const Node& node) {
  Rect whole = node.BoxOnScreen();
  if (!dynamic_cast<const Button*>(&node)) return whole;
  for (const auto& child : node.Children()) {
    if (!child->IsShown()) continue;
    const Rect box = child->BoxOnScreen();
    const float left = std::min(whole.X, box.X), top = std::min(whole.Y, box.Y);
    whole = {left, top, std::max(whole.Right(), box.Right()) - left, std::max(whole.Bottom(), box.Bottom()) - top};
  }
  return whole;
}

}  // namespace

// ---- TutorialNaviView

void TutorialNaviView::SetText(const TutorialModel& text, bool waits) {
  const std::vector<std::string> look = Split(text.NaviIllustrator, ' ');  // "1011 gasp": an appearance and a face
  const int appearance = std::atoi(look.front().c_str());
  if (std::exchange(_appearance, appearance) != appearance) naviChara.Load(appearance);
  naviChara.Face(look.size() > 1 ? look[1] : "");
  naviChara.Strike("point");
  speaker.Set(CharacterSeriesAppearanceMap.OrFirst(_appearance).CardName);
  textEndArrow.Hide();

  std::vector<std::string> parts;
  for (const std::string& paragraph : Split(text.NaviText, '\n')) {
    for (std::string& line : Split(InLines(paragraph, LineLength), '\n')) parts.push_back(std::move(line));
  }
  _lineCount = int(parts.size());
  _length = 0;
  for (std::size_t i = 0; i < lines.size(); ++i) {
    lines[i].Show(i < parts.size());
    if (i >= parts.size()) continue;
    lines[i].Set(MarkedText{Highlight(Escape(parts[i]))});
    _length = lines[i].Begin(_length);
  }
  _typed = 0;
  _waits = waits;
  Show();
}

void TutorialNaviView::Stand(Place place, bool isBelow, float free) {
  naviChara.Show(place != Top && _appearance > 0);
  naviChara.Mirrored = place == Left;
  naviChara.Set("align", place == Left ? "bottom right" : "bottom left");
  const float y = isBelow ? -32 : std::min(-360.0f, -free);  // beside the guide's doll, which stands on the lower edge
  sheet.Set("align", place == Left ? "bottom left" : place == Right ? "bottom right" : isBelow ? "bottom" : "top");
  sheet.Set("at", place == Left    ? Format("36 {0}", y)
                  : place == Right ? Format("-36 {0}", y)
                  : isBelow        ? "0 -24"
                                   : "0 100");
  sheet.Set("size", Format("770 {0}", place == Top ? 44 + 48 * _lineCount : 218));
  paper.Load(place == Left ? "guide/speech/right" : place == Right ? "guide/speech/left" : "guide/speech/none");
}

bool TutorialNaviView::SkipMessage() {
  const bool wasComplete = _typed >= float(_length);
  _typed = float(_length);
  return wasComplete;
}

void TutorialNaviView::Frame(float seconds) {
  _typed += seconds / LetterSeconds;
  for (RevealedText& line : lines) line.Reveal(_typed);
  textEndArrow.Show(_waits && _typed >= float(_length));
}

// ---- TutorialView

void TutorialView::Created() {
  for (TutorialMask& mask : masks) mask.Tapped.Listen(this, [this] { Skip(); });
  Clear();
}

void TutorialView::Skip() {
  if (!navi.IsShown() || !navi.SkipMessage() || !_waits) return;
  _waits = false;
  App::Get<SoundManager>().PlaySe(SeType::ADV);
  Done.Raise();
}

bool TutorialView::Press(KeyEvent::Kind key) {
  if (IsInFight && _gesture != Gesture::None && key == KeyEvent::Back) return false;
  auto* button = dynamic_cast<Button*>(_target.Get());
  const bool asks = button && _gesture != Gesture::None;
  if (!asks)
    Skip();
  else if (key == KeyEvent::Enter && !IsInFight)
    button->Tap();
  return true;
}

void TutorialView::LetThrough() {
  for (TutorialMask& mask : masks) mask.Blocks = false;
}

void TutorialView::Clear() {
  _target = {};
  _ear.reset();
  _waits = false;
  Hide();
}

void TutorialView::SetUnmask(Node* target, Gesture gesture) {
  _target = target;
  _gesture = gesture;
  _hole = {};
  _clock = 0;
  _waits = false;
  _ear.reset();
  if (auto* button = dynamic_cast<Button*>(target); button && gesture != Gesture::None) {
    _ear.emplace();
    button->Clicked.Listen(&*_ear, [this] { Done.Raise(); });
  }
  opening.Show(target);
  ring.Show(target);
  tapGuide.Show(target && gesture != Gesture::None);
  for (std::size_t i = 0; i < masks.size(); ++i) {
    masks[i].Show(i < 4 ? target != nullptr : gesture == Gesture::None);
    masks[i].Blocks = !IsInFight || gesture == Gesture::None;
    masks[i].Motion.Alpha = opening.Motion.Alpha = IsInFight ? 0.5f : 1;
  }
  Show();
  Frame(0);
}

void TutorialView::Lighten() {
  for (TutorialMask& mask : masks) mask.Motion.Alpha = 0.2f;
  opening.Motion.Alpha = 0.2f;
}

void TutorialView::Say(const TutorialModel& text, bool waits, bool atBottom) {
  _waits = waits;
  _isAtBottom = atBottom;
  navi.SetText(text, waits);
  PlaceWords();
}

void TutorialView::PlaceWords() {
  _window = App::Current().Root().Box();  // this layer has no size before it is first shown
  const Point middle = _hole.Center(), size = {_window.W, _window.H};
  const bool isHigh = _target && middle.Y < size.Y * 0.6f;
  const bool isLeft = _target && middle.X < size.X * 0.47f;  // where the doll stands otherwise
  const bool isWide = _hole.W > size.X / 2;                  // leaves the doll no room
  using enum TutorialNaviView::Place;
  const float free = _target ? size.Y - _hole.Y + Margin : 0;
  navi.Stand(IsInFight || isWide || _isAtBottom ? Top : isLeft ? Left : Right, isHigh || _isAtBottom, free);
}

// Moves the opening with its target.
void TutorialView::Frame(float seconds) {
  _clock += seconds;
  const Node* target = _target.Get();
  Rect hole{Box().W / 2, Box().H, 0, 0};
  if (target) {
    const Rect box = WholeBoxOf(*target);
    // Whole units. Otherwise light lines appear between the masks while a button pulses.
    const float left = std::round(box.X - Margin), top = std::round(box.Y - Margin);
    hole = {left, top, std::round(box.Right() + Margin) - left, std::round(box.Bottom() + Margin) - top};
  }
  if (!(hole == _hole)) {
    _hole = hole;
    Relayout();
  }
  if (navi.IsShown() && _window != App::Current().Root().Box()) PlaceWords();
  const float pulse = 1 + 0.04f * (1 + std::sin(_clock * 2 * std::numbers::pi_v<float> / 1.1f));
  ring.Motion.Scale = {pulse, pulse};

  // The finger's motion. `beat` runs from 0 to 1.
  const float beat = std::fmod(_clock, BeatSeconds) / BeatSeconds;
  Point offset;
  float alpha = 1;
  const auto tap = [](float t) { return 12 * std::abs(std::sin(t * std::numbers::pi_v<float>)); };
  switch (_gesture) {
    case Gesture::Tap:
      offset = Push * -tap(beat * 2);
      break;
    case Gesture::ComboTap:
      offset = Push * -tap(beat * 4);
      break;
    case Gesture::Hold:
      offset = Push * (beat < 0.2f ? -12 * (1 - beat / 0.2f) : 0);
      break;
    case Gesture::SwipeRight:
    case Gesture::SwipeLeft: {
      const float way = std::min(1.0f, beat / 0.55f), side = _gesture == Gesture::SwipeRight ? 1 : -1;
      const float across =
          std::max(0.0f, _hole.W - 4 * Margin);  // a swipe that starts outside the opening does not count
      offset = {side * across * (way * way * (3 - 2 * way) - 0.5f), 0};
      alpha = beat < 0.7f ? 1 : std::max(0.0f, 1 - (beat - 0.7f) / 0.2f);
      break;
    }
    case Gesture::None:
      break;
  }
  const Point sides =
      _gesture == Gesture::SwipeLeft || _gesture == Gesture::SwipeRight ? Point{1, 1} : tapGuide.Motion.Scale;
  tapGuide.Motion.Offset = {offset.X * sides.X, offset.Y * sides.Y};
  tapGuide.Motion.Alpha = alpha;
}

void TutorialView::ArrangeChildren() {
  const float w = Box().W, h = Box().H;
  const float left = std::clamp(_hole.X, 0.0f, w), right = std::clamp(_hole.X + _hole.W, 0.0f, w);
  const float top = std::clamp(_hole.Y, 0.0f, h), bottom = std::clamp(_hole.Y + _hole.H, 0.0f, h);
  const Rect all{0, 0, w, h};
  const Rect around[] = {{0, 0, w, top},
                         {0, bottom, w, h - bottom},
                         {0, top, left, bottom - top},
                         {right, top, w - right, bottom - top},
                         _target ? Rect{left, top, right - left, bottom - top} : all};
  for (std::size_t i = 0; i < masks.size(); ++i) Put(masks[i], around[i]);
  Put(opening, {left, top, right - left, bottom - top});
  Put(ring, {left, top, right - left, bottom - top});
  // The finger points at a corner, so that the label stays readable: the lower right one if there is room.
  const bool fromRight = right + FingerTip.X < w, fromBelow = bottom + FingerTip.Y < h;
  const Point in = {10, std::max(16.0f, _hole.H - 260)};  // on a tall target, above the words at the bottom
  const bool swipes = _gesture == Gesture::SwipeLeft || _gesture == Gesture::SwipeRight;
  const Point tip = {swipes      ? _hole.Center().X
                     : fromRight ? _hole.X + _hole.W - in.X
                                 : _hole.X + in.X,
                     fromBelow ? _hole.Y + _hole.H - in.Y : _hole.Y + in.Y};
  tapGuide.Motion.Scale = {fromRight ? -1.0f : 1.0f, fromBelow ? -1.0f : 1.0f};
  tapGuide.Motion.Pivot = {FingerTip.X / HandSize.X, FingerTip.Y / HandSize.Y};
  Put(tapGuide, {tip.X - FingerTip.X, tip.Y - FingerTip.Y, HandSize.X, HandSize.Y});
  Put(navi, {0, 0, w, h});
}
