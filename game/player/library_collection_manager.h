// The player's collection, and what it adds to the game.
#pragma once
#include "engine/base/signal.h"
#include "game/card/card_values.h"
#include "game/core/feature_manager.h"
#include "game/player/library_rules.h"

class LibraryCollectionManager : public FeatureManager {
 public:
  LibraryCollectionManager();

  UserLibraryModel Library;
  Value<bool> ShouldBadge;  // something in it has not been seen yet

  // What the collection adds to every card of the player. The cards share the object, which follows the collection.
  std::shared_ptr<const SecretBonus> SecretCardBonus() const { return _secret; }

  Task<bool> LoadUserDataOnDemand();  // what the server knows by now
  // The player has seen a part of it. Its marks stay until the collection is opened again.
  Task<bool> ReadUnread(LibraryEnums::Type type);
  Task<bool> UpdateAchievementId(int achievementId);  // the title that the player wears
  // What a battle has added, until the server tells of the whole collection.
  void OnBattleEnd(const std::vector<int>& addedTagSkillIds, int secretCardId, int questEpisodeId);

  Task<> TellNewTitles();  // those earned since it was last asked

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override;

 private:
  void TakeOver(UserLibraryModel library);
  void SumUp();
  const std::shared_ptr<SecretBonus> _secret = std::make_shared<SecretBonus>();
  std::vector<int> _newTitles;
};
