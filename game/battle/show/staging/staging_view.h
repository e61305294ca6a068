// Draws a staged move at the step it is given: an overdrive in a fight, or on a page of its own.
//
//   staging.Prepare({.Move = StagingOf(7040), .Me = koma, .Foe = foe, .Background = "bg_ing_bt_00101"});
//   staging.Play(step);       // every frame, from -25 to the move's length
//   staging.Strike(damage);   // a hit has landed
//
// The scene of a skill (with `Scene::Fight`) plays on the stage of the fight and moves its fighters, while the fight
// goes on.
#pragma once
#include <map>

#include "engine/scene/node.h"
#include "game/battle/show/arena_view.h"
#include "game/battle/show/paper_word.h"
#include "game/battle/show/staging/stage_props.h"
#include "game/battle/show/staging/staged_doll.h"

std::string SkyOf(const StageCue& cue);  // the landscape that `sky` names

class StagingView : public Node {
 public:
  struct Actor {
    int Appearance = 0, Attribute = 60;
    std::string Name;
  };
  struct Scene {
    const StagedMove* Move = nullptr;
    Actor Me, Foe;
    std::string Background, Player;  // Player: the player's name, for a firework
    bool FromRight = false;          // the attacker stands right
    ArenaView* Fight = nullptr;
    bool IsSilent = false;  // plays no sound
  };
  void Prepare(Scene scene);
  void Play(float step);
  void Strike(int damage);
  // The places of both fighters in the fight, in world units, and its camera. The scene returns to them at its end.
  // Without them, the dolls stay where they are.
  struct Home {
    float Me = 0, Foe = 0;
    CameraShot Seen;
  };
  void SetHome(const Home& home) { _home = home; }
  const std::string& FoePose() const { return _foe.Playing(); }
  bool IsOver() const { return !_scene.Move || _step >= float(_scene.Move->Length); }

  // For a skill: moves the fighters of the fight as the scene says. Call it each frame after Play. `isStruck`: the
  // opponent reels from a blow, and the scene may lift and turn it.
  void Direct(bool isStruck);
  void LetGo();  // gives the fighters back to the fight; all pieces leave
  void DrawIn(Painter& painter, EffectPlace place);

 protected:
  void Draw(Painter& painter) override;

 private:
  // A flat copy of the attacker.
  struct Shade {
    std::string Pose;
    Way X, Y, Size;
    float Gone = 1e9f;
    bool Strikes = false;
  };
  struct Words {
    PicturePtr Picture;
    PaperWord Letters;
    Point At;
    float Size = 1, Since = 0, Until = 1e9f;
    bool IsSlip = false, IsPlaced = false, IsSum = false;
    Rect Box() const;
  };

  void Take(const StageCue& cue);
  void Put(StageCue cue);
  void TakeLamps(const StageCue& cue);
  void TakeCrowd(const StageCue& cue);
  void Hush(bool on);
  void TakeShades(const StageCue& cue);
  void TakeCamera(const StageCue& cue);
  void TakeSky(const StageCue& cue);
  void ShowEffect(const StageCue& cue);
  void Say(const StageCue& cue);
  void Write(Words words);
  void PlaySound(const StageCue& cue);
  void Hit(std::size_t index);
  void WriteSum();
  void GoHome();
  Point FreePlace(Point room) const;
  bool IsWritten(const Rect& place) const;
  void Advance(float seconds);

  Marks MarksNow() const;
  float Facing() const { return _scene.FromRight ? -1.0f : 1.0f; }
  // A larger doll stands nearer; in a fight all stand on one line.
  float Nearness(float size) const { return _depth.At(_step) * (24 + (size - 1.1f) * 130); }
  // Converts a place of the scene into stage units.
  Point OnStage(Point at) const { return {_middle + (at.X - 667) * Facing(), -at.Y}; }
  float InScene(float x) const { return 667 + (x - _middle) * Facing(); }
  BattleCamera& Camera() { return _scene.Fight ? _scene.Fight->Camera() : _camera; }
  ArenaStage& Stage() { return _scene.Fight ? _scene.Fight->Stage() : _stages[_sky]; }
  void JoinFight();
  void ReturnToFight();
  void SetStage();
  void Load(const std::string& address, float sharpness = 1);
  Color LightOn(const StagedDoll& doll) const;
  float Light() const { return _light.At(_step); }

  void DrawCall(Painter& painter);
  void DrawBackdrop(Painter& painter);
  void DrawDoll(Painter& painter, const StagedDoll& doll, float facing, int attribute);
  void DrawFloor(Painter& painter, bool near);
  void DrawShades(Painter& painter, bool near);
  Point BesideHead() const;
  void DrawWords(Painter& painter);
  void DrawFilling(Painter& painter, PropPlace place, const Marks& marks);

  Scene _scene;
  float _step = -CutInSteps - 1;
  float _middle = 0;  // the stage's x at which the scene has its middle
  std::optional<Home> _home;
  std::vector<StageCue> _cues;  // of this run: `shuffle` changes their order
  std::size_t _next = 0, _nextHit = 0;
  StagedDoll _me, _foe;
  StagePropPlayer _props;
  std::vector<Shade> _shades;
  std::size_t _nextShade = 0;
  std::vector<Words> _words;
  struct Note {
    float At;
    std::string Instrument, Name;
  };
  std::vector<Note> _notes;                   // still to be played
  static constexpr Point SumPlace{430, 112};  // for the sum of all damage
  Point _sumPlace = SumPlace;
  int _damage = 0, _hits = 0;
  bool _hasNumbers = true, _isHushed = false;
  std::string _pose;  // the pose that the fight was told to show

  std::map<std::string, ArenaStage> _stages;  // by landscape
  std::string _sky, _sheet, _floor;
  BattleCamera _camera;
  CameraShot _shot;
  EffectPlayer _effects;
  Way _light{100}, _turn, _depth{1};
  float _held = 0, _flash = 0, _black = 0;  // steps left
  float _lamps = 1;
  enum class Beam { None, Me, Foe } _beam = Beam::None;
  std::map<std::string, PicturePtr> _pictures;
  std::vector<PaperWord> _title;
};

StagingView::Actor ActorOf(int appearance);
