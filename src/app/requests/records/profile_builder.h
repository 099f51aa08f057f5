// Makes profiles out of user records. Ids are looked up in the current world's catalogue. One odd
// entry must not stop a login, so whatever names no definition is logged and left out.
#pragma once

#include <memory>

#include "metagame/records/fwd.h"
#include "profile/fwd.h"

namespace HandlerResponses {

// Any player's card (player_card.cpp).
std::shared_ptr<User::Profile> Create(const UserProfile& record);
void Deserialize(const UserProfile& record, User::Profile& profile);

// The signed-in player (local_player.cpp). `DeserializeLocal` adds to what `Deserialize` has
// filled.
std::shared_ptr<User::LocalProfile> CreateLocal(const UserProfile& record);
void DeserializeLocal(const UserProfile& record, User::LocalProfile& profile);

bool IsNewFrecharge(const UserProfile& record, const User::LocalProfile& profile);

}  // namespace HandlerResponses
