#include "game/battle/show/battle_voices.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/device/random.h"
#include "game/assets/sound_manager.h"

namespace {

constexpr int CallSteps = OpeningSteps - 31;  // before the fight

struct Word {
  VoiceType Type = VoiceType::None;
  int AttackId = 0;  // the attack whose name is called; 0: a shout of the fighter
};

// One of the three shouts of a kind.
VoiceType ShoutOf(int kind) {
  if (kind < 1 || kind > 3) return VoiceType::None;
  return VoiceType(int(VoiceType::BATTLE_ATTACK_1_1) + 3 * (kind - 1) + RandomInt(0, 2));
}

Word WordAt(const Battle& battle, const Event& event, const FighterLook& look) {
  const auto attack = [&]() -> const AttackData& { return DataOf(battle, event.Side).Attacks[std::size_t(event.Id)]; };
  switch (event.What) {
    case Event::AttackStarts:
      if (IsDecided(battle)) return {};  // nobody sees it
      if (attack().Type == AttackType::SkillAttack) return {VoiceType::BATTLE_ATTACK_SKILL, look.SkillAttackId};
      if (attack().Type == AttackType::BurstAttack) return {};  // calls its name with the last blow
      return {ShoutOf(look.Attacks[std::size_t(event.Id)].Voice)};
    case Event::Struck:
      return {event.IsLast ? VoiceType::None : VoiceType::BATTLE_HIT_1};
    case Event::MotionStarts: {
      const bool stands = HpOf(battle, event.Side) > 0;
      return {Motion(event.Id) == Motion::Fall && stands ? VoiceType::BATTLE_HIT_2 : VoiceType::None};
    }
    case Event::Concludes:
      return {battle.Results[0] == BattleResultStatus::Win ? VoiceType::BATTLE_WIN : VoiceType::BATTLE_LOSE};
    default:
      return {};
  }
}

// True at the last blow of an overdrive. It may hit nothing, because an earlier blow has felled the opponent.
bool IsAtLastBlow(const Battle& battle) {
  if (battle.Invoker < 0 || battle.CutIn > 0) return false;
  const Fighter& who = battle.Fighters[std::size_t(battle.Invoker)];
  return who.Attack >= 0 &&
         who.NextCue == int(DataOf(battle, battle.Invoker).Attacks[std::size_t(who.Attack)].Cues.size());
}

}  // namespace

std::vector<std::string> SoundsOf(const BattleLooks& looks) {
  std::vector<std::string> sheets = looks.Music;
  for (const auto& team : looks.Teams) {
    for (const FighterLook& look : team) {
      sheets.push_back(Format("Voice_{0}_0", look.Who.CharacterId));
      sheets.push_back(Format("Voice_{0}_{1}", look.Who.CharacterId, look.Who.VoicePattern));
      for (const int attack : {look.SkillAttackId, look.BurstAttackId}) sheets.push_back(Format("Voice_{0}", attack));
      sheets.push_back(Format("SE_{0}", look.BurstAttackId));
    }
  }
  std::ranges::sort(sheets);
  sheets.erase(std::ranges::unique(sheets).begin(), sheets.end());
  return sheets;
}

void BattleVoices::AfterStep(const Battle& battle, const BattleLooks& looks) {
  std::array<Word, 2> words;  // by side; the last event of a step counts
  // The player's new fighter speaks shortly before its first fight begins.
  const auto hasEntered = [](const Event& event) { return event.What == Event::Entered && event.Side == 0; };
  _isNew = battle.State == BattleState::Start && (_isNew || std::ranges::any_of(battle.Events, hasEntered));
  if (battle.Wait <= CallSteps && std::exchange(_isNew, false)) words[0] = {VoiceType::BATTLE_START};
  const bool isOver = battle.State == BattleState::Conclusion || battle.State == BattleState::End;
  for (const Event& event : battle.Events) {
    if (isOver && event.What != Event::Concludes) continue;  // only the player's fighter speaks at the end
    const Word word = WordAt(battle, event, looks.Of(battle, event.Side));
    if (word.Type != VoiceType::None) words[std::size_t(event.Side)] = word;
  }
  const bool isAtLastBlow = IsAtLastBlow(battle);
  if (isAtLastBlow && !_isAtLastBlow)
    words[std::size_t(battle.Invoker)] = {VoiceType::BATTLE_ATTACK_SKILL,
                                          looks.Of(battle, battle.Invoker).BurstAttackId};
  _isAtLastBlow = isAtLastBlow;
  for (const int side : {0, 1}) {
    const Word& word = words[std::size_t(side)];
    if (word.Type != VoiceType::None) Say(side, word.Type, looks.Of(battle, side), word.AttackId);
  }
}

void BattleVoices::Say(int side, VoiceType type, const FighterLook& look, int attackId) {
  auto& voices = App::Get<SoundDevice>().Voices;
  auto& [playback, says] = _mouths[std::size_t(side)];
  // A cry goes on through several blows.
  if (type == VoiceType::BATTLE_HIT_1 && says == type && voices.IsPlaying(playback)) return;
  auto& sound = App::Get<SoundManager>();
  const int next = attackId > 0 ? sound.PlayBattleVoice(type, attackId)
                                : sound.PlayVoiceImmediately(type, look.Who.CharacterId, look.Who.VoicePattern);
  if (next == 0) return;
  voices.Stop(playback);
  playback = next;
  says = type;
}
