// The pickers that change the player's equipment right before a battle.
#pragma once

namespace QuickEquip {

enum class Tab { Tank, Decorate, Commander };

// Whether the pickers can be opened. Every entry to them stays hidden while this is false.
bool IsAvailable();
void ShowTankPopup(int troopSlot, Tab tab);
void ShowPowerUpCards(int deckSlot);
// Whether the next cards are picked for a tournament.
void SetCardsForTournaments(bool isTournament);
void ShowAmmoPopup(int ammoSlot);
// While this is on, the pickers refuse what the championship forbids.
void ApplyChampionshipRestrictions(bool state);

}  // namespace QuickEquip
