// The painter over SDL's renderer. Only for engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <vector>

#include "engine/draw/baker.h"
#include "engine/draw/painter.h"

// Whether no graphics chip does the drawing.
bool IsSoftware();

class SdlPainter : public Painter {
 public:
  SdlPainter(SDL_Renderer* renderer, Atlas& atlas, Baker& baker);
  // A frame of so many pixels, `scale` to a unit.
  void Begin(int width, int height, float scale);
  // False when the frame equals the one before.
  bool End();
  // Draws what the last frame changed, if it was not drawn yet.
  void Compose();
  const Spot* Frame() const { return _frame.get(); }

  void Draw(const Picture& picture, Rect box, Color tint) override;
  void DrawPart(const Picture& picture, Rect part, Rect box, Color tint) override;
  void Fill(Rect box, Color color) override;
  void Push(const Matrix& matrix, float alpha) override;
  void PushClip(Rect box) override;
  void PushLight() override;
  void Pop() override;
  void BeginLayer(Point size) override;
  PicturePtr EndLayer() override;
  PicturePtr BlurredFrame(float strength) override;
  bool IsWhole() const override { return _isWhole; }
  int DrawCalls() const override { return _lastCalls; }
  Point Size() const override { return _size; }

 private:
  struct State {
    Matrix To;  // pixels
    float Alpha = 1;
    Rect Clip;  // pixels
    bool Light = false;
  };
  // A picture or a part of one, and where its corners lie among those of its batch.
  struct Piece {
    Rect Box;
    int Version;  // of the picture
    std::size_t First, Count;
    Rect Hides;  // what lies below this cannot be seen
  };
  // What goes out in one call.
  struct Batch {
    std::shared_ptr<Page> On;
    bool Opaque = false;
    bool Upright = true;  // nothing in it is turned
    bool Sharp = true;    // pixel for pixel, so nothing is to be smoothed
    Rect Around;
    std::vector<Piece> Pieces;
    std::vector<SDL_Vertex> Vertices;
  };
  struct Layer {
    std::unique_ptr<Spot> Target;
    Point Size;
    std::vector<State> States;
    std::vector<Batch> Below;  // not drawn yet
  };
  const Baked& Ours(const Picture& picture);
  void Quad(const Spot& spot, Rect from, Rect box, Color tint);
  Batch& BatchFor(const std::shared_ptr<Page>& page, bool opaque, bool upright, const Rect& place);
  bool CoversAll(const Rect& place) const;
  std::vector<Rect> Changes() const;
  void Send(const Rect& box);
  Rect SeenOf(Rect box, std::vector<Batch>::const_iterator above) const;
  void Flush();
  void Aim();
  Rect OnPixels(Rect box, float scale) const;
  std::unique_ptr<Spot> Copy(const Spot& from, int shrink, float spread);

  SDL_Renderer* _renderer;
  Atlas& _atlas;
  Baker& _baker;
  void (*const _apart)();  // what follows is filled apart from what went before; null for a graphics chip
  std::unique_ptr<Spot> _frame, _white;
  std::vector<State> _states;
  std::vector<Layer> _layers;
  std::vector<Batch> _batches;
  std::vector<Batch> _before;  // the last frame, when it went out in one go
  std::vector<Rect> _changes;  // boxes in which it differs from what was last composed
  bool _begun = false;         // something of this frame was drawn
  bool _isWhole = true;        // no picture of this frame was missing
  bool _isComposed = false;    // all of it
  Point _size;
  float _scale = 1;
  int _calls = 0, _lastCalls = 0;
};
