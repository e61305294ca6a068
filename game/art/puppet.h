// The pieces of a doll. Include this only in figure.cpp and the files that draw its parts.
#pragma once
#include "game/art/figure.h"

inline constexpr int FringeCount = 7;

struct PieceStyle {
  float Ink = 6;                     // width of the outline
  float ShiftX = -1.6f, ShiftY = 2;  // the coloured copy is shifted against a light one, which leaves a lit edge
};
// Draws one piece of paper, or only its outline while the margin is drawn.
void Piece(Pen& pen, const Outline& outline, const Tones& tones, const PieceStyle& style = {});
void Pin(Pen& pen, float x, float y);

// The parts of the head, with its centre at the origin.
void BackHair(Pen& pen, const FigureLook& look);
void Gear(Pen& pen, const FigureLook& look, bool behind);
void Head(Pen& pen, const FigureLook& look);
void Face(Pen& pen, const FigureLook& look,
          float aside);  // eyes, nose and mouth; `aside`: how far it looks to the side

void UpperArm(Pen& pen, const FigureLook& look, bool far);
void Forearm(Pen& pen, const FigureLook& look, bool far);
void HeldTool(Pen& pen, const FigureLook& look);
void Thigh(Pen& pen, const FigureLook& look, bool far);
void Shin(Pen& pen, const FigureLook& look, bool far);
void Torso(Pen& pen, const FigureLook& look);
void Skirt(Pen& pen, const FigureLook& look, float wind);
void Scarf(Pen& pen, const FigureLook& look, float wind);
void Neckwear(Pen& pen, const FigureLook& look);
