#pragma once

#include <vector>

#include "battle/fwd.h"
#include "core/types/unique_id.h"
#include "data/gear/power_up_data.h"
#include "engine/base/ordered_map.h"
#include "engine/fields/fields.h"
#include "profile/fwd.h"

namespace TankNetwork {

// What one tank's owner has done in this battle.
struct BattleStats {
  struct PowerUpCard {
    UniqueId cardId;
    int32_t slot = 0;
    FIELDS(cardId, slot)
  };

  struct Ammo {
    // -1 if there was no hit.
    float AverageDistance() const { return hits < 1 ? -1 : distance / static_cast<float>(hits); }
    int Diff() const;
    // The number of shells that are left.
    int Final() const;

    int32_t original = 0;
    float distance = 0;  // The sum over all hits.
    int32_t hits = 0, shots = 0, purchased = 0;
    FIELDS(original, distance, hits, shots, purchased)
  };

  BattleStats() = default;
  // Starts with the ammunition and the deck that the player brings.
  explicit BattleStats(const User::Profile& profile);

  int Shots() const;
  int Hits() const;
  float Accuracy() const;
  int TotalPacks() const;
  int GetCollected(MapItemType type) const { return collectedPacks.ValueOr(type); }

  void AddCollected(MapItemType type) { ++collectedPacks[type]; }
  void AddCard(UniqueId cardId, int slot) { consumedCards.push_back({cardId, slot}); }
  void AddShot(UniqueId ammoId) { ++consumedAmmo[ammoId].shots; }
  void AddHit(UniqueId ammoId, float distance);
  void AddPurchasedAmmo(UniqueId ammoId, int amount) { consumedAmmo[ammoId].purchased += amount; }
  // The sum stops at the largest number. A single kill by `max` damage reaches that at once.
  void AddDamage(int damage);

  int32_t combos = 0, maxComboMultiplier = 0, oneShotKills = 0, revengeKills = 0;
  int32_t kills = 0, deaths = 0, score = 0;
  int32_t frontHits = 0, sideHits = 0, backHits = 0;
  float distanceDriven = 0;
  int32_t damageInflicted = 0;
  bool hasFirstKill = false;
  int32_t integral = 0;
  std::vector<UniqueId> originalCards;  // By slot.
  std::vector<PowerUpCard> consumedCards;
  OrderedMap<UniqueId, Ammo> consumedAmmo;
  OrderedMap<MapItemType, int32_t> collectedPacks;
  FIELDS(combos, maxComboMultiplier, oneShotKills, revengeKills, kills, deaths, score, frontHits,
         sideHits, backHits, distanceDriven, damageInflicted, hasFirstKill, integral, originalCards,
         consumedCards, consumedAmmo, collectedPacks)
};

}  // namespace TankNetwork
