#include "game/character/show/training_result.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/scene/keyboard.h"
#include "game/assets/sound_manager.h"
#include "game/character/show/character_detail_panels.h"
#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"
#include "game/gui/ui_effect_manager.h"

namespace {

constexpr float CountSeconds = 0.9f, RestSeconds = 2;

// 1,234 +56
MarkedText Grown(int before, int after) {
  return after == before ? Markup("{0:#,0}", after)
                         : Markup("{0:#,0}<size=75%> +{1:#,0}</size>", after, after - before);
}
MarkedText LevelText(int level) { return Markup("<size=63%>Lv</size>{0}", level); }

}  // namespace

void CharacterTrainingResultView::Created() {
  App::Get<Keyboard>().Enter.Listen(this, [this] { _isTapped |= !App::Get<PopupManager>().IsPopupOpened(); });
}

Task<> CharacterTrainingResultView::StartResult(UserCharacterModel before, UserCharacterPtr after) {
  card.SetCharacter(*after);
  card.Held = [after] { ShowCardDetail(after); };
  card.OnClick([this] { _isTapped = true; });  // the card covers the view that takes taps
  const bool hasLevelled = after->Level > before.Level;
  const CardStats was = before.SkillBonusedStats(), is = after->SkillBonusedStats();
  beforeLevel.Set(LevelText(before.Level));
  beforePower.Set(Format("{0:#,0}", before.GetTrainingPower()));
  beforeHp.Set(Format("{0:#,0}", was.Hp));
  beforeAtk.Set(Format("{0:#,0}", was.Atk));
  beforeDef.Set(Format("{0:#,0}", was.Def));
  afterLevel.Set(LevelText(after->Level));
  afterPower.Set(Grown(before.GetTrainingPower(), after->GetTrainingPower()));
  afterHp.Set(Grown(was.Hp, is.Hp));
  afterAtk.Set(Grown(was.Atk, is.Atk));
  afterDef.Set(Grown(was.Def, is.Def));
  levelUp.Hide();
  ShowExp(before, 0);
  co_await ShowWhole(*this);

  const int gain = after->Exp - before.Exp;
  if (gain > 0) co_await CountUp(before, gain);
  ShowExp(*after, gain);
  if (hasLevelled) {
    levelUp.Show();
    levelUp.Motion.Scale = {0.3f, 0.3f};
    co_await Frames(1);  // the effect needs its position
    App::Get<SoundManager>().PlaySe(SeType::LEVEL);
    Run(App::Get<UIEffectManager>().Play(UIEffects::QuestLevelUp, &levelUp));
    co_await levelUp.ScaleTo(1, 0.25f, Ease::OutBack);
    co_await TapOr(RestSeconds);
  }
  _isTapped = false;
  co_await Until([this] { return _isTapped; });
  Hide();
}

void CharacterTrainingResultView::ShowExp(const UserCharacterModel& now, int gained) {
  addExp.Set(Markup("<size=63%>+</size>{0:#,0}", gained));
  nextExp.Set(NextLevelText(now, "あと"));
  gauge.SetValue(ShareOfLevel(now));
  nextLevel.Set(Markup("<size=63%>Lv</size>{0}/{1}", now.Level, now.UserMaxLevel()));
}

// The gauge runs through every level that was reached.
Task<> CharacterTrainingResultView::CountUp(UserCharacterModel from, int gain) {
  _isTapped = false;
  App::Get<SoundManager>().PlaySe(SeType::EXP);
  for (float past = 0; past < CountSeconds && !_isTapped;) {
    co_await Frames(1);
    past += App::Current().FrameSeconds();
    const int gained = int(float(gain) * std::min(past / CountSeconds, 1.0f));
    UserCharacterModel now = from;
    now.Level = from.GetTrainingNextLevel(gained);
    now.Exp = from.Exp + gained;
    ShowExp(now, gained);
  }
}

Task<> CharacterTrainingResultView::TapOr(float seconds) {
  _isTapped = false;
  for (float left = seconds; left > 0 && !_isTapped; left -= App::Current().FrameSeconds()) co_await Frames(1);
}

void CharacterTrainingResultView::Released(const Touch&, bool tapped) { _isTapped |= tapped; }
