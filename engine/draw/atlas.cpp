#include "engine/draw/atlas.h"

#include <algorithm>
#include <stdexcept>

namespace {
constexpr int PageSide = 2048, LargestShared = 640;
constexpr int Gap = 1;  // a clear edge keeps neighbours from shining through

// SDL leaves its textures' colours in the order that graphics chips like. Where the processor fills the pixels, it is
// two to six times as quick with those of the pictures themselves, as nothing is to be turned round.
void KeepOrder(SDL_Texture* texture, int width, int height) {
  using Image = void (*)(unsigned, int, int, int, int, int, unsigned, unsigned, const void*);
  constexpr unsigned Texture2D = 0x0DE1, Rgba = 0x1908, Bgra = 0x80E1, Bytes = 0x8367;  // GL_UNSIGNED_INT_8_8_8_8_REV
  const auto image = reinterpret_cast<Image>(SDL_GL_GetProcAddress("glTexImage2D"));
  if (!image || SDL_GL_BindTexture(texture, nullptr, nullptr) != 0) return;
  image(Texture2D, 0, int(Rgba), width, height, 0, Bgra, Bytes, nullptr);
  SDL_GL_UnbindTexture(texture);
}

// SDL has a frame buffer for each size that was ever drawn on, and that one holds the memory of its last page for good:
// a window that is dragged would leave one for every size on the way.
void TakeFromFrameBuffer(SDL_Renderer* renderer, SDL_Texture* texture) {
  using Attach = void (*)(unsigned, unsigned, unsigned, unsigned, int);
  constexpr unsigned FrameBuffer = 0x8D40, Color = 0x8CE0, Texture2D = 0x0DE1, None = 0;
  int access = 0;
  SDL_QueryTexture(texture, nullptr, &access, nullptr, nullptr);
  const auto attach = reinterpret_cast<Attach>(SDL_GL_GetProcAddress("glFramebufferTexture2DEXT"));
  if (access != SDL_TEXTUREACCESS_TARGET || !attach) return;
  SDL_Texture* const before = SDL_GetRenderTarget(renderer);
  SDL_SetRenderTarget(renderer, nullptr);
  if (SDL_SetRenderTarget(renderer, texture) == 0) attach(FrameBuffer, Color, Texture2D, None, 0);
  SDL_SetRenderTarget(renderer, before == texture ? nullptr : before);
}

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

void Spot::Update(const void* pixels, int pitch) {
  const SDL_Rect box = Box();
  SDL_UpdateTexture(On->Texture, &box, pixels, pitch);
  Version = ++On->Writes;
}

Atlas::Atlas(RendererPtr renderer) : _renderer(std::move(renderer)) {
  SDL_RendererInfo info;
  if (SDL_GetRendererInfo(_renderer.get(), &info) == 0 && info.max_texture_width > 0)
    _longest = std::min(info.max_texture_width, info.max_texture_height);
}

std::unique_ptr<Spot> Atlas::Whole(int access, int width, int height) {
  auto page = std::make_shared<Page>(_renderer, access, width, height);
  return std::make_unique<Spot>(std::move(page), SDL_Rect{0, 0, width, height}, 0);
}

std::unique_ptr<Spot> Atlas::Target(int width, int height) {
  return Whole(SDL_TEXTUREACCESS_TARGET, std::clamp(width, 1, _longest), std::clamp(height, 1, _longest));
}

std::unique_ptr<Spot> Atlas::Put(const void* pixels, int pitch, int width, int height, int group) {
  if (width > LargestShared || height > LargestShared) {
    auto spot = Whole(SDL_TEXTUREACCESS_STATIC, width, height);
    spot->Update(pixels, pitch);
    return spot;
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
  auto spot = std::make_unique<Spot>(page, taken, Gap);
  spot->Version = ++page->Writes;
  return spot;
}
