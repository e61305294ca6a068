#include "game/battle/show/staging/staging_page.h"

#include <algorithm>

#include "game/core/scene_names.h"
#include "game/gui/screen_facts.h"
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"

namespace {

constexpr float Rest = 20;  // steps between two repetitions

// The appearance of the first fighter who has this overdrive or skill.
int OwnerOf(int attackId) {
  for (const CharacterCardModel& card : CharacterCardMap)
    if (card.OverdriveAttackId == attackId || card.SpecialAttackId == attackId) return card.CharacterAppearanceId;
  for (const EnemyModel& enemy : EnemyMap)
    if (enemy.OverdriveAttackId == attackId || enemy.SpecialAttackId == attackId) return enemy.CardAppearanceId;
  return 1041;
}

}  // namespace

void StagingPage::FirstShown() {
  const int attack = Given(SceneNames::StagingPage).Attack;
  _fromRight = attack < 0;
  _move = StagingOf(std::abs(attack));
  if (_move) Start();
}

void StagingPage::Start() {
  const int owner = OwnerOf(_move->Attack);
  staging.Prepare({.Move = _move,
                   .Me = ActorOf(owner),
                   .Foe = ActorOf(owner == 3001 ? 1011 : 3001),
                   .Background = "bg_ing_bt_00101",
                   .Player = "ホシ",
                   .FromRight = _fromRight});
  const bool hasCall = std::ranges::count(_move->Cues, StageWord::Call, &StageCue::Word) > 0;
  _step = hasCall ? -CutInSteps : 0, _struck = 0;
}

void StagingPage::Frame(float seconds) {
  if (!_move) return;
  _step += seconds * StepsASecond;
  if (_step > float(_move->Length) + Rest) Start();
  staging.Play(std::min(_step, float(_move->Length)));
  for (; _struck < _move->Hits.size() && float(_move->Hits[_struck]) <= _step; ++_struck)
    staging.Strike(_struck + 1 == _move->Hits.size() ? 4860 : 780 + 31 * int(_struck));
}

extern constexpr ScreenFacts StagingPageScreen{
    .Name = SceneNames::StagingPage, .Make = &MakeScreen<StagingPage>, .Music = SameMusic};
