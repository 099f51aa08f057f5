#include "ui/build/backdrop.h"

#include <algorithm>

#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/world/component_class.h"
#include "ui/window.h"

namespace ui {

REGISTER_COMPONENT(Backdrop);

void Backdrop::OnPointerClick(const PointerEvent& event) {
  const auto* window = Object().GetComponentInParent<GameScreen::Window>();
  // This also gets the taps on the dialog in front of it, which are ignored. So is a tap while the
  // window is still appearing: it was meant for the button that has opened the window.
  if (_staysOpen || event.target != &Object() || !window || window->Appearing()) return;
  for (const auto* field : window->Object().GetComponentsInChildren<InputField>())
    if (!field->GetText().empty()) return;
  const auto cross = std::ranges::find_if(
      _crosses, [](const Ref<Button>& button) { return button && button->AcceptsInput(); });
  if (cross != _crosses.end()) (*cross)->Tap();
}

}  // namespace ui
