/*
 * Sells a pack whose end is worked out from the start that the offers manager holds for it. Setup
 * has to come before Queue, which reads the title from the offer already set up. When the offer
 * ends or is used up, the base window raises OnExpired, and the handler bound in OnCreated passes
 * this on as a refresh of the rank offers.
 */
#include "commerce/offers/popups/military_rank_offer_pop_up_window.h"

#include "commerce/offers/user_offers_manager.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/pack_item_data.h"
#include "engine/world/component_class.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(MilitaryRankOfferPopUpWindow);

void MilitaryRankOfferPopUpWindow::Setup(const PackItem& pack) {
  const auto* offer = App::UserOffersManager().GetMilitaryRankOfferByPackId(pack.UniqueId());
  Setup({.kind = StoreOffer::Kind::MilitaryRank,
         .id = pack.UniqueId(),
         .pack = pack.Data(),
         .end = offer && offer->startsAt ? *offer->startsAt + pack.ExpirationTime() : DateTime()});
}

void MilitaryRankOfferPopUpWindow::Queue(std::function<void()> callback, float delay) {
  // Copied now, so the event names the offer that was queued even if the popup is set up anew
  // before it opens.
  const std::string title = Offer().Title();
  App::ScreenManager()->EnqueueWindow(
      this, GameScreen::WindowPriority::MilitaryRankOffer,
      [title, callback = std::move(callback)](auto&) {
        if (callback) callback();
        Analytics::SendTriggerMilitaryRankPackThinkingLogEvent(title);
      },
      delay);
}

void MilitaryRankOfferPopUpWindow::OnCreated() {
  PackOfferWindow::OnCreated();
  OnExpired.Bind(this,
                 [](UniqueId) { App::UserOffersManager().MilitaryRankOfferRefreshed.Raise(); });
}
