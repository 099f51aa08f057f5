#pragma once

#include "core/fwd.h"
#include "engine/base/error.h"

namespace Framework {

// Keeps an error so that it can be raised again without losing where it first came from.
class ExceptionDispatchInfo {
 public:
  static ExceptionDispatchInfo Capture(Fault source);

  const Fault& SourceException() const { return _exception; }
  [[noreturn]] void Throw(std::source_location where = std::source_location::current()) const;

 private:
  Fault _exception;
  std::string _stackTrace;
};

}  // namespace Framework
