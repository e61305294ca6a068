#include "engine/draw/painter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <random>
#include <thread>

#include "engine/base/format.h"
#include "engine/draw/text_style.h"
#include "tests/draw/hidden_window.h"
#include "tests/picture.h"

namespace {

constexpr Color Red = Color::Hex(0xFF0000), Green = Color::Hex(0x00FF00), Blue = Color::Hex(0x0000FF), White,
                Black = Color::Hex(0), Yellow = Color::Hex(0xFFFF00);

MATCHER_P(Looks, wanted, testing::PrintToString(wanted)) { return Alike(arg, wanted); }

// Draws all cases into one frame, then checks the places where errors would show.
TEST(Painter, ComposesPicturesAsAsked) {
  HiddenWindow window;
  const PicturePtr red = window.All().Load("red", Point{100, 100}), panel = window.All().Load("panel");
  EXPECT_EQ(window.All().Load("missing"), nullptr);
  window.Show([&](Painter& painter) {
    painter.Fill({0, 0, 1334, 750}, Black);
    painter.Draw(*panel, {100, 100, 300, 60});  // a nine-patch
    painter.Draw(*panel, {100, 300, 10, 10});   // smaller than its corners

    painter.PushClip({500, 100, 100, 50});
    painter.PushClip({550, 0, 200, 750});
    painter.Draw(*red, {500, 100, 100, 100});
    painter.Pop();
    painter.Pop();

    painter.Push(Matrix::Move(700, 150) * Matrix::Turn(90), 0.5f);
    painter.Fill({0, 0, 50, 20}, White);  // appears at (680, 150), 20 wide and 50 high
    painter.Pop();

    painter.Fill({800, 100, 100, 100}, Green);
    painter.PushLight();
    painter.Fill({800, 100, 100, 100}, Red);
    painter.Pop();

    painter.DrawPart(*red, {0.25f, 0.25f, 0.25f, 0.25f}, {950, 100, 100, 100});
    painter.Draw(*red, {1100, 100, 100, 100}, Blue);  // tinting keeps only what both colours have in common
  });
  const std::tuple<const char*, float, float, Color> places[] = {
      {"bleed", 98, 98, Green},           {"corner", 108, 108, Blue},      {"edge", 250, 105, Blue},
      {"middle", 250, 130, Red},          {"right edge", 395, 130, Blue},  {"beyond the bleed", 405, 130, Black},
      {"small edge", 101, 305, Blue},     {"small bleed", 99, 305, Green}, {"outer clip", 520, 120, Black},
      {"inside clips", 560, 130, Red},    {"inner clip", 560, 160, Black}, {"turned", 690, 190, Color::Hex(0x808080)},
      {"beside turned", 710, 160, Black}, {"light", 850, 150, Yellow},     {"part fills its box", 1048, 198, Red},
      {"tinted away", 1150, 150, Black},
  };
  for (const auto& [name, x, y, color] : places) EXPECT_THAT(window.At(x, y), Looks(color)) << name;
}

// Hidden parts are not drawn. The border of the hidden area must not be visible at any scale.
TEST(Painter, AnOpaquePictureHidesOnlyWhatLiesBelowIt) {
  HiddenWindow window;
  const PicturePtr wall = window.All().Load("wall", Point{700, 300}),
                   ground = window.All().Load("ground", Point{700, 80});
  for (const float height : {80.0f, 301.3f, 640.0f}) {
    window.Show([](Painter& painter) { painter.Fill({0, 0, 1334, 750}, Black); });
    window.Show([&](Painter& painter) {
      painter.Draw(*wall, {-50, -50, 1434, 850});
      painter.Draw(*ground, {-50, 770 - height, 1434, height});
    });
    for (int y = 0; y < 750; ++y) EXPECT_THAT(window.At(700, float(y)), Looks(Yellow)) << height << " at " << y;
  }
}

// Only the non-empty part of a turned picture is drawn.
TEST(Painter, ATurnedPictureShowsAllOfItself) {
  HiddenWindow window;
  const PicturePtr cross = window.All().Load("cross");
  window.Show([&](Painter& painter) {
    painter.Fill({0, 0, 1334, 750}, Black);
    painter.Draw(*cross, {100, 100, 80, 80});
    painter.Push(Matrix::Move(380, 100) * Matrix::Turn(90));
    painter.Draw(*cross, {0, 0, 80, 80});
    painter.Pop();
  });
  for (int y = 0; y < 80; ++y) {
    for (int x = 0; x < 80; ++x)
      ASSERT_THAT(window.At(float(379 - y), float(100 + x)), Looks(window.At(float(100 + x), float(100 + y))))
          << x << ", " << y;
  }
}

TEST(Painter, LayersAndTheBlurredFrame) {
  HiddenWindow window;
  window.Show([&](Painter& painter) {
    painter.Fill({0, 0, 1334, 750}, Black);
    painter.Fill({667, 0, 667, 750}, White);
    const PicturePtr blurred = painter.BlurredFrame(6);
    painter.Fill({0, 0, 1334, 750}, Blue);
    painter.Draw(*blurred, {0, 0, 1334, 750});

    painter.BeginLayer({100, 100});
    painter.Fill({0, 0, 60, 100}, Red);
    painter.Fill({40, 0, 60, 100}, Red);
    const PicturePtr layer = painter.EndLayer();
    painter.Draw(*layer, {100, 100, 100, 100}, White.Fade(0.5f));
  });
  EXPECT_THAT(window.At(640, 400), Looks(Black)) << "far from the edge";
  EXPECT_THAT(window.At(694, 748), Looks(White)) << "the lowest line";
  EXPECT_NEAR(window.At(667, 400).R, 128, 12) << "the edge itself";
  EXPECT_NEAR(window.At(673, 400).R, 255 * 0.84, 16) << "one standard deviation away";
  for (const float x : {120.0f, 150.0f}) EXPECT_THAT(window.At(x, 150), Looks(Color::Hex(0x800000))) << "faded as one";
}

// A full list behind a popup is the worst case of the real screens.
TEST(Painter, ManyPicturesNeedFewCalls) {
  HiddenWindow window;
  std::vector<PicturePtr> icons, names;
  for (int i = 0; i < 120; ++i) {
    icons.push_back(window.All().Load(Format("green/{0}", i), Point{150, 150}));
    names.push_back(window.All().Write(Format("Lv.{0} 名前", i), {.Size = 18, .Outline = Black, .OutlineWidth = 2}));
  }
  const PicturePtr title = window.All().Write("受け取りますか？", {.Size = 30, .Fill = {Black}});
  window.Show([&](Painter& painter) {
    painter.PushClip({20, 20, 1294, 700});
    for (int i = 0; i < 120; ++i) {
      painter.Push(Matrix::Move(float(20 + i % 15 * 86), float(20 + i / 15 * 90)));
      painter.Draw(*icons[std::size_t(i)], {0, 0, 80, 80});
      painter.Draw(*names[std::size_t(i)], {4, 56, 70, 24});
      painter.Pop();
    }
    painter.Pop();
    painter.Draw(*painter.BlurredFrame(5.5f), {0, 0, 1334, 750});
    painter.Fill({0, 0, 1334, 750}, Color::Hex(0x0B1230, 0.62f));
    painter.Fill({327, 155, 680, 440}, White);
    painter.Draw(*title, {400, 200, title->Facts.Size.X, title->Facts.Size.Y});
  });
  window.Window->Shot(Shots() / "draw-list.png");
  int calls = 0;
  window.Window->Frame([&](Painter& painter) { calls = painter.DrawCalls(); });
  EXPECT_GT(calls, 0);
  EXPECT_LE(calls, 40);
}

// A counting number is a new text in each frame. If it waited for the workers, it would never be visible.
TEST(Baker, NewTextsAreVisibleInTheSameFrame) {
  HiddenWindow window;
  for (int number = 0; number < 3; ++number) {
    const PicturePtr text = window.All().Write(Format("■{0}", number), {.Size = 100});
    window.Window->Frame([&](Painter& painter) { painter.Draw(*text, {100, 100, text->Facts.Size.X, 140}); });
    window.Look();
    EXPECT_THAT(window.At(150, 170), Looks(White)) << number;
  }
}

TEST(Baker, DrawsEachPictureOnceAndFreesUnusedOnes) {
  HiddenWindow window;
  const auto settle = [&] {
    window.All().Finish();
    window.Window->Frame([](Painter&) {});
  };
  const PicturePtr held = window.All().Load("red", Point{1000, 1000});
  EXPECT_EQ(held, window.All().Load("red", Point{1000, 1000}));
  EXPECT_NE(held, window.All().Load("red", Point{1000, 1000.5f}));  // released at once, so it is never drawn
  settle();
  EXPECT_TRUE(held->Ready());
  EXPECT_EQ(window.Source.Drawn, 1);
  for (int i = 0; i < 60; ++i) {  // 240 MB in total, one after the other
    const PicturePtr passing = window.All().Load(Format("green/{0}", i), Point{1000, 1000});
    settle();
  }
  EXPECT_EQ(window.Source.Drawn, 61);
  const PicturePtr wanted = window.All().Load("red", Point{1000, 1000.5f});
  settle();
  EXPECT_TRUE(wanted->Ready()) << "now somebody holds it";
  EXPECT_TRUE(window.All().Load("green/59", Point{1000, 1000})->Ready()) << "still there";
  EXPECT_FALSE(window.All().Load("green/0", Point{1000, 1000})->Ready()) << "given up";
  EXPECT_TRUE(held->Ready());
}

TEST(Window, PresentsOnlyChangedFrames) {
  HiddenWindow window;
  const PicturePtr movie = window.All().Moving(8, 8);
  const auto play = [&](std::uint32_t color) {
    const std::vector<std::uint32_t> pixels(64, color);
    window.All().Update(*movie, pixels.data(), 32);
  };
  float x = 0;
  const auto presented = [&] {
    const int before = window.Window->Presented();
    window.Window->Frame([&](Painter& painter) { painter.Draw(*movie, {x, 0, 100, 100}); });
    return window.Window->Presented() > before;
  };
  play(0xFFFF0000);
  EXPECT_TRUE(presented());
  EXPECT_FALSE(presented());
  x = 100;
  EXPECT_TRUE(presented()) << "it has moved";
  play(0xFF00FF00);
  EXPECT_TRUE(presented()) << "its pixels have changed";
  EXPECT_FALSE(presented());
  window.Look();  // drawing happens only now
  EXPECT_THAT(window.At(150, 50), Looks(Green));
  EXPECT_THAT(window.At(50, 50), Looks(Color::Hex(0x0B1230)));
}

// Only visible differences between two frames are drawn, in few calls. The result must be the same as after drawing
// everything piece by piece, whatever has appeared, moved or changed its order.
TEST(Window, DrawingOnlyChangesGivesTheSamePicture) {
  HiddenWindow kept, fresh;
  fresh.Window->Frame([](Painter& painter) { painter.SaveWork(false); });
  std::vector<PicturePtr> pictures[2];
  for (const auto& [window, own] : {std::pair{&kept, &pictures[0]}, {&fresh, &pictures[1]}}) {
    for (const char* name : {"red", "green/1"}) own->push_back(window->All().Load(name, Point{90, 90}));
    own->push_back(window->All().Load("wall", Point{1334, 300}));  // hides everything behind it
    window->Show([&](Painter& painter) {
      for (const PicturePtr& picture : *own) painter.Draw(*picture, {0, 0, 10, 10});
    });
  }
  struct Thing {
    std::size_t Picture;
    Rect Box;
    float Turn;
  };
  std::mt19937 chance(7);
  const auto upTo = [&](int most) { return int(chance() % unsigned(most + 1)); };
  std::vector<Thing> things;
  const auto draw = [&](std::size_t own) {
    return [&, own](Painter& painter) {
      for (const Thing& thing : things) {
        painter.Push(Matrix::Move(thing.Box.X, thing.Box.Y) * Matrix::Turn(thing.Turn));
        painter.Draw(*pictures[own][thing.Picture], {0, 0, thing.Box.W, thing.Box.H});
        painter.Pop();
        painter.Fill({thing.Box.X, 700 - thing.Box.Y, 200, 30}, Blue);
      }
    };
  };
  for (int frame = 0; frame < 60; ++frame) {
    const auto place = [&] { return things.begin() + upTo(int(things.size())); };
    if (things.size() < 12 && upTo(5) == 0)
      things.insert(place(), {2, {0, upTo(500) + 0.6f, 1334, 300}, 0});
    else if (things.size() < 12)
      things.insert(place(), {std::size_t(upTo(1)), {upTo(1200) + 0.3f, upTo(600) + 0.6f, 90, 90}, upTo(2) * 20.0f});
    else
      things.erase(things.begin() + upTo(11));
    if (auto moved = place(); moved != things.end()) moved->Box.X += 7.5f;
    kept.Window->Frame(draw(0));
    kept.Window->Compose();
    if (frame % 10 != 9) continue;
    kept.Look();
    fresh.Window->Frame(draw(1));
    fresh.Look();
    int differ = 0;
    for (int y = 0; y < 750; ++y) {
      for (int x = 0; x < 1334; ++x) differ += !Alike(kept.At(float(x), float(y)), fresh.At(float(x), float(y)));
    }
    EXPECT_EQ(differ, 0) << "in frame " << frame;
  }
}

// Two clients in one process, each on its own thread. A picture may outlive its window.
TEST(Window, SeveralHiddenOnesLiveInOneProcess) {
  PicturePtr late;
  const auto play = [&late](int width, int height, bool keeps) {
    HiddenWindow window(width, height);
    const PicturePtr red = window.All().Load("red", Point{100, 100});
    window.Show([&](Painter& painter) {
      painter.Draw(*red, {100, 100, 100, 100});
      EXPECT_EQ(painter.Size(), (Point{1334, 750}));
    });
    EXPECT_THAT(window.At(150, 150), Looks(Red));
    if (keeps) late = red;
  };
  std::thread other(play, 2668, 1500, false);
  play(667, 375, true);
  other.join();
}

// Dragging the window's edge goes through hundreds of sizes.
TEST(Window, GivesBackTheMemoryOfEarlierSizes) {
  constexpr int Sizes = 60, Height = 1000;
  constexpr long PageOfMemory = 4096, Most = 240 << 20;  // bytes; the frames of all sizes take twice as much
  const auto resident = [] {
    long all = 0, pages = 0;
    std::ifstream("/proc/self/statm") >> all >> pages;
    return pages * PageOfMemory;
  };
  const HiddenWindow window;
  const long before = resident();
  for (int size = 0; size < Sizes; ++size) {
    window.Window->Resize(2000 + size, Height);
    window.Window->Frame([](Painter& painter) { painter.Fill({0, 0, 4000, 4000}, Red); });
    ASSERT_GT(window.Window->Size().X, 1400);
  }
  EXPECT_LT(resident() - before, Most);
}

// Without a display the program would seem to hang.
TEST(Window, SaysThatThereIsNoDisplay) {
  const HiddenWindow window;  // from now on this process uses SDL's offscreen driver
  try {
    Window::Open(Window::Kind::Visible, "Test", window.Source);
    FAIL() << "opened";
  } catch (const std::runtime_error& error) {
    EXPECT_THAT(error.what(), testing::HasSubstr("--headless"));
  }
}

}  // namespace
