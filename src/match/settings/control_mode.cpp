#include "match/settings/control_mode.h"

#include "app/session.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/environment/app_environment.h"

namespace App {

std::string TankControllerModeKey() { return Env().PublicGUID() + "TankControllerMode"; }
std::string DefaultSetModeKey() { return Env().PublicGUID() + "DefaultSetModeKey"; }

int Modekey() {
  Settings& settings = Service<Settings>();
  if (settings.GetInt(DefaultSetModeKey()) == 0) SetModekey(0);
  const int mode = settings.GetInt(TankControllerModeKey());
  Log::Debug("<color=#ff0000>{}</color>", mode != 0 ? "标准模式" : "经典模式");
  return mode;
}

// With the mark, or the first reading would undo a choice that was made before it.
void SetModekey(int mode) {
  Service<Settings>().SetInt(TankControllerModeKey(), mode);
  Service<Settings>().SetInt(DefaultSetModeKey(), 1);
}

}  // namespace App
