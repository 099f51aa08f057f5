/*
 * Wraps an eventfd counter: a wake adds one, and a clear reads it back to zero, so many wakes
 * count as one.
 */
#include "engine/net/waker.h"

#include <signal.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <system_error>

namespace engine {

Waker::Waker() : _descriptor(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
  if (_descriptor < 0) throw std::system_error(errno, std::generic_category(), "eventfd");
}

Waker::~Waker() { close(_descriptor); }

void Waker::Wake() const { eventfd_write(_descriptor, 1); }

void Waker::Clear() const {
  eventfd_t wakes;
  // The descriptor does not block, so this returns at once without a wake too.
  eventfd_read(_descriptor, &wakes);
}

// The mask belongs to the calling thread; threads that it starts later inherit it.
void IgnoreBrokenPipesOnThisThread() {
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGPIPE);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

}  // namespace engine
