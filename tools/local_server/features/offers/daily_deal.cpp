// One pack of gems each day, which can be bought once.
#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/routes.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "metagame/records/store/user_offers.h"

namespace LocalServer {
namespace {

// Offers one pack of the list per day, chosen by the day alone, so that all players get the same.
// DealOf keeps for each player whether today's was bought: kOnlyToday reads that to refuse a sale,
// kDealTaken writes it after one, and GetDailyDeal reports it.
struct DailyDeals {
  static constexpr char kFile[] = "daily_deals.json";
  std::vector<Def<PackItemData>> packs;
  FIELDS(packs)
};

struct DealOfPlayer {
  static constexpr char kKey[] = "dailyDeal";
  // No day has this number, so the first use starts a fresh record.
  int64_t day = -1;
  std::optional<DateTime> claimedAt;
  FIELDS(day, claimedAt)
};

DealOfPlayer& DealOf(Ledger& ledger) {
  DealOfPlayer& deal = ledger.State<DealOfPlayer>();
  const int64_t today = kDaily.Latest(ledger.now).number;
  // Replacing the whole record also clears `claimedAt`, which opens the new day's deal.
  if (deal.day != today) deal = {today};
  return deal;
}

const Def<PackItemData>& DealToday(DateTime now) {
  const auto& packs = ContentOf<DailyDeals>().packs;
  return packs[kDaily.Latest(now).Turn(packs.size())];
}

Json GetDailyDeal(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  const Period day = kDaily.Latest(call.now);
  return WriteJson(HandlerResponses::DailyDealOffers{
      HandlerResponses::DailyDealOfferData{.id = day.Id("daily deal"),
                                           .userPublicId = ledger.user.publicId,
                                           .packId = IdOf(DealToday(call.now)),
                                           .startsAt = day.start,
                                           .claimedAt = DealOf(ledger).claimedAt,
                                           .createdAt = day.start,
                                           .updatedAt = day.start,
                                           .availableCount = 1}});
}

const OnPackWanted kOnlyToday([](Ledger& ledger, const PackItemData& pack, bool& soldOut) {
  const auto isThis = [&](const auto& deal) { return deal.get() == &pack; };
  // Packs outside the list are none of this hook's business and stay as they were.
  if (std::ranges::none_of(ContentOf<DailyDeals>().packs, isThis)) return;
  // `|=` keeps a verdict that is already there. A pack of the list is refused on other days, and
  // after its purchase today.
  soldOut |= IdOf(DealToday(ledger.now)) != pack.UniqueId() || DealOf(ledger).claimedAt.has_value();
});
const OnPackSold kDealTaken([](Ledger& ledger, const PackItemData& pack) {
  if (IdOf(DealToday(ledger.now)) == pack.UniqueId()) DealOf(ledger).claimedAt = ledger.now;
});
const Routes kDailyDealRoutes("metagame.offersHandler", {{"getUserNotPayOffers", GetDailyDeal}});

}  // namespace
}  // namespace LocalServer
