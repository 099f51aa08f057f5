/*
 * Builds small canvases and checks the helpers that scroll content to an item and that widen a
 * label for a countdown.
 */
#include "core/utils/canvas_objects.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/text/text.h"
#include "support/engine/world_test.h"

namespace {

using CanvasUtils = WorldTest;

TEST_F(CanvasUtils, SnapsAnItemToWhereTheContentBegan) {
  RectTransform& scroll = AddPart(Add<Canvas>().Object(), "Scroll");
  RectTransform& content = AddPart(scroll.Object(), "Content");
  RectTransform& item = AddPart(content.Object(), "Item");
  content.SetAnchoredPosition({7, 9});
  item.SetAnchoredPosition({300, -40});

  Utils::SnapToRectVertical(scroll, content, item);
  // The item lies at -40, so the content moves up to 40; its x stays 7 and its earlier y of 9
  // doesn't count.
  EXPECT_NEAR(glm::distance(content.AnchoredPosition(), Vector2(7, 40)), 0, 0.01);
  Utils::SnapToRect(scroll, content, item);
  // Now both axes move, so the item lands on the scroll area's own position.
  EXPECT_NEAR(glm::distance(item.Object().Position(), scroll.Object().Position()), 0, 0.01);
}

TEST_F(CanvasUtils, MakesRoomForTheLongestTime) {
  Text& label = AddPart<Text>(Add<Canvas>().Object(), "Countdown");
  const LayoutElement& element = label.Object().AddComponent<LayoutElement>();
  Utils::ResizeTextFieldToFitTime(label);
  EXPECT_EQ(label.GetText(), "9d 23h");
  EXPECT_GT(label.PreferredWidth(), 0);
  // The label holds the long text by now, and its preferred width plus a margin of 50 is what the
  // layout gets.
  EXPECT_FLOAT_EQ(element.PreferredWidth(), label.PreferredWidth() + 50);
}

}  // namespace
