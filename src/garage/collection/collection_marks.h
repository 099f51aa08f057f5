// What the collection tells of news about a tank, and what the player has already seen of it.
#pragma once

#include "data/fwd.h"
#include "data/store/order.h"

// A new accessory weapon has two marks: the tier's goes when the tier is chosen, and the card's
// when the card is tapped. Leaving the page clears all of them.
enum class WeaponMark { Tier, Card };

bool HasNewWeapon(const TankData& tank, WeaponMark mark);
void MarkWeaponSeen(const TankData& tank, WeaponMark mark);

// The upgrade of the tank that will arrive first, or null.
OrderPtr NextUpgradeOf(const std::shared_ptr<TankItem>& tank);
// Whether the upgrade can be finished without gems, so that its countdown means nothing.
bool CanFinishForFree(const StoreOrder& order);
