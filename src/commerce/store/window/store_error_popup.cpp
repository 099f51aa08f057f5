/*
 * Listens to the store's finished orders for as long as the garage lives, and opens a popup when
 * real money cannot be used.
 */
#include "commerce/store/window/store_error_popup.h"

#include "app/services.h"
#include "commerce/store/store.h"
#include "engine/world/component_class.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(StoreErrorPopup);
LIVES_WITH_GARAGE(StoreErrorController);

void StoreErrorPopup::Wire(Wiring& w) { w.Control("Ok", &StoreErrorPopup::Back); }

void StoreErrorController::OnCreated() {
  App::Store().OrderFinished.Bind(this, &StoreErrorController::StoreOrderCompleted);
}

void StoreErrorController::StoreOrderCompleted(const OrderPtr& order) {
  // OrderFinished also reports claimed orders, hence the fault test. A failed payment on a device
  // that can pay opens nothing here.
  if (order->Currency() == Currency::Iap && order->IsFaulted() && !App::Store().CanMakePayments())
    App::ScreenManager()->AppendWindow(ui::Get<StoreErrorPopup>());
}
