// The discounts that a player's record lists. The client learns of them at its sign-in, so the
// record holds what runs now and what comes next.
#include "engine/fields/mapping.h"
#include "local_server/economy/discounts.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "metagame/records/store/discount_offer.h"

namespace LocalServer {
namespace {

struct DiscountOfferContent {
  std::string name;
  Schedule schedule;
  std::optional<HandlerResponses::DiscountOfferCondition> condition;
  std::vector<HandlerResponses::Discount> discounts;
  std::vector<HandlerResponses::DiscountOfferAlert> alerts;
  FIELDS(name, schedule, condition, discounts, alerts)
};

struct DiscountOffersContent {
  static constexpr char kFile[] = "discount_offers.json";
  std::vector<DiscountOfferContent> offers;
  FIELDS(offers)
};

// A sale of tanks says nothing to a player who can buy none of them.
bool SuitsPlayer(const Ledger& ledger, const DiscountOfferContent& offer) {
  return !offer.condition || offer.condition->tankTier.empty() ||
         LacksTankOf(ledger, offer.condition->tankTier);
}

void ListDiscounts(Ledger& ledger) {
  auto& listed = ledger.user.discountOffers;
  for (const DiscountOfferContent& offer : ContentOf<DiscountOffersContent>().offers) {
    for (const Period& period :
         {offer.schedule.Latest(ledger.now), offer.schedule.Next(ledger.now)}) {
      const UniqueId id = period.Id("discount " + offer.name);
      std::erase_if(listed, [id](const auto& each) { return each.id == id; });
      if (period.end <= ledger.now || !SuitsPlayer(ledger, offer)) continue;
      listed.push_back({.id = id,
                        .condition = offer.condition,
                        .startDate = period.start,
                        .endDate = period.end,
                        .discounts = offer.discounts,
                        .alerts = offer.alerts});
    }
  }
  std::erase_if(listed, [&](const auto& each) { return each.endDate <= ledger.now; });
}

const OnSignIn kListDiscounts(ListDiscounts);

}  // namespace
}  // namespace LocalServer
