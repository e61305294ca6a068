#include "engine/ui/list.h"

#include <gtest/gtest.h>

#include <numeric>

#include "engine/scene/app.h"
#include "engine/scene/layout.h"
#include "engine/scene/touch_router.h"
#include "engine/ui/button.h"

namespace {

class Cell : public Node {
 public:
  int Shows = -1;
  TaskSlot Task_;
  static inline int Made = 0;
  Cell() { ++Made; }
};

class ListSafety : public testing::Test {
 protected:
  ListSafety() {
    Cell::Made = 0;
    auto& layouts = App::Get<Layouts>();
    layouts.Add("Cell", R"(<Stack size="- 90"/>)");
    layouts.Add("Tall", R"(<Stack size="- 190"/>)");
    list.Set("size", "400 500");
    list.Set("align", "left top");
    list.Set("gap", "10");
  }
  void Fill(int count, ListOptions<int> options = {}, int from = 0) {
    std::vector<int> items(static_cast<std::size_t>(count));
    std::iota(items.begin(), items.end(), from);
    list.Show(items, [](Cell& cell, int item) { cell.Shows = item; }, options);
    app.Step(0);
  }
  std::string Seen() {
    std::string seen;
    for (std::size_t row = 0; row < list.Count(); ++row) {
      if (auto* cell = static_cast<Cell*>(list.CellAt(row))) seen += std::to_string(cell->Shows) + " ";
    }
    return seen;
  }
  void Drag(float way, int steps = 4) {
    auto& touches = App::Get<TouchRouter>();
    touches.Hear({PointerEvent::Down, {200, 250}});
    for (int i = 1; i <= steps; ++i) {
      touches.Hear({PointerEvent::Move, {200, 250 + way * float(i) / float(steps)}});
      app.Step(1 / 30.0f);
    }
    app.Step(0.1f);
    touches.Hear({PointerEvent::Up, {200, 250 + way}});
  }
  App app{{.Draws = false, .ByHand = true}};
  App::Scope scope{app};
  List& list = app.Root().Add<List>();
};

TEST_F(ListSafety, AFewCellsServeThousandsOfRows) {
  Fill(5000);
  EXPECT_EQ(Seen(), "0 1 2 3 4 ");
  for (float offset : {250.0f, 200000.0f, 1e9f, 30.0f}) {
    list.MoveTo(offset);
    app.Step(0);
  }
  EXPECT_EQ(Seen(), "0 1 2 3 4 5 ");
  EXPECT_LE(Cell::Made, 8);
  list.MoveTo(1e9f);
  app.Step(0);
  EXPECT_EQ(Seen(), "4995 4996 4997 4998 4999 ");
  EXPECT_EQ(list.CellAt(4999)->Box().Y, 499900);
}

// Each click of the wheel counts, however fast they follow each other.
TEST_F(ListSafety, FastTurnsOfTheWheelAddUp) {
  Fill(5000);
  for (int click = 0; click < 5; ++click) {
    App::Get<TouchRouter>().Hear({PointerEvent::Wheel, {200, 250}, 0, -1});
    app.Step(1 / 60.0f);
  }
  app.StepUntil([&] { return !list.IsMoving(); });
  EXPECT_EQ(list.Offset(), 450);
}

// A touch stops a scrolling list, also on one of its buttons. A turning page still reaches its place.
class SheetButton : public Button {};
TEST_F(ListSafety, ATouchStopsAFlickButNotATurningPage) {
  App::Get<Layouts>().Add("Sheet", R"(<Stack size="- 500"/>)");
  App::Get<Layouts>().Add("SheetButton", R"(<Stack size="- 500"/>)");
  const auto touch = [](PointerEvent::Kind what, float y) { App::Get<TouchRouter>().Hear({what, {200, y}}); };
  list.Set("gap", "0");
  for (const bool snaps : {false, true}) {
    for (const bool isButton : {false, true}) {
      list.Set("snap", snaps ? "1" : "0");
      int taps = 0;
      const std::vector<int> rows(30);
      if (isButton)
        list.Show(rows, [&](SheetButton& button, int) { button.OnClick([&] { ++taps; }); });
      else
        list.Show(rows, [](Cell&, int) {}, {.Layout = [](int) { return std::string("Sheet"); }});
      app.Step(0);
      touch(PointerEvent::Down, 400);
      for (const float y : {300.0f, 200.0f, 100.0f}) {
        touch(PointerEvent::Move, y);
        app.Step(1 / 30.0f);
      }
      touch(PointerEvent::Up, 100);
      app.Step(1 / 30.0f);
      const float before = list.Offset();
      touch(PointerEvent::Down, 250);
      touch(PointerEvent::Up, 250);
      app.StepUntil([&] { return !list.IsMoving(); });
      EXPECT_EQ(list.Offset(), snaps ? 500 : before) << (isButton ? "on a button" : "beside one");
      EXPECT_EQ(taps, isButton && snaps) << "who halts a list means no row";
    }
  }
}

// A mouse sends several moves in a frame. A list that rests when it is released stays where it is.
TEST_F(ListSafety, AFlickHasTheSpeedOfTheFinger) {
  const auto touch = [](PointerEvent::Kind what, float y) { App::Get<TouchRouter>().Hear({what, {200, y}}); };
  const auto flight = [&](int movesAFrame, int rests) {
    Fill(500);
    float y = 450;
    touch(PointerEvent::Down, y);
    for (int move = 1; move <= 6 * movesAFrame; ++move) {
      touch(PointerEvent::Move, y -= 30 / float(movesAFrame));
      if (move % movesAFrame == 0) app.Step(1 / 60.0f);
    }
    for (int i = 0; i < rests; ++i) app.Step(1 / 60.0f);
    const float before = list.Offset();
    touch(PointerEvent::Up, y);
    app.StepUntil([&] { return !list.IsMoving(); });
    return list.Offset() - before;
  };
  const float thrown = flight(1, 0);
  EXPECT_GT(thrown, 500);
  EXPECT_NEAR(flight(8, 0), thrown, 10);
  EXPECT_LT(flight(1, 20), 1);
}

// The items can change at any moment.
TEST_F(ListSafety, NewRowsLeaveNoPageHalfWayAndTakeNoTap) {
  App::Get<Layouts>().Add("SheetButton", R"(<Stack size="- 100"/>)");
  const auto touch = [](PointerEvent::Kind what, float y) { App::Get<TouchRouter>().Hear({what, {200, y}}); };
  std::vector<int> tapped;
  const auto show = [&](std::vector<int> rows) {
    list.Show(rows, [&](SheetButton& button, int row) { button.OnClick([&, row] { tapped.push_back(row); }); },
              {.From = Reader::Keep});
    app.Step(0);
  };
  list.Set("gap", "0");
  list.Set("snap", "1");
  show(std::vector(30, 0));
  list.MoveTo(500, 0.25f);
  app.Step(0.1f);
  show(std::vector(30, 0));
  app.StepUntil([&] { return !list.IsMoving(); });
  EXPECT_EQ(list.Offset(), 500);

  list.MoveTo(0);
  for (const auto& [y, later] : {std::pair(50.0f, std::vector{1, 2, 3}), {150.0f, {2, 3}}}) {
    show({1, 2, 3});
    app.Step(1);
    touch(PointerEvent::Down, y);
    show(later);
    touch(PointerEvent::Up, y);
  }
  EXPECT_EQ(tapped, std::vector{1}) << "and not what has taken the place of another";
}

// A reused cell keeps the pictures of its layout, and loses those of the old row.
class PictureCell : public Node {
 public:
  PARTS(Button, take)
  PARTS(Image, picture)
};
TEST_F(ListSafety, ACellKeepsThePicturesOfItsLayoutAndHowTheyLie) {
  App::Get<Layouts>().Add("PictureCell",
                          R"(<Row size="- 90"><take size="9 9" face="gold"/><picture size="9 9" turn="-7"/></Row>)");
  App::Get<Layouts>().Add("Button", R"(<Stack><face size="9 9"/></Stack>)");
  for (const std::string address : {"cat", ""}) {
    list.Show(std::vector{1}, [address](PictureCell& cell, int) {
      if (!address.empty()) cell.picture.Load(address);
    });
    app.Step(0);
    auto* cell = static_cast<PictureCell*>(list.CellAt(0));
    EXPECT_EQ(cell->take.Face().Address(), "gold");
    EXPECT_EQ(cell->picture.Address(), address);
    EXPECT_EQ(cell->picture.Motion.Turn, -7);
  }
}

TEST_F(ListSafety, ARowStaysInPlaceWhenOthersComeBeforeIt) {
  const ListOptions<int> keep{.From = Reader::Keep, .Key = [](const int& item) { return std::int64_t(item); }};
  Fill(50, keep, 100);
  list.MoveTo(1020);
  Fill(60, keep, 90);  // ten older rows are inserted in front
  EXPECT_EQ(list.Offset(), 2020);
  Fill(3, keep, 0);  // too short to scroll
  EXPECT_EQ(list.Offset(), 0);
  Fill(50, {.From = Reader::Bottom});
  EXPECT_EQ(Seen(), "45 46 47 48 49 ");
}

TEST_F(ListSafety, LayoutsHaveTheirOwnHeights) {
  Fill(10, {.Layout = [](const int& item) { return std::string(item % 2 ? "Tall" : "Cell"); }});
  EXPECT_EQ(list.CellAt(1)->Box(), (Rect{0, 100, 400, 190}));
  EXPECT_EQ(list.CellAt(2)->Box(), (Rect{0, 300, 400, 90}));
}

// In a wider column, pictures would be cut off at their lower edge.
TEST_F(ListSafety, ACellBesideOthersKeepsItsShape) {
  App::Get<Layouts>().Add("Square", R"(<Stack size="90 90"/>)");
  list.Set("columns", "4");
  Fill(4, {.Layout = [](const int&) { return std::string("Square"); }});
  EXPECT_EQ(list.CellAt(1)->Box(), (Rect{104, 0, 90, 90}));  // columns of 92.5, gaps of 10, on whole pixels
}

TEST_F(ListSafety, ItIsOnlyAsHighAsItsRows) {
  list.Set("most", "300");
  for (const auto& [rows, height] : {std::pair(2, 190.0f), {9, 300.0f}, {1, 90.0f}}) {
    Fill(rows);
    app.Step(0);
    EXPECT_EQ(list.Box().H, height);
  }
}

// Rows in a dropdown are as high as it is on the screen, which may be a fraction.
TEST_F(ListSafety, ContentThatFitsExceptForRoundingNeedsNoBar) {
  list.Set("size", "400 290");
  Fill(3, {.Length = [](int) { return 90.1f; }});
  EXPECT_EQ(list.Reach(), 0);
}

TEST_F(ListSafety, DragsScrollAndPullsAreTold) {
  Fill(20);
  int pulls = 0;
  list.PulledPastStart.Listen(&list, [&] { ++pulls; });
  Drag(-150);
  EXPECT_GT(list.Offset(), 100);
  app.StepUntil([&] { return !list.IsMoving(); });
  list.MoveTo(0);
  Drag(200);
  EXPECT_EQ(pulls, 1);
  app.StepUntil([&] { return list.Offset() == 0; });
  EXPECT_EQ(list.Offset(), 0);

  app.Get<ScrollEnds>().AreHard = true;
  list.Moved.Listen(&list, [&](float offset) { EXPECT_GE(offset, 0); });
  Drag(200);
}

// The scroll bar is the way through thousands of rows with a mouse.
TEST_F(ListSafety, TheBarLeadsToTheEnd) {
  Fill(5000);
  const auto draw = [&](float from, float to) {
    for (const auto& [what, y] :
         {std::pair(PointerEvent::Down, from), {PointerEvent::Move, to}, {PointerEvent::Up, to}})
      App::Get<TouchRouter>().Hear({what, {395, y}});
    app.StepUntil([&] { return !list.IsMoving(); });
    return list.Share();
  };
  EXPECT_NEAR(draw(20, 250), 0.5f, 0.01f);
  EXPECT_EQ(draw(250, 600), 1);
  EXPECT_EQ(draw(480, -100), 0);
  draw(450, 250);
  EXPECT_GT(list.Offset(), 0) << "a thumb at the edge, where no bar is, draws the list";
  EXPECT_LT(list.Offset(), 2000);
}

class Screen : public Node {
 public:
  Signal<> Answered;
  int Ended = 0;
  Task<> Ask() {
    co_await Answered.Next();
    ++Ended;
  }
};

// When a row fills the view, a flick never skips one.
TEST_F(ListSafety, AFlickTurnsOnePage) {
  App::Get<Layouts>().Add("Cell", R"(<Stack size="- 500"/>)");
  list.Set("snap", "1");
  Fill(5);
  for (const int page : {1, 2}) {
    Drag(-240, 2);
    for (int i = 0; i < 30; ++i) app.Step(1 / 30.0f);
    EXPECT_EQ(list.Page(), page);
  }
}

TEST_F(ListSafety, ATapCountsOnceUntilItsTaskIsOver) {
  Screen& screen = app.Root().Add<Screen>();
  Button& button = screen.Add<Button>();
  button.Set("size", "- 750");
  int taps = 0;
  button.OnClick([&] { return ++taps, screen.Ask(); });
  app.Step(0);
  const auto tap = [&] {
    auto& touches = App::Get<TouchRouter>();
    touches.Hear({PointerEvent::Down, {700, 300}});
    touches.Hear({PointerEvent::Up, {700, 300}});
  };
  tap();
  tap();
  EXPECT_EQ(taps, 1);
  screen.Answered.Raise();
  app.Step(0);
  app.Step(0);
  tap();
  EXPECT_EQ(taps, 2);
  button.Destroy();  // the tasks that it has started continue
  app.Step(0);
  screen.Answered.Raise();
  app.Step(0);
  EXPECT_EQ(screen.Ended, 2);
}

struct NameCell : Node {
  PARTS(Button, answer)
};

// The first tap removes the row, and the next name moves into its place.
TEST_F(ListSafety, TheSecondOfTwoQuickTapsDoesNotReachTheNextRow) {
  App::Get<Layouts>().Add("NameCell", R"(<Stack size="- 90"><answer size="100% 100%"/></Stack>)");
  std::vector<int> names(5), answered;
  std::iota(names.begin(), names.end(), 0);
  std::function<void()> show = [&] {
    list.Show(names, [&](NameCell& cell, int name) {
      cell.answer.OnClick([&, name] {
        answered.push_back(name);
        std::erase(names, name);
        show();
      });
    });
    app.Step(0);
  };
  show();
  const auto tap = [&] {
    for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, {200, 45}});
    app.Step(0.1f);
  };
  tap(), tap();
  EXPECT_EQ(answered, std::vector{0});
  for (int i = 0; i < 5; ++i) app.Step(0.1f);
  tap();
  EXPECT_EQ(answered, (std::vector{0, 1}));
}

}  // namespace
