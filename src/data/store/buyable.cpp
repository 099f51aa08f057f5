/*
 * Gives the defaults of a buyable: it grants itself, and the definition host sets its price.
 */
#include "data/store/buyable.h"

#include "data/definition_host.h"

ClaimableList IBuyable::Claimables() {
  // Throws std::bad_cast if the object is no IClaimable, and std::bad_weak_ptr if no shared_ptr
  // owns it.
  return {dynamic_cast<IClaimable&>(*this).shared_from_this()};
}

BuyableInfo IBuyable::StoreInfo() const { return DefinitionHost::Current().GetBuyableInfo(*this); }
