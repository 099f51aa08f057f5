/*
 * Shows the price, the remaining time and the length of the offer, and sells it. `Init` must come
 * before a purchase or the countdown's end, since both use the item it stores. The window closes
 * when the player declines, when the payment succeeds or when the offer has run out.
 */
#include "commerce/offers/personal/unlimited_energy_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "commerce/offers/personal/unlimited_energy_controller.h"
#include "commerce/orders/purchase.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/change_factories.h"
#include "data/packs/pack_item_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/claims/reward_display.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UnlimitedEnergyWindow);

void UnlimitedEnergyWindow::Wire(Wiring& w) {
  w.Click(_price, &UnlimitedEnergyWindow::Buy);
  w.Control("Later", &UnlimitedEnergyWindow::DeclineOffer);
}

void UnlimitedEnergyWindow::Init(std::shared_ptr<PackItem> currentItem) {
  _currentItem = std::move(currentItem);
  _price->Show(App::PriceLookOf(*_currentItem, Currency::Iap));
  _expirationTime->CountTo(App::Get<UnlimitedEnergyController>().ExpirationDate(),
                           {.ended = [this] { CloseIfOver(); }});
  // The hours are cut, not rounded: 36.9 hours are shown as 36. A pack without free energy leaves
  // the text as it is.
  if (const auto energy = _currentItem->Data()->FirstFactory<FreeEnergyFactoryData>())
    _duration->SetText(
        LocalizationKey("energyOffer.hours")
            .GetLocalized(TruncateToInt(energy->FreeEnergyChange().Duration().TotalHours())));
}

// A payment that has begun may still end.
void UnlimitedEnergyWindow::CloseIfOver() {
  const DateTime end = App::Get<UnlimitedEnergyController>().ExpirationDate();
  // The end itself already counts as over. During a payment the window stays open, because the
  // callbacks of `Buy` still use it.
  if (App::ServerTime() >= end && !App::IsBuying(*_currentItem)) App::ScreenManager()->Close(this);
}

void UnlimitedEnergyWindow::Show() {
  Window::Show();
  Analytics::OfferEvent("Print", "Home", "UnlimitedEnergyOffer");
}

void UnlimitedEnergyWindow::Buy() {
  // If the offer ends during the payment, the countdown's call to `CloseIfOver` does nothing. That
  // is why `failed` calls it again: otherwise the window would stay open on an offer that is over.
  App::Purchase(this, {.item = _currentItem,
                       .currency = Currency::Iap,
                       .source = "UnlimitedEnergyOffer",
                       .paid =
                           [this](const OrderPtr&) {
                             Analytics::OfferEvent("Accepted", "Home", "UnlimitedEnergyOffer");
                             App::ScreenManager()->Close(this);
                             App::DeliverRewardsDisplay(*_currentItem);
                           },
                       .failed = [this](const OrderPtr&) { CloseIfOver(); }});
}

void UnlimitedEnergyWindow::DeclineOffer() {
  Analytics::OfferEvent("Declined", "Home", "UnlimitedEnergyOffer");
  App::ScreenManager()->Close(this);
}
