#pragma once

#include <functional>
#include <set>

#include "app/managers.h"
#include "app/menus/feed.h"
#include "commerce/offers/offer_purchase.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "metagame/records/store/user_offers.h"

class PackItem;

// The offers that the server makes to this player alone: a pack for a tier of tanks, and packs with
// a tank for a military rank. The name of a tier's pack tells the tier.
class UserOffersManager final : public Component {
 public:
  using Offer = HandlerResponses::UserOfferMetadata;

  UserOffersManager();

  // Fetches the tier offers. Given a tier, the server first starts the offer of that tier.
  // `refreshed` follows a good answer.
  void RefreshOffers(std::function<void()> refreshed, bool refreshRank, int tankTier);
  // Does nothing, because offers for military ranks only appear after a purchase.
  void RefreshMilitaryRankOffers() {}
  void BuyRefreshMilitaryRankOffers();

  // All tier offers in the server's order, and those that are running, the highest tier first.
  const std::vector<Offer>& Offers() const;
  std::vector<Offer> ActiveOffers() const;
  // The first one that is running, and the offer of this pack; null if there is none.
  const Offer* ActiveOffer() const;
  std::optional<UniqueId> ActiveOfferUniqueId() const;
  const Offer* GetOfferByPackId(UniqueId packId) const;
  bool IsUserOffer(UniqueId packId) const { return GetOfferByPackId(packId) != nullptr; }
  // The offers of ranks that can still be bought, the newest first.
  std::vector<Offer> MilitaryRankActiveOffers() const;
  const Offer* GetMilitaryRankOfferByPackId(UniqueId packId) const;

  // 0 for null, and -1 for a pack whose name has no tier.
  static int GetOfferTier(const Offer* offer);
  static int TierOfPack(const Def<PackItemData>& pack);
  static std::string OfferTitle(const PackItem& pack);
  static std::string MilitaryRankOfferTitle(const PackItem& pack);
  static int GetMilitaryRankOfferMaxBuyAmount(const Offer* offer) { return offer ? 1 : 0; }
  static int GetMilitaryRankOfferCanBuyAmount(const Offer* offer) { return offer ? 1 : 0; }

  // Counts a shown popup, here and at the server.
  void SawOffer(const Offer* offer);
  void SawActiveOfferPopup() { SawOffer(ActiveOffer()); }
  // Whether the popup of a rank's offer has not been shown to this player since the program
  // started.
  bool GetTierOfferIsCanShow(UniqueId pack) const;
  void SetTierOfferDiaplayed(UniqueId pack);

  // Both buy without a question, in the currency that the player has confirmed, and show what the
  // pack has brought.
  void BuyTierOffer(std::shared_ptr<PackItem> pack, Currency currency, OfferResult finished);
  void BuyMilitaryRankOffer(std::shared_ptr<PackItem> pack, Currency currency,
                            OfferResult finished);

  Event<> OffersRefreshed, MilitaryRankOffersRefreshed;
  // With the pack, after a purchase.
  Event<UniqueId> TierOfferBought, MilitaryRankOfferBought;
  // An offer of a rank has been bought or has run out.
  Event<> MilitaryRankOfferRefreshed;

 private:
  using Answer = std::shared_ptr<HandlerResponses::UserOffers>;

  void OnCreated() override;

  int _tankTier = 0;  // For the next request.
  App::Feed<Answer> _offers, _militaryRankOffers;
  std::set<std::pair<UniqueId, UniqueId>> _tankOfferDisplayed;  // The player and the pack.
};

namespace App {

inline ::UserOffersManager& UserOffersManager() { return Get<::UserOffersManager>(); }
void RefreshUserOffers();
void RefreshUserMilitaryRankOffers();

}  // namespace App
