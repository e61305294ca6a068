#include "game/gacha/card_reveal_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/draw/painter.h"
#include "game/assets/sound_manager.h"
#include "game/master/picture_addresses.h"

namespace {

constexpr float CardWidth = 428, CardHeight = 571, PlainSize = 0.85f;
constexpr Color White, Warm = Color::Hex(0xFFF6CF);

// The steps of a precious card, in seconds.
constexpr float CurtainOpens = 0.3f, CurtainSeconds = 0.4f, TurnBegins = 0.35f, TurnSeconds = 0.65f, Turned = 0.9f;

constexpr float Pulse = 2.0944f;  // of the light behind it, once in three seconds

PicturePtr Load(std::string_view address) { return App::Get<Pictures>().Load(address); }

float Way(float age, float begin, float seconds, Ease ease = Ease::OutCubic) {
  return At(ease, std::clamp((age - begin) / seconds, 0.0f, 1.0f));
}

// Lands from above the paper: large and see-through, then in its place.
void Stamp(Node& node, float age, float begin) {
  const float way = Way(age, begin, 0.2f);
  const float size = std::lerp(1.7f, 1.0f, way);
  node.Motion.Scale = {size, size};
  node.Motion.Alpha = std::min(1.0f, way * 1.5f);
}

void Rise(Node& node, float age, float begin) {
  const float way = Way(age, begin, 0.25f, Ease::OutBack);
  node.Motion.Offset.Y = 46 * (1 - way);
  node.Motion.Alpha = std::clamp(way, 0.0f, 1.0f);
}

std::string PictureOf(const CharacterCardModel& card) {
  return GetCharacterCardAddress(card.CharacterAppearanceId, card.Rarity) + "@bare";
}

std::string BackOf(const CharacterCardModel& card) {
  return card.Rarity >= CharacterEnums::Rarity::SR ? "card_back_None_SR+" : "card_back_None_R";
}

}  // namespace

Task<> Baked(std::vector<PicturePtr> pictures) {
  constexpr double patience = 3;
  const double since = App::Current().Now();
  co_await Until([pictures = std::move(pictures), since] {
    const bool all = std::ranges::all_of(pictures, [](const PicturePtr& one) { return !one || one->Ready(); });
    return all || App::Current().Now() - since > patience;
  });
}

Task<> GachaDrawPerformanceCardView::Prepare(std::vector<int> cardIds) {
  _ready.clear();
  const auto ready = [this](std::string_view address, std::optional<Point> size = {}) {
    if (auto picture = App::Get<Pictures>().Load(address, size)) _ready.push_back(std::move(picture));
  };
  for (const int id : cardIds) {
    const CharacterCardModel* card = CharacterCardMap.Find(id);
    if (!card) continue;
    const bool isPlain = card->Rarity < CharacterEnums::Rarity::SR;
    ready(PictureOf(*card), Point{CardWidth, CardHeight});
    ready(BackOf(*card), Point{CardWidth, CardHeight});
    ready(isPlain                                      ? "gacha/backdrop/plain"
          : card->Rarity == CharacterEnums::Rarity::SR ? "gacha/backdrop/great"
                                                       : "gacha/backdrop/plus");
    if (!isPlain) ready(card->Rarity == CharacterEnums::Rarity::SR ? "gacha/beams/great" : "gacha/beams/plus");
  }
  for (const char* address :
       {"gacha/wing", "gacha/drape", "gacha/valance", "gacha/crest", "effect/petal", "effect/sparkle"})
    ready(address);
  co_await Baked(_ready);
}

Task<> GachaDrawPerformanceCardView::Play(std::vector<int> cardIds) {
  _cards = std::move(cardIds);
  std::ranges::reverse(_cards);
  _isOver = _cards.empty();
  _age = 1e6f;
  if (!_isOver) {
    Show();
    Next();
  }
  co_await Until([this] { return _isOver; });
  _cards.clear();
  _ready.clear();
}

void GachaDrawPerformanceCardView::Released(const Touch&, bool tapped) {
  if (tapped) Next();
}

