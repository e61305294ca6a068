// Jointed paper dolls. A character always looks the same: its numbers choose every part.
#pragma once
#include "game/art/moves.h"
#include "game/art/palette.h"
#include "game/art/person.h"

struct Build {
  float Head, Shoulders, Limbs, Legs, Eyes;
  int Jaw;
  std::vector<int> Backs, Fringes;  // hair that suits this build
};

// Facial expressions. Spent: defeated, but in good spirits. Away: the doll is seen from behind. Lent: without a face,
// because a scene shows the face elsewhere.
enum class Mood { Usual, Blink, Hurt, Spent, Gasp, Sleep, Sing, Blow, Bite, Smile, Lent, Away };
// Sets a face by the word that moves and scenes use: a mood, or the name of another attitude.
struct FigureLook;
void TakeFace(FigureLook& look, std::string_view face);

// The parts of a character's doll. Face, hair and tool depend on the character, clothes on the appearance, the light on
// the attribute.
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

// Draws the doll, about 300 units high and looking right, with the origin between its feet. Without a cream margin when
// `margin` is 0.
void DrawFigure(Pen& pen, const FigureLook& look, const Pose& pose, float margin = 6, Color edge = Paper);
void DrawFigure(Pen& pen, const Person& person, const Pose& pose, float margin = 6);

// The pieces of a doll from back to front, with their places in a pose. An animated doll is drawn once, piece by piece.
// Then only the pieces are moved.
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
// The wind in which the pieces of animated dolls are drawn. Other winds skew them.
inline constexpr float DollWind = 8;
// The box around a piece, relative to its origin.
Rect RoomOf(DollPart part);
// Draws one piece at its own origin. Scarf and coat blow in the wind.
void DrawPart(Pen& pen, const FigureLook& look, DollPart part, float wind);

// Height of the head's centre above the ground.
float HeadHeight(const FigureLook& look, const Pose& pose);
// The character's emblem: a petal that is repeated around a ring of radius 104.
void Crest(Pen& pen, int id, const Paint& color, bool ring = true, const Stroke& stroke = {});
