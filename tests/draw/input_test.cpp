// Converting SDL's events into the game's input.
#include <gtest/gtest.h>

#include "engine/draw/painter.h"
#include "tests/draw/hands.h"
#include "tests/draw/hidden_window.h"

namespace {

struct Input : testing::Test {
  template <class Kind>
  static std::vector<Kind> Only(const WindowInput& input) {
    std::vector<Kind> events;
    for (const InputEvent& event : input.Events) {
      if (const auto* one = std::get_if<Kind>(&event)) events.push_back(*one);
    }
    return events;
  }
  HiddenWindow Large{2668, 1500}, Other{700, 700};
  Hands Player{2668};
};

TEST_F(Input, PointersComeInCanvasUnitsToTheirWindow) {
  Player.Mouse(SDL_MOUSEBUTTONDOWN, {200, 100});
  Player.Finger(SDL_FINGERDOWN, 0, 0.5f, 0.5f);
  Player.Finger(SDL_FINGERDOWN, 7, 0.1f, 0.1f);  // a second finger, while the first one is down
  Player.Finger(SDL_FINGERUP, 7, 0.1f, 0.1f);
  Player.Finger(SDL_FINGERUP, 0, 1, 1);
  EXPECT_TRUE(Other.Window->Poll().Events.empty());
  const auto pointers = Only<PointerEvent>(Large.Window->Poll());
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
  const std::string composition = "あいうえおかきくけこさしすせそ";  // longer than a plain SDL event can hold
  Player.Compose(composition, 3, 2);
  Player.Type("火");
  Player.Key(SDLK_ESCAPE);
  Player.Key(SDLK_ESCAPE, 0, true);  // a held key must not leave several screens
  Player.Key(SDLK_BACKSPACE, 0, true);
  Player.Key(SDLK_c);
  Player.Key(SDLK_c, KMOD_LCTRL);
  Player.Key(SDLK_LEFT, KMOD_LSHIFT);
  const WindowInput input = Large.Window->Poll();
  const auto typed = Only<TypedText>(input);
  ASSERT_EQ(typed.size(), 2u);
  EXPECT_TRUE(typed[0].Composing);
  EXPECT_EQ(typed[0].Text, composition);
  EXPECT_EQ(typed[0].Caret, 3);
  EXPECT_EQ(typed[0].Chosen, 2);
  EXPECT_FALSE(typed[1].Composing);
  EXPECT_EQ(typed[1].Text, "火");
  std::vector<int> keys;
  for (const KeyEvent& key : Only<KeyEvent>(input)) keys.push_back(key.What + 100 * key.Shift);
  EXPECT_EQ(keys, (std::vector<int>{KeyEvent::Back, KeyEvent::Erase, KeyEvent::Copy, KeyEvent::Left + 100}));
}

TEST_F(Input, LettersOfOtherAlphabetsCountByTheirPlace) {
  constexpr int em = 0x43C, o = 0x43E;  // Cyrillic, where V and J are
  for (const auto& [letter, place, mod] : {std::tuple{em, SDL_SCANCODE_V, KMOD_LCTRL}, {o, SDL_SCANCODE_J, KMOD_NONE}})
    for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
      Player.Send(type, [&](SDL_Event& event) {
        event.key.windowID = Player.Number;
        event.key.keysym = {.scancode = place, .sym = letter, .mod = Uint16(mod)};
      });
    }
  const WindowInput input = Large.Window->Poll();
  EXPECT_EQ(Only<TypedText>(input).size(), 1u);  // pasted
  std::string keys;
  for (const KeyPress& press : Only<KeyPress>(input)) keys += press.Key + (press.Down ? "+" : "-");
  EXPECT_EQ(keys, "V+V-J+J-");
}

// Pictures are drawn again after a change of size, and when the graphics chip has lost its memory.
TEST_F(Input, PicturesFollowTheWindow) {
  const PicturePtr red = Other.All().Load("red", Point{100, 100});
  const auto draw = [&](Painter& painter) { painter.Draw(*red, {0, 0, 100, 100}); };
  Other.Show(draw);
  SDL_SetWindowSize(SDL_GetWindowFromID(Hands(700).Number), 1334, 750);
  Other.Show(draw);
  EXPECT_EQ(Other.Source.Drawn, 2);
  Player.Send(SDL_RENDER_DEVICE_RESET, [](SDL_Event&) {});
  Other.Window->Poll();
  Other.Show(draw);
  EXPECT_EQ(Other.Source.Drawn, 3);
  EXPECT_TRUE(Alike(Other.At(50, 50), Color::Hex(0xFF0000)));
}

}  // namespace
