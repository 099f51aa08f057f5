/*
 * Finds the player level that opens an ammo by searching the unlock list in the profile tunables.
 */
#include "profile/ammo_locks.h"

#include "data/gear/ammo_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/profile.h"

Def<PlayerLevelData> User::LevelNeededFor(const Def<AmmoData>& ammo) {
  const auto& locks = Profile::Data().AmmosUnlockLevel();
  const auto lock = std::ranges::find(locks, ammo, &AmmosUnlockLevel::Ammo);
  // Standard ammo needs no level even when the list names it. If an ammo is listed twice, the
  // first entry counts.
  return ammo->Standard() || lock == locks.end() ? nullptr : lock->PlayerLevel;
}
