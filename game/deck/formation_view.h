// Before a quest: the player pages through the teams, chooses who fights and in which order, and what to take along.
#pragma once
#include "engine/ui/list.h"
#include "game/core/handover.h"
#include "game/deck/deck_manager.h"
#include "game/deck/formation_character_view.h"
#include "game/deck/formation_selection.h"
#include "game/gui/bar_button.h"
#include "game/gui/scene_view.h"
#include "game/rewards/item_icon.h"

class FormationView : public BaseSceneView {
  PARTS(List, pages)
  PARTS(Text, deckNameLabel, adviceUpper, adviceBelow, credit)
  PARTS(Node, noItems, creditParent)
  PARTS(Many<ItemIcon>, items)
  PARTS(OrbelButton, itemButton, conditionButton, passiveButton, displaySwitchButton, deckButton, rewardButton,
        sortieButton)
  PARTS(Button, arrowLButton, arrowRButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override;

 protected:
  void FirstShown() override { Run(OpenPage()); }
  void Shown() override { Run(OpenPage()); }
  void Hidden() override { _selection.Clear(); }  // a card may go while other screens lie over this one

 private:
  Task<> OpenPage();
  void TurnTo(int page, float seconds);
  void Turned();
  void ShowPage(DeckView& page, int deckId);
  void ShowChoice();
  Task<> Tap(std::string characterCd);
  Task<> ChooseItems();
  Task<> Sortie();
  Task<> ShowReachRewards();
  Formation Chosen(bool isOutGame) const;
  UserDeckPtr Deck() const;

  FormationContext _for;
  std::optional<LimitBreakContext> _limitBreak;  // the card that the battle is for
  FormationSelection _selection;
  std::vector<std::shared_ptr<UserItemModel>> _items;
  int _page = -1;
  bool _showsLinks = false, _isStory = false;  // _isStory: without a fight
};
