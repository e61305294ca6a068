#include "game/battle/show/cut_in_view.h"

#include <algorithm>

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/assets/sound_manager.h"
#include "game/battle/build/staged_move.h"
#include "game/battle/show/effect_player.h"
#include "game/master/picture_addresses.h"

namespace {

constexpr float In = 0.16f, Out = 0.86f;       // shares of its time
constexpr float BandHeight = 300, Spare = 40;  // it is broader than the screen, for it never stands still
constexpr Color Night = Color::Hex(0x0B0820), White = Color::Hex(0xFFFFFF);

bool ShowsBoss(const Battle& battle) {
  const auto& boss = battle.Start->Boss;
  return battle.State == BattleState::Start && battle.BeginsRound && std::size_t(battle.Round) < boss.size() &&
         boss[std::size_t(battle.Round)] && float(battle.Waited) < BossSteps;
}

}  // namespace

void CutInView::Open(const FighterLook& look, int side, std::string title, std::string sign) {
  _address = GetCharacterCutInAddress(look.Who.AppearanceId, look.Who.Rarity);
  _band.reset();
  _fromRight = side == 1;
  attackName.Set(std::move(title));
  warning.Set(std::move(sign));
}

void CutInView::Update(const Battle& battle, const BattleLooks& looks, float part) {
  const auto isStaged = [&] {  // that scene begins with a cut-in of its own
    return StagingOf(looks.Of(battle, battle.Invoker).BurstAttackId) != nullptr;
  };
  const bool boss = ShowsBoss(battle), overdrive = battle.CutIn > 0 && !isStaged();
  Show(boss || overdrive);
  if (!IsShown()) {
    _key = -1;
    return;
  }
  const int side = boss ? 1 : battle.Invoker, key = boss ? 2 : side;
  _share = std::clamp(boss ? (float(battle.Waited) + part) / BossSteps : 1 - (float(battle.CutIn) - part) / CutInSteps,
                      0.0f, 1.0f);
  if (std::exchange(_key, key) == key) return;
  const FighterLook& look = looks.Of(battle, side);
  if (boss) {
    App::Get<SoundManager>().PlaySe(BattleSeType::BOSS);
    return Open(look, side, "", "強敵あらわる");
  }
  App::Get<SoundManager>().PlayBattleVoice(VoiceType::BATTLE_CUTIN, look.BurstAttackId);
  const auto& attacks = DataOf(battle, side).Attacks;
  const auto attack = std::ranges::find(attacks, AttackType::BurstAttack, &AttackData::Type);
  Open(look, side, attack == attacks.end() ? "" : look.Attacks[std::size_t(attack - attacks.begin())].Name, "");
}

void CutInView::Draw(Painter& painter) {
  const float in = std::min(1.0f, _share / In), out = std::max(0.0f, (_share - Out) / (1 - Out));
  const float way = _fromRight ? 1 : -1, eased = 1 - (1 - in) * (1 - in) * (1 - in);
  const float x = way * Box().W * (1 - eased) - way * Box().W * out * out + way * 30 * (0.5f - _share);
  painter.Fill({0, 0, Box().W, Box().H}, Night.Fade(0.62f * std::min(in, 1 - out)));
  if (!_band) _band = App::Get<Pictures>().Load(_address, Point{Box().W + 2 * Spare, BandHeight});
  if (_band) painter.Draw(*_band, {x - Spare, Box().H / 2 - BandHeight / 2, Box().W + 2 * Spare, BandHeight});
  if (_share < 0.1f && !HasFewEffects()) painter.Fill({0, 0, Box().W, Box().H}, White.Fade(0.8f * (1 - _share / 0.1f)));
  words.Motion.Offset = {x * 1.4f, 0};
}
