#include "game/gacha/show/card_reveal_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/draw/painter.h"
#include "game/assets/sound_manager.h"
#include "game/gui/ui_effect_manager.h"
#include "game/master/picture_addresses.h"

// The lights behind a card, by its rarity, and the times of its animation in seconds.
struct StageLight {
  const char *Backdrop, *Beams = "", *Back = "card_back_None_R";
  float Size = 1, TurnBegins = 0, TurnSeconds = 0.4f, HalfTurns = 1, Landed = 0.35f, Length = 0.75f;
  int Sparks = 0;
  bool IsGreat() const { return Sparks > 0; }  // opened with a curtain
};

namespace {

using CharacterEnums::Rarity;

constexpr StageLight Plain{.Backdrop = "gacha/backdrop/plain", .Size = 0.85f};
constexpr StageLight Precious(StageLight light) {
  light.TurnBegins = 0.5f, light.TurnSeconds = 0.65f, light.HalfTurns = 3, light.Landed = 1, light.Length = 1.65f;
  return light;
}
constexpr StageLight Great = Precious(
    {.Backdrop = "gacha/backdrop/great", .Beams = "gacha/beams/great", .Back = "card_back_None_SR", .Sparks = 28});
constexpr StageLight Best = Precious(
    {.Backdrop = "gacha/backdrop/plus", .Beams = "gacha/beams/plus", .Back = "card_back_None_SR+", .Sparks = 46});
constexpr float CurtainShuts = 0.14f, CurtainOpens = 0.3f, CurtainSeconds = 0.4f;
constexpr Point CardSize{428, 571};
constexpr float WingWidth = 232, ValanceHeight = 66;
constexpr Color White, Warm = Color::Hex(0xFFF6CF), Pink = Color::Hex(0xFFB0D0);

const StageLight& LightOf(Rarity rarity) { return rarity < Rarity::SR ? Plain : rarity == Rarity::SR ? Great : Best; }

PicturePtr Load(std::string_view address) { return App::Get<Pictures>().Load(address); }

std::string PictureOf(const CharacterCardModel& card) {
  return GetCharacterCardAddress(card.CharacterAppearanceId, card.Rarity) + "@bare";
}

float Way(float age, float begin, float seconds, Ease ease = Ease::OutCubic) {
  return At(ease, std::clamp((age - begin) / seconds, 0.0f, 1.0f));
}

// Fades in while it shrinks to its size, like a stamp.
void Stamp(Node& node, float age, float begin) {
  const float way = Way(age, begin, 0.2f), size = std::lerp(1.7f, 1.0f, way);
  node.Motion.Scale = {size, size};
  node.Motion.Alpha = std::min(1.0f, way * 1.5f);
}

void Rise(Node& node, float age, float begin) {
  const float way = Way(age, begin, 0.25f, Ease::OutBack);
  node.Motion.Offset.Y = 46 * (1 - way);
  node.Motion.Alpha = std::clamp(way, 0.0f, 1.0f);
}

// Draws the picture at the left, and mirrored at the right.
void DrawBothSides(Painter& painter, const Picture& picture, Rect left, float width) {
  painter.Draw(picture, left);
  painter.Push(Matrix::Move(width, 0) * Matrix::Scale(-1, 1));
  painter.Draw(picture, left);
  painter.Pop();
}

}  // namespace

Task<> Baked(std::vector<PicturePtr> pictures) {
  constexpr double patience = 3;
  if (!App::Current().Options().Draws) co_return;
  const double since = App::Current().Now();
  co_await Until([pictures = std::move(pictures), since] {
    const bool all = std::ranges::all_of(pictures, [](const PicturePtr& one) { return !one || one->Ready(); });
    return all || App::Current().Now() - since > patience;
  });
}

// ---- the order of the cards

void GachaDrawPerformanceCardView::Created() { _light = &Plain; }

void GachaDrawPerformanceCardView::Prepare(const std::vector<int>& cardIds) {
  _ready.clear();
  for (const char* address :
       {"gacha/wing", "gacha/drape", "gacha/valance", "gacha/crest", "effect/petal", "effect/sparkle"})
    _ready.push_back(Load(address));
  for (const int id : cardIds) {
    const CharacterCardModel* row = CharacterCardMap.Find(id);
    if (!row) continue;
    const StageLight& light = LightOf(row->Rarity);
    _ready.push_back(Load(light.Backdrop));
    _ready.push_back(Load(light.Beams));
    _ready.push_back(App::Get<Pictures>().Load(light.Back, CardSize));
    _ready.push_back(App::Get<Pictures>().Load(PictureOf(*row), CardSize));
  }
}

