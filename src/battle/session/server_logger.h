#pragma once

#include "core/fwd.h"
#include "engine/base/error.h"
#include "engine/world/world.h"

// The log of the side that runs a match; a service. It writes only errors unless a room server
// switches it on, since a client contains that side too.
class ServerLogger {
 public:
  static void SetEnabled(bool enabled) { Service<ServerLogger>()._enabled = enabled; }

  template <class... Args>
  static void Log(fmt::format_string<Args...> format, Args&&... args) {
    if (Enabled()) engine::Log::Info(format, std::forward<Args>(args)...);
  }
  template <class... Args>
  static void LogWarning(fmt::format_string<Args...> format, Args&&... args) {
    if (Enabled()) engine::Log::Warning(format, std::forward<Args>(args)...);
  }
  template <class... Args>
  static void LogError(fmt::format_string<Args...> format, Args&&... args) {
    if (Enabled()) engine::Log::Error(format, std::forward<Args>(args)...);
  }
  static void LogException(const Fault& fault, const SceneObject* context = nullptr) {
    LogFault(fault, context ? context->Path() : "The battle server");
  }

 private:
  static bool Enabled() { return Service<ServerLogger>()._enabled; }

  bool _enabled = false;
};
