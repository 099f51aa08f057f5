// The screen manager's queue of popups.
#include "ui/screen_hooks.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace GameScreen {
namespace {

Ref<Component> ComponentOf(const AnyRef& target) {
  return dynamic_cast<Component*>(target.Untyped());
}

}  // namespace

void ScreenManager::EnqueueWindow(const AnyRef& window, WindowPriority priority,
                                  Presented presented, float delay) {
  Enqueue({ComponentOf(window), priority, std::move(presented), delay}, IsOnTop(window));
}

void ScreenManager::EnqueueScreen(const AnyRef& screen, WindowPriority priority,
                                  Presented presented, float delay) {
  Enqueue({ComponentOf(screen), priority, std::move(presented), delay}, IsActiveScreen(screen));
}

// Popups of the same priority are shown in the order in which they were queued.
void ScreenManager::Enqueue(WindowSchedule entry, bool isOnTop) {
  if (!Service<ui::PopupGate>().MayQueue(entry.priority)) return;
  const std::string& name = entry.target->Object().name;
  // The entry that is already queued keeps its place, delay and action; the new ones are dropped.
  if (std::ranges::count(_windows, entry.target, &WindowSchedule::target) > 0)
    return Log::Info("Ignoring enqueued window {}", name);
  if (isOnTop) return Log::Info("Ignoring top shown window {}", name);
  Log::Info("Enqueued window {}", name);
  // Needs `_windows` sorted by priority, lowest value first. With 1, 2, 2, 3 queued, a new 2 goes
  // to index 3, behind its equals.
  const auto place =
      std::ranges::upper_bound(_windows, entry.priority, {}, &WindowSchedule::priority);
  _windows.insert(place, std::move(entry));
}

void ScreenManager::DequeueWindow(const AnyRef& window) { Dequeue(window, "window"); }

void ScreenManager::DequeueScreen(const AnyRef& screen) { Dequeue(screen, "screen"); }

void ScreenManager::Dequeue(const AnyRef& target, std::string_view kind) {
  const bool removed =
      std::erase_if(_windows, [&](const WindowSchedule& entry) { return entry.target == target; });
  if (target)
    Log::Info("{} {} {}", removed ? "Dequeued" : "Ignoring not queued", kind,
              ComponentOf(target)->Object().name);
}

void ScreenManager::RemoveLastPopup(const AnyRef& window) {
  const auto listed = std::ranges::find(_lastPopup, window);
  if (listed != _lastPopup.end()) _lastPopup.erase(listed);
}

void ScreenManager::WindowschedulesAddTime(float seconds) {
  // Does nothing when a last popup is at the front, as well as when the queue is empty.
  if (HasWindowSchedule()) _windows.front().delay += seconds;
}

// An entry for a screen counts if the screen holds a marked window; an entry for a window must be
// marked itself.
bool ScreenManager::IsLastPopup(const WindowSchedule& entry) const {
  const auto* screen = dynamic_cast<UIScreen*>(entry.target.Get());
  return std::ranges::any_of(_lastPopup, [&](const AnyRef& last) {
    return screen ? screen->Holds(last) : last == entry.target;
  });
}

// The test for an empty queue comes first because a later one reads the front entry. While the
// queue is held, the front entry's delay stands still.
bool ScreenManager::IsQueueHeld() const {
  const ui::PopupGate& gate = Service<ui::PopupGate>();
  return _windows.empty() || !IsActiveScreen(_home) || gate.TutorialRunning() ||
         gate.ReceivingReward() || (gate.HoldsLastPopups() && IsLastPopup(_windows.front())) ||
         !_canScheduleExternal;
}

void ScreenManager::AdvanceQueue() {
  // Targets may have been destroyed while they waited. Removing them first means the code below
  // can use the front entry's target.
  std::erase_if(_windows, [](const WindowSchedule& entry) { return !entry.target; });
  if (IsQueueHeld()) return;
  // The frame that uses up the delay still returns. With 0.5 seconds left and frames of 0.25, two
  // frames count down and the third presents.
  if (_windows.front().delay > 0) {
    _windows.front().delay -= Time::DeltaTime();
    return;
  }
  // The home screen can be on top with others still in the stack; the entry then waits with its
  // delay used up.
  if (Count() > 1) return;

  // It stays queued while it is presented, so the hooks cannot queue it a second time.
  const WindowSchedule entry = _windows.front();
  Ref<UIScreen> presented = dynamic_cast<UIScreen*>(entry.target.Get());
  if (presented) {
    ShowScreen(presented);
  } else {
    Log::Info("Appending scheduled window {}", entry.target->Object().name);
    presented = AppendNewWindow(entry.target);
  }
  // Erases by target, not by position, because showing the entry may have changed the queue. The
  // action runs after this, so it can queue the same target again.
  std::erase_if(_windows,
                [&](const WindowSchedule& queued) { return queued.target == entry.target; });
  if (presented && entry.action) entry.action(*presented);
}

}  // namespace GameScreen
