#pragma once

#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"

class PackItemData;

namespace LocalServer {

// A player orders a pack for one of the game's currencies. Setting `soldOut` refuses the order.
using OnPackWanted = Hook<struct PackWantedTag, Ledger&, const PackItemData&, bool& /* soldOut */>;
// A pack has been paid for, in any currency, and its contents have been granted.
using OnPackSold = Hook<struct PackSoldTag, Ledger&, const PackItemData&>;

struct CouponTerms {
  UniqueId cashCoupon;  // The one to use, if several fit.
  // The player had a coupon when he started to pay. He keeps its price even if it has ended since.
  bool agreed = false;
  // When he started to pay with real money.
  std::optional<DateTime> announced;
};

// Whether one of the player's coupons now sells this pack, which is the cheaper one.
bool HasCouponFor(Ledger& ledger, UniqueId pack);

// Grants a pack that the player has paid for, by the same rules as the client: a promotion adds to
// it, a subscription's extras come only the first time, and a coupon's cheaper pack brings the
// contents of the original and uses the coupon up. It refuses a coupon's pack without the coupon,
// and a newcomer's pack that was bought before.
void DeliverSoldPack(Ledger& ledger, const Def<PackItemData>& pack, const CouponTerms& terms = {});

}  // namespace LocalServer
