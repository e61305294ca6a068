#include "game/character/show/card_row.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/app.h"
#include "game/assets/sound_manager.h"

namespace {

constexpr float Pitch = 254;                                           // from one card to the next
constexpr float SideScale = 0.854f, SideAlpha = 0.55f, SideDrop = 27;  // of those beside the middle
constexpr float Beyond = 0.3f;                                         // how far the row can be drawn past its end
constexpr float FlickSeconds = 0.15f, SettleSeconds = 0.25f;

int Wrap(int number, int count) { return (number % count + count) % count; }

}  // namespace

void CardRow::SetCards(const UserCharacters& cards, int index, bool goesRound) {
  const bool isSame =
      !_cards.empty() && !cards.empty() && _cards[std::size_t(IndexAt(_place))] == cards[std::size_t(index)];
  _cards = cards;
  _goesRound = goesRound;
  _place = _told = index;
  Fill();
  if (!isSame) {
    _settling.End();
    _shift = 0;
  }
  Place(_shift);
}

int CardRow::IndexAt(int place) const { return Wrap(place, int(_cards.size())); }

bool CardRow::CanTurn(int by) const {
  const int count = int(_cards.size()), to = _place + by;
  return count > 1 && (_goesRound || (to >= 0 && to < count));
}

void CardRow::Turn(int by) {
  if (!CanTurn(by)) return;
  Move(by);
  _settling = Settle();
}

// Makes another card the middle one. The row is drawn where it was; Settle moves it.
void CardRow::Move(int by) {
  _place += by;
  App::Get<SoundManager>().PlaySe(SeType::SLIDE);
  _shift -= float(by);
  Fill();
  Place(_shift);
}

// Each node keeps its card while the row moves, so only the card that comes into view is loaded.
void CardRow::Fill() {
  const int most = int(cards.size()), around = most / 2;
  for (int place = _place - around; place <= _place + around; ++place) {
    CharacterCard& card = cards[std::size_t(Wrap(place, most))];
    const bool isThere = place == _place || CanTurn(place - _place);
    card.Show(isThere);
    if (!isThere) continue;
    const UserCharacterPtr& one = _cards[std::size_t(IndexAt(place))];
    card.SetCharacter(*one);
    card.Held = [this, one] { ShowCardDetail(one, _cards); };
    card.OnClick([this, place] { Turn(std::clamp(place - _place, -1, 1)); });
  }
}

void CardRow::Place(float shift) {
  _shift = shift;
  const int most = int(cards.size()), around = most / 2;
  for (int place = _place - around; place <= _place + around; ++place) {
    const float at = float(place - _place) - shift, away = std::abs(at), beside = std::min(away, 1.0f);
    const float scale = 1 - (1 - SideScale) * beside;
    Node::Moved& motion = cards[std::size_t(Wrap(place, most))].Motion;
    motion.Offset = {at * Pitch, SideDrop * beside};
    motion.Scale = {scale, scale};
    motion.Alpha = away > 1 ? SideAlpha * std::max(0.0f, 2 - away) : 1 - (1 - SideAlpha) * beside;
  }
}

Task<> CardRow::Settle() {
  if (_told != _place) Turned.Raise(IndexAt(_told = _place));
  co_await Tween(SettleSeconds, Ease::OutCubic, [this, from = _shift](float t) { Place(from * (1 - t)); });
}

bool CardRow::TakesDrag(Point way) const { return _cards.size() > 1 && std::abs(way.X) >= std::abs(way.Y); }

void CardRow::DragBegan(const Touch& touch) {
  if (!TakesDrag(touch.At - touch.Start)) return;
  _settling.End();
}

void CardRow::Dragged(const Touch& touch) {
  const float step = -touch.Delta.X / Pitch;
  _hand.Add(step);
  Place(std::clamp(_shift + step, CanTurn(-1) ? -1.0f : -Beyond, CanTurn(1) ? 1.0f : Beyond));
  const int by = int(std::lround(_shift));
  if (by != 0) Move(by);
}

void CardRow::Frame(float) { _hand.Frame(App::Current().FrameSeconds()); }

void CardRow::DragEnded(const Touch&) {
  const float speed = _hand.End(App::Current().FrameSeconds());
  const float flick = _place == _told ? speed * FlickSeconds : 0;  // no flick once the drag has moved the row by a card
  const int by = std::clamp(int(std::lround(_shift + flick)), -1, 1);
  if (by != 0 && CanTurn(by)) Move(by);
  _settling = Settle();
}
