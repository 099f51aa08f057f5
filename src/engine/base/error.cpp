/*
 * Turns caught exceptions into `Fault` values and these into text for the log.
 */
#include "engine/base/error.h"

#include "engine/base/type_name.h"

namespace engine {

// Raises the exception once to get a pointer to it. `_owner` keeps the object alive, so the
// pointer stays valid. What does not derive from `std::exception` is replaced by an `Error`, and a
// null owner leaves the fault empty.
Fault::Fault(std::exception_ptr owner) {
  if (!owner) return;
  try {
    std::rethrow_exception(owner);
  } catch (std::exception& error) {
    _owner = std::move(owner);
    _error = &error;
  } catch (...) {
    *this = Error("Unknown error");
  }
}

std::string Fault::Message() const { return _error ? _error->what() : ""; }

std::string Fault::ToString() const {
  if (!_error) return {};
  std::string text = fmt::format("{}: {}", TypeName(typeid(*_error)), _error->what());
  // Only an `Error` can hold an inner fault; the call repeats down the chain until one holds none.
  if (const Error* error = As<Error>(); error && error->Inner()) {
    text += " ---> " + error->Inner().ToString();
  }
  return text;
}

void Fault::Rethrow() const {
  if (!_owner) throw InvalidOperationError("There is no error to raise");
  std::rethrow_exception(_owner);
}

Error::Error(std::string message, Fault inner, std::source_location where)
    : _message(std::move(message)), _inner(std::move(inner)), _trace(TraceOf(where)) {}

std::string TraceOf(std::source_location where) {
  return fmt::format("{}:{}", where.file_name(), where.line());
}

void LogFault(const Fault& fault, std::string_view context) {
  const Error* error = fault.As<Error>();
  Log::Error("{}: {}{}", context, fault.ToString(), error ? " at " + error->Trace() : "");
}

}  // namespace engine
