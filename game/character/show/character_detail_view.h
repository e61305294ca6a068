// One card in full, and those beside it in the list that the player came from.
#pragma once
#include "engine/ui/flip_panel.h"
#include "game/character/show/character_detail_panels.h"
#include "game/gui/bar_button.h"
#include "game/gui/fighter_view.h"
#include "game/gui/scene_view.h"

class CharacterDetailView : public BaseSceneView {
  PARTS(FlipPanel, leaf)
  PARTS(CharacterCard, card)
  PARTS(FighterView, figure)
  PARTS(BarButton, prevButton, nextButton, cardReverseButton, voiceButton, lockButton, sdButton)
  PARTS(BarButton, trainingButton, strengthButton)
  PARTS(Tabs, tabs)
  PARTS(CharacterDetailStatusPanel, statusPanel)
  PARTS(CharacterDetailSkillPanel, skillPanel)
  PARTS(CharacterDetailOverdrivePanel, overdrivePanel)

 public:
  Task<> Initialize() override;

 protected:
  void ShowRecord() override;  // what the player has done with it meanwhile

 private:
  void SetCharacter(UserCharacterPtr character);
  void Turn(int by);
  void PlayVoice();
  void ShowFigure(bool on);
  Task<> Share();
  Task<> Strengthen();
  Task<> ToggleLock();

  UserCharacterPtr _userCharacter = std::make_shared<UserCharacterModel>();
  std::vector<UserCharacterPtr> _userCharacters;
  int _currentIndex = -1;
};
