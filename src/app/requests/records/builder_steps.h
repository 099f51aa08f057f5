// What the files behind profile_builder.h share.
#pragma once

#include "metagame/records/user/user_profile.h"
#include "profile/records/player_card.h"

namespace HandlerResponses {

// Both expect the card to be filled, and the orders expect the tanks in the inventory.
void RestoreBelongings(const UserProfile& record, User::LocalProfile& profile);
void RestoreOrders(const UserProfile& record, User::LocalProfile& profile);

}  // namespace HandlerResponses
