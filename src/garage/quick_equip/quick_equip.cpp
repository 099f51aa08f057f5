#include "garage/quick_equip/quick_equip.h"

#include "app/services.h"
#include "app/session.h"
#include "garage/quick_equip/quick_equip_ammo_popup.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/quick_equip/quick_equip_tank_popup.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace QuickEquip {

void ShowTankPopup(int troopSlot, Tab tab) {
  const auto popup = ui::Get<QuickEquipTankPopup>();
  popup->TakeAdvise(troopSlot);
  App::ScreenManager()->ShowScreen(Screens::QuickEquipTankScreen);
  popup->SelectTab(static_cast<QuickEquipTankPopup::Tab>(tab));
}

void ShowTanksOfTier(int tier) {
  const User::LocalProfile& player = App::UserProfile();
  const auto& troop = player.EquippedTanks();
  const auto other = std::ranges::find_if(
      troop, [tier](const auto& tank) { return tank && tank->Tier() != tier; });
  if (other == troop.end()) {
    ShowTankPopup(player.EquippedTankIndex(), Tab::Tank);
    return ui::Get<QuickEquipTankPopup>()->SelectTier(tier);
  }
  // Without a tank to put in its place, the wrong one can only be taken out, so it has to be in
  // sight.
  const bool hasSpare =
      std::ranges::any_of(player.Inventory().Items<TankItem>(), [&](const auto& tank) {
        return tank->Tier() == tier && std::ranges::count(troop, tank) == 0;
      });
  const int shown = hasSpare ? tier : (*other)->Tier();
  ShowTankPopup(static_cast<int>(other - troop.begin()), Tab::Tank);
  ui::Get<QuickEquipTankPopup>()->SelectTier(shown);
}

void ShowPowerUpCards(int deckSlot) {
  ui::Get<QuickEquipPowerUpCards>()->SetUp(deckSlot);
  App::ScreenManager()->ShowScreen(Screens::PowerUpSelection);
}

void SetCardsForTournaments(bool isTournament) {
  ui::Get<QuickEquipPowerUpCards>()->SetCardsForTournaments(isTournament);
}

void ShowAmmoPopup(int ammoSlot) {
  ui::Get<QuickEquipAmmoPopup>()->Show(ammoSlot);
  App::ScreenManager()->AppendWindow(ui::Get<QuickEquipAmmoPopup>());
}

}  // namespace QuickEquip
