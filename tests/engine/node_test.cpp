#include <gtest/gtest.h>

#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/layout.h"
#include "engine/scene/parts.h"
#include "engine/scene/touch_router.h"

namespace {

std::string story;

class Leaf : public Node {
 public:
  std::string Text;
  int Taps = 0;
  bool Drags = false;

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override {
    if (name != "text") return false;
    Text = value;
    return true;
  }
  Point ContentSize(Point) override { return {float(Text.size()) * 10, 20}; }
  bool TakesTouch() const override { return true; }
  bool TakesDrag(Point) const override { return Drags; }
  void Released(const Touch&, bool tapped) override { Taps += tapped; }
};

class Panel : public Node {
  PARTS(Leaf, title, left, right)
  PARTS(Many<Leaf>, rows)
  OPTIONAL_PARTS(Leaf, extra)

 public:
  void Created() override { story += "created "; }
  void FirstShown() override { story += "first "; }
  void Shown() override { story += "shown "; }
  void Hidden() override { story += "hidden "; }
  void Destroyed() override { story += "destroyed "; }
  Leaf &Title = title, &Left = left, &Right = right, &Extra = extra;
  Many<Leaf>& Rows = rows;
};

class NodeSafety : public testing::Test {
 protected:
  NodeSafety() {
    story.clear();
    auto& layouts = App::Get<Layouts>();
    layouts.AddStyles(R"(<Styles><style name="Row *" text="abc"/><style name="wide" grow="1"/></Styles>)",
                      "styles.xml");
    layouts.Add("Panel", R"(<Column size="400 300" align="center" pad="10" gap="5">
      <title text="ab"/>
      <Row size="- 100" gap="20"><left/><right text="xy" style="wide"/></Row>
      <rows text="1"/><rows text="2" hidden="1"/><rows text="3"/>
    </Column>)");
  }
  App app{{.Draws = false, .ByHand = true}};
  App::Scope scope{app};
};

TEST_F(NodeSafety, ALayoutPlacesTheParts) {
  Panel& panel = app.Root().Add<Panel>();
  app.Step(0);
  EXPECT_EQ(panel.Box(), (Rect{467, 225, 400, 300}));
  EXPECT_EQ(panel.Title.Box(), (Rect{10, 10, 380, 20}));  // as wide as the column
  EXPECT_EQ(panel.Left.Box(), (Rect{0, 40, 30, 20}));     // centred in its row, with the size of its text
  EXPECT_EQ(panel.Right.Box(), (Rect{50, 40, 330, 20}));  // takes the rest
  ASSERT_EQ(panel.Rows.size(), 3u);
  EXPECT_EQ(panel.Rows[2].Text, "3");
  EXPECT_EQ(panel.Rows[2].Box().Y, 165);  // a hidden one takes no space
  EXPECT_TRUE(App::Get<Layouts>().Faults().empty());

  const int work = app.LayoutWork();
  app.Step(0);
  EXPECT_EQ(app.LayoutWork(), work);
  panel.Extra.Show(false);  // not in the layout: it ignores all calls
}

TEST_F(NodeSafety, HooksComeInOrder) {
  Panel& panel = app.Root().Add<Panel>();
  const Ref<Panel> ref = panel;
  panel.Hide();
  panel.Show();
  panel.Destroy();
  EXPECT_FALSE(ref);
  EXPECT_EQ(story, "created first hidden shown hidden ");
  app.Step(0);
  EXPECT_EQ(story, "created first hidden shown hidden destroyed ");
  EXPECT_TRUE(app.Root().Children().empty());
}

TEST_F(NodeSafety, TapsDragsAndBlocks) {
  Panel& panel = app.Root().Add<Panel>();
  app.Step(0);
  auto& touches = App::Get<TouchRouter>();
  const Point on = panel.Left.BoxOnScreen().Center();
  const auto tap = [&](Point way) {
    touches.Hear({PointerEvent::Down, on});
    touches.Hear({PointerEvent::Move, on + way});
    touches.Hear({PointerEvent::Up, on + way});
  };
  tap({2, 2});
  EXPECT_EQ(panel.Left.Taps, 1);
  tap({200, 0});
  EXPECT_EQ(panel.Left.Taps, 1);
  panel.Left.Drags = true;
  tap({11, 0});
  EXPECT_EQ(panel.Left.Taps, 1);
  {
    InputBlock block;
    tap({0, 0});
    EXPECT_EQ(panel.Left.Taps, 1);
    ModalInput dialog;  // opened later: it can be answered
    tap({0, 0});
    EXPECT_EQ(panel.Left.Taps, 2);
  }
  tap({0, 0});
  EXPECT_EQ(panel.Left.Taps, 3);
}

class Door : public Leaf {
  void Released(const Touch&, bool) override { Hide(); }
};
class Room : public Node {
  PARTS(Leaf, behind)
  PARTS(Door, door)

 public:
  Leaf& Behind = behind;
};

// Also when the first frame after the change takes long.
TEST_F(NodeSafety, TheSecondOfTwoQuickTapsDoesNotReachWhatLayBehind) {
  App::Get<Layouts>().Add("Room", R"(<Stack><behind size="99 99"/><door size="99 99"/></Stack>)");
  Leaf& behind = app.Root().Add<Node>().Add<Room>().Behind;
  app.Step(0);
  const auto tap = [at = behind.BoxOnScreen().Center()] {
    for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, at});
  };
  tap();
  app.Step(0.5f);
  tap();
  EXPECT_EQ(behind.Taps, 0);
  for (int frame = 0; frame < 5; ++frame) app.Step(0.1f);
  tap(), tap();
  EXPECT_EQ(behind.Taps, 2);
}

TEST_F(NodeSafety, AWrongLayoutSaysWhatAndWhere) {
  auto& layouts = App::Get<Layouts>();
  layouts.Add("Panel", "<Column>\n<title size='1 2 3'/>\n<nobody/>\n<title/><Nothing/></Column>");
  app.Root().Add<Panel>();
  EXPECT_EQ(layouts.Faults(), (std::vector<std::string>{
                                  "Panel.xml:2: <title> cannot have size=\"1 2 3\"",
                                  "Panel.xml:3: Panel has no part nobody", "Panel.xml:4: the part title stands twice",
                                  "Panel.xml:4: there is no widget <Nothing>", "Panel.xml:1: no tag for the part left",
                                  "Panel.xml:1: no tag for the part right", "Panel.xml:1: no tag for the part rows"}));
  EXPECT_THROW(ReadLayout("<a>\n<b></a>", "x.xml"), LayoutError);
}

}  // namespace
