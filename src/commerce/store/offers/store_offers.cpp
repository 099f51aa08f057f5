/*
 * Turns the offers of several managers into StoreOffer values that the store can treat alike.
 * CollectStoreOffers asks the managers in a fixed order, which becomes the order of the list, and
 * passes remote, streak and user offers through a converter for each source. A converter may
 * return an offer without a pack, and the collector drops those at the end. Streak, special, tier
 * and daily offers also leave a viewed mark in the settings.
 */
#include "commerce/store/offers/store_offers.h"

#include "app/catalogue.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/store.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/iap_id.h"
#include "engine/base/log.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "metagame/records/store/offer_streak.h"
#include "platform/ab_tests/ab_tests.h"

namespace {

using OfferKind = StoreOffer::Kind;
using RemoteOfferList = std::vector<Def<RemoteOfferData>>;

void MarkOfferViewed(UniqueId id) { Service<Settings>().SetInt("offerView-" + id.ToString(), 1); }

std::string MoneyPriceOf(const Def<RemoteOfferData>& offer) {
  const auto& product = offer->BaseStoreInfo().IapId();
  return product ? App::Store().GetPrice(*product) : "";
}

// Keeps the order of the map. An offer without a card template is logged and left out, as there
// would be nothing to draw it with; `kind` serves that message alone.
RemoteOfferList BuyableOffers(const RemoteOffersManager::OfferMap& all, bool skipHard,
                              std::string_view kind) {
  RemoteOfferList offers;
  for (const auto& [id, offer] : all) {
    if (!App::Store().CanBuy(*offer->CreateRemoteOfferItem(), Currency::Unknown, skipHard))
      continue;
    if (offer->StoreCardTemplate())
      offers.push_back(offer);
    else
      Log::Error("The {} {} has no store card template", kind, id.ToString());
  }
  return offers;
}

RemoteOfferList SpecialOffersOnSale() {
  const auto config =
      ABTestManager::GetConfig<ABTestManager::OffersConfig>(ABTestManager::Test::Offers);
  // `auto` makes this a separate map, so the erasing below leaves the manager's own offers alone.
  // Streak offers go because CollectStoreOffers adds the current one of each streak itself.
  auto all = App::RemoteOffersManager().Offers();
  std::erase_if(all, [&](const auto& entry) {
    return !config.CanShowRemoteOffer(entry.first) || entry.second->IsStreakEventOffer();
  });
  RemoteOfferList offers = BuyableOffers(all, true, "special offer");
  std::ranges::stable_sort(offers, std::greater(), MoneyPriceOf);
  // Priority decides, and the price text only orders offers of equal priority. This works because
  // the sort is stable and comes second; swapping the two sorts would let the price decide.
  std::ranges::stable_sort(offers, {}, &RemoteOfferData::Priority);
  return offers;
}

StoreOffer UserStoreOffer(OfferKind kind, const HandlerResponses::UserOfferMetadata& offer) {
  const Def<PackItemData> pack = App::Packs().Get(offer.packId);
  // Such an offer ends a pack's lifetime after its start: started at 10:00 with a pack that lasts
  // two hours, it ends at 12:00. Tier offers, and those without a pack or a start, use their own
  // end date, or an unset one.
  const bool lastsLikeItsPack = kind != OfferKind::Tier && pack && offer.startsAt;
  return {kind, offer.packId, pack,
          lastsLikeItsPack ? *offer.startsAt + pack->ExpirationTime()
                           : offer.EndDate().value_or(DateTime())};
}

}  // namespace

StoreOffer StoreOfferOf(const Def<RemoteOfferData>& offer, OfferKind kind) {
  StoreOffer shown{kind, offer->UniqueId(), offer, offer->End()};
  if (kind == OfferKind::Tank) shown.bonusPercent = RoundToInt(offer->BonusValue() * 100);
  if (kind == OfferKind::Special) {
    // A value below 1 counts as no bonus. So 1.6 gives 60 percent, while 0.8 is raised to 1 and
    // gives 0. For a tank the value is already a fraction: 0.25 gives 25.
    shown.bonus = std::max(offer->BonusValue(), 1.0f);
    shown.bonusPercent = RoundToInt((shown.bonus - 1) * 100);
  }
  return shown;
}

StoreOffer StreakOfferOf(const OfferStreakData& streak, UniqueId id) {
  const auto& known = App::RemoteOffersManager().StreakEventOffers();
  const auto found = known.find(id);
  StoreOffer offer{.kind = OfferKind::Streak,
                   .id = streak.eventId,
                   .end = streak.endDate,
                   .series = streak.name};
  // Without a pack the offer still carries the streak's id, name and end, but CollectStoreOffers
  // will drop it.
  if (found == known.end()) return offer;
  offer.pack = found->second;
  // In a timed streak the offer's own end replaces that of the whole streak.
  if (streak.isTimedOffersStreak) offer.end = found->second->End();
  return offer;
}

std::vector<StoreOffer> CollectStoreOffers() {
  std::vector<StoreOffer> offers;
  for (const auto& tank : App::Get<FullLevelTankController>().OtherTankFullLevelPackTrigger()) {
    // Needs both a start time and a pack, since the end is counted from the start and the id comes
    // from the pack.
    if (const auto start = App::Get<FullLevelTankController>().CanDisplay(tank);
        start && tank.Pack) {
      offers.push_back({OfferKind::FullLevel, tank.Pack->UniqueId(), tank.Pack,
                        *start + tank.Duration, tank.Pack->PreferentialRate(), tank});
    }
  }
  auto tanks = BuyableOffers(App::RemoteOffersManager().TankOffers(), false, "tank offer");
  std::ranges::stable_sort(tanks, {}, &RemoteOfferData::Priority);
  for (const auto& tank : tanks) offers.push_back(StoreOfferOf(tank, OfferKind::Tank));
  for (const auto& rank : App::UserOffersManager().MilitaryRankActiveOffers())
    offers.push_back(UserStoreOffer(OfferKind::MilitaryRank, rank));
  if (const auto aid = App::WarAidManager().ActiveOffer())
    offers.push_back(UserStoreOffer(OfferKind::WarAid, *aid));
  for (const auto& streak : App::RemoteOffersManager().ActiveOfferStreakEvents()) {
    offers.push_back(StreakOfferOf(*streak, streak->CurrentOfferId));
    // The mark is kept under the streak's id and not under that of its current offer.
    MarkOfferViewed(streak->id);
  }
  for (const auto& special : SpecialOffersOnSale()) {
    offers.push_back(StoreOfferOf(special));
    MarkOfferViewed(special->UniqueId());
  }
  for (const auto& tier : App::UserOffersManager().ActiveOffers()) {
    offers.push_back(UserStoreOffer(OfferKind::Tier, tier));
    MarkOfferViewed(tier.packId);
  }
  // UserStoreOffer and StreakOfferOf leave the pack null when the lookup finds nothing. Code that
  // receives this list can rely on a pack being there.
  std::erase_if(offers, [](const StoreOffer& offer) { return !offer.pack; });
  return offers;
}

std::optional<StoreOffer> CollectDailyDeal() {
  const auto* deal = App::RemoteOffersManager().DailydealofferData();
  const Def<PackItemData> pack = deal ? App::Packs().Get(deal->packId) : nullptr;
  // No deal and a deal whose pack is not in the catalogue end alike, before a mark is written. The
  // mark uses the pack's id, while the returned offer carries the deal's id.
  if (!pack) return std::nullopt;
  MarkOfferViewed(deal->packId);
  return StoreOffer{.kind = OfferKind::DailyDeal, .id = deal->id, .pack = pack};
}
