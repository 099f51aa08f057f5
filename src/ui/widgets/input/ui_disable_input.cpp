/*
 * Counts the open calls of `Disable` in one shared service and switches the event system only when
 * that count leaves zero or returns to it, so that several blockers can overlap.
 */
#include "ui/widgets/input/ui_disable_input.h"

#include "core/fwd.h"
#include "engine/canvas/events/event_system.h"
#include "engine/world/world.h"

namespace UIDisableInput {
namespace {

struct Reasons {
  int disableCount = 0;
};

}  // namespace

void Disable() {
  if (Service<Reasons>().disableCount++ == 0) Service<EventSystem>().SetEnabled(false);
}

void Enable(bool enable) {
  if (!enable) return Disable();
  int& count = Service<Reasons>().disableCount;
  // The count stays at 0 here, so the next `Disable` still blocks.
  if (count == 0) return Log::Warning("Warning UIDisableInput.Enable called more than Disable");
  if (--count == 0) Service<EventSystem>().SetEnabled(true);
}

}  // namespace UIDisableInput
