// Texture atlases: pages of video memory that many pictures share. Include this only in engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <array>
#include <map>
#include <memory>
#include <vector>

#include "engine/draw/filled.h"
#include "engine/draw/shelves.h"

// Shared, because pictures may outlive the window.
using RendererPtr = std::shared_ptr<SDL_Renderer>;

struct Page {
  Page(RendererPtr renderer, int access, int width, int height);
  Page(const Page&) = delete;
  ~Page();
  const RendererPtr Renderer;
  SDL_Texture* Texture;
  int Width, Height;
  Shelves Places;
  int Writes = 0;  // counts changes of its pixels
};

// A picture's place on a page. The destructor frees it.
class AtlasRegion {
 public:
  // `gap` pixels on each side stay empty.
  AtlasRegion(std::shared_ptr<Page> page, SDL_Rect taken, int gap)
      : On(std::move(page)),
        Whole{taken.w - 2 * gap, taken.h - 2 * gap},
        Content{{0, 0, Whole.x, Whole.y}},
        _taken(taken),
        _gap(gap) {}
  AtlasRegion(const AtlasRegion&) = delete;
  ~AtlasRegion() {
    if (_gap > 0)
      On->Places.Give({_taken.x, _taken.y},
                      _taken.w);  // without a gap the page belongs to this picture alone and is freed with it
  }
  SDL_Rect Box() const { return {_taken.x + _gap, _taken.y + _gap, _taken.w - 2 * _gap, _taken.h - 2 * _gap}; }
  void Update(const void* pixels, int pitch);
  bool HasPage() const { return _gap == 0; }  // the page belongs to this picture alone
  const std::shared_ptr<Page> On;
  SDL_Point Whole;    // the size of the picture
  SDL_Point Start{};  // where the stored part begins in the picture: empty edges are not stored
  Filled Content;
  int Version = 0;  // different for all pixels that were ever stored on this page

 private:
  SDL_Rect _taken;
  int _gap;
};

class Atlas {
 public:
  explicit Atlas(RendererPtr renderer);
  // Copies premultiplied pixels into video memory. Large pictures get a page for themselves. Pictures of one group
  // share pages.
  std::unique_ptr<AtlasRegion> Put(const void* pixels, int pitch, int width, int height, int group = 0);
  // A page of its own that can be drawn on.
  std::unique_ptr<AtlasRegion> Target(int width, int height);
  int LongestSide() const { return _longest; }

 private:
  std::unique_ptr<AtlasRegion> Whole(int access, int width, int height);
  RendererPtr _renderer;
  int _longest = 4096;
  std::map<int, std::vector<std::weak_ptr<Page>>> _pages;  // by PictureFacts::Group
};
