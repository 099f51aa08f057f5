// Changes to the troop. Each is one step for the profile's listeners and for the server. A tank
// keeps what it wears while it stays in the troop, and loses it when it leaves. Each function
// returns false if it has changed nothing.
#pragma once

#include <memory>

#include "data/fwd.h"
#include "profile/fwd.h"

namespace Troop {

// Puts an owned tank that is not in the troop into the slot, and makes it the equipped one.
bool Equip(User::LocalProfile& profile, int slot, const std::shared_ptr<TankItem>& tank);
// Exchanges the tanks of two slots; the target may be empty. The tank that moves to `target`
// becomes the equipped one.
bool Exchange(User::LocalProfile& profile, int source, int target);
// Does nothing for the last tank of the troop. After removing a tank, the first remaining one
// becomes the equipped one.
bool Remove(User::LocalProfile& profile, int slot);

// Whether another tank of the player could take the place of one in the troop.
bool HasChoice(const User::LocalProfile& profile);
// The slot of the tank that starts the next battle: one of the highest tier. 0 for an empty troop.
int FirstIntoBattle(const User::LocalProfile& profile);

}  // namespace Troop
