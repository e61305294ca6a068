#include "game/character/show/limit_break_effect.h"

#include "game/assets/sound_manager.h"
#include "game/card/limit_break_rules.h"
#include "game/core/stage.h"
#include "game/gui/loading.h"
#include "game/master/picture_addresses.h"
#include "game/master/rarity.h"

namespace {

constexpr float BandWay = 1334, In = 0.15f, StaySeconds = 0.7f;

// Removes the effect also when the waiting task ends early.
struct Passing {
  ~Passing() {
    if (Effect) Effect->Destroy();
  }
  Ref<LimitBreakEffect> Effect;
};

}  // namespace

Task<> LimitBreakEffect::Play(UserCharacterPtr broken) {
  const int most = FactsOf(broken->Rarity()).Sheets, limit = broken->UserMaxLevel();
  card.SetCharacter(*broken);
  stars.SetStars(broken->LimitBreak - 1, most);
  before.Set(std::to_string(limit - LevelsOfSheet));
  after.Set(std::to_string(limit - LevelsOfSheet));
  result.Hide();
  rays.Hide();
  const std::string picture =
      GetCharacterCutInAddress(broken->CharacterCardMaster().CharacterAppearanceId, broken->Rarity());
  band.Motion.Offset = {-BandWay, 0};
  band.Load(picture);
  co_await PicturesReady();
  App::Get<SoundManager>().PlaySe(BattleSeType::KALTOR_BOOST);
  co_await band.Tween(In, Ease::OutCubic, [this](float t) { band.Motion.Offset = {BandWay * (t - 1), 0}; });
  co_await Seconds(StaySeconds);
  co_await band.Tween(In, Ease::InQuad, [this](float t) { band.Motion.Offset = {BandWay * t, 0}; });
  band.Hide();

  result.Show();
  rays.Show();
  co_await card.Tween(0.2f, Ease::OutBack,
                      [this](float t) { card.Motion.Scale = {0.8f + 0.32f * t, 0.8f + 0.32f * t}; });
  stars.SetStars(broken->LimitBreak, most);
  App::Get<SoundManager>().PlaySe(SeType::LEVEL);
  Run(card.ScaleTo(1, 0.3f, Ease::OutCubic));
  co_await after.Tween(0.6f, Ease::Linear,
                       [this, limit](float t) { after.Set(std::to_string(limit - int((1 - t) * LevelsOfSheet))); });
  co_await Seconds(1);
}

Task<> ShowLimitBreak(UserCharacterPtr broken) {
  Passing passing{App::Get<Stage>().Effects.Add<LimitBreakEffect>()};
  co_await passing.Effect->Play(std::move(broken));
}
