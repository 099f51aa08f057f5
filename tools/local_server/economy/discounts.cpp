/*
 * Works out what a ware costs one player at a given time, and which tanks he could still buy.
 * PriceForBuyer puts at most one discount on the ware's price: a special one for the tier of the
 * tank if there is one, otherwise the first that fits from the player's running offer, provided
 * that its condition is met.
 */
#include "local_server/economy/discounts.h"

#include "data/catalogue.h"
#include "data/progress/rank_data.h"
#include "data/store/discount.h"
#include "data/store/pay_state.h"
#include "data/tanks/tank_data.h"
#include "local_server/economy/offers.h"

namespace LocalServer {
namespace {

using OfferRecord = HandlerResponses::DiscountOffer;

// Only the offers on these four kinds have a condition.
bool MeetsCondition(const Ledger& ledger, const OfferRecord& offer, std::string_view type,
                    UniqueId id) {
  if (type != "tank" && type != "pattern" && type != "decal" && type != "upgrade") return true;
  const auto condition = offer.condition.value_or(OfferRecord::Condition());
  // The tank's tier must be listed in the condition, so an empty list admits no tank.
  if (type == "tank" &&
      std::ranges::count(condition.tankTier, Catalogue::Current().tanks.Get(id)->Tier()) == 0)
    return false;
  const auto wanted = static_cast<PayState>(condition.payState);
  const DateTime firstOrder = ledger.user.firstRechargeTime.value_or(DateTime());
  return ledger.PlayerLevel() >= condition.playerLevel &&
         PayStateFor(wanted, firstOrder, offer.startDate, offer.endDate) == wanted;
}

}  // namespace

bool CouldBuy(const Ledger& ledger, const Def<TankData>& tank) {
  // A tank without an unlocking rank is open to everyone; otherwise the total score decides and
  // not the rank id in the record.
  return !ledger.Tank(IdOf(tank)) &&
         (!tank->UnlockedRank() || tank->UnlockedRank()->ScoreNeeded() <= ledger.user.totalScore);
}

bool LacksTankOf(const Ledger& ledger, const std::vector<int>& tiers) {
  return std::ranges::any_of(Catalogue::Current().tanks, [&](const Def<TankData>& tank) {
    return (tiers.empty() || std::ranges::count(tiers, tank->Tier()) > 0) && CouldBuy(ledger, tank);
  });
}

BuyableInfo PriceForBuyer(const Ledger& ledger, const Ware& ware, std::string_view type,
                          UniqueId id, DateTime at) {
  BuyableInfo price = ware.price;
  // A special offer takes precedence over the player's own offers.
  const auto tank = Catalogue::Current().tanks.Get(ware.owner.IsEmpty() ? id : ware.owner);
  if (tank && (type == "tank" || type == "upgrade")) {
    if (const float off = SpecialDiscount(ledger, std::string(type), tank->Tier(), at); off > 0) {
      price.SetDiscount(std::make_shared<SimpleDiscount>(off));
      return price;
    }
  }

  const auto& offers = ledger.user.discountOffers;
  // Both the first and the last moment of an offer count. Just the first running offer is
  // examined: if its condition fails, no later one is tried.
  const auto offer = std::ranges::find_if(
      offers, [&](const OfferRecord& one) { return one.startDate <= at && at <= one.endDate; });
  if (offer == offers.end() || !MeetsCondition(ledger, *offer, type, id)) return price;

  const std::string itemId = (ware.owner.IsEmpty() ? id : ware.owner).ToString();
  const bool filterable = type != "drone" && type != "trail" && !type.starts_with("commander");
  for (const HandlerResponses::Discount& discount : offer->discounts) {
    const auto& filter = discount.filter;
    // A discount with a rarity filter is passed over. One without an item filter fits all items,
    // because the missing id is replaced by the item's own. The first fit wins, not the largest:
    // 0.1 listed before 0.3 gives 0.1.
    if (filter.rarity || (filter.type && (!filterable || filter.type != type)) ||
        filter.itemId.value_or(itemId) != itemId)
      continue;
    price.SetDiscount(std::make_shared<SimpleDiscount>(discount.value));
    break;
  }
  return price;
}

}  // namespace LocalServer
