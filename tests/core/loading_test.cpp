#include "game/gui/loading.h"

#include <gtest/gtest.h>

#include "tests/draw/hidden_window.h"
#include "tests/folder.h"
#include "tests/picture.h"

// Draws nothing before it may.
struct LatePictures : PlainPictures {
  void Draw(std::string_view address, Canvas& canvas, Point size) const override {
    MayDraw.wait(false);
    PlainPictures::Draw(address, canvas, size);
  }
  mutable std::atomic<bool> MayDraw = false;
};

// Texts are drawn sooner than pictures.
TEST(ShowWhole, ShowsNoTextWithoutItsBackground) {
  const LatePictures source;
  App app({.Source = &source, .Draws = true, .ByHand = true});
  App::Scope scope(app);
  Node& panel = app.Root().Add<Node>();
  panel.Set("size", "400 300");
  panel.Set("back", "wall");
  panel.Add<Text>().Set("修行完了！");
  panel.Hide();
  const Folder folder;
  const std::filesystem::path empty = folder.Path / "empty.png", now = folder.Path / "now.png";
  const auto look = [&](const std::filesystem::path& file) {
    app.Step(App::FrameByHand);
    EXPECT_TRUE(app.GetWindow()->Shot(file.string()));
    return *Canvas::ReadPng(file.string());
  };
  look(empty);
  panel.Run(ShowWhole(panel));
  for (int frame = 0; frame < 6; ++frame) EXPECT_EQ(Compare(look(now), empty).Average, 0) << "it comes in parts";
  EXPECT_FALSE(App::Get<InputGuards>().IsOpen()) << "a tap would hit what is not in sight yet";
  source.MayDraw = true;
  source.MayDraw.notify_all();
  App::Get<Pictures>().Finish();
  for (int frame = 0; frame < 3; ++frame) look(now);
  EXPECT_GT(Compare(*Canvas::ReadPng(now.string()), empty).Average, 0);
}
