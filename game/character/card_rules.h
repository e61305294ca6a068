// Rules about cards that several screens share: whom a quest or a league admits, how it is said, what raising skills
// costs and brings, what a linked card adds.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "game/character/user_character_model.h"
#include "game/master/group_rows.h"
#include "game/master/misc_enums.h"
#include "game/master/quest_enums.h"

// What a target group asks for, and the cards that it covers.
struct TargetGroupContext {
  enum class Kind { Mix, Card, Character, Series, Attribute, Attitude };
  const TargetGroupModel* Group = &BlankRow<TargetGroupModel>();
  Kind Type = Kind::Mix;
  bool IsCharacterGroupIncluded = false;
  std::vector<const CharacterCardModel*> Cards = {};  // none: everybody
};
TargetGroupContext DefineTargetGroupContextsBy(int targetGroupId);
TargetGroupContext DefineTargetGroupContextsBy(MiscEnums::LeagueType league);

bool IsCharacterLimitedUseUnderQuestCondition(const UserCharacterModel& character, int episodeId);
bool IsCharacterBannedUnder(const UserCharacterModel& character, int episodeId);
bool IsCharacterBannedUnder(const UserCharacterModel& character, MiscEnums::LeagueType league);

// The advice on the formation screen, in colours, and the text in the details of an episode.
std::string DefineLimitedCharacterTextInShort(int requiredCount, const TargetGroupContext& context);
std::string DefineEpisodeDetailCharacterText(QuestEnums::FormationCapacity capacity, const TargetGroupContext& context,
                                             bool isBanned);

using CardList = std::span<const UserCharacterModel* const>;

// Raising skills with other cards.
int DefineCostPerFortifyCharacters(CardList materials);
std::string DefineCostPerFortify(CardList materials);          // "×1200"
int CostPerFortify(CharacterEnums::Rarity rarity, int count);  // with that many items
std::string DefineCostPerFortify(CharacterEnums::Rarity rarity, int count);
inline constexpr std::size_t MostFortifyMaterials = 10;
std::string ComputeSkillPercentageBy(const UserCharacterModel& base, const UserCharacterModel& material);  // per cent
int ComputeExpectedSkillLevelUpBy(const UserCharacterModel& base, CardList materials);
void SetSkillFortifyOverrideCondition(std::span<const std::shared_ptr<UserCharacterModel>> cards);
// Those whose limit-break clears the base card would take over come first.
std::pair<std::vector<const UserCharacterModel*>, std::vector<const UserCharacterModel*>>
PartitionLimitBreakOverridenCondition(const UserCharacterModel& base, CardList materials);

// What a linked card adds: in per cent, empty when it cannot be linked or adds nothing special.
std::string ComputeLinkUpPercentageBy(const UserCharacterModel& base, const UserCharacterModel& candidate);
int ComputeLinkCharacterTotalPower(const UserCharacterModel& base, const UserCharacterModel& candidate,
                                   bool isBonusOnly);

// Cards that raise the base card's skills: all that would do, or those that fit best.
std::vector<const UserCharacterModel*> FilterSkillFortifyCharacters(const UserCharacterModel& base, CardList cards,
                                                                    bool isRecommended, CardList leaders = {});
bool CanIBadgeForSkillFortify(const UserCharacterModel& card, CardList cards);
std::vector<const CharacterCardModel*> FindCharacterCardModelsFrom(int tagId);  // released cards that carry the tag
