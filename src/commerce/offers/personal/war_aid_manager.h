#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "commerce/offers/offer_purchase.h"
#include "data/fwd.h"
#include "metagame/records/store/user_offers.h"
#include "ui/fwd.h"

// The war aid: one pack that the server picks for this player.
class WarAidManager final : public Component {
 public:
  using Offer = HandlerResponses::UserOfferMetadata;

  WarAidManager();

  // Requests the offer. Without `getInfo`, its popup then counts as not shown yet.
  void Refresh(bool getInfo);
  // The offer while it runs.
  std::optional<Offer> ActiveOffer() const;
  std::optional<UniqueId> ActiveOfferUniqueId() const;
  // True while an offer waits that the player has not looked at.
  bool HasNotifition() const;
  void SetAlreadyViewed(UniqueId pack);
  int GetBuyableMaxPurchases(const PackItemData&) const { return 1; }
  int GetBuyableRemainingPurchases(const PackItemData&) const { return 1; }

  // Buys without a question, in the item's best currency, and shows what the pack has brought.
  void BuyOffer(std::shared_ptr<BuyablePackItem> item, OfferResult finished);
  // The popup that sells this pack, filled; null for an unknown pack.
  GameScreen::Window* GetWarAidPooupById(UniqueId pack) const;

  // The popup of this offer never opens by itself. `Presented` stores that it has been opened, and
  // `ResetPopup` deletes that again.
  bool CanPopup(UniqueId) const { return false; }
  void Presented(UniqueId pack);
  void ResetPopup(UniqueId pack);
  void RefreshPopup();
  void TryTriggerWarAid() {}

  Event<> OffersRefreshed;

 private:
  using Answer = std::shared_ptr<HandlerResponses::UserOffer>;

  void OnCreated() override;
  const Offer* Held() const;

  App::Feed<Answer> _offer;
  bool _getInfo = true;
};

namespace App {

inline ::WarAidManager& WarAidManager() { return Get<::WarAidManager>(); }
void RefreshUserWarAidOffers();

}  // namespace App
