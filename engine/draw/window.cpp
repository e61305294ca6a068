#include "engine/draw/window.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cmath>
#include <mutex>
#include <stdexcept>
#include <string_view>
#include <thread>

#include "engine/draw/gl.h"
#include "engine/draw/sdl_input.h"
#include "engine/draw/sdl_painter.h"

namespace {

using Clock = std::chrono::steady_clock;

constexpr float CanvasWidth = 1334, CanvasHeight = 750;
constexpr int SmallestWidth = 667, SmallestHeight = 375;  // smaller texts could not be read
constexpr auto Asleep = std::chrono::milliseconds(100);   // the pause between two frames of a minimised window

constexpr const char* NoDisplay = "There is no display to open a window on. Start with --headless to run without one.";

// SDL has one video system for the whole process. This lock protects opening and closing windows.
std::mutex& VideoLock() {
  static std::mutex lock;
  return lock;
}

void StartVideo(Window::Kind kind) {
  const auto hint = [](const char* name, const char* value) {
    SDL_SetHintWithPriority(name, value, SDL_HINT_OVERRIDE);
  };
  hint(SDL_HINT_RENDER_DRIVER, "opengl");
  hint(SDL_HINT_RENDER_BATCHING, "1");
  hint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  hint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // else the click that brings the window to the front does nothing
  hint(SDL_HINT_IME_SHOW_UI, "1");
  hint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else SDL cuts long compositions into pieces
  if (kind == Window::Kind::Hidden) hint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (SDL_Init(SDL_INIT_VIDEO) == 0) return SDL_StopTextInput();
  throw std::runtime_error(NoDisplay + std::string(" (") + SDL_GetError() + ")");
}

// False for SDL's drivers that show nothing. SDL chooses one when there is no display, and the player would wait for a
// window.
bool HasDisplay() {
  constexpr std::string_view unseen[] = {"offscreen", "dummy", "evdev"};
  return std::ranges::find(unseen, SDL_GetCurrentVideoDriver()) == std::end(unseen);
}

// False while another process runs this program with a window. The lock on the program's file ends with the process.
// Some file systems of a network have no such locks.
bool IsOnlyWindow() {
  static const int program = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
  return flock(program, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// The place and size in pixels: between the desktop's panels, reduced in proportion if the window would not fit there
// with its frame. A second one lies in the corner, so that it does not hide the first.
SDL_Rect FittingPlace(int width, int height) {
  constexpr int TitleBar = 40;
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) != 0) return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
  room.h -= TitleBar;
  const float scale = std::min({1.0f, float(room.w) / float(width), float(room.h) / float(height)});
  const int w = int(float(width) * scale), h = int(float(height) * scale);
  if (!IsOnlyWindow()) return {room.x, room.y, w, h};
  return {room.x + (room.w - w) / 2, room.y + (room.h - h) / 2, w, h};
}

RendererPtr OpenRenderer(Window::Kind kind, const std::string& title, int width, int height) {
  const std::lock_guard guard(VideoLock());
  if (!SDL_WasInit(SDL_INIT_VIDEO)) StartVideo(kind);
  const bool visible = kind == Window::Kind::Visible;
  if (visible && !HasDisplay()) throw std::runtime_error(NoDisplay);
  const Uint32 flags = visible ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE,
                      0);  // no depth buffer: we draw in 2D, and without one frames are copied faster
  const SDL_Rect place = visible ? FittingPlace(width, height) : SDL_Rect{0, 0, width, height};
  SDL_Window* window = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h, flags);
  if (!window) throw std::runtime_error(std::string("The window does not open: ") + SDL_GetError());
  const Uint32 sync = visible ? SDL_RENDERER_PRESENTVSYNC : 0;
  SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | sync);
  if (!renderer) {
    const std::string why = SDL_GetError();
    SDL_DestroyWindow(window);
    throw std::runtime_error("There is no OpenGL to draw with (package libgl1-mesa-dri): " + why);
  }
  if (visible)
    SDL_SetWindowMinimumSize(
        window, SmallestWidth,
        SmallestHeight);  // after the renderer, which creates the window again and loses the setting
  return RendererPtr(renderer, [window](SDL_Renderer* over) {
    const std::lock_guard closing(VideoLock());
    SDL_DestroyRenderer(over);
    SDL_DestroyWindow(window);
  });
}

// The window manager shows the icon on the frame and in its lists of windows.
void SetIcon(SDL_Window* window, const PictureSource& source) {
  constexpr const char* address = "ui/window/icon";
  const auto facts = source.Find(address);
  if (!facts) return;
  Canvas canvas(int(facts->Size.X), int(facts->Size.Y));
  source.Draw(address, canvas, facts->Size);
  SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(canvas.Pixels()), canvas.Width(),
                                                         canvas.Height(), 32, canvas.Pitch(), SDL_PIXELFORMAT_ARGB8888);
  SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

