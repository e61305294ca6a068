// Composes pictures into the frame, in the order of the calls, with few draw calls: neighbours that share a page of
// video memory go out together.
#pragma once
#include "engine/draw/geometry.h"
#include "engine/draw/picture.h"

class Painter {
 public:
  virtual ~Painter() = default;

  // Fills the box with the picture. A nine-patch keeps its corners; the bleed lies outside the box.
  // A picture that is not ready draws nothing.
  virtual void Draw(const Picture& picture, Rect box, Color tint = {}) = 0;
  // A part of the picture, given in shares of its size from 0 to 1.
  virtual void DrawPart(const Picture& picture, Rect part, Rect box, Color tint = {}) = 0;
  virtual void Fill(Rect box, Color color) = 0;

  // What follows is moved, faded, clipped or added as light until the matching Pop.
  virtual void Push(const Matrix& matrix, float alpha = 1) = 0;
  virtual void PushClip(Rect box) = 0;
  virtual void PushLight() = 0;
  virtual void Pop() = 0;

  // What follows goes into a picture of its own until EndLayer.
  virtual void BeginLayer(Point size) = 0;
  virtual PicturePtr EndLayer() = 0;
  // A copy of the frame as drawn so far, blurred; `strength` in canvas units.
  virtual PicturePtr BlurredFrame(float strength) = 0;

  // Whether all that this frame has shown so far was there: new pictures may come some frames later.
  virtual bool IsWhole() const = 0;

  // What it took to draw the last frame.
  virtual int DrawCalls() const = 0;
  // Canvas units of the whole frame: 1334 × 750, or more in one direction where the window has another shape.
  virtual Point Size() const = 0;

  // False: from now on all is drawn whole and piece by piece. That is slower, but must look the same.
  virtual void SaveWork(bool on) = 0;
};
