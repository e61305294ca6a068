// One opponent of a card's sheet, before the fight.
#pragma once
#include "game/gui/fighter_view.h"
#include "game/gui/popup_manager.h"
#include "game/icons/masked_character_icon.h"
#include "game/quest/show/episode_detail_popup.h"

class LimitBreakDetailPopup : public PopupWindowBase {
  PARTS(Text, name, level, difficulty, words, wins, rest)
  PARTS(Image, stage, attribute)
  PARTS(FighterView, doll)
  PARTS(CharacterIcon, card)
  PARTS(Many<Image>, lamps)
  PARTS(EpisodeQuestInfo, conditions)
  PARTS(Text, warning)
  PARTS(OrbelButton, guildRequestButton, challengeButton)

 public:
  using Answer = bool;  // true: the player takes up the challenge
  // `isForMate`: the card is another player's, so the guild cannot be asked for help.
  void Fill(UserCharacterPtr target, int sheet, int panel, bool isForMate = false);

 protected:
  void Created() override;
  void ShowRecord() override;

 private:
  void ShowRequest();
  Task<> AskGuild(UserCharacterPtr target, int sheet, int panel);
  UserCharacterPtr _target;
  const LimitBreakModel* _panel = nullptr;
  bool _isForMate = false, _canAsk = false;
};
