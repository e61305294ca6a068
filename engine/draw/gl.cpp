#include "engine/draw/gl.h"

#include <string_view>

namespace {

template <class Function>
Function Find(const char* name) {
  return reinterpret_cast<Function>(SDL_GL_GetProcAddress(name));
}

}  // namespace

bool IsSoftware() {
  constexpr unsigned Renderer = 0x1F01;  // GL_RENDERER
  const auto ask = Find<const char* (*)(unsigned)>("glGetString");
  const char* name = ask ? ask(Renderer) : nullptr;
  return name && (std::string_view(name).starts_with("llvmpipe") || std::string_view(name).starts_with("softpipe"));
}

// SDL stores colours in the order that graphics chips prefer. Without a chip, uploads are two to six times as fast in
// the order of our pictures, since nothing has to be converted.
void KeepOrder(SDL_Texture* texture, int width, int height) {
  constexpr unsigned Texture2D = 0x0DE1, Rgba = 0x1908, Bgra = 0x80E1, Bytes = 0x8367;  // GL_UNSIGNED_INT_8_8_8_8_REV
  const auto image = Find<void (*)(unsigned, int, int, int, int, int, unsigned, unsigned, const void*)>("glTexImage2D");
  if (!image || SDL_GL_BindTexture(texture, nullptr, nullptr) != 0) return;
  image(Texture2D, 0, int(Rgba), width, height, 0, Bgra, Bytes, nullptr);
  SDL_GL_UnbindTexture(texture);
}

// SDL keeps a frame buffer for each size that was ever drawn on, and each of them keeps the memory of its last texture.
// Resizing the window would leak one texture for every size on the way.
void TakeFromFrameBuffer(SDL_Renderer* renderer, SDL_Texture* texture) {
  constexpr unsigned FrameBuffer = 0x8D40, Color = 0x8CE0, Texture2D = 0x0DE1, None = 0;
  int access = 0;
  SDL_QueryTexture(texture, nullptr, &access, nullptr, nullptr);
  const auto attach = Find<void (*)(unsigned, unsigned, unsigned, unsigned, int)>("glFramebufferTexture2DEXT");
  if (access != SDL_TEXTUREACCESS_TARGET || !attach) return;
  SDL_Texture* const before = SDL_GetRenderTarget(renderer);
  SDL_SetRenderTarget(renderer, nullptr);
  if (SDL_SetRenderTarget(renderer, texture) == 0) attach(FrameBuffer, Color, Texture2D, None, 0);
  SDL_SetRenderTarget(renderer, before == texture ? nullptr : before);
}

void FinishDrawing(SDL_Renderer* renderer) {
  const auto flush = IsSoftware() ? Find<void (*)()>("glFlush") : nullptr;
  if (!flush) return;
  SDL_RenderFlush(renderer);
  flush();
}
