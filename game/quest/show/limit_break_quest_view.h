// Lists the cards with panels left on their limit-break sheets. A tap opens a card's sheets.
#pragma once
#include "engine/ui/list.h"
#include "game/character/show/filter_sort.h"
#include "game/gui/scene_view.h"
#include "game/guild/show/guild_offers.h"
#include "game/icons/masked_character_icon.h"

// An opponent for which a guild member asks for help.
class GuildOfferIcon : public EnemyIcon {
  void Created() override { Set("size", "112 112"); }
};

class LimitBreakQuestView : public BaseSceneView {
  PARTS(List, characters, enemies)
  PARTS(Node, enemyParent)  // the requests for help
  PARTS(Text, empty, noEnemies)
  PARTS(FilterSort, filterSort)

 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override {}  // Initialize has filled it
  void Shown() override;
  void ShowRecord() override;

 private:
  Task<> UpdateView(Caller by = Caller::Player);
  void ShowOffers(const std::vector<GuildOfferModel>& offers);
  void ShowCards(UserCharacters cards, Reader from);
  Task<> OpenSheets(UserCharacterPtr card);
  UserCharacters _cards;
  std::size_t _cardsAsked = 0;  // the number of the player's cards at the last request
  int _hour = 0;                // the hour of the last answer
  TaskSlot _looking;
};
