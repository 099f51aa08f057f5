#include "commerce/offers/pack_offer_prompt.h"

#include "commerce/first_pay/first_iap_bonus_popup.h"
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offer_popups/pack_offer_pop_up_window.h"
#include "commerce/offers/offers_stats.h"
#include "data/packs/pack_item_data.h"
#include "engine/base/pending.h"
#include "ui/screens/keys.h"

namespace App {

using engine::Pending;

bool HasOfferPoppedUp(const Def<PackItemData>& pack) {
  return OffersStatsController::PackPopUp(*pack);
}

void SetOfferPoppedUp(const Def<PackItemData>& pack) {
  OffersStatsController::SetPackPopUp(*pack, true);
  OffersStatsController::SetTimesShown(*pack, 1);
}

void CheckShouldReshowOffer() { OffersStatsController::CheckShouldReshowOffer(); }

GameScreen::Window* PackOfferPopupFor(const Def<PackItemData>& pack) {
  const auto popup = ui::Get<PackOfferPopUpWindow>();
  if (!popup->Active()) popup->Init(pack);
  return popup.Get();
}

GameScreen::Window* FirstIapBonusWindow() { return ui::Get<FirstIapBonusPopup>().Get(); }

bool IsFirstPayWindowShowing() {
  const auto window = ui::Find<FirstPayWindow>();
  return window && window->Active();
}

void ShowConjoinedChristmasBox() { Pending("the conjoined offers"); }

}  // namespace App
