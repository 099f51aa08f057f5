/*
 * Holds the server's war aid offer in a feed and derives from it whether the offer runs, whether
 * the player has looked at it and when it ends. `Refresh` requests it, and the handler bound in
 * `OnCreated` passes changes on through `OffersRefreshed`. A purchase marks the held offer as
 * claimed and then requests it anew. The marks for viewed and presented offers are kept in the
 * local settings, apart from the server's data.
 */
#include "commerce/offers/personal/war_aid_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "commerce/offers/popups/pack_offer_window.h"
#include "commerce/offers/remote/next_offers.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/pack_item_data.h"
#include "engine/base/log.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(WarAidManager);
REFRESH_AFTER_SYNC(WarAidOffers, App::RefreshUserWarAidOffers);

namespace {

// The middle part keeps this key apart from that of `PresentedKey`: for the GUID "a" and pack 7
// they are "a_WarAidOffer_7" and "a_7".
std::string ViewedKey(UniqueId pack) {
  return fmt::format("{}_WarAidOffer_{}", App::Env().PublicGUID(), pack);
}

std::string PresentedKey(UniqueId pack) {
  return fmt::format("{}_{}", App::Env().PublicGUID(), pack);
}

}  // namespace

// The lambda reads `_getInfo` when a request is made, not when the feed is built.
WarAidManager::WarAidManager()
    : _offer({.request =
                  [this] { return App::GetMetagameHandlerClient().GetUserWaraidOffers(_getInfo); },
              .expires = [](const Answer&) { return NextOffersAt(); }}) {}

void WarAidManager::OnCreated() {
  _offer.Changed.Bind(this, [this] {
    // `_getInfo` still has the value of the last `Refresh` here, so after `Refresh(true)` the
    // presented mark survives.
    if (const Offer* offer = Held(); offer && !_getInfo) ResetPopup(offer->packId);
    OffersRefreshed.Raise();
    RefreshPopup();
  });
}

void WarAidManager::Refresh(bool getInfo) {
  // Must be set before the feed refreshes, because both the request and the change handler read
  // it. It keeps its value until the next call.
  _getInfo = getInfo;
  _offer.Refresh();
}

const WarAidManager::Offer* WarAidManager::Held() const {
  // Null both before an answer and for an answer without an offer. The pointer leads into the
  // feed's data, so do not keep it across a refresh.
  return _offer.Data() && _offer.Data()->offers ? &*_offer.Data()->offers : nullptr;
}

std::optional<WarAidManager::Offer> WarAidManager::ActiveOffer() const {
  const Offer* offer = Held();
  const Def<PackItemData> pack = offer ? App::Packs().Get(offer->packId) : nullptr;
  // The end is exclusive: an offer that starts at 12:00 and lasts two hours no longer runs at
  // 14:00. One that has not started, has been claimed or names an unknown pack does not run
  // either.
  const bool runs = pack && offer->startsAt && !offer->claimedAt &&
                    App::ServerTime() < *offer->startsAt + pack->ExpirationTime();
  return runs ? std::optional(*offer) : std::nullopt;
}

std::optional<UniqueId> WarAidManager::ActiveOfferUniqueId() const {
  const auto offer = ActiveOffer();
  return offer ? std::optional(offer->packId) : std::nullopt;
}

bool WarAidManager::HasNotifition() const {
  const auto offer = ActiveOffer();
  return offer && !Service<Settings>().HasKey(ViewedKey(offer->packId));
}

void WarAidManager::SetAlreadyViewed(UniqueId pack) {
  if (Service<Settings>().HasKey(ViewedKey(pack))) return;
  // What counts is that the key exists, not its value. It is stored before the event, so listeners
  // that ask `HasNotifition` already see the offer as viewed.
  Service<Settings>().SetInt(ViewedKey(pack), 0);
  OffersRefreshed.Raise();
}

void WarAidManager::BuyOffer(std::shared_ptr<BuyablePackItem> item, OfferResult finished) {
  const Currency currency = App::Store().GetBestCurrencyForBuyable(*item);
  App::BuyOfferedPack(item, currency, [=, this](const OrderPtr& order) {
    if (App::WasPaid(order)) {
      // Marks the offer as bought, before the server's next answer does so.
      if (Held()) _offer.Data()->offers->claimedAt = App::ServerTime();
      // An item of another type is bought all the same, but has no contents to display here.
      if (const auto pack = std::dynamic_pointer_cast<PackItem>(item))
        App::DeliverRewardsDisplay(*pack);
    }
    // Runs after a failed order as well, so the held offer follows the server in both cases.
    Refresh(true);
    if (finished) finished(order);
    OffersRefreshed.Raise();
  });
}

GameScreen::Window* WarAidManager::GetWarAidPooupById(UniqueId id) const {
  const Def<PackItemData> pack = App::Packs().Get(id);
  if (!pack) return nullptr;
  const Offer* offer = Held();
  const auto popup = ui::Get<PackOfferWindow>();
  // Without a start time the end is a default `DateTime`.
  popup->Setup(
      {.kind = StoreOffer::Kind::WarAid,
       .id = id,
       .pack = pack,
       .end = offer && offer->startsAt ? *offer->startsAt + pack->ExpirationTime() : DateTime()});
  return popup.Get();
}

void WarAidManager::Presented(UniqueId pack) {
  Analytics::SendOfferIdlEvent(pack.ToString());
  Service<Settings>().SetInt(PresentedKey(pack), 0);
}

void WarAidManager::ResetPopup(UniqueId pack) { Service<Settings>().DeleteKey(PresentedKey(pack)); }

// An open popup closes itself when its offer ends.
void WarAidManager::RefreshPopup() {
  // `Find`, unlike the `Get` above, is checked for null.
  const auto popup = ui::Find<PackOfferWindow>();
  if (popup && !popup->Active()) App::ScreenManager()->DequeueWindow(popup);
}

void App::RefreshUserWarAidOffers() {
  Log::Info("Refreshing user War Aid offers");
  WarAidManager().Refresh(true);
}
