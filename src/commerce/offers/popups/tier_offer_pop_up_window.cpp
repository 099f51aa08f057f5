/*
 * Sells a tier's pack and ties the window to the player's own offer for it. Setup turns the pack
 * into a StoreOffer, ShowDetails fills in the value ribbon and the purchase count, and Show marks
 * the offer as seen and may report it. The player's offer is looked up by pack id whenever it is
 * needed, and the result can be null.
 */
#include "commerce/offers/popups/tier_offer_pop_up_window.h"

#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/store.h"
#include "data/packs/pack_item_data.h"
#include "engine/world/component_class.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(TierOfferPopUpWindow);

namespace {

// How many times its price a tier's pack is worth; 0 for a pack without a tier.
int TimesValueOf(int tier) {
  // The tier is the index: tier 1 gives 7, tier 4 gives 6, and tier 8 is past the end and gives 0.
  constexpr int kValues[] = {0, 7, 5, 5, 6, 6, 6, 4};
  return tier > 0 && tier < static_cast<int>(std::size(kValues)) ? kValues[tier] : 0;
}

const UserOffersManager::Offer* UserOfferIn(const PackOfferWindow& window) {
  return App::UserOffersManager().GetOfferByPackId(window.Offer().id);
}

}  // namespace

void TierOfferPopUpWindow::OnCreated() {
  PackOfferWindow::OnCreated();
  // The offers may be those of another player now.
  App::ServerSyncDone().Bind(this, [this] { App::ScreenManager()->Close(this); });
  // The store's card stays after a failed order.
  App::Store().OrderFinished.Bind(this, [this](const OrderPtr& order) {
    // The cast yields null for an order that is not for a pack, and the id leaves out other packs.
    const auto pack = std::dynamic_pointer_cast<PackItem>(order->Buyable());
    if (Active() && order->IsFaulted() && pack && pack->UniqueId() == Offer().id)
      App::ScreenManager()->Close(this);
  });
  OnExpired.Bind(this, [](UniqueId pack) {
    if (const auto* offer = App::UserOffersManager().GetOfferByPackId(pack))
      DateTimeRecorder::SaveUserOffer(*offer, {});
  });
}

void TierOfferPopUpWindow::Setup(const PackItem& pack) {
  const auto* offer = App::UserOffersManager().GetOfferByPackId(pack.UniqueId());
  // The end is the offer's start plus the pack's expiration time; without a start it stays a
  // default DateTime.
  Setup({.kind = StoreOffer::Kind::Tier,
         .id = pack.UniqueId(),
         .pack = pack.Data(),
         .end = offer && offer->startsAt ? *offer->startsAt + pack.ExpirationTime() : DateTime()});
}

void TierOfferPopUpWindow::ShowDetails() {
  const int times = TimesValueOf(UserOffersManager::TierOfPack(Offer().pack.As<PackItemData>()));
  _ribbon->Show(times > 0 ? _valueKey.GetLocalized(times) : "");
  const auto* offer = UserOfferIn(*this);
  ui::ShowOrHide(
      *_maxUsesText,
      offer ? LocalizationKey("store.bought").GetLocalized(offer->claimedAt ? 1 : 0, 1) : "");
}

void TierOfferPopUpWindow::Show() {
  PackOfferWindow::Show();
  const auto* offer = UserOfferIn(*this);
  App::UserOffersManager().SawOffer(offer);
  // The count is read after SawOffer, and a report goes out only if it is exactly 1.
  if (!offer || offer->popupShowCount != 1) return;
  if (UserOffersManager::GetOfferTier(offer) == 1 || offer->availableCount > 1) {
    const auto* active = App::UserOffersManager().ActiveOffer();
    Analytics::TierOfferAvailable(active ? std::optional(Analytics::TierOfferOf(*active))
                                         : std::nullopt);
  }
}
