/*
 * Captures an error together with its trace, then raises it again with the new place of throwing
 * appended.
 */
#include "core/tasks/exception_dispatch_info.h"

namespace Framework {

ExceptionDispatchInfo ExceptionDispatchInfo::Capture(Fault source) {
  if (!source) throw ArgumentMissingError("There is no error to capture", "source");
  ExceptionDispatchInfo capture;
  if (const Error* error = source.As<Error>(); error && !error->Trace().empty()) {
    capture._stackTrace =
        error->Trace() +
        "\n---End of stack trace from previous location where exception was thrown ---\n";
  }
  // Moved last, because `error` above points to what `source` holds.
  capture._exception = std::move(source);
  return capture;
}

void ExceptionDispatchInfo::Throw(std::source_location where) const {
  // Built from the captured text each time, so repeated throws do not pile up traces.
  if (Error* error = _exception.As<Error>()) error->SetTrace(_stackTrace + TraceOf(where));
  _exception.Rethrow();
}

}  // namespace Framework
