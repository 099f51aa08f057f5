/*
 * Collects logged errors into one numbered text and shows it. The listener may run on any thread
 * and only appends under the mutex; OnFrame brings the text to the screen.
 */
#include "app/overlays/find_log_error_active_controller.h"

#include "engine/base/stack_trace.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FindLogErrorActiveController);

void FindLogErrorActiveController::Wire(Wiring& w) {
  w.StartsHidden(pop);
  w.Control("Dismiss", [this] { Close(false); });
}

void FindLogErrorActiveController::Open() {
  Close(true);
  _listener.emplace([this](Log::Level level, std::string_view message) {
    if (level == Log::Level::Error) Collect(message);
  });
}

void FindLogErrorActiveController::Close(bool isDebug) {
  // Without isDebug the listener stays, so the next error opens the panel again.
  if (isDebug) _listener.reset();
  pop->SetActive(false);
  const std::lock_guard lock(_mutex);
  str.clear();
  index = 0;
}

void FindLogErrorActiveController::Collect(std::string_view error) {
  const std::lock_guard lock(_mutex);
  str += fmt::format(
      "----------------{}--------------------\n{}\n{}\n-------------------------------------\n",
      ++index, error, StackTrace());
}

void FindLogErrorActiveController::OnFrame() {
  std::unique_lock lock(_mutex);
  if (index == 0) return;
  const std::string collected = str;
  // Collect takes the same mutex, which a thread must not lock twice.
  lock.unlock();  // Writing the text may log too.
  _logErrorText->SetText(collected);
  pop->SetActive(true);
}
