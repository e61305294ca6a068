// The painter over SDL's renderer. Only for engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <vector>

#include "engine/draw/baker.h"
#include "engine/draw/painter.h"

class SdlPainter : public Painter {
 public:
  SdlPainter(SDL_Renderer* renderer, Atlas& atlas, Baker& baker);
  // A frame of so many pixels, `scale` to a unit.
  void Begin(int width, int height, float scale);
  // False when the frame equals the one before.
  bool End();
  // Draws the last frame, if it was not drawn yet.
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
  int DrawCalls() const override { return _lastCalls; }
  Point Size() const override { return _size; }

 private:
  struct State {
    Matrix To;  // pixels
    float Alpha = 1;
    Rect Clip;  // pixels
    bool Light = false;
  };
  // What goes out in one call.
  struct Batch {
    std::shared_ptr<Page> On;
    bool Opaque = false;
    Rect Around;
    std::vector<Rect> Boxes;
    std::vector<int> Versions;  // of the pictures
    std::vector<SDL_Vertex> Vertices;
    std::vector<int> Indices;
  };
  struct Layer {
    std::unique_ptr<Spot> Target;
    Point Size;
    std::vector<State> States;
    std::vector<Batch> Below;  // not drawn yet
  };
  const Baked& Ours(const Picture& picture);
  void Quad(const Spot& spot, Rect from, Rect box, Color tint);
  Batch& BatchFor(const std::shared_ptr<Page>& page, bool opaque, const Rect& place);
  bool CoversAll(const Rect& place) const;
  bool IsAsBefore() const;
  void Flush();
  void Aim();
  Rect OnPixels(Rect box, float scale) const;
  std::unique_ptr<Spot> Copy(const Spot& from, int shrink, float spread);

  SDL_Renderer* _renderer;
  Atlas& _atlas;
  Baker& _baker;
  std::unique_ptr<Spot> _frame, _white;
  std::vector<State> _states;
  std::vector<Layer> _layers;
  std::vector<Batch> _batches;
  std::vector<Batch> _before;  // the last frame, when it went out in one go
  bool _begun = false;         // something of this frame was drawn
  bool _isComposed = false;    // all of it
  Point _size;
  float _scale = 1;
  int _calls = 0, _lastCalls = 0;
};
