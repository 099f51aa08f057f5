#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/managers.h"
#include "app/menus/feed.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

class IDiscount;
namespace HandlerResponses {
enum class SpecialOfferType;
}
namespace User {
struct AccRechargeActivity;
}

// The discounts and rebates that the server runs for a time. An offer is valid while it is enabled
// and the server's time lies between its dates.
class SpecialRemoteOfferManager final : public Component {
 public:
  using Offer = HandlerResponses::SpecialRemoteOffer;
  using OfferPtr = std::shared_ptr<Offer>;
  using OfferType = HandlerResponses::SpecialOfferType;

  SpecialRemoteOfferManager();

  Event<> DiscountsOfferRefreshed, VipOfferRefreshed, RegressionActivitiesRefreshed,
      RechargeRefreshed;

  // Every battle sets this, so that the next `TryRefreshOffers` asks for the discounts.
  bool NeedRefreshUpgradeDisountOffer = false;

  // All offers that are kept, valid or not, and those that are announced for later. An answer
  // replaces the offers of its kind, and a failed request changes nothing.
  const std::vector<OfferPtr>& RemoteOffers() const { return _remoteOffers; }
  const std::vector<OfferPtr>& FutureOffers() const { return _futureOffers; }
  OfferPtr Find(UniqueId id) const;
  // The gifts for a player who has returned. Their type text is "backPack".
  std::vector<OfferPtr> ReturnGifts() const;
  static bool IsValid(const Offer* offer);
  // The valid discounts on upgrades, speed-ups and tanks.
  std::vector<OfferPtr> ActiveDiscountOffers() const;
  // Each gives the first valid offer of its type, or null.
  OfferPtr GetOfferBuyType(OfferType type) const;
  OfferPtr TryGetValue(OfferType type) const { return GetOfferBuyType(type); }
  OfferPtr ActiveVIPOffer() const;
  OfferPtr ActiveRegressionActivities() const;
  OfferPtr ActiveRecharge() const;
  OfferPtr ActiveTank() const;
  bool Any(const std::vector<OfferType>& types) const;
  bool HasTierSpecialRemoteOffer(OfferType type, int tier) const;
  // Whether the offer covers tanks of this tier. False for null.
  static bool Condition(const Offer* offer, int tier);

  // The discount on a tank or a part upgrade, or null. With `claim`, the discount on finishing an
  // upgrade at once.
  std::shared_ptr<const IDiscount> For(const IBuyable& buyable) const;
  std::shared_ptr<const IDiscount> Matches(const IBuyable& buyable, bool claim) const;
  // Whether the server is yet to tell if there is a discount on this.
  bool AwaitsDiscountOn(const IBuyable& buyable) const;

  // The event that rewards the sum of the player's purchases. Null while none has run.
  const User::AccRechargeActivity* GetRechargeActivity();
  // The player's sum so far and the targets of the running event; none while none runs.
  std::optional<HandlerResponses::UserAccRechargeData> RechargeData() const;
  // Not positive while none runs.
  TimeSpan GetRechargeRemainingTime() const;
  bool HasRewardUpgrageToken(const TokenItem& token);

  void RefreshOffers();
  void BuyRefreshRecharge() { RefreshRechargeOffers(); }
  // The store's promotions, which double what a pack brings.
  void RefreshRechargeRebateOffers();
  // Whether one has started or ended since the server was asked.
  bool PromotionsHaveChanged() const { return _promotions.feed.HasExpired(); }
  void RefreshUpgradeDiscountOffers();
  void RefreshVIPPackOffers();
  void RefreshRegressionActivities();
  void RefreshRechargeOffers();
  // These ask the server only when no valid offer of their kind is known.
  void TryRefreshOffers();
  void TryRefreshUpgradeDiscountOffers();
  void TryRefreshVIPPackOffers();
  void TryRegressionActivities();
  void TryRefreshRechargeOffers();
  void Remove(const std::vector<UniqueId>& ids);

 private:
  using Answer = std::shared_ptr<HandlerResponses::SpecialRemoteOffers>;
  // What one request brings.
  struct Kind {
    explicit Kind(TaskPtr<Answer> (*ask)());

    App::Feed<Answer> feed;
    std::vector<OfferPtr> offers;
  };

  void OnCreated() override;
  std::shared_ptr<const IDiscount> DiscountOn(OfferType type, int tier) const;
  void Keep(Kind& kind, bool discounted, Event<>& refreshed);
  void KeepPromotions();
  void Gather();
  // `failed` is raised after a bad answer; a good one raises its event by itself.
  void Refresh(Kind& kind, Event<>* failed = nullptr);

  Kind _discounts, _vip, _returnGifts, _recharge, _promotions;
  std::vector<OfferPtr> _remoteOffers, _futureOffers;
  std::shared_ptr<User::AccRechargeActivity> _rechargeActivity;
};

namespace App {

inline ::SpecialRemoteOfferManager& SpecialRemoteOfferManager() {
  return Get<::SpecialRemoteOfferManager>();
}
void RefreshRechargeRebateOffers();
void RefreshDiscountsRemoteOffers();

}  // namespace App