void GachaDrawPerformanceCardView::Next() {
  if (_isOver) return;
  if (!IsRevealed()) {
    _age = Length();
    return Pose();
  }
  if (_cards.empty()) return Skip();
  const int id = _cards.back();
  _cards.pop_back();
  if (const CharacterCardModel* row = CharacterCardMap.Find(id)) return ShowCard(*row);
  Log::Error("There is no card {0} to show", id);
  Next();
}

void GachaDrawPerformanceCardView::ShowCard(const CharacterCardModel& row) {
  using enum CharacterEnums::Rarity;
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(row.CharacterAppearanceId);
  const bool isPlain = row.Rarity < SR;
  _light = isPlain ? Light::Plain : row.Rarity == SR ? Light::Great : Light::Plus;
  _backdrop = Load(isPlain            ? "gacha/backdrop/plain"
                   : row.Rarity == SR ? "gacha/backdrop/great"
                                      : "gacha/backdrop/plus");
  _beams = isPlain ? nullptr : Load(row.Rarity == SR ? "gacha/beams/great" : "gacha/beams/plus");
  card.Load(PictureOf(row));
  cardBack.Load(BackOf(row));
  rarity.Load(RarityAddress(row.Rarity));
  attribute.Load(AttributeAddress(look.Attribute));
  for (Text* text : {&nickName, &plainNickName}) text->Set(look.NickName);
  for (Text* text : {&name, &plainName}) text->Set(look.CardName);
  nickName.Show(!isPlain);
  name.Show(!isPlain);
  plainNickName.Show(isPlain);
  plainName.Show(isPlain);

  _age = 0;
  _hasBurst = false;
  Pose();
  auto& sound = App::Get<SoundManager>();
  sound.PlaySe(SeType::GET);
  const auto& series = CharacterSeriesMap.OrFirst(look.CharacterSeriesId);
  sound.PlayVoice(VoiceType::GACHA_GET, series.CharacterId, look.VoicePattern);
}

void GachaDrawPerformanceCardView::Frame(float seconds) {
  _clock += seconds;
  _age += seconds;
  _sparks.Step(seconds);
  Pose();
}

// Everything follows from the age of the card on show.
void GachaDrawPerformanceCardView::Pose() {
  const bool isPlain = _light == Light::Plain;
  const float turn = isPlain ? Way(_age, 0, 0.4f) : 3 * Way(_age, TurnBegins, TurnSeconds);  // in half turns
  const float breadth = std::cos(turn * 3.14159265f);
  const float size =
      (isPlain ? PlainSize : 1) * std::lerp(0.7f, 1.0f, Way(_age, isPlain ? 0 : TurnBegins, 0.4f, Ease::OutBack));
  for (Image* side : {&card, &cardBack}) side->Motion.Scale = {std::max(0.02f, std::abs(breadth)) * size, size};
  card.Show(breadth < 0);
  cardBack.Show(breadth >= 0);

  const float landed = isPlain ? 0.35f : Turned;
  Stamp(rarity, _age, landed + 0.1f);
  Stamp(attribute, _age, landed + 0.18f);
  Stamp(newMark, _age, landed + 0.28f);
  for (Text* text : {&nickName, &plainNickName}) Rise(*text, _age, landed + 0.14f);
  for (Text* text : {&name, &plainName}) Rise(*text, _age, landed + 0.06f);
  hint.Show(IsRevealed());
  if (!isPlain && !_hasBurst && _age >= Turned) Burst();
}

// Paper and light fly from behind the card.
void GachaDrawPerformanceCardView::Burst() {
  _hasBurst = true;
  const Point middle = CardBox().Center();
  for (int i = 0; i < (_light == Light::Plus ? 46 : 28); ++i) {
    const float angle = 6.2832f * _sparks.Chance(), speed = 420 + 720 * _sparks.Chance();
    _sparks.Fly({.Picture = Load(i % 3 ? "effect/sparkle" : "effect/petal"),
                 .At = middle + Point{std::cos(angle), std::sin(angle)} * 150,
                 .Life = 0.7f + 0.7f * _sparks.Chance(),
                 .From = 1.6f,
                 .To = 0.4f,
                 .Turn = 360 * _sparks.Chance(),
                 .Spin = 200,
                 .Speed = Point{std::cos(angle), std::sin(angle)} * speed,
                 .Weight = 500});
  }
}

