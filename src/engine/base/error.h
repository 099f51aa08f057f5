// The kinds of error, and `Fault`, which keeps one as a value.
#pragma once

#include <concepts>
#include <exception>
#include <source_location>
#include <string>
#include <string_view>

#include "engine/base/log.h"

namespace engine {

// An error that was stored instead of raised, or none. Copies share the one error object.
class Fault {
 public:
  Fault() = default;
  template <std::derived_from<std::exception> E>
  Fault(E error) : Fault(std::make_exception_ptr(std::move(error))) {}

  // The error being handled; call it inside a `catch`.
  static Fault Current() { return Fault(std::current_exception()); }

  explicit operator bool() const { return _error != nullptr; }
  bool operator==(const Fault& other) const { return _error == other._error; }

  template <class E>
  E* As() const {
    return dynamic_cast<E*>(_error);
  }
  template <class E>
  bool Is() const {
    return As<E>() != nullptr;
  }

  std::string Message() const;
  // Kind and message, followed by those of the inner errors.
  std::string ToString() const;
  // Raises the very same error object. There must be one.
  [[noreturn]] void Rethrow() const;

 private:
  explicit Fault(std::exception_ptr owner);

  std::exception_ptr _owner;
  std::exception* _error = nullptr;
};

// The general error, and the base of all others.
class Error : public std::exception {
 public:
  explicit Error(std::string message, Fault inner = {},
                 std::source_location where = std::source_location::current());

  const char* what() const noexcept override { return _message.c_str(); }
  const std::string& Message() const { return _message; }
  const Fault& Inner() const { return _inner; }
  // Where the error was made, as "file:line".
  const std::string& Trace() const { return _trace; }
  void SetTrace(std::string trace) { _trace = std::move(trace); }

 private:
  std::string _message;
  Fault _inner;
  std::string _trace;
};

struct CancelledError : Error {
  explicit CancelledError(std::string message = "The operation was canceled.",
                          std::source_location where = std::source_location::current())
      : Error(std::move(message), {}, where) {}
};

struct ArgumentError : Error {
  explicit ArgumentError(std::string message, std::string parameter = {},
                         std::source_location where = std::source_location::current())
      : Error(std::move(message), {}, where), parameter(std::move(parameter)) {}

  std::string parameter;
};

// clang-format off
struct ArgumentMissingError : ArgumentError { using ArgumentError::ArgumentError; };
struct RangeError : ArgumentError { using ArgumentError::ArgumentError; };
struct FormatError : Error { using Error::Error; };
struct InvalidConversionError : Error { using Error::Error; };
struct InvalidOperationError : Error { using Error::Error; };
struct KeyNotFoundError : Error { using Error::Error; };
struct NotSupportedError : Error { using Error::Error; };
struct NullReferenceError : Error { using Error::Error; };
struct ObjectDisposedError : Error { using Error::Error; };
// clang-format on

std::string TraceOf(std::source_location where);

// Logs a fault with its trace; `context` tells who met it.
void LogFault(const Fault& fault, std::string_view context);

// Runs `action`. An error that leaves it is logged, and the answer is false.
template <class Action>
bool Guarded(std::string_view context, Action&& action) noexcept {
  try {
    action();
    return true;
  } catch (...) {
    LogFault(Fault::Current(), context);
    return false;
  }
}

}  // namespace engine
