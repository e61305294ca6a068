#include "game/character/show/character_detail_panels.h"

#include <algorithm>

#include "game/art/palette.h"
#include "game/character/show/skill_fortify_popups.h"
#include "game/core/display_texts.h"
#include "game/core/enum_texts.h"
#include "game/gui/dialogs.h"
#include "game/master/picture_addresses.h"
#include "game/master/rarity.h"
#include "game/player/library_collection_manager.h"

namespace {

using Skill = CharacterDetailSkillView::Skill;

constexpr Color ActiveTone = Color::Hex(0xEE4A34), PassiveTone = Color::Hex(0x2C8FE0),
                OverdriveTone = Color::Hex(0xC77A12);
constexpr Color MonsterTone = Color::Hex(0x2F7A5A), SpiritTone = Color::Hex(0x4A68D0),
                AttitudeTone = Color::Hex(0x5A35A8);

struct SpeedGrade {
  int From;
  std::string_view Name;
};
constexpr SpeedGrade SpeedGrades[] = {{500, "S"}, {300, "A"}, {150, "B"}};
std::string GetSpeedText(int speed) {
  const auto grade = std::ranges::find_if(SpeedGrades, [&](const SpeedGrade& one) { return speed >= one.From; });
  return std::string(grade == std::end(SpeedGrades) ? "C" : grade->Name);
}

std::string EffectOf(const UserAttackModel& attack) { return attack.AddSkillMaster ? attack.Description() : ""; }

}  // namespace

std::string NextLevelText(const UserCharacterModel& card, std::string_view until) {
  const int gained = card.GetCurrentLevelExp(), needed = card.GetNextLevelExp();
  if (gained < 0 || needed < 1) return "-/-";
  if (!card.IsLevelMax()) return Format("{0}{1}", until, ToCurrencyString(needed - gained));
  const bool waits = gained > 0 && card.Level < card.MaxLevel();
  return waits ? Format("Lv上限　突破待ち{0}", ToCurrencyString(gained)) : "Lv上限";
}

float ShareOfLevel(const UserCharacterModel& card) {
  const int gained = card.GetCurrentLevelExp(), needed = card.GetNextLevelExp();
  return gained < 0 || needed < 1 || card.IsLevelMax() ? 1 : float(gained) / float(needed);
}

std::optional<Skill> ActiveSkillOf(const UserCharacterModel& card) {
  const auto attack = card.SpecialAttack();
  if (!attack) return std::nullopt;
  const int seconds = card.CharacterCardMaster().SpecialAttackRecastTime;
  return Skill{.Kind = "アクティブ",
               .Tone = ActiveTone,
               .Name = attack->Name(),
               .Description = card.TransformSpecialAttackDescription(),
               .Level = attack->Level,
               .Note = seconds > 0 ? Format("リキャスト {0}秒", seconds) : "",
               .Effect = EffectOf(*attack),
               .Range = attack->Range()};
}

std::optional<Skill> OverdriveOf(const UserCharacterModel& card) {
  const auto attack = card.OverdriveAttack();
  if (!attack) return std::nullopt;
  return Skill{.Kind = "必殺技",
               .Tone = OverdriveTone,
               .Name = attack->Name(),
               .Description = card.OverdriveDescription(),
               .Level = attack->Level,
               .Effect = EffectOf(*attack),
               .Range = attack->Range()};
}

std::optional<Skill> PassiveSkillOf(const UserCharacterModel& card, int number) {
  const std::optional<UserAbilityModel> ability = number == 1   ? card.Ability1()
                                                  : number == 2 ? card.Ability2()
                                                                : card.Ability3();
  if (!ability || ability->AbilityId < 1) return std::nullopt;
  return Skill{"パッシブ", PassiveTone, ability->Name(), ability->Description(), ability->Level};
}

std::optional<Skill> RaisedSkillOf(const UserCharacterModel& card, int number) {
  if (number == 1 || number == 2) return PassiveSkillOf(card, number);
  const bool isFirst = number == 0;
  return bool(card.SpecialAttack()) != isFirst ? PassiveSkillOf(card, 3) : isFirst ? ActiveSkillOf(card) : std::nullopt;
}

void CharacterDetailSkillView::SetSkill(const std::optional<Skill>& skill) {
  Show(skill.has_value());
  if (!skill) return;
  mark.Tint(skill->Tone);
  kindBack.Tint(skill->Tone);
  kind.Set(std::string(skill->Kind));
  skillName.Set(skill->Name);
  skillLevel.Set(Markup("<size=70%>Lv.</size> {0}<size=70%> / {1}</size>", skill->Level, MaxSkillLevel));
  attackRange.Show(!skill->Range.empty());
  attackRange.Set(Format("攻撃範囲: {0}", skill->Range));
  description.Set(skill->Description);
  description.Set("size", skill->Note.empty() ? "690 26" : "556 26");
  note.Set(skill->Note);
  effect.Set(skill->Effect);
  Set("size", skill->Effect.empty() ? "736 70" : "736 96");
}

