#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/managers.h"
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

  Event<> DiscountsOfferRefreshed, VipOfferRefreshed, RegressionActivitiesRefreshed,
      RechargeRefreshed;

  // Every battle sets this, so that the next `TryRefreshOffers` asks for the discounts.
  bool NeedRefreshUpgradeDisountOffer = false;

  // All offers that are kept, valid or not, and those that are announced for later.
  const std::vector<OfferPtr>& RemoteOffers() const { return _remoteOffers; }
  const std::vector<OfferPtr>& FutureOffers() const { return _futureOffers; }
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

  // The event that rewards the sum of the player's purchases. Null while none has run.
  const User::AccRechargeActivity* GetRechargeActivity();
  // The player's sum so far and the targets of the running event; none while none runs.
  std::optional<HandlerResponses::UserAccRechargeData> RechargeData() const;
  // Not positive while none runs.
  TimeSpan GetRechargeRemainingTime() const;
  bool HasRewardUpgrageToken(const TokenItem& token);

  void RefreshOffers();
  void BuyRefreshRecharge();
  void RefreshRechargeRebateOffers();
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
  std::vector<OfferPtr> _remoteOffers, _futureOffers;
};

namespace App {

inline ::SpecialRemoteOfferManager& SpecialRemoteOfferManager() {
  return Get<::SpecialRemoteOfferManager>();
}
void RefreshRechargeRebateOffers();
void RefreshRecharge();
void RefreshDiscountsRemoteOffers();

}  // namespace App
