#pragma once

#include <deque>
#include <functional>

#include "core/fwd.h"
#include "engine/world/component.h"

namespace Analytics {

// Work for a service that starts late: it waits, asking once a second, and then runs in order, one
// task a frame. A task that fails is dropped.
class FrameQueue {
 public:
  using Task = std::function<void()>;
  // Further tasks are dropped, so that a service that never starts costs no more than this.
  static constexpr size_t kMostWaiting = 1000;

  // The queue is a member of `host`.
  FrameQueue(Component& host, std::function<bool()> isReady,
             std::function<void(const Fault&)> onFailure)
      : _host(host), _isReady(std::move(isReady)), _onFailure(std::move(onFailure)) {}

  void Add(Task task);
  // Drops what waits, and all that is added later.
  void Close();

 private:
  Routine Drain();
  void RunOldest();

  Component& _host;
  std::function<bool()> _isReady;
  std::function<void(const Fault&)> _onFailure;
  std::deque<Task> _tasks;
  bool _draining = false, _closed = false;
};

}  // namespace Analytics
