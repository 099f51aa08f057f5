/*
 * Gives a fixed text for five of the consumable types; the rest, `Token` for one, yield "Unknown".
 */
#include "metagame/records/user/inventory_item.h"

namespace HandlerResponses {

// The view points at a string literal, so it outlives the item.
std::string_view UserInventoryItem::TypeName() const {
  switch (type) {
    case ConsumableType::UnlimitedEnergy:
      return "Unlimited Energy";
    case ConsumableType::Pattern:
      return "Pattern";
    case ConsumableType::Decal:
      return "Decal";
    case ConsumableType::Drone:
      return "Drone";
    case ConsumableType::TankTrail:
      return "TankTrail";
    default:
      return "Unknown";
  }
}

}  // namespace HandlerResponses
