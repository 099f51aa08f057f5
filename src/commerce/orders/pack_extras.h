#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "profile/fwd.h"

class StoreOrder;

// Books what the claim of a pack brings beside its contents: a promotion's bonus, the end of the
// coupon that made it cheaper, and an offer's score, shreds and tokens. Other orders have no
// extras.
void BookPackExtras(User::LocalProfile& buyer, const StoreOrder& order);

// The store's pack with this ammunition, or none. If there are several, the one with the fewest
// other items is used, and of equal ones the last.
Def<PackItemData> StorePackOf(const Def<AmmoData>& ammo);