class SdlWindow : public Window {
 public:
  SdlWindow(Kind kind, const std::string& title, const PictureSource& source, int width, int height)
      : _kind(kind),
        _renderer(OpenRenderer(kind, title, width, height)),
        _window(SDL_RenderGetWindow(_renderer.get())),
        _input(_window),
        _atlas(_renderer) {
    Size();
    _baker = std::make_unique<Baker>(source, &_atlas, _drawnScale = _scale);
    _painter = std::make_unique<SdlPainter>(_renderer.get(), _atlas, *_baker);
    if (kind == Kind::Visible) SetIcon(_window, source);
  }

  Pictures& GetPictures() override { return *_baker; }

  // In canvas units. A window that reports no size keeps its last one.
  Point Size() override {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(_renderer.get(), &width, &height);
    if (width > 0 && height > 0) {
      _width = width;
      _height = height;
      _scale = ScaleOf(width, height);
    }
    return {float(_width) / _scale, float(_height) / _scale};
  }

  void Resize(int width, int height) override { SDL_SetWindowSize(_window, width, height); }

  void Frame(const std::function<void(Painter&)>& draw) override {
    if (_input.LostMemory()) {
      _painter = nullptr;
      _baker->Forget();
      _painter = std::make_unique<SdlPainter>(_renderer.get(), _atlas, *_baker);
    }
    Size();
    if (_scale != _drawnScale) _baker->Renew(_drawnScale = _scale);
    const bool isWhole = _baker->Upload(_kind == Kind::Visible);
    if (SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED) {
      _baker->Start();  // tasks may wait for pictures
      return std::this_thread::sleep_for(Asleep);
    }
    _painter->Begin(_width, _height, _scale);
    draw(*_painter);
    const bool changed = _painter->End();
    SDL_SetRenderTarget(_renderer.get(), nullptr);  // else SDL reports the target's size as the window's
    _baker->Start();
    _presented += changed;
    if (_kind == Kind::Hidden) return;
    if (changed || _input.Uncovered()) Compose();
    if (isWhole) Rest();  // with uploads left, the next frame starts at once
  }

  void Compose() override {
    _painter->Compose();
    SDL_SetRenderTarget(_renderer.get(), nullptr);
    SDL_Texture* frame = _painter->Frame()->On->Texture;
    SDL_SetTextureBlendMode(frame, SDL_BLENDMODE_NONE);
    SDL_SetTextureScaleMode(frame, SDL_ScaleModeNearest);  // no smoothing: it halves the work without a graphics chip
    SDL_RenderCopy(_renderer.get(), frame, nullptr, nullptr);
    SDL_RenderPresent(_renderer.get());
    SDL_SetTextureScaleMode(frame, SDL_ScaleModeLinear);
  }

  int Presented() const override { return _presented; }

  bool Shot(const std::string& file) override {
    if (!_painter->Frame()) return false;
    _painter->Compose();
    Canvas canvas(_width, _height);
    SDL_SetRenderTarget(_renderer.get(), _painter->Frame()->On->Texture);
    const bool read = SDL_RenderReadPixels(_renderer.get(), nullptr, SDL_PIXELFORMAT_ARGB8888,
                                           const_cast<std::uint8_t*>(canvas.Pixels()), canvas.Pitch()) == 0;
    SDL_SetRenderTarget(_renderer.get(), nullptr);
    canvas.Touched();
    return read && canvas.WritePng(file);
  }

  void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
  void TakeText(bool on, Rect where) override {
    SDL_StopTextInput();
    _input.Renew();
    if (!on) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(_window, &width, &height);
    const float x = float(width) / Size().X, y = float(height) / Size().Y;
    const SDL_Rect box{int(where.X * x), int(where.Y * y), int(where.W * x), int(where.H * y)};
    SDL_SetTextInputRect(&box);
    SDL_StartTextInput();
  }

  WindowInput Poll() override { return _input.Poll(Size()); }

 private:
  // Limits the frame rate. Unchanged frames are not presented, and some drivers do not wait for the display. The limit
  // is 60 frames a second, or 30 without a graphics chip.
  void Rest() {
    SDL_DisplayMode mode{};
    SDL_GetWindowDisplayMode(_window, &mode);
    const double display = mode.refresh_rate > 0 ? mode.refresh_rate : 60, wanted = _isSoftware ? 30 : 60;
    const std::chrono::duration<double> period(std::max(1.0, std::round(display / wanted)) / display - 0.001);
    std::this_thread::sleep_until(_shown + std::chrono::duration_cast<Clock::duration>(period));
    _shown = Clock::now();
  }

  Kind _kind;
  RendererPtr _renderer;
  SDL_Window* _window;
  SdlInput _input;
  Atlas _atlas;
  int _width = int(CanvasWidth), _height = int(CanvasHeight);  // pixels
  float _scale = 1, _drawnScale = 1;  // pixels for each unit: of the window, and of the pictures drawn so far
  int _presented = 0;
  const bool _isSoftware = IsSoftware();
  std::unique_ptr<Baker> _baker;
  std::unique_ptr<SdlPainter> _painter;
  Clock::time_point _shown;
};

}  // namespace

float ScaleOf(int width, int height) { return std::min(float(width) / CanvasWidth, float(height) / CanvasHeight); }

std::unique_ptr<Window> Window::Open(Kind kind, const std::string& title, const PictureSource& source, int width,
                                     int height) {
  return std::make_unique<SdlWindow>(kind, title, source, width, height);
}
