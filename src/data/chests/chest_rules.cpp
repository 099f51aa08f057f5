/*
 * Works out from the tunables which chest a battle brings, how long a chest unlocks and which
 * shells it may hold. The three functions keep no state and do not call each other.
 */
#include "data/chests/chest_rules.h"

#include "core/utils/numbers.h"
#include "data/chests/chest_data.h"
#include "data/gear/ammo_data.h"
#include "data/progress/player_level_data.h"
#include "data/tunables/user_local_profile_data.h"

Def<ChestData> BattleChest(const UserLocalProfileData& rules, int count) {
  // A rigged number wins over cycles and order, but only if its chest resolves.
  const auto& riggedChests = rules.ChestsRigged();
  const auto rigged = std::ranges::find(riggedChests, count, &ChestRigged::Number);
  if (rigged != riggedChests.end() && rigged->Data) return rigged->Data;

  const ChestCycle* rarest = nullptr;
  for (const ChestCycle& cycle : rules.ChestCycles()) {
    // Count 0 would be a multiple of every cycle, so it is left out; the test above 0 must precede
    // the division. With cycles 4 and 12, count 24 takes 12 and count 8 takes 4.
    const bool due = count != 0 && cycle.Cycle > 0 && count % cycle.Cycle == 0;
    if (due && (!rarest || cycle.Cycle > rarest->Cycle)) rarest = &cycle;
  }
  if (rarest) return rarest->Data;

  const auto& order = rules.ChestsOrder();
  return order.empty() ? nullptr : order[Utils::NaturalMod(count, static_cast<int>(order.size()))];
}

TimeSpan UnlockDuration(const UserLocalProfileData& rules, const ChestData& chest, int tier) {
  if (rules.TankTierDeliverTimeEnable()) {
    for (const auto& [listed, minutes] : rules.ChestTankTierUnlockTime()) {
      if (IdOf(listed) != chest.UniqueId() || minutes.empty()) continue;
      // Tiers start at 1. With three entries, tier 1 reads the first and tier 7 the last.
      return TimeSpan::FromMinutes(minutes[Clamp(tier, 1, static_cast<int>(minutes.size())) - 1]);
    }
  }
  return chest.BaseStoreInfo().DeliveryTime();
}

std::vector<ChestData::RewardChance> ShellsFor(const UserLocalProfileData& rules,
                                               const ChestData& chest, int level) {
  std::vector<ChestData::RewardChance> usable = chest.FixedAmmos();
  std::erase_if(usable, [&](const ChestData::RewardChance& shells) {
    const auto& locks = rules.AmmosUnlockLevel();
    const auto lock =
        std::ranges::find(locks, shells.id, [](const auto& l) { return IdOf(l.Ammo); });
    // Shells without a lock stay usable.
    return lock != locks.end() && lock->PlayerLevel && lock->PlayerLevel->Level() > level;
  });
  return usable.empty() ? chest.FixedAmmos() : usable;
}