Task<> GachaDrawPerformanceCardView::Play(std::vector<int> cardIds) {
  std::ranges::reverse(cardIds);
  _cards = std::move(cardIds);
  _isOver = _cards.empty();
  _hasHit = false;
  _age = _light->Length;
  co_await First(Baked(_ready), Over());
  if (!_isOver) {
    Show();
    Next();
  }
  co_await Over();
  App::Get<SoundManager>().Hush();
  App::Get<UIEffectManager>().ClearAll();
  _cards.clear();
  _ready.clear();
}

Task<> GachaDrawPerformanceCardView::Over() {
  co_await Until([this] { return _isOver; });
}

void GachaDrawPerformanceCardView::Released(const Touch&, bool tapped) {
  if (tapped) Next();
}

bool GachaDrawPerformanceCardView::IsRevealed() const { return _age >= _light->Length; }

void GachaDrawPerformanceCardView::Next() {
  if (_isOver) return;
  if (!IsRevealed()) {
    _age = _light->Length;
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
  _light = &LightOf(row.Rarity);
  _look = &CharacterSeriesAppearanceMap.OrFirst(row.CharacterAppearanceId);
  card.Load(PictureOf(row));
  cardBack.Load(_light->Back);
  rarity.Load(RarityAddress(row.Rarity));
  attribute.Load(AttributeAddress(_look->Attribute));
  for (Text* text : {&nickName, &plainNickName}) text->Set(_look->NickName);
  for (Text* text : {&name, &plainName}) text->Set(_look->CardName);
  nickName.Show(_light->IsGreat());
  name.Show(_light->IsGreat());
  plainNickName.Show(!_light->IsGreat());
  plainName.Show(!_light->IsGreat());
  _age = 0;
  _hasLanded = false;
  _isAnnounced = true;
  App::Get<SoundManager>().Hush();
  if (_light == &Best && !std::exchange(_hasHit, true))
    Run(Announce());  // has the same sound
  else if (_light->IsGreat())
    App::Get<SoundManager>().PlaySe(SeType::OPEN);
  Pose();
}

// The curtain stays closed until the announcement has ended. A tap ends it.
Task<> GachaDrawPerformanceCardView::Announce() {
  _isAnnounced = false;
  co_await Seconds(CurtainShuts);
  co_await App::Get<UIEffectManager>().Play(UIEffects::GachaHit);
  _isAnnounced = true;
}

// ---- the animation of a card

void GachaDrawPerformanceCardView::Frame(float seconds) {
  _clock += seconds;
  if (_isAnnounced || _age < CurtainShuts) _age += seconds;
  _sparks.Step(seconds);
  Pose();
}

// Places all parts by the age of the current card.
void GachaDrawPerformanceCardView::Pose() {
  const StageLight& light = *_light;
  const float breadth = std::cos(light.HalfTurns * Way(_age, light.TurnBegins, light.TurnSeconds) * 3.14159265f);
  const float size = light.Size * std::lerp(0.7f, 1.0f, Way(_age, light.TurnBegins, 0.4f, Ease::OutBack));
  for (Image* side : {&card, &cardBack}) side->Motion.Scale = {std::max(0.02f, std::abs(breadth)) * size, size};
  card.Show(breadth < 0);
  cardBack.Show(breadth >= 0);
  Stamp(rarity, _age, light.Landed + 0.1f);
  Stamp(attribute, _age, light.Landed + 0.18f);
  Stamp(newMark, _age, light.Landed + 0.28f);
  for (Text* text : {&nickName, &plainNickName}) Rise(*text, _age, light.Landed + 0.14f);
  for (Text* text : {&name, &plainName}) Rise(*text, _age, light.Landed + 0.06f);
  hint.Show(IsRevealed());
  if (!_hasLanded && _look && _age >= light.Landed) Land();
}

// The card's face appears: plays its voice, and throws sparks from behind a precious one.
void GachaDrawPerformanceCardView::Land() {
  _hasLanded = true;
  auto& sound = App::Get<SoundManager>();
  sound.PlaySe(SeType::GET);
  if (_light->IsGreat()) sound.PlaySeForGacha(GachaSeType::ATARI);
  sound.PlayVoice(VoiceType::GACHA_GET, CharacterSeriesMap.OrFirst(_look->CharacterSeriesId).CharacterId,
                  _look->VoicePattern);
  const Point middle = card.Box().Center();
  for (int i = 0; i < _light->Sparks; ++i) {
    const float angle = 6.2832f * _sparks.Chance();
    const Point way{std::cos(angle), std::sin(angle)};
    _sparks.Fly({.Picture = Load(i % 3 ? "effect/sparkle" : "effect/petal"),
                 .At = middle + way * 150,
                 .Life = 0.7f + 0.7f * _sparks.Chance(),
                 .From = 1.6f,
                 .To = 0.4f,
                 .Turn = 360 * _sparks.Chance(),
                 .Spin = 200,
                 .Speed = way * (420 + 720 * _sparks.Chance()),
                 .Weight = 500});
  }
}

// ---- the background

void GachaDrawPerformanceCardView::Draw(Painter& painter) {
  const Rect room{0, 0, Box().W, Box().H};
  if (const PicturePtr backdrop = Load(_light->Backdrop)) painter.Draw(*backdrop, room);
  if (_light->IsGreat()) {
    DrawLight(painter, {room.W / 2, card.Box().Center().Y});
    DrawPetals(painter);
    // The light behind the card pulses once in three seconds.
    if (IsRevealed()) painter.Fill(room, White.Fade(0.1f * (1 - std::cos((_age - _light->Length) * 2.0944f))));
    _sparks.Draw(painter);
  }
  if (const PicturePtr wing = Load("gacha/wing")) DrawBothSides(painter, *wing, {0, 0, WingWidth, room.H}, room.W);
  if (const PicturePtr valance = Load("gacha/valance")) painter.Draw(*valance, {0, 0, room.W, ValanceHeight});
}

void GachaDrawPerformanceCardView::DrawLight(Painter& painter, Point middle) {
  struct Turning {
    const char* Address;
    float Degrees, Alpha;
  };
  for (const auto& [address, degrees, alpha] :
       {Turning{_light->Beams, _clock * 6, 1}, {"gacha/crest", _clock * -6, 0.7f}}) {
    const PicturePtr picture = Load(address);
    if (!picture) continue;
    const Point size = picture->Facts.Size;
    painter.Push(Matrix::Move(middle.X, middle.Y) * Matrix::Turn(degrees), alpha);
    painter.PushLight();
    painter.Draw(*picture, {-size.X / 2, -size.Y / 2, size.X, size.Y});
    painter.Pop();
    painter.Pop();
  }
}

void GachaDrawPerformanceCardView::DrawPetals(Painter& painter) {
  const PicturePtr petal = Load("effect/petal");
  for (int i = 0; petal && i < 22; ++i) {
    const auto number = float(i);
    const float way = std::fmod(0.377f * number + _clock * (0.07f + 0.004f * float(i % 5)), 1.0f);
    const float x = std::fmod(0.618f * number, 1.0f) * Box().W + 26 * std::sin(_clock + number);
    painter.Push(Matrix::Move(x, way * (Box().H + 60) - 30) * Matrix::Turn(_clock * 40 + number * 50), 0.85f);
    painter.Draw(*petal, {-9, -9, 18, 18}, i % 3 ? Warm : Pink);
    painter.Pop();
  }
}

// The curtain before a precious card, and the flash when it turns.
void GachaDrawPerformanceCardView::DrawOver(Painter& painter) {
  if (!_light->IsGreat()) return;
  const Rect room{0, 0, Box().W, Box().H};
  const float open = Way(_age, CurtainOpens, CurtainSeconds, Ease::InOutCubic);
  if (const PicturePtr drape = Load("gacha/drape"); drape && open < 1) {
    const float half = room.W / 2 + 4, away = std::max(open, 1 - Way(_age, 0, CurtainShuts));
    DrawBothSides(painter, *drape, {-half * away * 1.05f, 0, half, room.H}, room.W);
    if (const PicturePtr valance = Load("gacha/valance")) painter.Draw(*valance, {0, 0, room.W, ValanceHeight});
  }
  const float since = _age - _light->Landed + 0.05f, flash = since < 0 ? 0 : 0.9f * (1 - Way(since, 0, 0.4f));
  if (flash > 0.004f) painter.Fill(room, White.Fade(flash));
}
