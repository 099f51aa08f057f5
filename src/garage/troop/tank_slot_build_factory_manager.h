#pragma once

#include "app/managers.h"
#include "data/activity/feature_records.h"
#include "engine/math/color.h"
#include "metagame/records/user/user_state.h"

enum class TankSlotStatus { Locked, CanUnlock, Unlocking, CanClaim, Unlocked };

// How the slots of the player's troop stand that have to be built first.
class TankSlotBuildFactoryManager final : public Component {
 public:
  static TankSlotStatus GetTankSlotStatus(int slot);
  // What the player still lacks to build it.
  static User::BuildFactoryData::UnlockData GetUnlockData(int slot);
  // Null until the player has started to build this slot.
  static const HandlerResponses::BuildSolt* GetRecord(int slot);
  static double GetBuildTotalSeconds(const HandlerResponses::BuildSolt& record);
  static Color GetCountDownColor(float progress);
};

namespace App {

inline ::TankSlotBuildFactoryManager& TankSlotBuildFactoryManager() {
  return Get<::TankSlotBuildFactoryManager>();
}

}  // namespace App
