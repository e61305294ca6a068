// Draws pictures onto the frame, in the order of the calls.
#pragma once
#include "engine/draw/geometry.h"
#include "engine/draw/picture.h"

class Painter {
 public:
  virtual ~Painter() = default;

  // Stretches the picture over the box. The corners of a nine-patch keep their size. The bleed lies outside the box. A
  // picture that is not ready draws nothing.
  virtual void Draw(const Picture& picture, Rect box, Color tint = {}) = 0;
  // Draws a part of the picture. `part` is in shares of its size, from 0 to 1.
  virtual void DrawPart(const Picture& picture, Rect part, Rect box, Color tint = {}) = 0;
  virtual void Fill(Rect box, Color color) = 0;

  // Moves, fades, clips or adds as light everything that is drawn until the matching Pop.
  virtual void Push(const Matrix& matrix, float alpha = 1) = 0;
  virtual void PushClip(Rect box) = 0;
  virtual void PushLight() = 0;
  virtual void Pop() = 0;

  // Draws everything until EndLayer into a new picture.
  virtual void BeginLayer(Point size) = 0;
  virtual PicturePtr EndLayer() = 0;
  // A blurred copy of the frame as it is now. `strength` is in canvas units.
  virtual PicturePtr BlurredFrame(float strength) = 0;

  // False when a picture was missing in this frame because it is still being drawn.
  virtual bool IsWhole() const = 0;

  // draw calls of the last frame
  virtual int DrawCalls() const = 0;
  // The frame in canvas units: 1334 × 750, or more in one direction when the window has another shape.
  virtual Point Size() const = 0;

  // False: draws every piece completely, in a call of its own. That is slower and must look the same.
  virtual void SaveWork(bool on) = 0;
};
