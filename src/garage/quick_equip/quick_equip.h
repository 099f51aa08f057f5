// The pickers that change the player's equipment right before a battle.
#pragma once

namespace QuickEquip {

enum class Tab { Tank, Decorate, Commander };

// With a tier, the tanks of the others are listed only when the player asks for them.
void ShowTankPopup(int troopSlot, Tab tab, int tier = 0);
// For a competition that only takes tanks of one tier: at the first slot that holds another one.
void ShowTanksOfTier(int tier);
void ShowPowerUpCards(int deckSlot);
// Cards for a tournament: tapping the chosen slot again closes the picker.
void SetCardsForTournaments(bool isTournament);
void ShowAmmoPopup(int ammoSlot);

}  // namespace QuickEquip