void CharacterDetailStatusPanel::SetStatus(const UserCharacterModel& card) {
  const CharacterSeriesAppearanceModel& look = card.CharacterSeriesAppearanceMaster();
  const bool isSpirit = card.Race() == CharacterEnums::Race::Spirits;
  attributeIcon.Load(AttributeAddress(look.Attribute));
  nickName.Set(Format("【{0}】", look.NickName));
  characterName.Set(look.CardName);
  attributeBack.Tint(ToneOf(int(look.Attribute)).Main);
  attributeName.Set(Format("{0}属性", ToAttributeString(look.Attribute)));
  const std::string_view attitude = ToAttitudeString(look.Attitude);
  attitudeBack.Tint(AttitudeTone);
  attitudeBack.Show(!attitude.empty());
  attitudeName.Set(std::string(attitude));
  raceBack.Tint(isSpirit ? SpiritTone : MonsterTone);
  raceName.Set(isSpirit ? "霊" : "妖");
  support.Show(look.Style == CharacterEnums::Style::Support);
  seriesName.Set(SeriesMap.OrFirst(card.CharacterSeriesMaster().SeriesId).SeriesName);

  level.Set(std::to_string(card.Level));
  maxLevel.Set(Format("/ {0}", card.MaxLevel()));
  exp.Set(NextLevelText(card, "次のLvまで "));
  expGauge.SetValue(ShareOfLevel(card));

  const CardStats stats = card.ViewDeckStats();
  const CharacterCardModel& most = card.CharacterCardMaster();
  totalPower.Set(ToCurrencyString(card.GetViewDeckTotalPower()));
  hp.Set(ToCurrencyString(stats.Hp));
  atk.Set(ToCurrencyString(stats.Atk));
  def.Set(ToCurrencyString(stats.Def));
  spd.Set(GetSpeedText(look.Speed));
  hpGauge.SetValue(float(stats.Hp), float(std::max(most.MaxHp, stats.Hp)));
  atkGauge.SetValue(float(stats.Atk), float(std::max(most.MaxAtk, stats.Atk)));
  defGauge.SetValue(float(stats.Def), float(std::max(most.MaxDef, stats.Def)));
  spdGauge.SetValue(float(std::min(look.Speed, SpeedGrades[0].From)), float(SpeedGrades[0].From));

  auto active = ActiveSkillOf(card);
  if (active) active->Effect.clear();  // there is room for it on the next sheet
  firstSkill.SetSkill(active ? active : PassiveSkillOf(card, 1));
  secondSkill.SetSkill(PassiveSkillOf(card, active ? 1 : 2));
  limitBreakStars.SetStars(card.LimitBreak, FactsOf(card.Rarity()).Sheets);
  const auto known = DefineUserOwnedUniqueTagSkillIds(App::Get<LibraryCollectionManager>().Library);
  const auto& carried = card.TagModels();
  for (std::size_t i = 0; i < tags.size(); ++i) {
    const TagModel* tag = i < carried.size() ? carried[i] : nullptr;
    tags[i].Show(tag != nullptr);
    if (!tag) continue;
    const bool isKnown = known.contains(tag->TagId);
    tags[i].SetText(isKnown ? tag->TagName : "????");
    tags[i].Enable(isKnown);
    tags[i].OnClick([tag] { return Tell(tag->TagName, tag->TagDescription); });
  }
}

void CharacterDetailSkillPanel::SetSkill(UserCharacterPtr card) {
  totalLevel.Set(Markup("スキルレベル合計  <b>{0}</b> / {1}", card->TotalSkillLevel(), card->TotalSkillMaxLevel()));
  activeSkill.SetSkill(ActiveSkillOf(*card));
  passiveSkill1.SetSkill(PassiveSkillOf(*card, 1));
  passiveSkill2.SetSkill(PassiveSkillOf(*card, 2));
  passiveSkill3.SetSkill(PassiveSkillOf(*card, 3));
  nothingActiveSkill.Show(!card->SpecialAttack() && !PassiveSkillOf(*card, 3));
  skillBonusButton.OnClick([card] { return Open<SkillBonusPopup>(card); });
}

void CharacterDetailOverdrivePanel::SetOverdrive(const UserCharacterModel& card) {
  const auto skill = OverdriveOf(card);
  overdriveSkill.SetSkill(skill);
  nothingText.Show(!skill);
}
