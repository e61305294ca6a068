// The end of a fight: the last blow in ink, the picture cut in two, then the winner's words, or after a loss a hint.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/battle/show/arena_view.h"
#include "game/battle/show/timeline.h"

class FinaleView : public Node {
  PARTS(Node, speech, advice)
  PARTS(Image, attribute)
  PARTS(Text, speaker, words, hint, reason)

 public:
  void Update(const Battle& battle, float part, ArenaView& arena);
  void Hear(const Event& event);            // for the hint
  void Hush() { _isHushed = true; }         // no words and no hint: the tutorial speaks
  void SetWatched() { _isWatched = true; }  // the player only looks on
  bool HidesHud() const { return _moment != Moment::None; }
  std::string Reads() const override { return _says; }

 protected:
  void Draw(Painter& painter) override;

 private:
  enum class Moment { None, Blow, Victory, Defeat };
  void Begin(Moment moment, const Battle& battle, ArenaView& arena);
  void DirectInk(ArenaView& arena);
  void DirectCut(ArenaView& arena);
  void DirectVictory(ArenaView& arena);
  void DirectDefeat(ArenaView& arena);
  void DrawBlow(Painter& painter);
  std::string Hint(bool isFarBelow) const;

  Moment _moment = Moment::None;
  Timeline _time;
  int _winner = 0, _attribute = 10;
  bool _isHushed = false, _isWatched = false;
  bool _bothFall = false;  // at the same time: the round is drawn
  bool _isLast = true;     // no round and no other fighter follows
  float _place = 0;        // of the last blow, in world units
  std::string _says, _remark;
  bool _isTimeUp = false;
  PaperWord _word;
  PicturePtr _rift;
  int _guards = 0, _broken = 0, _boosts = 0, _struck = 0;
};
