/*
 * Connects the garage to the windows that announce offers. It keeps no state of its own: whether a
 * pack has popped up comes from `OffersStatsController`, and the rest from the windows and the
 * remote offers.
 */
#include "commerce/offers/pack_offer_prompt.h"

#include "app/services.h"
#include "commerce/first_pay/first_iap_bonus_popup.h"
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offers/conjoined/conjoined_offers_window.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/offers/popups/pack_offer_pop_up_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "data/packs/pack_item_data.h"
#include "ui/screen_manager.h"
#include "ui/screens/keys.h"

namespace App {

bool HasOfferPoppedUp(const Def<PackItemData>& pack) {
  return OffersStatsController::PackPopUp(*pack);
}

// Both calls ignore a pack outside the player's offer group, so `HasOfferPoppedUp` stays false for
// it.
void SetOfferPoppedUp(const Def<PackItemData>& pack) {
  OffersStatsController::SetPackPopUp(*pack, true);
  OffersStatsController::SetTimesShown(*pack, 1);
}

void CheckShouldReshowOffer() { OffersStatsController::CheckShouldReshowOffer(); }

GameScreen::Window* PackOfferPopupFor(const Def<PackItemData>& pack) {
  const auto popup = ui::Get<PackOfferPopUpWindow>();
  // A popup that is already open keeps the pack it was set up with, and the caller gets that
  // window whatever `pack` is.
  if (!popup->Active()) popup->Init(pack);
  return popup.Get();
}

GameScreen::Window* FirstIapBonusWindow() {
  return FirstIapBonusPopup::IsOffered() ? ui::Get<FirstIapBonusPopup>().Get() : nullptr;
}

bool IsFirstPayWindowShowing() {
  // The result can be null, so it is checked before the window is asked whether it is active.
  const auto window = ui::Find<FirstPayWindow>();
  return window && window->Active();
}

void ShowConjoinedChristmasBox() {
  if (RemoteOffersManager().ConjoinedOfferRunningData(HandlerResponses::ConjoinedType::Activity))
    ScreenManager()->ShowScreen(Screens::ConjoinedBoxes);
}

}  // namespace App
