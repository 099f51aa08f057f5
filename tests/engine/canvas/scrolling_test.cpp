/*
 * Drives scroll views and virtual lists with drags, flicks and the wheel, and checks where they
 * come to rest. The first half covers a plain view with fixed content, the second a list that asks
 * a source for its cell count, sizes and cells and creates objects just for the rows in view. The
 * source counts how often it is asked, so the tests can tell reuse from needless work. Motion
 * needs frames to play out, hence the waits between a gesture and a check.
 */
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "support/engine/canvas_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class CanvasScrolling : public CanvasTest {
 public:
  // Content of 1400 in a view of 400 leaves 1000 to scroll, which the expected positions rest on.
  CanvasScrolling() { view.Content().SetHeight(1400); }
  float Scrolled() { return view.Content().AnchoredPosition().y; }

  ScrollView& view = Put<ScrollView>({0, 0, 400, 400});
};

TEST_F(CanvasScrolling, ADragOverAButtonScrollsInsteadOfClicking) {
  Button& button = AddPart<Button>(view.Content().Object(), "Row");
  button.Object().AddComponent<Image>().Rectangle().Stretch();
  int clicks = 0;
  button.Clicked.Bind(&canvas, [&] { ++clicks; });
  hand.Drag(view, {0, 150});
  RunFor(1);
  EXPECT_NEAR(Scrolled(), 150, 0.1);
  // The normalized position is 1 at the top, so 150 of 1000 scrolled leaves 0.85.
  EXPECT_NEAR(view.NormalizedPosition().y, 0.85, 0.001);
  // Three pixels are too few to count as a drag, so this is a click, and the only one: the long
  // drag before must not have added its own.
  hand.Drag(view, {0, 3});
  EXPECT_EQ(clicks, 1);
}

TEST_F(CanvasScrolling, AFlickGlidesUntilATouchAndTheEndsSpringBack) {
  hand.Flick(view, {0, 100});
  Frames(10);
  hand.Tap(view);
  const float stopped = Scrolled();
  RunFor(1);
  // The finger moved only 100, so the rest is glide. The tap stops it dead.
  EXPECT_GT(stopped, 150);
  EXPECT_EQ(Scrolled(), stopped);

  hand.Flick(view, {0, 900});
  // The flick runs past the end at 1000 and springs back to exactly that.
  EXPECT_GT(Scrolled(), 1000);
  RunFor(2);
  EXPECT_EQ(Scrolled(), 1000);
  // Once at rest the view must stop touching its tree, or the revision would keep rising.
  const uint32_t atRest = root.Revision();
  Frames(2);
  EXPECT_EQ(root.Revision(), atRest);
  hand.Wheel(view, 100);
  EXPECT_EQ(Scrolled(), 0);
}

TEST_F(CanvasScrolling, ADragGoesToTheViewThatScrollsThatWay) {
  ScrollView& row = AddPart<ScrollView>(view.Content().Object(), "Row");
  row.Rectangle().Stretch();
  row.horizontal = true;
  row.vertical = false;
  row.Content().SetWidth(2000);
  // The larger part of the movement decides which view takes the whole drag. The other ignores its
  // share, so neither the 20 here nor the -20 below shows up.
  hand.Drag(view, {-100, 20});
  hand.Drag(view, {-20, 120});
  EXPECT_NEAR(row.Content().AnchoredPosition().x, -100, 0.1);
  EXPECT_NEAR(Scrolled(), 120, 0.1);
}

struct Source : Component, IListSource {
  int GetNumberOfCells(ListView&) override { return ++counted, count; }
  float GetCellViewSize(ListView&, int index) override { return size; }
  ListCell* GetCellView(ListView& list, int index, int) override {
    ++asked;
    // The callback is cleared before it runs, so one that reloads the list and leads back here is
    // not called again.
    if (onAsked) std::exchange(onAsked, {})();
    // Odd rows use their own template only if there is one; otherwise the even template serves for
    // both.
    return list.GetCell(index % 2 && odd ? odd : even);
  }

  Ref<ListCell> even, odd;
  int count = 10'000, counted = 0, asked = 0;
  float size = 100;
  std::function<void()> onAsked;
};

class CanvasList : public CanvasTest {
 public:
  CanvasList() {
    source.even = MakeTemplate("Even");
    list.SetSource(&source);
  }
  // The template stays inactive, so it is not seen itself. The list shows copies of it.
  ListCell* MakeTemplate(std::string name) {
    ListCell& cell = AddPart<ListCell>(root, std::move(name));
    cell.SetActive(false);
    return &cell;
  }
  std::pair<int, int> Visible() const { return {list.FirstVisible(), list.LastVisible()}; }
  // Counts the cells kept for reuse along with those in use.
  int CellsMade() const { return list.Scroller().Content().Object().ChildCount(); }

  ListView& list = Put<ListView>({0, 0, 1000, 600});
  Source& source = Add<Source>();
};

