#include "game/battle/show/fight_words.h"

#include <algorithm>

#include "game/assets/sound_manager.h"

namespace {

constexpr Point BelowFaces{0, 90};  // for words while both may stand close together

// Names the winner of the last round of a match.
std::string RoundResult(const Battle& battle) {
  if (!IsMatch(battle.Start->Rules) || battle.Winners.empty()) return "";
  const int winner = battle.Winners.back();
  return winner < 0 ? "このラウンドは引き分け" : winner == 0 ? "このラウンドは勝ち" : "このラウンドは負け";
}

}  // namespace

void FightBands::Created() {
  enemySkillCutIn.FromRight = enemyAbilityCutIn.FromRight = true;
  playerAbilityCutIn.IsSmall = enemyAbilityCutIn.IsSmall = true;
}

void FightWords::Prepare(const BattleLooks& looks) {
  for (const int side : {0, 1}) _bands->Skill(side).Prepare(looks.Teams[std::size_t(side)]);
  for (const char* word : {"はじめ！", "交代！", "決着！", "ダウン！", "勝利！"}) banner.Know(word);
  for (const char* word : {"時間切れ", "ガード崩し！"}) banner.Know(word, "red");
  for (const auto& team : looks.Teams) {
    for (const FighterLook& who : team) banner.Know("KALTOR！", std::to_string(int(who.Who.Attribute)));
  }
}

void FightWords::AfterStep(const Battle& battle, const BattleLooks& looks) {
  for (const Event& event : battle.Events) Hear(battle, event, looks);
}

void FightWords::Hear(const Battle& battle, const Event& event, const BattleLooks& looks) {
  const FighterLook& who = looks.Of(battle, event.Side);
  switch (event.What) {
    case Event::Entered: {
      if (event.Id == 0) return;
      const std::vector<bool>& boss = battle.Start->Boss;  // is announced in its own way, which needs the whole stage
      if (battle.BeginsRound && std::size_t(battle.Round) < boss.size() && boss[std::size_t(battle.Round)]) return;
      if (event.Side == 0)
        End(), banner.Say("交代！", who.Who.Name, "gold", 116, BelowFaces);
      else
        sign.Drop(Format("{0} {1}", RoundWord(battle), event.Id + 1));
      return;
    }
    case Event::Fight:
      if (battle.Start->Rules.Pairs && battle.Round > 0)
        banner.Say("はじめ！", "", "gold", 116, BelowFaces);  // the first has its opening
      return;
    case Event::Boosted:
      End();
      return banner.Say("KALTOR！", "", std::to_string(int(who.Who.Attribute)), 112,
                        {event.Side == 0 ? 300.0f : -260.0f, -190});
    case Event::GuardBroken:
      if (battle.Invoker >= 0) return;  // an overdrive has words of its own
      End();
      return banner.Say("ガード崩し！", "", "red", 84, {event.Side == 0 ? 50.0f : -50.0f, -186});
    case Event::TimeUp:
      End();
      banner.Say("時間切れ", RoundResult(battle), "red", 116, BelowFaces, 48);  // until it can be read
      App::Get<SoundManager>().PlayNote("bowl", "D4");
      return;
    case Event::AttackStarts:
      if (DataOf(battle, event.Side).Attacks[std::size_t(event.Id)].Type != AttackType::SkillAttack) return;
      End();
      return _bands->Skill(event.Side).Play(who, who.Attacks[std::size_t(event.Id)].Name);
    case Event::AbilityOn: {
      const auto [owner, member, which] = AbilityAt(event.Id);  // its owner may be on the other side
      const FighterLook& has = looks.Teams[std::size_t(owner)][std::size_t(member)];
      const std::string& text = has.Abilities[std::size_t(which)].Text;
      return _bands->Ability(owner).Play(has, (event.Side == owner ? "" : "相手の") + text);
    }
    case Event::CutIn:
    case Event::Finishes:
    case Event::Concludes:
      End();
      for (const int side : {0, 1}) _bands->Ability(side).End();
      return;
    default:
      return;
  }
}

void FightWords::End() {
  banner.Hide(), sign.Hide();
  for (const int side : {0, 1}) _bands->Skill(side).End();
}

void FightWords::MakeRoom(const Battle& battle, const SkillView& skills, DamageNumbers& numbers, InGamePvpUI& hud) {
  const bool isNamed = _bands->NamesSkill();
  const bool isBusy = isNamed || skills.Plays() || banner.IsShown() || sign.IsShown();
  const bool isQuiet = battle.State == BattleState::Play && battle.Invoker < 0 && !isBusy;
  for (const int side : {0, 1}) {
    SkillCutInController& ability = _bands->Ability(side);
    ability.Show(isQuiet);
    if (!isQuiet && ability.IsRead()) ability.End();  // otherwise its end would appear later
    numbers.MakeRoom(side, isQuiet && ability.IsPlaying());
  }
  const bool tells = isQuiet && _bands->Ability(0).IsPlaying();
  hud.MakeRoom(isNamed || tells || banner.IsShown(), isNamed);  // words come with a close view of both
}
