// The pieces of a staged scene: they fly at a doll, stand on the stage or fill the picture.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/draw/picture.h"
#include "game/battle/build/staged_move.h"
#include "game/battle/show/staging/way.h"

class Painter;

// Back and Over fill the screen and ignore the camera. Behind and Front lie behind and in front of the dolls.
enum class PropPlace { Back, Behind, Front, Over };

// Where both dolls are at a step. Pieces fly to these places.
struct Marks {
  struct Who {
    Point Feet, Chest, Hand;
    int Appearance = 0;
  };
  Who Me, Foe;
};

class StagePropPlayer {
 public:
  void Prepare(const StagedMove& move, const Marks& marks);  // loads all pictures
  void Take(const StageCue& cue, float step, const Marks& marks);
  void Leave(float step);  // all pieces leave within some steps
  // Places are stage units from the middle of the boards; `facing` is -1 when the attacker stands right.
  void Draw(Painter& painter, PropPlace place, float step, const Marks& marks, float facing, Color light) const;

 private:
  struct Prop {
    Way X, Y, Size{1}, Turn;
    const Marks::Who Marks::* To = nullptr;  // the doll that it flies to; null: none
    Way Near;                                // its share of the way there; 1: it has arrived
    float Since = 0, Gone = 1e9f;            // the steps in which it appears and disappears
  };
  // The pieces of one name.
  struct Group {
    std::string Name, Form, Face, Word;
    float State = 0;
    std::vector<Prop> Props;
    std::size_t Next = 0;
    bool IsStill = false;
  };
  Group* Find(const std::string& name, float step);
  Group& Make(const StageCue& cue, float step, const Marks& marks);
  static void Read(Group& group, const StageCue& cue);
  void Change(Group& group, Prop& prop, const StageCue& cue, float step, bool isNew);
  Point PlaceOf(const Group& group, std::size_t index, float step, const Marks& marks) const;
  std::string AddressOf(const Group& group, std::size_t index, const Marks& marks) const;
  PicturePtr Load(const std::string& address) const;
  std::vector<Group> _groups;
  mutable std::map<std::string, PicturePtr> _pictures;
};
