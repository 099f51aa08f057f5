/*
 * Opens the pickers of equipment from anywhere in the garage, each already set to the slot, tab or
 * tier that the caller wants. The functions hold no state of their own: they set up the shared
 * window and ask the screen manager to show it.
 */
#include "garage/quick_equip/quick_equip.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "garage/quick_equip/quick_equip_ammo_popup.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/quick_equip/quick_equip_tank_popup.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"

namespace QuickEquip {

// The slot is chosen before the screen opens, so that the popup lists for it at once. The tier has
// to wait until afterwards, because the popup's `Show` sets the tier back to the team's or to
// none.
void ShowTankPopup(int troopSlot, Tab tab, int tier) {
  const auto popup = ui::Get<QuickEquipTankPopup>();
  popup->TakeAdvise(troopSlot);
  App::ScreenManager()->ShowScreen(Screens::QuickEquipTankScreen);
  popup->SelectTab(static_cast<QuickEquipTankPopup::Tab>(tab));
  if (tier > 0) popup->SelectTier(tier);
}

void ShowTanksOfTier(int tier) {
  const auto& troop = App::UserProfile().EquippedTanks();
  // Empty slots are skipped. For tier 5 and a troop of tiers 5, none and 4, this finds slot 2;
  // when no tank differs, the slot in use is opened instead.
  const auto other = std::ranges::find_if(
      troop, [tier](const auto& tank) { return tank && tank->Tier() != tier; });
  const auto slot = static_cast<int>(other - troop.begin());
  ShowTankPopup(other == troop.end() ? App::UserProfile().EquippedTankIndex() : slot, Tab::Tank,
                tier);
}

void ShowPowerUpCards(int deckSlot) {
  ui::Get<QuickEquipPowerUpCards>()->SetUp(deckSlot);
  App::ScreenManager()->ShowScreen(Screens::PowerUpSelection);
}

void ShowUnusedCustoms(CustomsKind kind) {
  const auto picker = ui::Get<QuickEquipPowerUpCards>();
  kind == CustomsKind::Decals ? picker->DecalSelected() : picker->PatternSelected();
  App::ScreenManager()->ShowScreen(Screens::PowerUpSelection);
}

void SetCardsForTournaments(bool isTournament) {
  ui::Get<QuickEquipPowerUpCards>()->SetCardsForTournaments(isTournament);
}

void ShowAmmoPopup(int ammoSlot) {
  ui::Get<QuickEquipAmmoPopup>()->Show(ammoSlot);
  App::ScreenManager()->AppendWindow(ui::Get<QuickEquipAmmoPopup>());
}

// Without that event, the tutorial of the gift never comes.
bool LeadsToStore() {
  // This is false only while the novice activity runs and the first step of the gift's tutorial
  // has not been recorded.
  return App::GetTutorialsDate(TutorialType::VictoryGift, 1) ||
         !App::Activity().NoviceActivityRunning();
}

}  // namespace QuickEquip
