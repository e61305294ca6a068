// Pages of video memory that many pictures share. Only for engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <memory>
#include <vector>

// A place on a page; gives it back when it goes.
class Spot {
 public:
  struct Page;
  // `gap` pixels around the place stay clear.
  Spot(std::shared_ptr<Page> page, SDL_Rect taken, int gap) : _page(std::move(page)), _taken(taken), _gap(gap) {}
  Spot(const Spot&) = delete;
  ~Spot();
  SDL_Texture* Texture() const;
  SDL_Rect Box() const { return {_taken.x + _gap, _taken.y + _gap, _taken.w - 2 * _gap, _taken.h - 2 * _gap}; }
  SDL_FPoint PageSize() const;
  void Update(const void* pixels, int pitch);

 private:
  std::shared_ptr<Page> _page;
  SDL_Rect _taken;
  int _gap;
};

class Atlas {
 public:
  explicit Atlas(SDL_Renderer* renderer) : _renderer(renderer) {}
  // Puts premultiplied pixels into video memory. Large pictures get a page of their own.
  std::unique_ptr<Spot> Put(const void* pixels, int pitch, int width, int height);
  // A page of its own that can be drawn on.
  std::unique_ptr<Spot> Target(int width, int height);

 private:
  std::shared_ptr<Spot::Page> NewPage(int width, int height, int access);
  SDL_Renderer* _renderer;
  std::vector<std::weak_ptr<Spot::Page>> _pages;
  std::shared_ptr<Spot::Page> _kept;  // the first page stays
};
