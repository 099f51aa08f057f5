/*
 * Runs waiting tasks from a single routine, which ends when the queue is empty and is started
 * again by the next Add.
 */
#include "core/analytics/services/frame_queue.h"

namespace Analytics {

void FrameQueue::Add(Task task) {
  if (_closed || (_tasks.size() >= kMostWaiting && !_isReady())) return;
  _tasks.push_back(std::move(task));
  if (!std::exchange(_draining, true)) _host.Start(Drain());
}

void FrameQueue::Close() {
  _closed = true;
  _tasks.clear();
}

Routine FrameQueue::Drain() {
  while (!_tasks.empty()) {
    if (_isReady()) {
      RunOldest();
      co_await NextFrame{};
    } else {
      co_await Seconds{1};
    }
  }
  _draining = false;
}

void FrameQueue::RunOldest() {
  // Taken out before it runs, so a task may itself add or close, and a failing one is not
  // repeated.
  const Task task = std::move(_tasks.front());
  _tasks.pop_front();
  try {
    task();
  } catch (...) {
    _onFailure(Fault::Current());
  }
}

}  // namespace Analytics
