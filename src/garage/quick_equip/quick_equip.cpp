#include "garage/quick_equip/quick_equip.h"

#include "engine/base/pending.h"

namespace QuickEquip {

bool IsAvailable() {
  engine::Pending("the quick-equip pickers");
  return false;
}

void ShowTankPopup(int troopSlot, Tab tab) { engine::Pending("the quick-equip pickers"); }
void ShowPowerUpCards(int deckSlot) { engine::Pending("the quick-equip pickers"); }
void SetCardsForTournaments(bool isTournament) { engine::Pending("the quick-equip pickers"); }
void ShowAmmoPopup(int ammoSlot) { engine::Pending("the quick-equip pickers"); }
void ApplyChampionshipRestrictions(bool state) { engine::Pending("the quick-equip pickers"); }

}  // namespace QuickEquip
