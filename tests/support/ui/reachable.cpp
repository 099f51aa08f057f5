#include "support/ui/reachable.h"

#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/events/event_system.h"
#include "support/ui/inspection/screen_contents.h"

namespace ui {

std::vector<Reachable> ReachableControls() {
  std::vector<Reachable> controls;
  const ScreenContents screen;
  for (const ShownObject& shown : screen.objects) {
    const Control* control = shown.control;
    if (!control || &control->Object() != shown.object || !control->AcceptsInput()) continue;
    const Rect visible = shown.Clipped(shown.box).Intersection(screen.area);
    if (visible.IsEmpty()) continue;
    // The middle of a backdrop is covered by its dialog, so a corner is tried too.
    for (const Vector2& pixel : {visible.Center(), visible.Min() + Vector2(4)}) {
      SceneObject* hit = Service<EventSystem>().Hit(pixel);
      if (!hit || hit->GetComponentInParent<Control>() != control) continue;
      controls.push_back({shown.object->Path(), pixel, !!shown.object->GetComponent<InputField>()});
      break;
    }
  }
  return controls;
}

}  // namespace ui
