// The darkness around windows while they open and close.
#include "game/gui/popup_mask.h"

#include <gtest/gtest.h>

#include "engine/scene/app.h"
#include "game/core/stage.h"
#include "game/gui/popup_manager.h"
#include "tests/draw/hidden_window.h"
#include "tests/folder.h"

struct SmallWindow : PopupWindowBase {
  void Created() override {
    Options = {.AnimatesOpening = false, .AnimatesClosing = false};
    Set("size", "100 100");
  }
};

TEST(PopupMask, StaysAsDarkWhenOneOfTwoWindowsCloses) {
  const PlainPictures source;
  for (const bool blurs : {true, false}) {
    App app({.Source = &source, .Draws = true, .ByHand = true});
    const App::Scope scope(app);
    App::Get<MaskQuality>().Blurs = blurs;
    App::Get<Stage>().Background.Back("wall");
    const Folder folder;
    const auto brightness = [&] {
      app.Step(0.03f);
      App::Get<Pictures>().Finish();
      EXPECT_TRUE(app.GetWindow()->Shot((folder.Path / "around.png").string()));
      return int(Canvas::ReadPng((folder.Path / "around.png").string())->Pixels()[2]);
    };
    auto& popups = App::Get<PopupManager>();
    for (int i = 0; i < 2; ++i) popups.Run(popups.Open<SmallWindow>());
    for (int i = 0; i < 5; ++i) brightness();
    const int before = brightness();
    popups.Top()->Close();
    for (int i = 0; i < 8; ++i) EXPECT_NEAR(brightness(), before, 3) << blurs << ' ' << i;
  }
}