Rect GachaDrawPerformanceCardView::CardBox() const { return card.Box(); }

void GachaDrawPerformanceCardView::Draw(Painter& painter) {
  const Rect room{0, 0, Box().W, Box().H};
  const Point middle{Box().W / 2, CardBox().Center().Y};
  if (_backdrop) painter.Draw(*_backdrop, room);
  const auto turning = [&](const PicturePtr& picture, float degrees, float alpha) {
    if (!picture) return;
    const Point size = picture->Facts.Size;
    painter.Push(Matrix::Move(middle.X, middle.Y) * Matrix::Turn(degrees), alpha);
    painter.PushLight();
    painter.Draw(*picture, {-size.X / 2, -size.Y / 2, size.X, size.Y});
    painter.Pop();
    painter.Pop();
  };
  if (_light != Light::Plain) {
    turning(_beams, _clock * 6, 1);
    turning(Load("gacha/crest"), -_clock * 6, 0.7f);
    if (const PicturePtr petal = Load("effect/petal")) {
      for (int i = 0; i < 22; ++i) {
        const float part = std::fmod(0.377f * float(i) + _clock * (0.07f + 0.004f * float(i % 5)), 1.0f);
        const float x = std::fmod(0.618f * float(i), 1.0f) * room.W + 26 * std::sin(_clock + float(i));
        painter.Push(Matrix::Move(x, part * (room.H + 60) - 30) * Matrix::Turn(_clock * 40 + float(i) * 50), 0.85f);
        painter.Draw(*petal, {-9, -9, 18, 18}, i % 3 ? Warm : Color::Hex(0xFFB0D0));
        painter.Pop();
      }
    }
    if (IsRevealed()) painter.Fill(room, White.Fade(0.1f * (1 - std::cos((_age - Length()) * Pulse))));
    _sparks.Draw(painter);
  }
  const PicturePtr wing = Load("gacha/wing"), valance = Load("gacha/valance");
  if (wing) {
    painter.Draw(*wing, {0, 0, 232, room.H});
    painter.Push(Matrix::Move(room.W, 0) * Matrix::Scale(-1, 1));
    painter.Draw(*wing, {0, 0, 232, room.H});
    painter.Pop();
  }
  if (valance) painter.Draw(*valance, {0, 0, room.W, 66});
}

// The closed curtain before a precious card, and the light when it turns.
void GachaDrawPerformanceCardView::DrawOver(Painter& painter) {
  if (_light == Light::Plain) return;
  const Rect room{0, 0, Box().W, Box().H};
  const float open = Way(_age, CurtainOpens, CurtainSeconds, Ease::InOutCubic);
  if (const PicturePtr drape = Load("gacha/drape"); drape && open < 1) {
    const float half = room.W / 2 + 4, shut = Way(_age, 0, 0.14f);
    const float x = -half * std::max(open, 1 - shut) * 1.05f;
    painter.Draw(*drape, {x, 0, half, room.H});
    painter.Push(Matrix::Move(room.W, 0) * Matrix::Scale(-1, 1));
    painter.Draw(*drape, {x, 0, half, room.H});
    painter.Pop();
    if (const PicturePtr valance = Load("gacha/valance")) painter.Draw(*valance, {0, 0, room.W, 66});
  }
  const float flash = _age < Turned - 0.05f ? 0 : 0.9f * (1 - Way(_age, Turned - 0.05f, 0.4f));
  if (flash > 0.004f) painter.Fill(room, White.Fade(flash));
}

// ---- over any screen

Task<bool> GachaRevealPopup::Fill(std::vector<int> cardIds) {
  _cardIds = std::move(cardIds);
  co_await cards.Prepare(_cardIds);
  co_return !_cardIds.empty();
}

Task<> GachaRevealPopup::Reveal() {
  co_await cards.Play(_cardIds);
  Close();
}
