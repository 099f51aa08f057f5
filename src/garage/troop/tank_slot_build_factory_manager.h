#pragma once

#include "app/managers.h"
#include "data/activity/feature_records.h"
#include "engine/math/color.h"
#include "metagame/records/user/user_state.h"

enum class TankSlotStatus { Locked, CanUnlock, Unlocking, CanClaim, Unlocked };

// Some slots of the player's troop must be built before they can hold a tank. This class knows
// their state, and builds them.
class TankSlotBuildFactoryManager final : public Component {
 public:
  static TankSlotStatus GetTankSlotStatus(int slot);
  // What the player still needs before he can build the slot.
  static User::BuildFactoryData::UnlockData GetUnlockData(int slot);
  // Null until the player has started to build this slot.
  static const HandlerResponses::BuildSolt* GetRecord(int slot);
  static double GetBuildTotalSeconds(const HandlerResponses::BuildSolt& record);
  static Color GetCountDownColor(float progress);
  static Color GetPercentageColor(float progress) { return GetCountDownColor(progress); }
  // The slot's entry in the game's content, or null for one that needs no building.
  static const User::BuildFactoryData::BuildSolt* GetBuildSolt(int slot);

  // These send requests, which continue even if the window that started them is closed.
  void StartBuild(int slot);
  // Takes over a slot that has been built, or with `buy` finishes it at once for gems, and shows
  // what comes with it.
  void Claim(int slot, bool buy);
  // Whether one of these requests is under way.
  static bool IsChanging(int slot);
  // Raised with the slot whenever one of these requests has ended, however it ended.
  Event<int> SlotChanged;
};

namespace App {

inline ::TankSlotBuildFactoryManager& TankSlotBuildFactoryManager() {
  return Get<::TankSlotBuildFactoryManager>();
}

}  // namespace App
