#include "engine/ui/image.h"

#include <gtest/gtest.h>

#include "engine/scene/app.h"
#include "tests/draw/hidden_window.h"

// A screen that fades in a picture waits for it while it is still invisible.
TEST(Image, IsReadyWhetherItCanBeSeenOrNot) {
  const PlainPictures source;
  for (const bool draws : {true, false}) {
    App app({.Source = &source, .Draws = draws, .ByHand = true});
    App::Scope scope(app);
    const auto add = [&](const char* address) -> Image& {
      Image& image = app.Root().Add<Image>();
      image.Set("size", "100 100");
      image.Load(address);
      return image;
    };
    Image &clear = add("green/1"), &hidden = add("green/2"), &missing = add("missing"), &empty = add("");
    clear.Motion.Alpha = 0;
    hidden.Hide();
    EXPECT_TRUE(empty.Ready());
    EXPECT_TRUE(missing.Ready()) << "it will never come";
    for (Image* image : {&clear, &hidden}) {
      EXPECT_EQ(image->Ready(), !draws) << "nobody has drawn it yet";
      for (int frame = 0; frame < 3 && !image->Ready(); ++frame) {
        app.Step(App::FrameByHand);
        App::Get<::Pictures>().Finish();
      }
      EXPECT_TRUE(image->Ready());
    }
  }
}
