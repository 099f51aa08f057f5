#pragma once

#include "local_server/economy/wares.h"

namespace LocalServer {

// The price of the ware at that time, including the discount of the offer that is running for the
// player. The offer is chosen by the same rules as in the client. `type` and `id` are those of the
// purchase.
BuyableInfo PriceForBuyer(const Ledger& ledger, const Ware& ware, std::string_view type,
                          UniqueId id, DateTime at);

// Whether the player doesn't own this tank, and his rank allows it.
bool CouldBuy(const Ledger& ledger, const Def<TankData>& tank);
// Whether there is such a tank of these tiers. No tiers mean all.
bool LacksTankOf(const Ledger& ledger, const std::vector<int>& tiers);

}  // namespace LocalServer
