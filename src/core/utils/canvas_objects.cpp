/*
 * Scrolls a content rectangle to a target, fits images to the proportions of their textures and
 * sizes a text field for a countdown. The snapping functions bring the layout up to date before
 * they measure or move anything, since positions may otherwise be stale. The horizontal and
 * vertical variants share one helper that takes the axis as an index, 0 or 1.
 */
#include "core/utils/canvas_objects.h"

#include "core/text/time_texts.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/texture.h"

namespace Utils {
namespace {

// Replaces one coordinate of the anchored position and keeps the other, so a list moves along a
// single axis.
void SnapAlong(int axis, const Component& scroll, RectTransform& content, const Component& target) {
  Canvas::ForceUpdate();
  Vector2 position = content.AnchoredPosition();
  position[axis] = SnapPosition(scroll, content, target)[axis];
  content.SetAnchoredPosition(position);
}

// A null texture is still passed on to the image, but the scale stays as it was.
void ShowKeeping(int keptAxis, RawImage& image, std::shared_ptr<Texture> texture) {
  if (texture) {
    Vector3 scale = image.Object().LocalScale();
    // `1 - keptAxis` is the other axis. With the width kept at scale 2, a 400 by 200 texture gives
    // a height scale of 2 * 200 / 400 = 1.
    scale[1 - keptAxis] =
        scale[keptAxis] * texture->Size()[1 - keptAxis] / texture->Size()[keptAxis];
    image.Object().SetLocalScale(scale);
  }
  image.SetTexture(std::move(texture));
}

}  // namespace

// Measures both points in the scroll area's own space, so its position and scale drop out. The
// result is content minus target: with the content at 0 and the target at -300 it is 300, which
// shifts the content against the target's offset.
Vector2 SnapPosition(const Component& scroll, const Component& content, const Component& target) {
  const SceneObject& space = scroll.Object();
  return space.InverseTransformPoint(content.Object().Position()) -
         space.InverseTransformPoint(target.Object().Position());
}

void SnapTo(RectTransform& content, Vector2 position) {
  Canvas::ForceUpdate();
  content.SetAnchoredPosition(position);
}

void SnapToRect(const Component& scroll, RectTransform& content, const Component& target) {
  Canvas::ForceUpdate();
  content.SetAnchoredPosition(SnapPosition(scroll, content, target));
}

void SnapToRectHorizontal(const Component& scroll, RectTransform& content,
                          const Component& target) {
  SnapAlong(Axis::Horizontal, scroll, content, target);
}

void SnapToRectVertical(const Component& scroll, RectTransform& content, const Component& target) {
  SnapAlong(Axis::Vertical, scroll, content, target);
}

void MainTextureKeepWidth(RawImage& image, std::shared_ptr<Texture> texture) {
  ShowKeeping(Axis::Horizontal, image, std::move(texture));
}

void MainTextureKeekHeight(RawImage& image, std::shared_ptr<Texture> texture) {
  ShowKeeping(Axis::Vertical, image, std::move(texture));
}

// Measures with a long sample, one second short of ten days, so that the width need not change as
// the time runs down. The sample stays in the field, so the real time must be set afterwards.
// Without a layout element nothing happens.
void ResizeTextFieldToFitTime(Text& field) {
  constexpr float kMargin = 50;
  LayoutElement* element = field.GetComponent<LayoutElement>();
  if (!element) return;
  field.SetText(FormatTimeSpan(TimeSpan::FromDays(10) - TimeSpan::FromSeconds(1)));
  const float width = field.PreferredWidth();
  RectOf(field).SetSizeDelta({width, RectOf(field).Height()});
  element->SetPreferredWidth(width + kMargin);
}

}  // namespace Utils
