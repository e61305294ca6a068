#include "engine/draw/window.h"

#include <SDL.h>

#include <cmath>
#include <mutex>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/draw/sdl_painter.h"

namespace {

constexpr float CanvasWidth = 1334, CanvasHeight = 750;
constexpr float WideShape = 1.4f;  // wider windows show more at the sides, narrower ones more above and below

// The video system is one for the process; all windows share it.
void StartVideo(Window::Kind kind) {
  static std::mutex lock;
  const std::lock_guard guard(lock);
  if (SDL_WasInit(SDL_INIT_VIDEO)) return;
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  if (kind == Window::Kind::Hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (SDL_Init(SDL_INIT_VIDEO) == 0) return;
  throw std::runtime_error(std::string("There is no display to open a window on (") + SDL_GetError() +
                           "). Start with --headless to run without one.");
}

std::optional<KeyEvent::Kind> KeyOf(const SDL_Keysym& key) {
  const bool command = key.mod & KMOD_CTRL;
  switch (key.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return KeyEvent::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return KeyEvent::Enter;
    case SDLK_BACKSPACE:
      return KeyEvent::Erase;
    case SDLK_DELETE:
      return KeyEvent::Delete;
    case SDLK_LEFT:
      return KeyEvent::Left;
    case SDLK_RIGHT:
      return KeyEvent::Right;
    case SDLK_HOME:
      return KeyEvent::Home;
    case SDLK_END:
      return KeyEvent::End;
    case SDLK_v:
      return command ? std::optional(KeyEvent::Paste) : std::nullopt;
    case SDLK_c:
      return command ? std::optional(KeyEvent::Copy) : std::nullopt;
    default:
      return std::nullopt;
  }
}

class SdlWindow : public Window {
 public:
  SdlWindow(Kind kind, const std::string& title, const PictureSource& source, int width, int height) {
    StartVideo(kind);
    const Uint32 flags = kind == Kind::Visible ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (!_window) throw std::runtime_error(std::string("The window does not open: ") + SDL_GetError());
    const Uint32 sync = kind == Kind::Visible ? SDL_RENDERER_PRESENTVSYNC : 0;
    _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | sync);
    if (!_renderer) {
      const std::string why = SDL_GetError();
      SDL_DestroyWindow(_window);
      throw std::runtime_error("There is no OpenGL to draw with (package libgl1-mesa-dri): " + why);
    }
    _atlas = std::make_unique<Atlas>(_renderer);
    _baker = std::make_unique<Baker>(source, _atlas.get());
    _painter = std::make_unique<SdlPainter>(_renderer, *_atlas);
  }

  ~SdlWindow() override {
    _painter = nullptr;
    _baker = nullptr;
    _atlas = nullptr;
    SDL_DestroyRenderer(_renderer);
    SDL_DestroyWindow(_window);
  }

  Pictures& GetPictures() override { return *_baker; }

  void Frame(const std::function<void(Painter&)>& draw) override {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(_renderer, &width, &height);
    if (width <= 0 || height <= 0) return;
    const bool wide = float(width) / float(height) > WideShape;
    _scale = wide ? float(height) / CanvasHeight : float(width) / CanvasWidth;
    _baker->Upload(_scale);
    _painter->Begin(width, height, _scale);
    draw(*_painter);
    _painter->End();
    SDL_SetRenderTarget(_renderer, nullptr);
    SDL_Texture* frame = _painter->Frame()->Texture();
    SDL_SetTextureBlendMode(frame, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(_renderer, frame, nullptr, nullptr);
    SDL_RenderPresent(_renderer);
  }

  bool Shot(const std::string& file) override {
    if (!_painter->Frame()) return false;
    const SDL_Rect box = _painter->Frame()->Box();
    Canvas canvas(box.w, box.h);
    SDL_SetRenderTarget(_renderer, _painter->Frame()->Texture());
    const bool read = SDL_RenderReadPixels(_renderer, &box, SDL_PIXELFORMAT_ARGB8888,
                                           const_cast<std::uint8_t*>(canvas.Pixels()), canvas.Pitch()) == 0;
    SDL_SetRenderTarget(_renderer, nullptr);
    canvas.Touched();
    return read && canvas.WritePng(file);
  }

  void TakeText(bool on, Rect where) override {
    if (!on) return SDL_StopTextInput();
    const SDL_Rect box{int(where.X * _scale), int(where.Y * _scale), int(where.W * _scale), int(where.H * _scale)};
    SDL_SetTextInputRect(&box);
    SDL_StartTextInput();
  }

  WindowInput Poll() override {
    WindowInput input;
    SDL_Event event;
    while (SDL_PollEvent(&event)) Take(event, input);
    return input;
  }

 private:
  // Events come in points of the window, which may be larger than pixels.
  Point Place(float x, float y) const {
    int points = 1, pixels = 1, other = 0;
    SDL_GetWindowSize(_window, &points, &other);
    SDL_GetRendererOutputSize(_renderer, &pixels, &other);
    const float k = float(pixels) / float(std::max(points, 1)) / _scale;
    return {x * k, y * k};
  }

  void Take(const SDL_Event& event, WindowInput& input) {
    using enum PointerEvent::Kind;
    switch (event.type) {
      case SDL_QUIT:
        input.Closed = true;
        break;
      case SDL_WINDOWEVENT:
        input.Minimised |= event.window.event == SDL_WINDOWEVENT_MINIMIZED;
        input.Restored |= event.window.event == SDL_WINDOWEVENT_RESTORED;
        input.Closed |= event.window.event == SDL_WINDOWEVENT_CLOSE;
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) break;
        input.Pointers.push_back(
            {event.type == SDL_MOUSEBUTTONDOWN ? Down : Up, Place(float(event.button.x), float(event.button.y))});
        break;
      case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
          input.Pointers.push_back({Move, Place(float(event.motion.x), float(event.motion.y))});
        break;
      case SDL_MOUSEWHEEL: {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        input.Pointers.push_back({Wheel, Place(float(x), float(y)), 0, event.wheel.preciseY});
        break;
      }
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: {
        // One finger plays; others are ignored while it is down.
        if (event.type == SDL_FINGERDOWN && _finger == 0) _finger = event.tfinger.fingerId + 1;
        if (event.tfinger.fingerId + 1 != _finger) break;
        if (event.type == SDL_FINGERUP) _finger = 0;
        int width = 0, height = 0;
        SDL_GetRendererOutputSize(_renderer, &width, &height);
        input.Pointers.push_back({event.type == SDL_FINGERDOWN ? Down
                                  : event.type == SDL_FINGERUP ? Up
                                                               : Move,
                                  {event.tfinger.x * float(width) / _scale, event.tfinger.y * float(height) / _scale}});
        break;
      }
      case SDL_TEXTINPUT:
        input.Typed.push_back({event.text.text, false});
        break;
      case SDL_TEXTEDITING:
        input.Typed.push_back({event.edit.text, true});
        break;
      case SDL_KEYDOWN:
        if (const auto key = KeyOf(event.key.keysym)) {
          if (*key == KeyEvent::Paste) {
            char* text = SDL_GetClipboardText();
            input.Typed.push_back({text, false});
            SDL_free(text);
          } else {
            input.Keys.push_back({*key});
          }
        }
        break;
      default:
        break;
    }
  }

  SDL_Window* _window = nullptr;
  SDL_Renderer* _renderer = nullptr;
  std::unique_ptr<Atlas> _atlas;
  std::unique_ptr<Baker> _baker;
  std::unique_ptr<SdlPainter> _painter;
  SDL_FingerID _finger = 0;
  float _scale = 1;
};

}  // namespace

std::unique_ptr<Window> Window::Open(Kind kind, const std::string& title, const PictureSource& source, int width,
                                     int height) {
  return std::make_unique<SdlWindow>(kind, title, source, width, height);
}
