#pragma once

#include "app/managers.h"
#include "commerce/offers/offer_purchase.h"
#include "data/fwd.h"
#include "metagame/records/store/user_offers.h"

// The war-aid offers.
class WarAidManager final : public Component {
 public:
  void Refresh(bool getInfo);
  std::optional<HandlerResponses::UserOfferMetadata> ActiveOffer() const;
  void SetAlreadyViewed(UniqueId pack);
  int GetBuyableMaxPurchases(const PackItemData& pack) const;
  int GetBuyableRemainingPurchases(const PackItemData& pack) const;
  // Buys without a question, in the item's best currency.
  void BuyOffer(std::shared_ptr<BuyablePackItem> item, OfferResult finished);
  // True while an offer waits that the player has not seen.
  bool HasNotifition() const;
  Event<> OffersRefreshed;
};

namespace App {

inline ::WarAidManager& WarAidManager() { return Get<::WarAidManager>(); }
void RefreshUserWarAidOffers();

}  // namespace App
