/*
 * Describes one consumable of a player's inventory and the kinds it can have.
 */
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

// Values count up from `None` at 0, which makes `PartReduceWaitTimeCard` 17; an insertion in the
// middle shifts those after it.
enum class ConsumableType {
  None,
  UnlimitedEnergy,
  Pattern,
  Decal,
  Token,
  CashCoupon,
  Drone,
  RaffleTickets,
  PointCurrency,
  TankTrail,
  ActivityItems,
  IntegralWar,
  CommanderMedal,
  CommanderFragment,
  ExperienceCard,
  PartUpgradeDiscountCard,
  PartFinishUpgradeCard,
  PartReduceWaitTimeCard
};

// One consumable. A `durationHours` of 0 stands for the definition's duration.
struct UserInventoryItem {
  using ConsumableType = HandlerResponses::ConsumableType;

  ConsumableType type = ConsumableType::None;
  UniqueId id, itemId;
  DateTime expiresAt;
  int requiredTier = 0, durationHours = 0;
  bool valid = false;
  std::string rarity;

  std::string_view TypeName() const;
  // Goes by the `rarity` text and ignores `type`, even when that is `ActivityItems`.
  bool IsActivityItem() const { return rarity == "ActivityItem"; }

  FIELDS(type, id, itemId, expiresAt, requiredTier, durationHours, valid, rarity)
};

}  // namespace HandlerResponses
