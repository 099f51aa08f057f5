#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "profile/fwd.h"

class StoreOrder;

// Books what the claim of a pack brings beside its contents: a promotion's bonus, the end of the
// coupon that made it cheaper, and an offer's score, shreds and tokens. Other orders have no
// extras.
void BookPackExtras(User::LocalProfile& buyer, const StoreOrder& order);

// The pack in which the store sells this ammunition, or none. Of several, it is the last of
// those that hold the least else.
Def<PackItemData> StorePackOf(const Def<AmmoData>& ammo);
