// The cards whose limit can still be broken. A tap leads to the sheets of a card.
#pragma once
#include "engine/ui/list.h"
#include "game/character/show/filter_sort.h"
#include "game/gui/scene_view.h"
#include "game/guild/show/guild_offers.h"
#include "game/icons/masked_character_icon.h"

// Somebody's opponent, in a row of them.
class GuildOfferIcon : public EnemyIcon {
  void Created() override { Set("size", "112 112"); }
};

class LimitBreakQuestView : public BaseSceneView {
  PARTS(List, characters, enemies)
  PARTS(Node, enemyParent)  // whom the guild's members cannot beat alone
  PARTS(Text, empty, noEnemies)
  PARTS(FilterSort, filterSort)

 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override {}  // it comes filled
  void Shown() override;
  void ShowRecord() override;

 private:
  Task<> UpdateView(Caller by = Caller::Player);
  void ShowOffers(const std::vector<GuildOfferModel>& offers);
  void ShowCards(UserCharacters cards, Reader from);
  Task<> OpenSheets(UserCharacterPtr card);
  UserCharacters _cards;
  std::size_t _cardsAsked = 0;  // how many the player had when the server was asked
  int _hour = 0;                // of the last answer
  TaskSlot _looking;
};
