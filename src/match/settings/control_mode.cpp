#include "match/settings/control_mode.h"

#include "app/session.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/environment/app_environment.h"

namespace App {
namespace {

// Before the first sign-in there is no id in front of these keys.
constexpr const char *kModeKey = "TankControllerMode", *kModeIsSetKey = "DefaultSetModeKey";
constexpr const char* kNewMoveMode = "NEW_MOVE_MODE";

// The first account on a device takes over the mode that the player chose in the battle before his
// sign-in.
int TakeModeOfFirstBattle(Settings& settings) {
  const int mode = settings.GetInt(kModeKey);
  settings.DeleteKey(kModeKey);
  settings.DeleteKey(kModeIsSetKey);
  return mode;
}

}  // namespace

std::string TankControllerModeKey() { return Env().PublicGUID() + kModeKey; }
std::string DefaultSetModeKey() { return Env().PublicGUID() + kModeIsSetKey; }

int Modekey() {
  Settings& settings = Service<Settings>();
  if (settings.GetInt(DefaultSetModeKey()) == 0) SetModekey(TakeModeOfFirstBattle(settings));
  const int mode = settings.GetInt(TankControllerModeKey());
  Log::Debug("<color=#ff0000>{}</color>", mode != 0 ? "标准模式" : "经典模式");
  return mode;
}

// Also store that the mode is set, or the first reading would replace it.
void SetModekey(int mode) {
  Service<Settings>().SetInt(TankControllerModeKey(), mode);
  Service<Settings>().SetInt(DefaultSetModeKey(), 1);
  Service<Settings>().Save();
}

void StoreMoveMode(int mode) {
  Settings& settings = Service<Settings>();
  mode >= 1 ? settings.SetInt(kNewMoveMode, 0) : settings.DeleteKey(kNewMoveMode);
}

bool IsNewMoveMode() { return Service<Settings>().HasKey(kNewMoveMode); }

}  // namespace App
