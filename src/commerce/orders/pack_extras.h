#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "profile/fwd.h"

class StoreOrder;

// Books what the claim of a pack brings beside its contents: a promotion's bonus, and the end of
// the coupon that made it cheaper. Other orders have no extras.
void BookPackExtras(User::LocalProfile& buyer, const StoreOrder& order);

// The pack in which the store sells this ammunition, or none. Of several, it is the last of
// those that hold the least else.
Def<PackItemData> StorePackOf(const Def<AmmoData>& ammo);
