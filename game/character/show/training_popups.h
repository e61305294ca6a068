// An area in detail, the question before a training starts, and the price of ending it early.
#pragma once
#include "game/character/training_manager.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"
#include "game/icons/item_icon.h"

class CharacterTrainingDetailPopup : public PopupWindowBase {
  PARTS(Text, location, waitingTime, ticketText, moneyText, expText, questText)
  PARTS(ItemIcon, ticketIcon)
  PARTS(Node, ticketRow, moneyRow, questRow)

 public:
  void Fill(const TrainingModel* place);
};

// Below the list of cards while one is chosen for a training: the card's level before and after.
class TrainingFooter : public RecordView {
  PARTS(CharacterIcon, icon)
  PARTS(Text, characterName, preLevel, nextLevel, advice)
  PARTS(Node, chosen)

 public:
  PARTS(OrbelButton, startButton)
  void UpdateView(std::string characterCd, const TrainingModel* place);  // empty: none is chosen

 protected:
  void ShowRecord() override;

 private:
  std::string _characterCd;
  const TrainingModel* _place = nullptr;
};

class CharacterTrainingConfirmPopup : public PopupWindowBase {
  PARTS(CharacterIcon, icon)
  PARTS(Text, message, preLevel, nextLevel, ticketConsume, ticketHave, moneyConsume, moneyHave)
  PARTS(ItemIcon, ticketIcon)
  PARTS(Node, ticketRow, moneyRow)
  PARTS(OrbelButton, decisionButton)

 public:
  using Answer = bool;
  void Fill(UserCharacterPtr card, const TrainingModel* place);
};

// Answers with the item that pays.
class CharacterTrainingSkipPopup : public PopupWindowBase {
  PARTS(Text, skipCount, gemCost, gemHave, ticketCost, ticketHave, expireText)
  PARTS(ItemIcon, gemIcon, ticketIcon)
  PARTS(Node, expireRow)
  PARTS(OrbelButton, gemButton, ticketButton)

 public:
  using Answer = int;
  void Fill(const TrainingModel* place, std::string completeDate);

 protected:
  void ShowRecord() override;  // the price falls with time, and a new day brings new skips

 private:
  const TrainingModel* _place = nullptr;
  std::string _completeDate;
};

// The level that the card would reach, with the campaigns of the day.
int LevelAfterTraining(const UserCharacterModel& card, const TrainingModel& place);
// "灯籠町の夜1話\nクリアで解放"; empty for a place that is always open.
std::string UnlockConditionOf(const TrainingModel& place);
