// Friends and guests that lend a fighter for a quest.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"
#include "game/social/friend_models.h"

class QuestFriendItem : public Node {
 public:
  PARTS(OrbelButton, button)
  PARTS(CharacterIcon, icon)
  PARTS(Text, playerName, lastLogin, nickName, cardName, totalPower, hp, attack, defense)
  PARTS(Node, friendTab, guestTab, mask)
  PARTS(Node, mainInfo, valueInfo)  // one of them is shown
};

class QuestFriendSelectionPopup : public PopupWindowBase {
  PARTS(OrbelButton, displaySwitchButton, sortButton, orderButton)
  PARTS(List, list)
  PARTS(Text, message)

 public:
  using Answer = QuestFriendModel;
  using CannotFight = std::function<bool(const UserCharacterModel& card)>;
  void Fill(std::vector<QuestFriendModel> friends, CannotFight cannotFight);

 private:
  void SetSort(int sort);
  void ShowRow(QuestFriendItem& item, const QuestFriendModel& one);
  std::vector<QuestFriendModel> _friends;
  CannotFight _cannotFight;
  bool _showsValues = false;  // of the fighters, in place of their names
};
