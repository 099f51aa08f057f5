// The purchases that start at the action panel.
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_in_progress_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

// Common path of all purchases here. `paid` runs only once the order has been paid for, and may be
// empty. A null item, such as a selection that was never made, ends the call without an order.
void GarageTankSelectController::Buy(std::shared_ptr<IBuyable> item, std::string source, bool ask,
                                     std::function<void()> paid) {
  if (!item) return;
  // Part upgrades are bought one after another. The store allows the next one when this one is
  // done.
  const bool gated = dynamic_cast<BuyablePartUpgrade*>(item.get()) != nullptr;
  // True means that an upgrade may be ordered, whatever the name suggests. The flag turns false
  // when an upgrade order is placed, so a second click before that order is done stops here.
  if (gated && !App::TankPartsUpdateClickCooling()) return;
  App::Purchase(this,
                {.item = item,
                 .ask = ask ? Ask::ByAmount : Ask::Never,
                 .source = source,
                 .explains =
                     [this](const StoreOrder& order) {
                       // The panel is brought up to date before the order is explained to the
                       // player.
                       UpdateBuyRegion();
                       return UpgradeInProgressWindow::ExplainBusyTank(order);
                     },
                 .placed =
                     [gated](const OrderPtr&) {
                       if (gated) App::TankPartsUpdateClickCooling() = false;
                     },
                 .paid =
                     [this, paid](const OrderPtr& order) {
                       const auto panel = ui::Get<BuyButtonWindow>();
                       panel->PlayBuySound(order->Currency());
                       panel->Success(order);
                       // The caller's step comes before the refresh, so a change that it makes to
                       // the shown goods is already in the panel. BuyTankAs relies on this when it
                       // sets `_vendingType`.
                       if (paid) paid();
                       UpdateBuyRegion();
                     },
                 .failed = [](const OrderPtr&) { App::TankPartsUpdateClickCooling() = true; }});
}

void GarageTankSelectController::BuyTankAs(bool ask) {
  // The tank is captured when the purchase starts. The player may select another one before the
  // payment arrives, and the new-tank window must present the one that was bought.
  Buy(_selected, "BuyTankWindow", ask, [this, tank = _selected] {
    if (const auto preview = ui::Find<TankPreviewListWindow>()) preview->BuyFinish();
    // Dress goes by ownership: the tank was bare as a preview, and now gets what belongs to the
    // slot.
    Dress();
    _vendingType = BuyRegionVeding::Tank;
    if (const auto page = ui::Find<CustomsStoreWindow>(); page && page->Active())
      page->UpgradeList().SetCurrentTank();
    BuyTankFinishedAction().Raise();
    // The new tank is not presented while the player is being offered currency.
    const auto* alert = Windows::CurrencyAlertPopup.Find();
    if (tank && !(alert && alert->Active()))
      ui::Get<GetNewTankWindow>()->Inter(tank->Data(), false);
  });
}

void GarageTankSelectController::BuyCustomsAs(bool ask) {
  // The last previewed custom may be a pattern or a decal. If there is none, or it cannot be
  // bought, the cast gives null and Buy returns at once.
  Buy(std::dynamic_pointer_cast<IBuyable>(_selectedCustoms), "BuyCustomsWindow", ask,
      [] { Windows::BuyDecorateWindow->StateTipFunction(BuyRegionStates::Buy); });
}

void GarageTankSelectController::BuyTank() { BuyTankAs(true); }
void GarageTankSelectController::BuyTankWithoutConfirmation() { BuyTankAs(false); }
void GarageTankSelectController::BuyCustoms() { BuyCustomsAs(true); }
void GarageTankSelectController::BuyCustomsWithoutConfirmation() { BuyCustomsAs(false); }

void GarageTankSelectController::BuyUpgrade() {
  Buy(_buyableUpgrade, "BuyUpgradeWindow", true, {});
}

void GarageTankSelectController::BuyUpgradeWithoutConfimation() {
  Buy(_buyableUpgrade, "BuyUpgradeWindow", false, {});
}

// Buys whatever ShowDroneModel stored last. A drone whose model failed to load has been cleared
// there, so nothing is ordered for it.
void GarageTankSelectController::BuyDrone() {
  Buy(_selectedDrone, "BuyDroneWindow", true,
      [] { Windows::BuyDecorateWindow->StateTipFunction(BuyRegionStates::Buy); });
}

void GarageTankSelectController::BuyTrail() {
  Buy(_selectedTrail, "BuyTrailWindow", true,
      [] { Windows::BuyDecorateWindow->StateTipFunction(BuyRegionStates::Buy); });
}

// Every order of the store ends here, also one that was claimed elsewhere.
void GarageTankSelectController::OnOrderFinished(const OrderPtr& order) {
  // Each slot listens to the store, so one order reaches all of them. Only the selected slot
  // answers; otherwise the panel would report the same success once per slot.
  if (App::GarageControllers()->SelectIndex != _tankIndex) return;
  // A faulted order skips the success display but still refreshes the offer below.
  if (const auto panel = ui::Find<BuyButtonWindow>(); panel && !order->IsFaulted()) {
    panel->RefreshLists();
    panel->Success(order);
  }
  UpdateBuyRegion();
}
