// The pack that a kill task sells once all its rewards have been collected.
#pragma once

#include "commerce/offers/offer_purchase.h"
#include "data/fwd.h"

namespace App {

// Buys without a question, in the currency that the player has confirmed, and shows the contents.
void BuyKillTaskPack(const Def<PackItemData>& pack, Currency currency, OfferResult finished);
// Whether a kill task runs that sells a pack.
bool KillTaskSells();
// Tells analytics of a bought pack if it is that of the running task.
void ReportKillTaskPack(const PackItemData& pack);

}  // namespace App
