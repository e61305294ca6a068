#include "game/gui/fighter_view.h"

#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/scene/app.h"
#include "tests/draw/hidden_window.h"
#include "tests/folder.h"
#include "tests/picture.h"

// Draws only the heads, to make faces visible.
struct Heads : PlainPictures {
  void Draw(std::string_view address, Canvas& canvas, Point size) const override {
    const std::string head = Format("doll/1041/{0}", int(DollPart::Head));
    if (address == head || address == head + "/gasp") PlainPictures::Draw(address, canvas, size);
  }
};

// Scenes change a face with nearly every line. Each face is drawn when it is first needed.
TEST(FighterView, KeepsItsFaceUntilTheNextOneIsDrawn) {
  const Heads source;
  App app({.Source = &source, .Draws = true, .ByHand = true});
  App::Scope scope(app);
  FighterView& doll = app.Root().Add<FighterView>();
  doll.Set("size", "400 600");
  doll.Load(1041);
  const Folder folder;
  const auto look = [&](const char* file) {
    app.Step(0);
    EXPECT_TRUE(app.GetWindow()->Shot((folder.Path / file).string()));
    return folder.Path / file;
  };
  for (int frame = 0; frame < 3; ++frame) {
    app.Step(0);
    App::Get<Pictures>().Finish();
  }
  const auto before = look("before.png");
  doll.Face("gasp");
  const auto after = look("after.png");
  EXPECT_EQ(Compare(*Canvas::ReadPng(after.string()), before).Average, 0) << "the head is missing";

  // A new costume appears when all its pictures are ready.
  doll.Load(1042);
  const auto changing = look("changing.png");
  EXPECT_LT(Compare(*Canvas::ReadPng(changing.string()), before).Average, 0.01) << "nobody is there meanwhile";
  doll.Hide();
  const auto empty = look("empty.png");
  doll.Show();
  doll.Load(1043);
  const auto turned = look("turned.png");
  EXPECT_EQ(Compare(*Canvas::ReadPng(turned.string()), empty).Average, 0) << "somebody else stands there";
}
