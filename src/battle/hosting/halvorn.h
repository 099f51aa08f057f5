#pragma once

#include <functional>
#include <optional>

#include "core/app/singleton.h"

namespace ZRV::Modules {

// The connection between a room and a hosting service. This program is never run by such a service,
// so the module stays uninitialised and connects to nothing.
class Halvorn final : public AutoCreateManager<Halvorn> {
 public:
  enum class Status { Ready, Occupied, Terminating, Terminated };
  using OnTerminating = std::function<void()>;

  static void Initialize(std::string_view apiUrl, std::string_view scheduler, std::string_view id,
                         bool autoPing, float pingInterval, OnTerminating onTerminatingFunction) {}
  static void Ping() {}
  static void UpdateStatus(Status status) {}
  static void DebugWrapper(std::string_view log) {}
  // Logs a message when the module is not initialised.
  static bool IsInitialized();
  static std::optional<std::string> Address();

  Routine PingRoutine();

  bool AutoPingEnable = true;
  float PingInterval = 30;
};

}  // namespace ZRV::Modules

// Marks the object of a hosted room in a scene.
class RoomHandlerClient final : public Component {};
