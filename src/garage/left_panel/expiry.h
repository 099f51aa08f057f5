// Finds what the left panel reminds the player of.
#pragma once

#include <vector>

#include "metagame/records/user/inventory_item.h"
#include "profile/fwd.h"

namespace Expiry {

// Notes in the profile's expired inventory the gear of activities and the tokens that have run out.
void CheckInventoryActivityItem(User::LocalProfile& profile);
// Whether any gear of an activity has less than a day left, or has expired.
bool HasEndingActivityItem(const User::LocalProfile& profile);
// The cash coupons that end soon and have had no warning today, the first to end first.
std::vector<HandlerResponses::UserInventoryItem> CouponsToWarnOf(const User::LocalProfile& profile);

}  // namespace Expiry