TEST_F(CanvasList, TenThousandRowsNeedOnlyTheCellsInView) {
  Frames();
  EXPECT_EQ(Visible(), std::pair(0, 5));
  for (int i = 0; i < 5; ++i) hand.Flick({500, 50}, {0, 500});
  RunFor(5);
  EXPECT_GT(list.FirstVisible(), 30);
  // Scrolling in one direction asks for each row once, from 0 to the last one visible.
  EXPECT_EQ(source.asked, list.LastVisible() + 1);
  list.JumpTo(9'999);
  EXPECT_EQ(RectOf(*list.CellAt(9'999)).ScreenRect(), (Rect{0, 0, 1000, 100}));
  // A view of 600 shows six rows of 100, or seven when the first and last are cut.
  EXPECT_EQ(CellsMade(), 7);
  EXPECT_EQ(source.counted, 1);
}

TEST_F(CanvasList, JumpsLandWhereTheirOffsetsSay) {
  list.horizontal = true;
  list.spacing = 10;
  list.padding = {.left = 20, .right = 30, .top = 5};
  source.count = 50;
  // Cells are 110 apart after a padding of 20, so cell 20 starts at 2220. The first number is a
  // share of the view to subtract, the second a share of the cell to add, with its spacing unless
  // told otherwise: 2220 - 1000 + 110 = 1330. Indices out of range stay at the 2000 reached
  // before. The end is 5540 - 1000 = 4540.
  const struct {
    int index;
    ListJump jump;
    float position;
  } cases[] = {{20, {}, 2220},     {20, {0.5f, 0.5f, false}, 1770},
               {20, {1, 1}, 1330}, {20, {0, -2}, 2000},
               {-1, {}, 2000},     {50, {}, 2000},
               {49, {}, 4540},     {0, {0.5f}, 0}};
  for (auto c : cases) {
    int done = 0;
    // Set on a copy of the case. It must be called even where the jump does not move.
    c.jump.done = [&] { ++done; };
    list.JumpTo(c.index, c.jump);
    EXPECT_EQ(list.Position(), c.position);
    EXPECT_EQ(done, 1);
  }
  EXPECT_EQ(RectOf(*list.CellAt(1)).ScreenRect(), (Rect{130, 0, 100, 595}));
}

TEST_F(CanvasList, AGlideAlwaysTellsThatItIsOver) {
  int done = 0;
  const ListJump glide{.ease = Ease::Linear, .time = 1, .done = [&] { ++done; }};
  list.JumpTo(10, glide);
  Frames(30);
  EXPECT_NEAR(list.Position(), 500, 1);
  // A new jump ends the one under way and reports it. The drag ends the second, which makes two.
  list.JumpTo(20, glide);
  hand.Drag(list, {0, 50});
  EXPECT_EQ(done, 2);
  list.JumpTo(30, glide);
  // Switching the list off completes the glide at once, at its target.
  list.SetActive(false);
  EXPECT_EQ(list.Position(), 3000);
  EXPECT_EQ(done, 3);
}

TEST_F(CanvasList, CellsAreUsedAgainOnlyForTheirOwnKind) {
  source.odd = MakeTemplate("Odd");
  for (int index : {0, 33, 70, 11}) {
    list.JumpTo(index);
    for (ListCell* cell : list.ActiveCells()) {
      EXPECT_EQ(cell->Object().name, cell->dataIndex % 2 ? "Odd(Clone)" : "Even(Clone)");
    }
  }
  // Each stop shows three even and three odd rows, so six cells are enough if both kinds are
  // reused.
  EXPECT_EQ(CellsMade(), 6);
}

TEST_F(CanvasList, ReloadingCopesWithWhatSourcesDo) {
  list.SetPosition(5000);
  source.count = 10;
  list.ReloadKeepingPosition();
  // Ten rows of 100 in a view of 600 end at 400, so the old position of 5000 is pulled back to
  // there.
  EXPECT_EQ(Visible(), std::pair(4, 9));

  // The source reloads the list while the list is asking it for a cell. The inner request, for the
  // far end, has to win.
  source.onAsked = [&] { list.ReloadData(1); };
  list.ReloadData();
  Frames();
  EXPECT_EQ(list.Position(), 400);

  source.size = 0;
  list.ReloadData();
  // A size of 0 is taken as 1, so the end of the tenth row is at 10. The log mentions it once, not
  // once per row.
  EXPECT_EQ(list.PositionOf(9, true), 10);
  EXPECT_EQ(log.Count("got the size"), 1);

  source.Object().Destroy();
  // Destroy takes effect with the frame, and after it the list must manage without a source.
  Frames();
  list.ReloadData();
  EXPECT_EQ(Visible(), std::pair(-1, -1));
}

TEST_F(CanvasList, ALoopHasNoEndsAndSnapsToACell) {
  list.loop = list.snapping = true;
  source.count = 8;
  std::vector<int> snapped;
  list.Snapped.Bind(&canvas, [&](ListView&, int index) { snapped.push_back(index); });
  Frames();
  hand.Drag(list, {0, -230});
  RunFor(1);
  EXPECT_THAT(snapped, ElementsAre(0));
  // Cell 0 snaps to the middle, so the view runs 5, 6, 7, 0, 1, 2, 3, and the first visible index
  // is larger than the last.
  EXPECT_EQ(Visible(), std::pair(5, 3));
  EXPECT_EQ(Spot(*list.CellAt(0)).pixel.y, 300);
}

}  // namespace
}  // namespace engine
