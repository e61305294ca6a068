// The sheets of a card: nine opponents each. Beating all of them breaks the card's limit.
#pragma once
#include "engine/ui/toggle.h"
#include "game/gui/fighter_view.h"
#include "game/icons/character_card.h"

class LimitBreakEnemy : public Node {
  PARTS(Image, attribute)
  PARTS(Text, level, difficulty, lockedText)
  PARTS(Node, lock, guildMark, noContinue, current)
  PARTS(Many<Image>, lamps)

 public:
  PARTS(Button, area)
  void Fill(const UserCharacterModel& card, int sheet, int panel, bool isNext);
};

class LimitBreakView : public Node {
  PARTS(SheetTabs, tab)
  PARTS(Many<LimitBreakEnemy>, enemies)
  PARTS(Many<Image>, lamps)
  PARTS(Text, panelText, restText, countText, breakText)
  PARTS(Node, panelLock, complete, breakable)
  PARTS(Image, panelSign)
  PARTS(OrbelButton, breakButton)

 public:
  void UpdateView(UserCharacterPtr card);

 protected:
  void Created() override;

 private:
  void ViewControl();
  Task<> Break();
  Task<> OpenEnemy(int panel);
  UserCharacterPtr _card;
  int _sheet = 1, _capable = 0;  // in view; the one to be cleared next
};

// Below the card: how often its limit was broken, and what the next time brings.
class LimitBreakStatusView : public Node {
  PARTS(LimitBreakStarsControl, stars)
  PARTS(Text, count, maxLevel, nextMaxLevel, gain)
  PARTS(Node, next)

 public:
  void SetCharacter(const UserCharacterModel& card);
};
