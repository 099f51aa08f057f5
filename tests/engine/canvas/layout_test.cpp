/*
 * Checks where rectangles end up on the screen, from anchors and scaling to rows, grids, nested
 * fitters and trees read from stored text. Positions derived from anchors are up to date as soon
 * as they are read, while layout groups need a frame or an explicit rebuild before their children
 * are measured. Rectangles are written as x, y, width and height with y pointing up, so the first
 * two numbers are the lower left corner.
 */
#include "engine/canvas/layout/content_size_fitter.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/layout/linear_layout.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/screen.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "support/engine/canvas_test.h"

namespace engine {
namespace {

using Sizing = LinearLayout::Sizing;
using Fit = ContentSizeFitter::Fit;

class CanvasLayout : public CanvasTest {
 public:
  // Gives the rectangle in screen pixels, which differ from canvas units once the canvas is
  // scaled.
  static Rect Where(const Component& part) { return RectOf(part).ScreenRect(); }
};

TEST_F(CanvasLayout, TheReferenceSizeAlwaysFitsTheScreen) {
  RectTransform& corner = AddPart(root, "Corner");
  corner.Place(Alignment::UpperRight, {-10, -10}, {100, 50});
  // The scale is 2, from 1440 / 720, and the spare width makes the canvas 1500 wide. The corner
  // part starts at 1500 - 10 - 100 = 1390 and 720 - 10 - 50 = 660, which doubled gives 2780 and
  // 1320.
  Service<Screen>().SetSize(3000, 1440);
  Frames();
  EXPECT_EQ(canvas.Rectangle().Size(), Vector2(1500, 720));
  EXPECT_EQ(Where(corner), (Rect{2780, 1320, 200, 100}));
  // Local coordinates are in canvas units and start at the part's upper right corner, so its lower
  // left is (-100, -50).
  EXPECT_EQ(corner.ScreenToLocal({2780, 1320}), Vector2(-100, -50));
}

TEST_F(CanvasLayout, ChildrenFollowTheirParentAtOnce) {
  RectTransform& parent = Put({0, 0, 200, 100});
  RectTransform& child = AddPart(parent.Object(), "Child");
  // The insets are left, right, top and bottom. In a parent of 400 by 200 they leave 400 - 10 - 20
  // = 370 by 200 - 5 - 15 = 180.
  child.Stretch({10, 20, 5, 15});
  RectTransform& pinned = AddPart(child.Object(), "Pinned");
  pinned.Place(Alignment::LowerRight, {0, 0}, {10, 10});
  // No frame runs after this, so the new size must reach child and grandchild when they are read.
  parent.SetSize({400, 200});
  EXPECT_EQ(pinned.Object().Position(), Vector3(380, 15, 0));
  EXPECT_EQ(Where(child), (Rect{10, 15, 370, 180}));
}

TEST_F(CanvasLayout, MovingTheObjectMovesTheAnchoredPosition) {
  RectTransform &parent = Put({0, 0, 200, 100}), &other = Put({500, 0, 300, 300});
  RectTransform& child = AddPart(parent.Object(), "Child");
  child.Place(Alignment::UpperRight, {0, 0}, {10, 10});
  // The anchor is the parent's upper right corner at (200, 100), so the new place is stored as
  // (-50, -10). The offset survives copying and a wider parent.
  child.Object().SetPosition({150, 90, 0});
  EXPECT_EQ(Instantiate(child, &parent.Object()).AnchoredPosition(), Vector2(-50, -10));
  parent.SetWidth(300);
  EXPECT_EQ(child.AnchoredPosition(), Vector2(-50, -10));

  // A plain change of parent keeps the offset, now from the corner at (800, 300). Keep::World
  // keeps the place on the screen instead.
  child.Object().SetParent(&other.Object());
  EXPECT_EQ(Where(child).Max(), Vector2(750, 290));
  child.Object().SetParent(&parent.Object(), Keep::World);
  EXPECT_EQ(Where(child).Max(), Vector2(750, 290));
}

TEST_F(CanvasLayout, ARowSharesOutItsWidth) {
  HorizontalLayout& row = Put<HorizontalLayout>({0, 0, 0, 50});
  row.SetChildWidth(Sizing::Preferred);
  row.SetChildHeight(Sizing::Expand);
  row.SetSpacing(10);
  row.SetPadding(Padding::All(5));
  auto &first = AddPart<LayoutElement>(row.Object(), "First"),
       &second = AddPart<LayoutElement>(row.Object(), "Second");
  // Neither this part nor the hidden one may take room or add a gap, so spacing counts once.
  AddPart<LayoutElement>(row.Object(), "Ignored").SetIgnoreLayout(true);
  AddPart(row.Object(), "Hidden").SetActive(false);
  first.SetMinWidth(60);
  first.SetPreferredWidth(100);
  second.SetPreferredWidth(200);
  second.SetFlexibleWidth(1);

  // Padding and spacing take 20 of the width. At 500 the surplus of 180 goes to the flexible
  // second part. At 200 the 180 left are halfway between the minimum sum of 60 and the preferred
  // 300, so the parts get 80 and 100. At 10 they fall back to their minimums, 60 and 0.
  const struct {
    float width, first, second;
  } cases[] = {{320, 100, 200}, {500, 100, 380}, {200, 80, 100}, {10, 60, 0}};
  for (const auto& c : cases) {
    row.Rectangle().SetWidth(c.width);
    Frames();
    EXPECT_EQ(Where(first), (Rect{5, 5, c.first, 40})) << c.width;
    EXPECT_EQ(Where(second), (Rect{15 + c.first, 5, c.second, 40})) << c.width;
  }
}

TEST_F(CanvasLayout, NestedFittersSettleInOneRebuildOfAHiddenTree) {
  VerticalLayout& column = Put<VerticalLayout>({0, 0, 120, 10});
  column.SetActive(false);
  SceneObject* parent = &column.Object();
  for (int depth = 0; depth < 6; ++depth) {
    // The outermost object already has a layout, while the inner ones get theirs here.
    auto& group = parent->GetOrAddComponent<VerticalLayout>();
    group.SetChildWidth(Sizing::Expand);
    group.SetPadding({.top = 1});
    parent = &AddPart<ContentSizeFitter>(*parent, "Inner").Object();
    parent->GetComponent<ContentSizeFitter>()->SetVerticalFit(Fit::PreferredSize);
  }
  parent->AddComponent<Text>().SetText("three short paragraphs");
  column.Object().AddComponent<ContentSizeFitter>().SetVerticalFit(Fit::PreferredSize);
  // Starting from the innermost part must still settle its ancestors. The text wraps into two
  // lines of 24, and six groups add a top padding of 1 each: 54.
  RebuildNow(*parent);
  EXPECT_EQ(column.Rectangle().Height(), 2 * 24 + 6);

  // A second rebuild of a settled tree must change nothing, or the revision would move on.
  const uint32_t settled = column.Object().Revision();
  RebuildNow(column);
  EXPECT_EQ(column.Object().Revision(), settled);
}

TEST_F(CanvasLayout, AGridWrapsOrKeepsItsCount) {
  GridLayout& grid = Put<GridLayout>({0, 0, 340, 600});
  grid.SetSpacing({20, 10});
  for (int i = 0; i < 5; ++i) AddPart(grid.Object(), "Cell");
  const RectTransform& last = RectOf(grid.Object().Child(4));
  using enum GridLayout::Constraint;
  // Cells are 100 by 100. Flexible fits (340 + 20) / 120 = 3 columns, so the fifth cell is second
  // in the lower row. Two fixed columns put it first in a third row. Two fixed rows are filled
  // column by column, so it tops the third column.
  const struct {
    GridLayout::Constraint constraint;
    Vector2 last;
    float height;
  } cases[] = {{Flexible, {120, 390}, 210},
               {FixedColumnCount, {0, 280}, 320},
               {FixedRowCount, {240, 500}, 210}};
  for (const auto& c : cases) {
    grid.SetConstraint(c.constraint, 2);
    Frames();
    EXPECT_EQ(Where(last).Min(), c.last);
    EXPECT_EQ(Measure(grid.Rectangle(), Axis::Vertical).preferred, c.height);
  }
}

TEST_F(CanvasLayout, AStoredTreeIsLaidOverAPlacedOne) {
  SceneObject& panel = Put().Object();
  AddPart<Text>(panel, "Title").SetText("Old");
  Frames();
  // The panel is inactive while its components are read and assembled, and appears once it is
  // complete.
  panel.SetActive(false);
  ASSERT_TRUE(ReadObject(panel, R"({"components": [
      {"type": "RectTransform", "_anchoredPosition": [10, 20], "_sizeDelta": [300, 200]},
      {"type": "VerticalLayout", "_padding": 10, "_childWidth": "Expand", "_childHeight": "Preferred"}],
    "children": [{"name": "Title", "components": [{"type": "Text", "_text": "A\nB", "_fontSize": 10}]}]})",
                         "panel"));
  Assemble(panel);
  panel.SetActive(true);
  Frames();
  // The panel spans y 20 to 220. With a padding of 10 the title starts at 210 and reaches down 24,
  // two lines at size 10, to 186.
  EXPECT_EQ(RectOf(panel.Child(0)).ScreenRect(), (Rect{20, 186, 280, 24}));
}

}  // namespace
}  // namespace engine
