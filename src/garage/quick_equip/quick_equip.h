// The pickers that change the player's equipment right before a battle.
#pragma once

#include "garage/customs/customs_kind.h"

namespace QuickEquip {

enum class Tab { Tank, Decorate, Commander };

// With a `tier`, only tanks of that tier are listed, until the player asks for the others.
void ShowTankPopup(int troopSlot, Tab tab, int tier = 0);
// For a competition that allows only one tier: opens the first slot whose tank has another tier.
void ShowTanksOfTier(int tier);
void ShowPowerUpCards(int deckSlot);
// The same picker, with the patterns or the decals that the player has not used yet.
void ShowUnusedCustoms(CustomsKind kind);
// In a tournament, tapping the chosen slot again closes the picker.
void SetCardsForTournaments(bool isTournament);
void ShowAmmoPopup(int ammoSlot);
// Whether the picker of cards leads to the store. It doesn't until a newcomer has seen the gift for
// his first victories.
bool LeadsToStore();

}  // namespace QuickEquip
