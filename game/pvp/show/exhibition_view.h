// Exhibition matches: both sides have fixed cards, and nothing is won or lost. Against another player, by a room
// number, or against the computer.
#pragma once
#include "game/gui/scene_view.h"
#include "game/pvp/show/exhibition_enemy_select_view.h"
#include "game/pvp/show/pvp_matching_view.h"

class ExhibitionView : public BaseSceneView {
  PARTS(Node, top)
  PARTS(Many<FighterView>, dolls)
  PARTS(Many<CharacterIcon>, roster)
  PARTS(OrbelButton, roomBattleButton, npcBattleButton)
  PARTS(ExhibitionFormationView, formation)
  PARTS(ExhibitionEnemySelectView, enemySelect)
  PARTS(PvpMatchingView, matching)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  bool ShowsHeader() const override { return !matching.IsShown(); }

 private:
  void ShowTop();
  Task<> OnClickIDBattle();
  Task<> OnClickNpcBattle();
  PvpParticipants::Cards _playable;
  TaskSlot _npcBattle;
};
