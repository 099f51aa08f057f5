/*
 * Buys war-aid offers through the common purchase path of offered packs, in the currency that the
 * store finds best for the item. The refresh that is registered to follow a sync enters through
 * `App::RefreshUserWarAidOffers`, which passes it on to the manager.
 */
#include "commerce/offers/war_aid_manager.h"

#include "app/sync/refresh.h"
#include "commerce/store/store.h"
#include "data/packs/buyable_pack_data.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(WarAidManager);
REFRESH_AFTER_SYNC(WarAidOffers, App::RefreshUserWarAidOffers);

void WarAidManager::Refresh(bool getInfo) { Pending("the war aid"); }

void App::RefreshUserWarAidOffers() {
  Log::Info("Refreshing user War Aid offers");
  WarAidManager().Refresh(true);
}

bool WarAidManager::HasNotifition() const {
  Pending("the war aid");
  return {};
}

std::optional<HandlerResponses::UserOfferMetadata> WarAidManager::ActiveOffer() const {
  Pending("the war aid");
  return {};
}

void WarAidManager::SetAlreadyViewed(UniqueId pack) { Pending("the war aid"); }

int WarAidManager::GetBuyableMaxPurchases(const PackItemData&) const {
  Pending("the war aid");
  return 1;
}

int WarAidManager::GetBuyableRemainingPurchases(const PackItemData&) const {
  Pending("the war aid");
  return 1;
}

void WarAidManager::BuyOffer(std::shared_ptr<BuyablePackItem> item, OfferResult finished) {
  // Worked out in a statement of its own, because the next line moves `item` away and it must not
  // be read after that. `item` must not be null.
  const Currency currency = App::Store().GetBestCurrencyForBuyable(*item);
  App::BuyOfferedPack(std::move(item), currency, std::move(finished));
}
