// Where buttons take the player, each in one call.
#pragma once

#include <memory>

#include "data/customs/customs_showcase.h"
#include "data/fwd.h"

namespace Destinations {

// The tech tree of this tank.
void ShowTechTree(const std::shared_ptr<TankItem>& tank);
// A popup with the tank's figures and story.
void ShowTankInfo(const std::shared_ptr<TankItem>& tank);
// The list of tanks, on the player's tank of this tier.
void ShowTankOfTier(int tier);
// Tells how a locked item is unlocked.
void ShowUnlocking(const std::shared_ptr<IBuyable>& item);
// The workshop with this piece of gear selected: a pattern, decal, drone or trail. Anything else is
// ignored.
void ShowInWorkshop(const Def<IdentifiedDefinition>& gear);
// The activity in which something can be won; `id` is that of its definition.
void ShowActivity(ActityCustomsType type, UniqueId id);
// Where the player gets more of this token, such as a part card. False if no activity gives it now.
bool ShowSourceOf(const Def<TokenData>& token);
// The store's chests. For a golden card, the chest that is sure to hold one.
void ShowChestsWith(const PowerUpCardData& card);
// Where these shells are sold: the store's section for them, its chests, or the clan's store.
void ShowShellsForSale(const Def<AmmoData>& ammo);

}  // namespace Destinations
