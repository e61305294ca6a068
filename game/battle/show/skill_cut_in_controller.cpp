#include "game/battle/show/skill_cut_in_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_style.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/battle/build/staged_move.h"

namespace {

constexpr float Comes = 4, Leaves = 4;               // steps
constexpr float SkillSteps = 20, AbilitySteps = 45;  // with both
constexpr float ReadSteps = 30;                      // needed to read about an ability
constexpr float Width = 1334, Height = 360;          // in which a band is drawn
constexpr float Tilt = -2.1f;
constexpr Color White = Color::Hex(0xFFFFFF), Gold = Color::Hex(0xFFE27A);

std::string BandOf(const FighterLook& who) { return Format("stage/band/{0}", int(who.Who.Attribute)); }
std::string BustOf(const FighterLook& who) { return Format("stage/bust/{0}", who.Who.AppearanceId); }

// The picture around the fighter's face. Its overdrive begins with the same one.
std::string PieceOf(const FighterLook& who) {
  const StagedMove* move = StagingOf(who.BurstAttackId);
  if (!move) return "";
  const auto call = std::ranges::find(move->Cues, StageWord::Call, &StageCue::Word);
  return call == move->Cues.end() || call->Has("nothing") ? "" : Format("stage/{0}/0", call->Names[0]);
}

}  // namespace

PicturePtr SkillCutInController::Load(const std::string& address) {
  if (address.empty()) return nullptr;
  PicturePtr& picture = _pictures[address];
  if (!picture) picture = App::Get<Pictures>().Load(address);
  return picture;
}

void SkillCutInController::Prepare(const std::vector<FighterLook>& team) {
  for (const FighterLook& who : team) Load(BandOf(who)), Load(BustOf(who)), Load(PieceOf(who));
}

void SkillCutInController::Play(const FighterLook& who, const std::string& title) {
  _age = 0;
  _says = title;
  _band = Load(BandOf(who)), _bust = Load(BustOf(who)), _piece = IsSmall ? nullptr : Load(PieceOf(who));
  _title = IsSmall ? PaperWord() : PaperWord(title, "gold", 1.04f);
  const auto write = [](const std::string& text, float size, Color color) {
    return App::Get<Pictures>().Write(
        text, {.Size = size, .Weight = 900, .Fill = {color}, .Outline = Ink, .OutlineWidth = 4});
  };
  const std::string name = who.Who.NickName.empty() ? who.Who.Name : who.Who.NickName + "　" + who.Who.Name;
  _name = write(IsSmall ? title : name, IsSmall ? 34 : 24, White);
  _kind = write(IsSmall ? "パッシブ" : "スキル", IsSmall ? 22 : 24, Gold);
}

bool SkillCutInController::IsPlaying() const { return _age * StepsASecond < (IsSmall ? AbilitySteps : SkillSteps); }

bool SkillCutInController::IsRead() const { return _age * StepsASecond >= ReadSteps; }

void SkillCutInController::Frame(float seconds) { _age += seconds; }

// Draws the band for the left side. Draw() mirrors it for the right one.
void SkillCutInController::DrawBand(Painter& painter, float steps) const {
  const float spare = 70 + std::max(0.0f, Box().W - Width) / 2;
  if (_band) painter.Draw(*_band, {-spare, 0, Width + 2 * spare, 320});
  for (int i = 0; i < 7; ++i) {  // streaks
    const float way = std::fmod(float(i) * 419 + steps * 40, Width + 500) - 400, y = 92 + 29 * float(i * 5 % 7);
    const float from = std::max(way, 40 - spare), to = std::min(way + 300, Width + spare - 40);
    if (from < to) painter.Fill({from, y - way * 0.036f, to - from, 3 + float(i % 3)}, White.Fade(0.4f));
  }
  if (_bust) {
    const float grown = 1 + 0.04f * std::min(1.0f, steps / SkillSteps);
    painter.Push(Matrix::Move(30, 277) * Matrix::Scale(grown, grown));
    painter.Draw(*_bust, {0, -360, 620, 360});
    painter.Pop();
  }
  if (!_piece) return;
  constexpr Point places[] = {{612, 104}, {1262, 176}};
  for (const Point& at : places) {
    const float size = (at.X < 700 ? 92 : 70) / _piece->Facts.Size.Y;
    painter.Push(Matrix::Move(at.X, at.Y) * Matrix::Turn(18 * std::sin(steps * 0.5f + at.X)) *
                 Matrix::Scale(size, size));
    const Point box = _piece->Facts.Size;
    painter.Draw(*_piece, {-box.X / 2, -box.Y / 2, box.X, box.Y});
    painter.Pop();
  }
}

void SkillCutInController::DrawTitle(Painter& painter, float steps) const {
  // The space between the pause button and the marks of the opponent's moves.
  constexpr float Middle = 965, Room = 520;
  const float middle = FromRight ? Width - Middle : Middle, turn = FromRight ? -Tilt : Tilt;
  painter.Push(Matrix::Move(middle, 152) * Matrix::Turn(turn));
  if (_name && _kind) {
    const Point kind = _kind->Facts.Size, name = _name->Facts.Size;
    const float width = kind.X + name.X + 16, size = std::min(1.0f, Room / width);
    painter.Push(Matrix::Move(-width * size / 2, -92) * Matrix::Scale(size, size));
    painter.Draw(*_kind, {0, -kind.Y / 2, kind.X, kind.Y});
    painter.Draw(*_name, {kind.X + 16, -name.Y / 2, name.X, name.Y});
    painter.Pop();
  }
  _title.Draw(painter, {0, 4}, std::min(122.0f, Room / std::max(0.1f, _title.Width(1))), 0, [&](std::size_t letter) {
    const float in = std::clamp((steps - 3 - 1.5f * float(letter)) / 3, 0.0f, 1.0f);
    return in <= 0 ? 0 : 1.8f - 0.8f * in;
  });
  painter.Pop();
}

void SkillCutInController::Draw(Painter& painter) {
  const float steps = _age * StepsASecond, all = IsSmall ? AbilitySteps : SkillSteps;
  if (steps >= all) return;
  const float left = 1 - std::min(1.0f, steps / Comes), out = std::max(0.0f, (steps - all + Leaves) / Leaves);
  const float way = FromRight ? 1 : -1, reach = Box().W + 80;
  // A skill's band passes through the picture; a small one goes back to where it came from.
  const float x = way * reach * (left * left + (IsSmall ? out * out : -out * out));
  const float scale = IsSmall ? Box().H / Height : 1;
  painter.Push(Matrix::Move(x + (IsSmall ? 0 : (Box().W - Width) / 2), 0));
  painter.Push(Matrix::Move(FromRight ? (IsSmall ? Box().W : Width) : 0, 0) * Matrix::Scale(-way * scale, scale));
  DrawBand(painter, steps);
  painter.Pop();
  if (!IsSmall) {
    DrawTitle(painter, steps);
  } else if (_name) {
    constexpr float Middle = 330, Room = 285;  // between the face and the torn end
    const Point box = _name->Facts.Size;
    const float size = std::min(1.0f, Room / box.X), middle = FromRight ? Box().W - Middle : Middle;
    painter.Draw(*_name, {middle - box.X * size / 2, 66 - box.Y * size / 2, box.X * size, box.Y * size});
    const Point kind = _kind->Facts.Size;
    painter.Draw(*_kind, {middle - kind.X / 2, 34 - kind.Y / 2, kind.X, kind.Y});
  }
  painter.Pop();
}
