// What the window makes of the events that SDL sends.
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/draw/painter.h"
#include "tests/draw/stage.h"

namespace {

class Input : public testing::Test {
 protected:
  // Windows are numbered in the order in which they open.
  Uint32 NumberOf(int width) const {
    for (Uint32 number = 1; number < 10000; ++number) {
      int found = 0;
      if (SDL_Window* window = SDL_GetWindowFromID(number)) SDL_GetWindowSize(window, &found, nullptr);
      if (found == width) return number;
    }
    return 0;
  }
  template <class Fill>
  void Send(Uint32 type, Fill fill) {
    SDL_Event event{};
    event.type = type;
    fill(event);
    SDL_PushEvent(&event);
  }
  void SendKey(SDL_Keycode key, int mod = 0, bool repeat = false) {
    Send(SDL_KEYDOWN, [&](SDL_Event& event) {
      event.key.windowID = Number;
      event.key.repeat = repeat;
      event.key.keysym.sym = key;
      event.key.keysym.mod = Uint16(mod);
    });
  }
  void SendFinger(Uint32 type, SDL_FingerID finger, float x, float y) {
    Send(type, [&](SDL_Event& event) {
      event.tfinger.windowID = Number;
      event.tfinger.fingerId = finger;
      event.tfinger.x = x;
      event.tfinger.y = y;
    });
  }

  Stage Large{2668, 1500}, Other{700, 700};
  Uint32 Number = NumberOf(2668);
};

TEST_F(Input, PointersComeInCanvasUnitsToTheirWindow) {
  Send(SDL_MOUSEBUTTONDOWN, [&](SDL_Event& event) {
    event.button = {SDL_MOUSEBUTTONDOWN, 0, Number, 0, SDL_BUTTON_LEFT, SDL_PRESSED, 1, 0, 200, 100};
  });
  SendFinger(SDL_FINGERDOWN, 0, 0.5f, 0.5f);
  SendFinger(SDL_FINGERDOWN, 7, 0.1f, 0.1f);  // guards while the first one strikes
  SendFinger(SDL_FINGERUP, 7, 0.1f, 0.1f);
  SendFinger(SDL_FINGERUP, 0, 1, 1);
  EXPECT_TRUE(Other.Window->Poll().Pointers.empty());
  const std::vector<PointerEvent> pointers = Large.Window->Poll().Pointers;
  ASSERT_EQ(pointers.size(), 5u);
  EXPECT_EQ(pointers[0].What, PointerEvent::Down);
  EXPECT_EQ(pointers[0].At, (Point{100, 50}));
  EXPECT_EQ(pointers[1].At, (Point{667, 375}));
  EXPECT_EQ(pointers[4].What, PointerEvent::Up);
  EXPECT_EQ(pointers[4].At, (Point{1334, 750}));
  std::vector<int> hands;
  for (const PointerEvent& pointer : pointers) hands.push_back(pointer.Pointer);
  EXPECT_EQ(hands, (std::vector<int>{0, 1, 2, 2, 1}));
}

TEST_F(Input, KeysTextAndCompositions) {
  const std::string composition = "あいうえおかきくけこさしすせそ";  // longer than a plain event holds
  Send(SDL_TEXTEDITING_EXT, [&](SDL_Event& event) {
    event.editExt.windowID = Number;
    event.editExt.text = SDL_strdup(composition.c_str());
  });
  Send(SDL_TEXTINPUT, [&](SDL_Event& event) {
    event.text.windowID = Number;
    SDL_strlcpy(event.text.text, "火", sizeof event.text.text);
  });
  SendKey(SDLK_ESCAPE);
  SendKey(SDLK_ESCAPE, 0, true);  // held down it must not leave one screen after the other
  SendKey(SDLK_BACKSPACE, 0, true);
  SendKey(SDLK_c);
  SendKey(SDLK_c, KMOD_LCTRL);
  const WindowInput input = Large.Window->Poll();
  ASSERT_EQ(input.Typed.size(), 2u);
  EXPECT_TRUE(input.Typed[0].Composing);
  EXPECT_EQ(input.Typed[0].Text, composition);
  EXPECT_FALSE(input.Typed[1].Composing);
  EXPECT_EQ(input.Typed[1].Text, "火");
  std::vector<int> keys;
  for (const KeyEvent& key : input.Keys) keys.push_back(key.What);
  EXPECT_EQ(keys, (std::vector<int>{KeyEvent::Back, KeyEvent::Erase, KeyEvent::Copy}));
}

// After a change of size, and when the graphics chip forgot everything, the pictures are drawn anew.
TEST_F(Input, PicturesFollowTheWindow) {
  const PicturePtr red = Other.All().Load("red", Point{100, 100});
  const auto draw = [&](Painter& painter) { painter.Draw(*red, {0, 0, 100, 100}); };
  Other.Show(draw);
  SDL_SetWindowSize(SDL_GetWindowFromID(NumberOf(700)), 1334, 750);
  Other.Show(draw);
  EXPECT_EQ(Other.Source.Drawn, 2);
  Send(SDL_RENDER_DEVICE_RESET, [](SDL_Event&) {});
  Other.Window->Poll();
  Other.Show(draw);
  EXPECT_EQ(Other.Source.Drawn, 3);
  EXPECT_TRUE(Alike(Other.At(50, 50), Color::Hex(0xFF0000)));
}

}  // namespace
