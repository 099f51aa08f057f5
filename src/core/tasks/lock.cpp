/*
 * Implements a first-come queue for routines. A ticket joins on construction, and its Step returns
 * true while it must wait and false once it holds the lock.
 */
#include "core/tasks/lock.h"

#include <deque>

namespace Framework {

struct Lock::State {
  std::deque<const Task*> waiting;
  const Task* holder = nullptr;
};

Lock::Lock() : _state(std::make_shared<State>()) {}

bool Lock::IsLocked() const { return _state->holder != nullptr; }

void Lock::Dispose() { _state->holder = nullptr; }

Lock::Task::Task(std::shared_ptr<State> lock) : _lock(std::move(lock)) {
  _lock->waiting.push_back(this);
}

bool Lock::Task::Step() {
  if (_lock->holder == this) return false;
  if (_lock->holder || _lock->waiting.empty() || _lock->waiting.front() != this) return true;
  // The holder leaves the queue here, so `waiting` lists only tickets without the lock.
  _lock->waiting.pop_front();
  _lock->holder = this;
  return false;
}

void Lock::Task::Dispose() {
  if (_lock->holder == this) _lock->holder = nullptr;
  // The queue holds raw pointers, so a ticket must be gone from it before it is destroyed.
  std::erase(_lock->waiting, this);
}

}  // namespace Framework
