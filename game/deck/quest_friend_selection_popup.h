// Friends and guests who would lend a fighter for a quest.
#pragma once
#include "engine/ui/list.h"
#include "game/character/character_icon.h"
#include "game/gui/popup_manager.h"
#include "game/social/friend_models.h"

class QuestFriendItem : public Node {
 public:
  PARTS(OrbelButton, button)
  PARTS(CharacterIcon, icon)
  PARTS(Text, playerName, lastLogin, cardName, totalPower)
  PARTS(Node, friendTab, guestTab, mask)
};

class QuestFriendSelectionPopup : public PopupWindowBase {
  PARTS(OrbelButton, sortButton, orderButton)
  PARTS(List, list)
  PARTS(Text, message)

 public:
  using Answer = QuestFriendModel;
  using CannotFight = std::function<bool(const UserCharacterModel& card)>;
  void Fill(std::vector<QuestFriendModel> friends, CannotFight cannotFight);

 private:
  void SetSort(int sort);
  std::vector<QuestFriendModel> _friends;
  CannotFight _cannotFight;
};
