// Groups of cards that quests, leagues, campaigns and skills apply to: their members, the cards that a fight admits,
// and the texts that say so.
#pragma once
#include <string>
#include <vector>

#include "game/card/user_character_model.h"
#include "game/enums/misc_enums.h"
#include "game/enums/quest_enums.h"
#include "game/master/group_rows.h"

// What a target group asks for, and the cards that it covers.
struct TargetGroupContext {
  enum class Kind { Mix, Card, Character, Series, Attribute, Attitude };
  const TargetGroupModel* Group = &BlankRow<TargetGroupModel>();
  Kind Type = Kind::Mix;
  bool IsCharacterGroupIncluded = false;
  std::vector<const CharacterCardModel*> Cards = {};  // none: all cards
};
TargetGroupContext DefineTargetGroupContextsBy(int targetGroupId);
TargetGroupContext DefineTargetGroupContextsBy(MiscEnums::LeagueType league);
std::vector<const CharacterCardModel*> FindCharacterCardModelsFrom(int tagId);  // released cards that carry the tag

// Whether a card belongs to a group; every criterion of the group that is not -1 must hold.
bool IsCharacterTargetedBy(const UserCharacterModel& character, const TargetGroupModel& group);
// For one card and episode. For many cards, FormationSelection keeps the group.
bool IsCharacterLimitedUseUnderQuestCondition(const UserCharacterModel& character, int episodeId);
bool IsCharacterBannedUnder(const UserCharacterModel& character, int episodeId);
bool IsCharacterBannedUnder(const UserCharacterModel& character, MiscEnums::LeagueType league);

// The owners of an effect, as the start of a sentence: 灯籠町の. Empty: all cards.
std::string DefineOwnerText(const TargetGroupContext& context);
// The advice on the formation screen, in colours, and the text in the details of an episode.
std::string DefineLimitedCharacterTextInShort(int requiredCount, const TargetGroupContext& context);
std::string DefineEpisodeDetailCharacterText(QuestEnums::FormationCapacity capacity, const TargetGroupContext& context,
                                             bool isBanned);
