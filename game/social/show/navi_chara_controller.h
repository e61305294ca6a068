// The character that greets the player, and speaks when tapped or left alone for a while.
#pragma once
#include "engine/ui/button.h"
#include "game/gui/fighter_view.h"
#include "game/master/player_rows.h"

class NaviCharaController : public Node {
  PARTS(FighterView, chara)
  PARTS(Button, button)
  PARTS(Node, speech)
  PARTS(Text, voiceText)

 public:
  void LoadNaviChara();  // the player's choice; hidden when there is none
  void SetCurrentVoiceScene(MiscEnums::NaviCharaVoiceType scene) { _scene = scene; }
  void PlayVoice(MiscEnums::NaviCharaVoiceType scene);

 protected:
  void Created() override;
  void Frame(float seconds) override;

 private:
  std::vector<const NaviVoiceModel*> LinesFor(MiscEnums::NaviCharaVoiceType scene) const;
  Task<> Speak(const NaviVoiceModel* line);
  Task<> Idle();
  int _naviCharaId = -1, _costumeId = -1;
  float _alone = 0;  // seconds since the guide last spoke
  MiscEnums::NaviCharaVoiceType _scene = MiscEnums::NaviCharaVoiceType::Mypage;
  TaskSlot _speaking, _timer;
};
