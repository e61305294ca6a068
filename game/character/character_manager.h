// The calls to the server that change cards. The cards themselves are part of the player's record.
#pragma once
#include "engine/base/signal.h"
#include "game/character/user_skill_fortify_model.h"
#include "game/core/feature_manager.h"

class CharacterManager : public FeatureManager {
 public:
  Signal<const std::vector<std::string>&> OnCharacterDeleted;

  // These return false or nothing after a failure, when the player has closed its dialog.
  Task<bool> ChangeFavoriteCharacterBy(std::string characterCd);
  Task<bool> ChangeCharacterProtected(std::string characterCd);
  Task<bool> LimitBreakPanelCompleted(std::string characterCd, int sheet);
  Task<std::optional<UserSkillFortifyModel>> SkillFortifiedByCharacter(std::string characterCd,
                                                                       std::vector<std::string> materials);
  Task<std::optional<UserSkillFortifyModel>> SkillFortifiedByItem(std::string characterCd, int itemId, int count);
  Task<bool> RequestCharacterSell(std::vector<std::string> characterCds);

  Task<bool> LoadUserDataOnDemand();  // loads all cards anew
  Task<> Refresh();                   // the same, without a dialog after a failure
  Task<> LoadUserData(Caller by) override;
};

// "スキルレベルがLv3アップしました。", and whether a bonus was opened.
std::string CompleteMessage(const UserSkillFortifyModel& result);
