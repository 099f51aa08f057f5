// Opens the page that a button leads to, in one call.
#pragma once

#include <memory>

#include "data/customs/customs_showcase.h"
#include "data/fwd.h"

namespace Destinations {

// Opens the tech tree of this tank.
void ShowTechTree(const std::shared_ptr<TankItem>& tank);
// Opens a popup with the tank's figures and story.
void ShowTankInfo(const std::shared_ptr<TankItem>& tank);
// Opens the list of tanks, with the player's tank of this tier selected.
void ShowTankOfTier(int tier);
// Tells how a locked item is unlocked.
void ShowUnlocking(const std::shared_ptr<IBuyable>& item);
// Opens the workshop with this pattern, decal, drone or trail selected. Does nothing for other
// items.
void ShowInWorkshop(const Def<IdentifiedDefinition>& gear);
// Opens the activity in which an item can be won. `id` belongs to the item's definition.
void ShowActivity(ActityCustomsType type, UniqueId id);
// Opens a place where the player gets more of this token, such as a part card. Returns false if no
// activity gives it now.
bool ShowSourceOf(const Def<TokenData>& token);
// Opens the chests in the store. For a golden card, opens the chest that always contains one.
void ShowChestsWith(const PowerUpCardData& card);
// Opens the place where these shells are sold: the store's section for them, its chests, or the
// clan's store.
void ShowShellsForSale(const Def<AmmoData>& ammo);

}  // namespace Destinations
