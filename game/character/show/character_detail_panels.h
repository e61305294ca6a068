// What the detail screen tells of a card, a sheet each.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/list.h"
#include "game/icons/character_card.h"

// The experience that is missing for the next level. At the level cap: a note, with the experience that counts once the
// limit is broken.
std::string NextLevelText(const UserCharacterModel& card, std::string_view until);
float ShareOfLevel(const UserCharacterModel& card);  // the part that is done, from 0 to 1; 1 at the cap

class CharacterDetailSkillView : public Node {
  PARTS(Image, mark, kindBack)
  PARTS(Text, kind, skillName, skillLevel, attackRange, description, effect, note)

 public:
  struct Skill {
    std::string_view Kind;
    Color Tone;
    std::string Name, Description;
    int Level;
    std::string Note = {};    // seconds until it is ready again
    std::string Effect = {};  // its additional effect
    std::string Range = {};   // how far it reaches
  };
  void SetSkill(const std::optional<Skill>& skill);  // none: it is hidden
};

std::optional<CharacterDetailSkillView::Skill> ActiveSkillOf(const UserCharacterModel& card);
std::optional<CharacterDetailSkillView::Skill> OverdriveOf(const UserCharacterModel& card);
std::optional<CharacterDetailSkillView::Skill> PassiveSkillOf(const UserCharacterModel& card, int number);  // from 1
// Those that can be raised, from 0: the active skill, or the third passive one of a supporter; then the first and the
// second passive skill, and the third one of a card that has an active skill, too.
std::optional<CharacterDetailSkillView::Skill> RaisedSkillOf(const UserCharacterModel& card, int number);

// The name of a tag skill; a tap explains it.
class TagButton : public OrbelButton {};

class CharacterDetailStatusPanel : public Node {
  PARTS(Image, attributeIcon, attributeBack, attitudeBack, raceBack)
  PARTS(Text, nickName, characterName, attributeName, attitudeName, raceName, seriesName)
  PARTS(Text, level, maxLevel, exp, totalPower, hp, atk, def, spd)
  PARTS(Gauge, expGauge, hpGauge, atkGauge, defGauge, spdGauge)
  PARTS(CharacterDetailSkillView, firstSkill, secondSkill)
  PARTS(LimitBreakStarsControl, limitBreakStars)
  PARTS(Node, support)
  PARTS(Many<TagButton>, tags)

 public:
  void SetStatus(const UserCharacterModel& card);
};

class CharacterDetailSkillPanel : public Node {
  PARTS(Text, totalLevel, nothingActiveSkill)
  PARTS(OrbelButton, skillBonusButton)
  PARTS(CharacterDetailSkillView, activeSkill, passiveSkill1, passiveSkill2, passiveSkill3)

 public:
  void SetSkill(UserCharacterPtr card);
};

class CharacterDetailOverdrivePanel : public Node {
  PARTS(CharacterDetailSkillView, overdriveSkill)
  PARTS(Text, nothingText)

 public:
  void SetOverdrive(const UserCharacterModel& card);
};
