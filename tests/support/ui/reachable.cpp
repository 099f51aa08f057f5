/*
 * Finds the input controls on the screen and a pixel where a hit test lands on each. SeenControls
 * filters the shown objects, and ReachableControls drops those for which neither sample pixel
 * hits.
 */
#include "support/ui/reachable.h"

#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/events/event_system.h"
#include "support/ui/inspection/screen_contents.h"

namespace ui {

// The middle of a backdrop is covered by its dialog, so a corner is tried too.
std::optional<Vector2> SeenControl::FindPixel() const {
  for (const Vector2& pixel : {visible.Center(), visible.Min() + Vector2(4)}) {
    SceneObject* hit = Service<EventSystem>().Hit(pixel);
    // A hit on a child such as a label counts as well, since the search goes up from the hit
    // object to its control.
    if (hit && hit->GetComponentInParent<Control>() == control) return pixel;
  }
  return {};
}

std::vector<SeenControl> SeenControls() {
  std::vector<SeenControl> controls;
  const ScreenContents screen;
  for (const ShownObject& shown : screen.objects) {
    const Control* control = shown.control;
    // An object below a control may carry that control too; this test lists a control just once,
    // at its own object.
    if (!control || &control->Object() != shown.object || !control->AcceptsInput()) continue;
    const Rect visible = shown.Clipped(shown.box).Intersection(screen.area);
    if (visible.IsEmpty()) continue;
    const bool takesText = !!shown.object->GetComponent<InputField>();
    controls.push_back({shown.object->Path(), control, visible, takesText});
  }
  return controls;
}

std::vector<Reachable> ReachableControls() {
  std::vector<Reachable> reachable;
  for (SeenControl& seen : SeenControls()) {
    if (const auto pixel = seen.FindPixel())
      reachable.push_back({std::move(seen.path), *pixel, seen.takesText});
  }
  return reachable;
}

}  // namespace ui
