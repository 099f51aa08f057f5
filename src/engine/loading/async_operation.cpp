/*
 * Ends an operation once: its state is set before the handlers run, and `self` keeps it alive if
 * they drop it.
 */
#include "engine/loading/async_operation.h"

#include "engine/base/error.h"

namespace engine {

void AsyncOperation::Complete(std::string error) {
  if (_done) return;
  const auto self = shared_from_this();
  _done = true;
  _progress = 1;
  _error = std::move(error);
  Guarded("A finished operation", [&] { Completed.Raise(); });
  Completed.Clear();
}

}  // namespace engine
