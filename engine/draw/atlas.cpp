#include "engine/draw/atlas.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>

#include "engine/draw/gl.h"

namespace {
constexpr int PageSide = 2048, LargestShared = 640;
constexpr int Gap = 1;  // empty pixels around each picture, so that smoothing does not mix in its neighbours
}  // namespace

Page::Page(RendererPtr renderer, int access, int width, int height)
    : Renderer(std::move(renderer)),
      Texture(SDL_CreateTexture(Renderer.get(), SDL_PIXELFORMAT_ARGB8888, access, width, height)),
      Width(width),
      Height(height),
      Places(width, height) {
  if (!Texture) throw std::runtime_error(std::string("There is no video memory for a picture: ") + SDL_GetError());
  KeepOrder(Texture, width, height);
  SDL_SetTextureScaleMode(Texture, SDL_ScaleModeLinear);
}

Page::~Page() {
  TakeFromFrameBuffer(Renderer.get(), Texture);
  SDL_DestroyTexture(Texture);
}

void AtlasRegion::Update(const void* pixels, int pitch) {
  const SDL_Rect box = Box();
  SDL_UpdateTexture(On->Texture, &box, pixels, pitch);
  Version = ++On->Writes;
}

Atlas::Atlas(RendererPtr renderer) : _renderer(std::move(renderer)) {
  SDL_RendererInfo info;
  if (SDL_GetRendererInfo(_renderer.get(), &info) == 0 && info.max_texture_width > 0)
    _longest = std::min(info.max_texture_width, info.max_texture_height);
}

std::unique_ptr<AtlasRegion> Atlas::Whole(int access, int width, int height) {
  auto page = std::make_shared<Page>(_renderer, access, width, height);
  return std::make_unique<AtlasRegion>(std::move(page), SDL_Rect{0, 0, width, height}, 0);
}

std::unique_ptr<AtlasRegion> Atlas::Target(int width, int height) {
  return Whole(SDL_TEXTUREACCESS_TARGET, std::clamp(width, 1, _longest), std::clamp(height, 1, _longest));
}

std::unique_ptr<AtlasRegion> Atlas::Put(const void* pixels, int pitch, int width, int height, int group) {
  if (width > LargestShared || height > LargestShared) {
    auto region = Whole(SDL_TEXTUREACCESS_STATIC, width, height);
    region->Update(pixels, pitch);
    return region;
  }
  const int w = width + 2 * Gap, h = height + 2 * Gap;
  std::shared_ptr<Page> page;
  std::optional<Shelves::Place> place;
  auto& pages = _pages[group];
  std::erase_if(pages, [](const auto& one) { return one.expired(); });
  for (std::size_t i = 0; i < pages.size() && !place; ++i) {
    page = pages[i].lock();
    place = page->Places.Take(w, h);
  }
  if (!place) {
    page = std::make_shared<Page>(_renderer, SDL_TEXTUREACCESS_STATIC, PageSide, PageSide);
    pages.push_back(page);
    place = page->Places.Take(w, h);
  }
  std::vector<std::uint32_t> framed(std::size_t(w * h));
  for (int y = 0; y < height; ++y) {
    const auto* row = reinterpret_cast<const std::uint32_t*>(static_cast<const std::uint8_t*>(pixels) + y * pitch);
    std::copy_n(row, width, framed.begin() + (y + Gap) * w + Gap);
  }
  const SDL_Rect taken{place->X, place->Y, w, h};
  SDL_UpdateTexture(page->Texture, &taken, framed.data(), w * int(sizeof(std::uint32_t)));
  auto region = std::make_unique<AtlasRegion>(page, taken, Gap);
  region->Version = ++page->Writes;
  return region;
}
