// The complete program with a hidden window.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/draw/canvas.h"
#include "engine/draw/painter.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "game/core/stage.h"
#include "game/flow/script.h"
#include "tests/flow/client.h"
#include "tests/picture.h"

namespace {

// A client that draws, with the screen or popup of this name open.
struct Shown {
  explicit Shown(const std::string& name) {
    StartInProcessServer();
    App::Get<MasterData>().LoadLocalMasters();
    Open(name);
  }
  void Open(const std::string& name) {
    EXPECT_TRUE(OpenByName(name));
    Sleep(3);
  }
  // Runs frames with all pictures ready, as if the workers were fast enough.
  void Sleep(float seconds) {
    for (float past = 0; past < seconds; past += 0.1f) {
      App::Get<Pictures>().Finish();
      By.Sleep(0.1f);
    }
  }

  GamePictures Art;
  App Game{{.Source = &Art, .Content = ContentFolder(), .ByHand = true}};
  App::Scope Scope{Game};
  Player By{Game};
};

// Measures the highest number of draw calls in a frame.
class Meter : public Node {
 public:
  int Most = 0;

 protected:
  void Draw(Painter& painter) override { Most = std::max(Most, painter.DrawCalls()); }
};

// The page behind the window keeps moving, but is completely covered.
TEST(ShownWindow, RestsWhileNothingMoves) {
  Shown shown("WidgetPage");
  const int moving = shown.Game.GetWindow()->Presented();
  shown.Sleep(1);
  ASSERT_GT(shown.Game.GetWindow()->Presented(), moving);
  shown.Open("ConfirmPopup");
  const int still = shown.Game.GetWindow()->Presented();
  shown.Sleep(1);
  EXPECT_EQ(shown.Game.GetWindow()->Presented(), still);
  shown.By.Tap("okButton");
  shown.Sleep(1);
  EXPECT_GT(shown.Game.GetWindow()->Presented(), still) << "the page is seen again";
}

// Loads a picture when a popup begins to cover it.
class Latecomer : public Node {
 public:
  bool Seen = false;

 protected:
  void Draw(Painter& painter) override {
    if (std::ranges::none_of(App::Get<Stage>().Popups.Children(), &Node::IsVisible)) return;
    const PicturePtr picture = App::Get<Pictures>().Load("stage/bust/1011");
    Seen = picture->Ready();
    painter.Draw(*picture, {0, 0, 200, 200});
  }
};

// Changes its picture when a popup begins to cover it, as after a change of the window's size.
class ChangingImage : public Image {
 public:
  bool Seen = false;

 protected:
  void Draw(Painter& painter) override {
    const bool isBehind = std::ranges::any_of(App::Get<Stage>().Popups.Children(), &Node::IsVisible);
    Load(isBehind ? "stage/bust/1012" : "stage/bust/1013");
    Image::Draw(painter);
    Seen = isBehind && Ready();
  }
};

TEST(ShownWindow, ANewPictureBehindAPopupIsWaitedFor) {
  Shown shown("WidgetPage");
  const auto& latecomer = App::Get<Stage>().Screens.Add<Latecomer>();
  shown.Open("ConfirmPopup");
  EXPECT_TRUE(latecomer.Seen);
}

TEST(ShownWindow, ANewImageBehindAPopupIsWaitedFor) {
  Shown shown("WidgetPage");
  auto& changing = App::Get<Stage>().Screens.Add<ChangingImage>();
  changing.Set("size", "200 200");
  shown.Sleep(1);
  shown.Open("ConfirmPopup");
  EXPECT_TRUE(changing.Seen);
}

// While a landscape is drawn again for a new size, the home screen's landscape must not show through.
TEST(ShownWindow, TheLandscapeStaysWhileTheSizeChanges) {
  for (const char* screen : {"CharacterList", "Logbo"}) {  // one has a background, the other an image that covers it
    Shown shown(screen);
    shown.Game.Resize(1000, 750);
    shown.Game.Step(0);
    shown.Game.Step(0);
    const auto early = Shots() / "resized-early.png", late = Shots() / "resized.png";
    ASSERT_TRUE(shown.Game.GetWindow()->Shot(early.string()));
    shown.Sleep(0.5f);
    ASSERT_TRUE(shown.Game.GetWindow()->Shot(late.string()));
    EXPECT_LT(Compare(Canvas::ReadPng(early.string()).value(), late).Average, 12) << screen;
  }
}

TEST(ShownWindow, AFightNeedsFewDrawCalls) {
  Shown shown("InGame");
  shown.By.Tap("skipButton").WaitGone("AdventureView").Sleep(2).Tap("InGamePvpUI.autoButton");
  const auto& meter = App::Get<Stage>().Touches.Add<Meter>();
  for (int i = 0; i < 200; ++i) {
    shown.Sleep(0.1f);
    shown.Game.GetWindow()->Compose();
  }
  EXPECT_GT(meter.Most, 0);
  EXPECT_LE(meter.Most, 45);  // when a fighter bursts while the other still falls
}

// All visible buttons are inside the window, at any aspect ratio.
void ExpectWhole(const Node& node, const Rect& screen, const std::string& where) {
  for (const Node* child : node.Children()) {
    if (!child->IsVisible() || dynamic_cast<const ScrollView*>(child)) continue;
    const Rect box = child->BoxOnScreen();
    const bool inside = box.X >= -1 && box.Y >= -1 && box.Right() <= screen.W + 1 && box.Bottom() <= screen.H + 1;
    if (dynamic_cast<const Button*>(child)) EXPECT_TRUE(inside) << where << ": " << child->Name() << " is cut off";
    ExpectWhole(*child, screen, where);
  }
}

TEST(ShownWindow, CutsNothingOffInAnyShape) {
  constexpr std::pair<int, int> shapes[] = {{1000, 750}, {1200, 750}, {1750, 750}};
  constexpr const char* names[] = {"InGame", "Mypage",          "CharacterList", "QuestStory",
                                   "Logbo",  "PresentBoxPopup", "MissionPopup"};
  for (const auto& [width, height] : shapes) {
    const GamePictures art;
    App app(
        {.Source = &art, .Content = ContentFolder(), .Width = width, .Height = height, .Draws = false, .ByHand = true});
    App::Scope scope(app);
    StartInProcessServer();
    App::Get<MasterData>().LoadLocalMasters();
    for (const char* name : names) {
      ASSERT_TRUE(OpenByName(name)) << name;
      Player(app).Sleep(3);
      if (name == std::string("InGame"))
        Player(app).Tap("skipButton").WaitGone("AdventureView").Sleep(3);  // skips the scene before the fight
      ExpectWhole(app.Root(), app.Root().Box(), Format("{0} in {1} x {2}", std::string(name), width, height));
    }
  }
}

}  // namespace
