/*
 * Decides from the remote configuration, the profile and the catalogue whether the offer of
 * unlimited energy runs, and opens its window. `IsActive` checks the switch, the dates, the
 * battles and that no free energy is in use. `ShowWindow` does not read the configuration and asks
 * for just one battle.
 */
#include "commerce/offers/personal/unlimited_energy_controller.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/unlimited_energy_window.h"
#include "data/packs/pack_item_data.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(UnlimitedEnergyController);

UnlimitedEnergyController::Config UnlimitedEnergyController::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<Config>("UnlimitedEnergy");
}

Def<PackItemData> UnlimitedEnergyController::Offer() {
  for (const Def<PackItemData>& pack : App::Packs())
    if (pack->AssetName() == "UnlimitedEnergyOffer") return pack;
  return nullptr;
}

bool UnlimitedEnergyController::IsActive() const {
  // The comparison is strict: after 5 battles the offer is still off, and the sixth can turn it
  // on.
  constexpr int kBattlesBeforeOffer = 5;
  const Config config = GetConfig();
  const User::LocalProfile& player = App::UserProfile();
  return config.Enabled && config.StartDate <= App::ServerTime() &&
         App::ServerTime() <= config.EndDate && !player.HasFreeEnergy() &&
         player.Stats().Battles > kBattlesBeforeOffer && Offer();
}

void UnlimitedEnergyController::ShowWindow() {
  const User::LocalProfile& player = App::UserProfile();
  // The test of `Offer` also protects the dereference below.
  if (player.Stats().Battles < 1 || player.HasFreeEnergy() || !Offer()) return;
  ui::Sounds().PlayPopUpOpen();
  const auto window = ui::Get<UnlimitedEnergyWindow>();
  window->Init(Offer()->CreatePackItem());
  App::ScreenManager()->AppendWindow(window);
}
