#include "engine/draw/atlas.h"

#include <algorithm>
#include <stdexcept>

namespace {
constexpr int PageSide = 2048, LargestShared = 640, Gap = 1;
}

// Shelves, each as high as its first picture; freed places are used again by pictures that fit.
struct Spot::Page {
  struct Shelf {
    int Y, Height, End = 0;
    std::vector<SDL_Rect> Free = {};
  };
  SDL_Texture* Texture = nullptr;
  int Width = 0, Height = 0;
  std::vector<Shelf> Shelves = {};

  ~Page() { SDL_DestroyTexture(Texture); }

  bool Take(int width, int height, SDL_Rect& box) {
    const int high = (height + 7) / 8 * 8;
    for (Shelf& shelf : Shelves) {
      if (shelf.Height < high || shelf.Height > high * 3 / 2) continue;
      const auto hole = std::ranges::find_if(shelf.Free, [&](const SDL_Rect& free) { return free.w >= width; });
      if (hole != shelf.Free.end()) {
        box = {hole->x, shelf.Y, width, height};
        hole->x += width;
        hole->w -= width;
        if (hole->w == 0) shelf.Free.erase(hole);
        return true;
      }
      if (shelf.End + width > Width) continue;
      box = {shelf.End, shelf.Y, width, height};
      shelf.End += width;
      return true;
    }
    const int top = Shelves.empty() ? 0 : Shelves.back().Y + Shelves.back().Height;
    if (top + high > Height || width > Width) return false;
    Shelves.push_back({top, high, width});
    box = {0, top, width, height};
    return true;
  }

  void Give(const SDL_Rect& box) {
    const auto shelf = std::ranges::find(Shelves, box.y, &Shelf::Y);
    if (shelf == Shelves.end()) return;
    auto& free = shelf->Free;
    free.push_back({box.x, box.y, box.w, 0});
    std::ranges::sort(free, {}, &SDL_Rect::x);
    for (std::size_t i = 1; i < free.size();) {  // neighbours grow together
      if (free[i - 1].x + free[i - 1].w == free[i].x) {
        free[i - 1].w += free[i].w;
        free.erase(free.begin() + std::ptrdiff_t(i));
      } else {
        ++i;
      }
    }
    if (!free.empty() && free.back().x + free.back().w == shelf->End) {
      shelf->End = free.back().x;
      free.pop_back();
    }
    while (!Shelves.empty() && Shelves.back().End == 0) Shelves.pop_back();
  }
};

Spot::~Spot() { _page->Give(_taken); }
SDL_Texture* Spot::Texture() const { return _page->Texture; }
SDL_FPoint Spot::PageSize() const { return {float(_page->Width), float(_page->Height)}; }

void Spot::Update(const void* pixels, int pitch) {
  const SDL_Rect inner = Box();
  SDL_UpdateTexture(Texture(), &inner, pixels, pitch);
}

std::shared_ptr<Spot::Page> Atlas::NewPage(int width, int height, int access) {
  auto page = std::make_shared<Spot::Page>();
  page->Texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_ARGB8888, access, width, height);
  if (!page->Texture) throw std::runtime_error(std::string("no video memory: ") + SDL_GetError());
  page->Width = width;
  page->Height = height;
  SDL_SetTextureScaleMode(page->Texture, SDL_ScaleModeLinear);
  return page;
}

std::unique_ptr<Spot> Atlas::Put(const void* pixels, int pitch, int width, int height) {
  std::shared_ptr<Spot::Page> page;
  SDL_Rect box{0, 0, width, height};
  if (width > LargestShared || height > LargestShared) {
    page = NewPage(width, height, SDL_TEXTUREACCESS_STATIC);
  } else {
    // A clear edge keeps neighbours from shining through.
    std::erase_if(_pages, [](const auto& one) { return one.expired(); });
    for (const auto& one : _pages) {
      const auto shared = one.lock();
      if (shared->Take(width + 2 * Gap, height + 2 * Gap, box)) {
        page = shared;
        break;
      }
    }
    if (!page) {
      page = NewPage(PageSide, PageSide, SDL_TEXTUREACCESS_STATIC);
      page->Take(width + 2 * Gap, height + 2 * Gap, box);
      _pages.push_back(page);
      if (!_kept) _kept = page;
    }
    const std::vector<std::uint32_t> clear(std::size_t(std::max(box.w, box.h)), 0);
    for (int side = 0; side < 4; ++side) {
      const SDL_Rect edge = side < 2 ? SDL_Rect{box.x, box.y + (side ? box.h - 1 : 0), box.w, 1}
                                     : SDL_Rect{box.x + (side > 2 ? box.w - 1 : 0), box.y, 1, box.h};
      SDL_UpdateTexture(page->Texture, &edge, clear.data(), side < 2 ? box.w * 4 : 4);
    }
  }
  auto spot = std::make_unique<Spot>(page, box, box.w == width ? 0 : Gap);
  spot->Update(pixels, pitch);
  return spot;
}

std::unique_ptr<Spot> Atlas::Target(int width, int height) {
  return std::make_unique<Spot>(NewPage(width, height, SDL_TEXTUREACCESS_TARGET), SDL_Rect{0, 0, width, height}, 0);
}
