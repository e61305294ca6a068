// The player's collection, and its bonuses.
#pragma once
#include "engine/base/signal.h"
#include "game/card/card_values.h"
#include "game/core/feature_manager.h"
#include "game/player/library_rules.h"

class LibraryCollectionManager : public FeatureManager {
 public:
  LibraryCollectionManager();

  UserLibraryModel Library;
  Value<bool> ShouldBadge;  // it has entries that the player has not seen

  // The bonus for every card of the player. All cards share this object, which changes with the collection.
  std::shared_ptr<const SecretBonus> SecretCardBonus() const { return _secret; }

  Task<bool> LoadUserDataOnDemand();  // loads the collection again
  // Call it when the player has seen a part of the collection. Its marks stay until the collection is opened again.
  Task<bool> ReadUnread(LibraryEnums::Type type);
  Task<bool> UpdateAchievementId(int achievementId);  // the title that the player wears
  // Adds the new entries of a battle, until the server sends the whole collection.
  void OnBattleEnd(const std::vector<int>& addedTagSkillIds, int secretCardId, int questEpisodeId);

  Task<> TellNewTitles();  // shows the titles that the player has earned since the last call

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override;

 private:
  void TakeOver(UserLibraryModel library);
  void SumUp();
  const std::shared_ptr<SecretBonus> _secret = std::make_shared<SecretBonus>();
  std::vector<int> _newTitles;
};
