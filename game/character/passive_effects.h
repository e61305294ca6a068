// The cards of a formation change each other: by their skills, by tag skills that enough of them carry, by items taken
// along, and by the quest or the event.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/character/team_place.h"
#include "game/enums/misc_enums.h"
#include "game/player/user_item_model.h"

// One effect, as it is recorded with the card that gives it, or with the one that gets it when no card does.
struct AffectedPassiveEffect {
  enum class Source { Ability = 1, QuestEffect = 2, TagSkill = 3, BattleItem = 4, PvpEventEffect = 8 };
  const UserCharacterModel* Base = nullptr;  // the giver
  Source PassiveType = {};
  CharacterEnums::AbilityType AbilityType = CharacterEnums::AbilityType::Buff;
  std::vector<CharacterEnums::Parameter> Parameters = {};
  int Value = 0;  // thousandths, or an amount
  std::optional<UserAbilityModel> Ability = std::nullopt;
  const TagModel* Tag = nullptr;
  int TargetGroupId = -1;  // of the cards that a quest or an event favours
};

struct UpdatedCharacterStatusContext {
  const UserCharacterModel* Character = nullptr;
  CharacterStatusContext Before, After;
  std::vector<AffectedPassiveEffect> AffectedPassiveEffects = {};
};

struct Formation {
  std::vector<TeamPlace> Characters;
  std::vector<const UserItemModel*> Items = {};                // taken along to a quest
  MiscEnums::LeagueType League = MiscEnums::LeagueType::None;  // none: a quest
  int QuestEpisodeId = -1;
  bool IsOutGame = false;  // only what counts while the player still chooses
};
std::vector<UpdatedCharacterStatusContext> ComputePassiveEffects(const Formation& formation);
std::vector<CharacterEnums::Parameter> ParametersIn(int groupId);  // what a skill changes

// The bonus of a quest or an event, and the cards that get it: 灯籠町の攻撃力を20%アップ.
std::string BonusText(int targetGroupId, CharacterEnums::Parameter parameter, int value);

// A row of the list of effects.
struct PassiveEffectDescription {
  std::string ObjectCd;                                // of the card that gives it; none: the quest or the event does
  std::shared_ptr<UserCharacterModel> Card = nullptr;  // a copy, since it may be another player's
  int GenericId = 0;
  std::string Heading, Name, Description;
  AffectedPassiveEffect::Source PassiveType = {};
};
std::vector<PassiveEffectDescription> DescribePassiveEffects(
    const std::vector<UpdatedCharacterStatusContext>& contexts);
