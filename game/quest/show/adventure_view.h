// Plays a scene of the story, before or after a fight or at either end of a story. A tap shows the next text.
#pragma once
#include "game/enums/quest_enums.h"
#include "game/gui/fighter_view.h"
#include "game/gui/orbel_button.h"
#include "game/gui/revealed_text.h"
#include "game/gui/scene_view.h"
#include "game/quest/quest_screens.h"
#include "game/quest/scene_text.h"

// Plays the scene of an episode. Ends at once when there is none.
Task<> PlayAdv(int episodeId, QuestEnums::AdvType type);

// A character on the stage.
class StageDoll : public FighterView {
 public:
  enum Wing { Left, Middle, Right };
  void Stand(Wing wing);
  Task<> Walk(Wing from, float toOffset, float seconds);
  void Speak(bool on);  // brighter and larger while it speaks
  std::string Name, FullName;
  int Attribute = 60;
  Wing At = Middle;

 private:
  Task<> Turn(float light);
  float _light = 1;
  TaskSlot _turning;
};

class AdventureView : public BaseSceneView {
  PARTS(Image, landscape, turnedSky)
  PARTS(Node, cast, scroll)
  PARTS(Many<Image>, lamps)
  PARTS(Image, leftWing, rightWing, paper, ribbon, mark)
  PARTS(Text, story, title, speaker)
  PARTS(RevealedText, firstLine, secondLine)
  PARTS(OrbelButton, autoButton, skipButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override;

 protected:
  void FirstShown() override { Run(Play()); }
  void Frame(float seconds) override;
  bool TakesTouch() const override { return true; }
  void Released(const Touch&, bool tapped) override {
    if (tapped) GoOn();
  }

 private:
  Task<> Play();
  void GoOn();
  Task<> Do(SceneCue cue);
  Task<> Say(SceneCue cue);
  Task<> TurnSky(std::string address);
  Task<> PartWings(bool open);
  void Enter(const SceneCue& cue);
  Task<> Leave(StageDoll* doll);
  void LightLamps(int count);
  void UpdateAutoButton();
  void End();
  StageDoll* Find(const std::string& name);

  std::vector<SceneCue> _cues;
  std::vector<Ref<StageDoll>> _people;
  int _length = 0;    // number of letters in the text
  float _typed = 0;   // number of visible letters
  float _rested = 0;  // seconds since the text was complete
  bool _isAuto = false, _isOver = false;
  bool _isRead = true;  // false while a tap would go on from a text or a pause
};
