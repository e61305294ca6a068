// The painter over SDL's renderer. Only for engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <vector>

#include "engine/draw/baker.h"
#include "engine/draw/batches.h"
#include "engine/draw/painter.h"

class SdlPainter : public Painter {
 public:
  SdlPainter(SDL_Renderer* renderer, Atlas& atlas, Baker& baker);
  // A frame of so many pixels, `scale` to a unit.
  void Begin(int width, int height, float scale);
  // False when the frame equals the one before.
  bool End();
  // Draws what the last frame changed, if it was not drawn yet.
  void Compose();
  const AtlasRegion* Frame() const { return _frame.get(); }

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
  void SaveWork(bool on) override { _savesWork = on; }
  int DrawCalls() const override { return _lastCalls; }
  Point Size() const override { return _size; }

 private:
  struct State {
    Matrix To;  // pixels
    float Alpha = 1;
    Rect Clip;  // pixels
    bool Light = false;
  };
  struct Layer {
    std::unique_ptr<AtlasRegion> Target;
    Point Size;
    std::vector<State> States;
    std::vector<Piece> Below;  // not drawn yet
  };
  const Baked& Ours(const Picture& picture);
  void Quad(const AtlasRegion& spot, Rect from, Rect box, Color tint);
  void Send(const Rect& box);
  void Send(const Batch& batch);
  void Flush();
  void Aim();
  Rect OnPixels(Rect box, float scale) const;
  std::unique_ptr<AtlasRegion> Copy(const AtlasRegion& from, int shrink, float spread);

  SDL_Renderer* _renderer;
  Atlas& _atlas;
  Baker& _baker;
  std::unique_ptr<AtlasRegion> _frame, _white, _night;
  std::vector<State> _states;
  std::vector<Layer> _layers;
  std::vector<Piece> _pieces;  // of this frame, the farthest first
  std::vector<Piece> _before;  // the last frame, when it went out in one go
  std::vector<Rect> _changes;  // boxes in which it differs from what was last composed
  bool _begun = false;         // something of this frame was drawn
  bool _isWhole = true;        // no picture of this frame was missing
  bool _isComposed = false;    // all of it
  bool _savesWork = true;
  Point _size;
  float _scale = 1;
  int _calls = 0, _lastCalls = 0;
};
