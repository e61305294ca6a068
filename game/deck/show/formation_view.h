// Before a quest: the player chooses a team, the fighters and their order, a fighter of another player, and items.
#pragma once
#include "game/deck/formation_selection.h"
#include "game/deck/quest_formation.h"
#include "game/deck/show/team_pages_view.h"
#include "game/gui/bar_button.h"
#include "game/icons/item_icon.h"
#include "game/social/friend_models.h"

// The chosen fighter of another player.
class CompanionView : public CardValuesView {
  PARTS(Text, userName, turn)

 public:
  PARTS(CharacterIcon, icon)
  void Fill(const QuestFriendModel& player, int inTurn, const std::vector<UpdatedCharacterStatusContext>& effects,
            bool showsLinks);
};

class FormationView : public TeamPagesView {
  PARTS(Text, adviceUpper, adviceBelow, credit)
  PARTS(Node, noItems, creditParent)
  PARTS(Many<ItemIcon>, items)
  PARTS(CompanionView, companion)
  PARTS(Text, companionWarning)
  PARTS(OrbelButton, companionButton, itemButton, conditionButton, passiveButton, deckButton, rewardButton,
        sortieButton)
  PARTS(OrbelButton, companionPlace)  // the empty places, with a plus
  PARTS(Many<OrbelButton>, itemPlaces)

 public:
  Task<> Initialize() override;
  bool BackScene() override;

 protected:
  void ShowPage(DeckView& page, int deckId) override;
  void ShowTeam() override;
  void Arrived() override;
  void ShowRecord() override;
  void Hidden() override;

 private:
  void ClearChoice();
  bool ChooseAgain();
  void ChangeTeam();
  void ShowChoice();
  void ShowCredit();
  void ShowCompanion();
  Task<> TapCompanion();
  Task<> Tap(std::string characterCd);
  Task<> ChooseItems();
  Task<> Sortie();
  Formation Chosen(const Lineup& team, bool isOutGame) const;

  FormationContext _for;
  FormationSelection _selection;
  struct {
    int Team = -1;
    std::vector<std::string> Cards;
    std::optional<QuestFriendModel> Companion;
  } _left;  // the choice by hand while another screen is open
  std::vector<std::shared_ptr<UserItemModel>> _items;
  std::optional<QuestFriendModel> _companion;  // the player who lends a fighter
  bool _isByHand = false;                      // the choice is the player's own, not just the team's first ones
  bool _isStory = false;                       // without a fight
};
