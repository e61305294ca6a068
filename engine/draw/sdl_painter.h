// The Painter that draws with SDL's renderer. Include this only in engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <vector>

#include "engine/draw/baker.h"
#include "engine/draw/batches.h"
#include "engine/draw/painter.h"

class SdlPainter : public Painter {
 public:
  SdlPainter(SDL_Renderer* renderer, Atlas& atlas, Baker& baker);
  // Starts a frame of this size in pixels, with `scale` pixels for each canvas unit.
  void Begin(int width, int height, float scale);
  // Ends the frame. False when it equals the last one.
  bool End();
  // Draws the changes of the last frame, unless that has been done.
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
    Matrix To;  // to pixels
    float Alpha = 1;
    Rect Clip;  // in pixels
    bool Light = false;
  };
  struct Layer {
    std::unique_ptr<AtlasRegion> Target;
    Point Size;
    std::vector<State> States;
    std::vector<Piece> Below;  // the pieces under the layer that are not drawn yet
  };
  const Baked& BakedOf(const Picture& picture);
  void Quad(const AtlasRegion& region, Rect from, Rect box, Color tint);
  void Send(const Rect& box);
  void Send(const Batch& batch);
  void Flush();
  void SetTarget();
  Rect OnPixels(Rect box, float scale) const;
  std::unique_ptr<AtlasRegion> Copy(const AtlasRegion& from, int shrink, float spread);

  SDL_Renderer* _renderer;
  Atlas& _atlas;
  Baker& _baker;
  std::unique_ptr<AtlasRegion> _frame, _white, _night;
  std::vector<State> _states;
  std::vector<Layer> _layers;
  std::vector<Piece> _pieces;  // of this frame, from back to front
  std::vector<Piece> _before;  // of the last frame, if it was drawn in one pass
  std::vector<Rect> _changes;  // boxes that differ from the frame that was last composed
  bool _begun = false;         // a part of this frame is drawn already
  bool _isWhole = true;        // no picture of this frame was missing
  bool _isComposed = false;    // everything in _changes is drawn
  bool _savesWork = true;
  Point _size;
  float _scale = 1;
  int _calls = 0, _lastCalls = 0;
};
