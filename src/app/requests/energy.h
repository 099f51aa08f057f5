// Refilling the player's energy.
#pragma once

#include "app/requests/forward.h"

class PackItemData;

namespace App {

// Fills the profile's energy at once. If the server refuses, the next connect corrects it.
void RefilEnergy();

// These two are paid with hard currency.
void BuyEnergyPack(Def<PackItemData> pack);
void BuyUnlimitedEnergyPack(Def<PackItemData> pack);

}  // namespace App
