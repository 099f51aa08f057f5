/*
 * Fills two offer windows with what they sell. Init takes the end of a pack's offer from the
 * settings, or sets it on the first call, and passes it to Setup. The daily deal must have been
 * set up before Show, which compares it with today's deal.
 */
#include "commerce/offer_popups/pack_offer_pop_up_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "commerce/offers/offers_stats.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(PackOfferPopUpWindow);
REGISTER_COMPONENT(DailyDealOfferPopUpWindow);

void PackOfferPopUpWindow::Init(const Def<PackItemData>& pack) {
  const std::string key = OffersStatsController::GetExpirationKey(*pack);
  Settings& settings = Service<Settings>();
  auto end = DateTime::Parse(settings.GetString(key));
  // A missing or unreadable date starts the time now. It is saved at once, so a pack of 24 hours
  // first opened at 10:00 still ends at 10:00 the next day after a restart.
  if (!end) {
    end = App::ServerTime() + pack->ExpirationTime();
    settings.SetString(key, end->ToString());
    settings.Save();
  }
  SetExitValidation(true);
  Setup({.kind = StoreOffer::Kind::Tier,
         .id = pack->UniqueId(),
         .pack = pack,
         .end = *end,
         .bonusPercent = pack->PercentageOff()});
}

void DailyDealOfferPopUpWindow::Show() {
  const auto deal = CollectDailyDeal();
  if (!deal || deal->id != Offer().id) return App::ScreenManager()->Close(this);
  // Fills the window again before it appears, so that it shows the deal as it is now.
  Setup(*deal);
  DynamicOfferPopupWindow::Show();
}
