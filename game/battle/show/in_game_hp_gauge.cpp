#include "game/battle/show/in_game_hp_gauge.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/master/picture_addresses.h"

namespace {

constexpr float RestSeconds = 0.5f, DrainASecond = 0.6f;
constexpr float Lean = -0.25f;
constexpr Rect FillBox{10, 6, 440, 26};
constexpr Color Buff = Color::Hex(0xA9F5B8), Debuff = Color::Hex(0xFFB3A0);

}  // namespace

void LifeBar::UpdateHp(int current, int max) {
  const float rate = float(current) / float(std::max(1, max));
  if (rate == _targetRate) return;
  if (current == max) _currentRate = 1;
  _targetRate = rate;
  _elapsed = 0;
}

void LifeBar::Frame(float seconds) {
  if (_currentRate <= _targetRate) {
    _currentRate = _targetRate;
  } else if ((_elapsed += seconds) > RestSeconds) {
    _currentRate = std::max(_targetRate, _currentRate - DrainASecond * seconds);
  }
}

void LifeBar::Fill(Painter& painter, PicturePtr& picture, const char* address, float share) {
  if (!picture) picture = App::Get<Pictures>().Load(address);
  if (picture && share > 0) painter.DrawPart(*picture, {0, 0, share, 1}, {0, 0, FillBox.W * share, FillBox.H});
}

void LifeBar::Draw(Painter& painter) {
  if (!_frame) _frame = App::Get<Pictures>().Load("hud/life/frame");
  if (_frame) painter.Draw(*_frame, {0, 0, Box().W, Box().H});
  painter.Push(Matrix{1, 0, Lean, 1, FillBox.X, FillBox.Y});
  Fill(painter, _lost, "hud/life/trail", _currentRate);
  const bool isLow = _targetRate < LowHp;
  Fill(painter, isLow ? _low : _full, isLow ? "hud/life/low" : "hud/life/full", _targetRate);
  painter.Pop();
}

void InGameCharacterIcon::Load(const FighterLook& look) {
  picture.Load(GetCharacterIconAddress(look.Who.AppearanceId, look.Who.Rarity));
}

void InGameHpGauge::SetMainCharacter(const std::vector<FighterLook>& team, int member) {
  const CharacterParameters& who = team[std::size_t(member)].Who;
  portrait.Load(Format("hud/portrait/{0}", who.AppearanceId));
  _fire.Load(int(who.Attribute));
  characterName.Set(who.NickName.empty() ? who.Name : Format("【{0}】{1}", who.NickName, who.Name));
  level.Set(Format("Lv.{0}", who.Level));
  std::size_t icon = 0;
  for (std::size_t i = 0; i < team.size() && icon < icons.size(); ++i) {
    if (int(i) != member) icons[icon++].Load(team[i]);
  }
  for (std::size_t i = 0; i < icons.size(); ++i) icons[i].Show(i < icon);
}

void InGameHpGauge::ShowAbilities(const BattleLooks& looks, std::uint64_t received) {
  std::size_t line = 0;
  for (int number = 0; number < 64 && line < abilities.size(); ++number) {
    if (!(received >> number & 1)) continue;
    const auto [side, member, which] = AbilityAt(number);
    const auto& ability = looks.Teams[std::size_t(side)][std::size_t(member)].Abilities[std::size_t(which)];
    abilities[line].SetColor(ability.Row->AbilityType == CharacterEnums::AbilityType::Debuff ? Debuff : Buff);
    abilities[line++].Set(ability.Text);
  }
  while (line < abilities.size()) abilities[line++].Set("");
}

void InGameHpGauge::MakeRoom(bool forName) {
  for (InGameCharacterIcon& icon : icons) icon.Motion.Alpha = forName ? 0 : 1;
  for (Text& ability : abilities) ability.Motion.Alpha = forName ? 0 : 1;
}

void InGameHpGauge::Draw(Painter& painter) {
  const Rect& box = portrait.Box();
  painter.Push(Matrix::Move(box.X + box.W / 2, box.Y + box.H + 16));
  _fire.Draw(painter, 0.36f);
  painter.Pop();
}

void InGameHpGauge::Update(const Battle& battle, const BattleLooks& looks, int side) {
  const std::size_t at = std::size_t(side);
  const Fighter& fighter = battle.Fighters[at];
  const std::vector<FighterLook>& team = looks.Teams[at];
  if (std::exchange(_member, fighter.Member) != fighter.Member) SetMainCharacter(team, fighter.Member);
  if (std::exchange(_received, fighter.Received) != fighter.Received) ShowAbilities(looks, fighter.Received);
  _burns = fighter.Bursting;
  const bool isHurt = fighter.Action == ActionState::Damage || fighter.Action == ActionState::DamageOver ||
                      HpShareOf(battle, side) < LowHp;
  if (std::exchange(_isHurt, isHurt) != isHurt)
    portrait.Load(Format("hud/portrait/{0}{1}", looks.Of(battle, side).Who.AppearanceId, isHurt ? "/hurt" : ""));
  bar.UpdateHp(HpOf(battle, side), DataOf(battle, side).MaxHp);
  std::size_t icon = 0;
  for (std::size_t i = 0; i < team.size() && icon < icons.size(); ++i) {
    if (int(i) == fighter.Member) continue;
    const bool isPair = battle.Start->Rules.Pairs;
    const bool won = isPair && i < battle.Winners.size() && battle.Winners[i] == side;
    // After a continue felled members fight again, but their HP stays 0 until they enter.
    icons[icon].SetDead(int(i) < fighter.Member && !won && (isPair || battle.Hp[at][i] < 1));
    icons[icon++].SetWon(won);
  }
}
