#include "ui/screens/escape_handler.h"

#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "ui/screen_hooks.h"

REGISTER_COMPONENT(EscapeHandler).Operation("QuitApplication", &EscapeHandler::QuitApplication);
REGISTER_COMPONENT(EventCaller).Operation("Call", &EventCaller::Call);

void EscapeHandler::QuitApplication() { Service<ui::ScreenHooks>().Quit(); }

// A press that leaves a text field does not also leave its window.
void EscapeHandler::OnFrame() {
  const Input& input = Service<Input>();
  if (input.Up(Key::Escape) && !_wasTyping && !Service<ui::ScreenHooks>().UserKicked())
    _escapePressed.Raise();
  if (!input.Held(Key::Escape)) _wasTyping = input.typing;
}
