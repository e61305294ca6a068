// The player's teams, a page each. The first and the last one lie beside each other.
#pragma once
#include "engine/ui/list.h"
#include "game/core/handover.h"
#include "game/deck/deck_manager.h"
#include "game/deck/show/formation_character_view.h"
#include "game/gui/scene_view.h"
#include "game/player/user_manager.h"

class TeamPagesView : public BaseSceneView {
 protected:
  PARTS(List, pages)
  PARTS(Text, deckNameLabel)
  PARTS(OrbelButton, displaySwitchButton)
  PARTS(Button, arrowLButton, arrowRButton)

  void MakePages();
  virtual void ShowPage(DeckView& page, int deckId) = 0;
  virtual void ShowTeam() = 0;            // what is told of the team in view beside its page
  virtual void Arrived() { ShowTeam(); }  // another team is in view, or the screen is

  void FirstShown() override { Run(OpenPage()); }
  void Shown() override { Run(OpenPage()); }
  void ShowRecord() override;
  void KeepPage() const { DeckIndex.Set(std::max(_page, 0)); }  // for the next screen
  UserDeckModel& Deck() const;                                  // the team in view
  bool ShowsLinks() const { return _showsLinks; }

  static DeckManager& Decks() { return App::Get<DeckManager>(); }
  static const UserModel& User() { return App::Get<UserManager>().GetUser(); }
  static int UnlockedLinks();

  int _page = -1;  // none yet

 private:
  Task<> OpenPage();
  void TurnTo(int page);
  void Turned();
  bool _showsLinks = false;
};
