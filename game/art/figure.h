// Jointed paper dolls. A character looks the same everywhere and for ever: its numbers choose every part.
#pragma once
#include "game/art/moves.h"
#include "game/art/palette.h"
#include "game/art/person.h"

struct Build {
  float Head, Shoulders, Limbs, Legs, Eyes;
  int Jaw;
  std::vector<int> Backs, Fringes;  // hair that suits it
};

// A face other than the usual one. Spent: beaten, but in good spirits. Away: the doll is seen from behind. Lent: the
// doll has no face, because a scene shows it elsewhere.
enum class Mood { Usual, Blink, Hurt, Spent, Gasp, Sleep, Sing, Blow, Bite, Smile, Lent, Away };
// A word for a face, as moves and scenes use it: a mood, or an attitude that is not the doll's own.
struct FigureLook;
void TakeFace(FigureLook& look, std::string_view face);

// The parts that the numbers chose. Face, hair and tool come from the character, clothes from the appearance, the light
// from the attribute.
struct FigureLook {
  int Id;
  Build Build;
  AttributeTone Tone;
  Tones Hair, Skin, Cloth, Under, Glove, Boot;
  Color Eye, Trim;
  int Back, Fringe, Gear, Mark, Extra, Tool, Coat, Sleeve, Scarf, Attitude;
  bool Masked;
  ::Mood Mood = Mood::Usual;
  bool EmptyHanded = false;
};
FigureLook LookOf(const Person& person);

// Draws the doll with the origin between its feet, about 300 units high, looking right. A margin of 0 leaves it out.
void DrawFigure(Pen& pen, const FigureLook& look, const Pose& pose, float margin = 6, Color edge = Paper);
void DrawFigure(Pen& pen, const Person& person, const Pose& pose, float margin = 6);

// The pieces of a doll, from back to front, and where they lie in a pose. A doll that moves is drawn once, piece by
// piece, and then only its pieces are moved.
enum class DollPart {
  Scarf,
  BackGear,
  BackHair,
  FarUpperArm,
  FarTool,
  FarForearm,
  FarPin,
  FarThigh,
  FarShin,
  NearThigh,
  NearShin,
  Skirt,
  Torso,
  Neckwear,
  NearUpperArm,
  NearForearm,
  NearPin,
  Head,
  FrontGear,
};
struct DollPiece {
  DollPart Part;
  Matrix At;
};
std::vector<DollPiece> PiecesOf(const FigureLook& look, const Pose& pose);
// The wind in which the pieces of moving dolls are drawn; stronger wind leans them over.
inline constexpr float DollWind = 8;
// The room that a piece takes around its own origin.
Rect RoomOf(DollPart part);
// One piece in its own space; scarf and coat as the wind blows them.
void DrawPart(Pen& pen, const FigureLook& look, DollPart part, float wind);

// How high the centre of the head is above the ground.
float HeadHeight(const FigureLook& look, const Pose& pose);
// The character's own sign: a petal, drawn several times around a ring; radius 104.
void Crest(Pen& pen, int id, const Paint& color, bool ring = true, const Stroke& stroke = {});
