// The values of a card or an enemy that a battle is built from.
#pragma once
#include <array>
#include <string>

#include "game/battle/fight/fighter.h"
#include "game/card/character_status_context.h"
#include "game/card/user_skill_models.h"
#include "game/enums/ingame_enums.h"

struct EnemyModel;
struct UserCharacterModel;

struct CharacterParameters {
  struct Attack {
    AttackType Type;
    int Id, Level = MaxSkillLevel;
    AttackBuff Buff;
  };
  struct Ability {
    int Id, Level;
  };

  int CharacterId = 0, SeriesId = 0, AppearanceId = 0, CardId = 0;
  CharacterEnums::Rarity Rarity = {};
  CharacterEnums::Attribute Attribute = {};
  CharacterEnums::Attitude Attitude = {};
  std::string NickName, Name;
  int VoicePattern = 0, Level = 0;
  int Hp = 0, Atk = 0, Def = 0;
  int RecastSeconds = 0, BoostSeconds = 0, BoostScale = 1000, GutsReceiveDamage = 1000;  // scales in thousandths
  float GaugeInitial = 0;                                                                // a share of the gauge
  int Speed = 0;                                                                         // 0: as its weapon allows
  int GrowFactor = 1000, AILevelId = 1;
  IngameEnums::AIDelayType Delay = IngameEnums::AIDelayType::Normal;
  std::array<Attack, 7> Attacks;
  std::array<Ability, 2> Abilities;
};

CharacterParameters ParametersOf(const UserCharacterModel& card);  // by itself
CharacterParameters ParametersOf(const UserCharacterModel& card, const CharacterStatusContext& status);
CharacterParameters ParametersOf(const EnemyModel& enemy);
