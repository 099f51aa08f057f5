#pragma once

#include "local_server/economy/wares.h"

namespace LocalServer {

// The ware's price with the discount of the player's running offer ("discountOffers"), chosen by
// the same rules as in the client. `type` and `id` are those of the purchase.
BuyableInfo PriceForBuyer(const Ledger& ledger, const Ware& ware, std::string_view type,
                          UniqueId id);

}  // namespace LocalServer
