/*
 * IsInitialized logs an error and returns false on every call; Address calls it just for that
 * message, and then returns no address.
 */
#include "battle/hosting/halvorn.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(RoomHandlerClient);

namespace ZRV::Modules {

bool Halvorn::IsInitialized() {
  Log::Error("Halvorn: calling methods before initialization!");
  return false;
}

std::optional<std::string> Halvorn::Address() {
  IsInitialized();
  return std::nullopt;
}

Routine Halvorn::PingRoutine() {
  while (AutoPingEnable) co_await Seconds{PingInterval};
}

}  // namespace ZRV::Modules
